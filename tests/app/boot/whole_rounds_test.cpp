#include <fmt/format.h>
#include <gmock/gmock.h>

#include <cstdlib>

#include "app/config/text.h"
#include "app/config/written.h"
#include "app/game/round/left_offers.h"
#include "app/game/table/round_offers.h"
#include "app/game/table/shuffle_system.h"
#include "app/game/table/table_player.h"
#include "app/session/credit_service.h"
#include "app/session/outbox.h"
#include "app/session/player_game_data.h"
#include "app/support/played_game.h"
#include "app/support/shown_screens.h"
#include "engine/draw/display.h"
#include "engine/host/desktop_host.h"
#include "engine/input/pointer_system.h"
#include "engine/time/time.h"
#include "engine/ui/list.h"
#include "places/places.h"
#include "screens/G013_settlement.h"
#include "screens/G019_tryAgain.h"
#include "server/files.h"

namespace velomir {
namespace {

using Names = std::vector<std::string>;

// What somebody meets who plays whole rounds by taps, as the hints say. With VELOMIR_PICTURES=<folder>
// there is a picture of each dialog.
class WholeRoundsTest : public testing::Test {
 protected:
  static constexpr Vec2 kDisplay{720, 1280};
  struct Round {
    Names during, after;  // the dialogs that lay over it
    int firstAt = 1000;   // moves before the first of them
    bool isWon = false;
  };

  WholeRoundsTest() {
    Display::SetSize(kDisplay);
    game.Start();
    EXPECT_TRUE(game.PlayUntilStarted());
    EXPECT_TRUE(game.TellAge());
    EXPECT_TRUE(game.PlayUntil([] { return GamePlayWorld::Get()->IsIdle(); }));
    game.CloseGreetings();
    player.emplace();
  }

  static PlayerGameData& Data() { return *PlayerGameData::Instance(); }
  static std::string FindFront() {
    const BaseUI* dialog = UIMgr::Instance()->GetFrontDialog();
    return dialog ? dialog->uiName : "";
  }

  void Tap(const UiObject& part) {
    const Vec2 point = part.ToDisplay(part.GetSize() * 0.5f);
    PointerSystem::Get().Press(0, point);
    PointerSystem::Get().Release(0, point);
    game.Play(1);
    AwaitServer();
  }
  void Tap(const char* screen, const char* button) { Tap(*Shown<UiComponent>(screen).FindPart(button)); }
  // It lives in real time, but its clock keeps up with the player's.
  void AwaitServer() {
    const auto now = static_cast<std::int64_t>(Time::Get().now);
    server.Do(
        [passed = now - std::exchange(seenAt_, now)](server::Game& game) { game.clock.shift += passed; });
    int frames = 0;
    EXPECT_TRUE(game.PlayUntil(
        [&] { return ++frames > 2 && !IsOpen("ReconnectUI") && Outbox::Instance()->IsSettled(); }));
  }

  // With cards of its own, after the dialog that ended the last round.
  void Begin(const std::string& button, std::uint32_t seed) {
    std::mt19937 dice(seed);
    const Deck deck = ShuffledDeck(dice);
    auto& next = player->world->shuffleSystem->nextDeck;
    next = deck;
    if (IsOpen("GameRetryUI")) Tap("GameRetryUI", "btn_newTurn");
    if (IsOpen("GameSettleUI")) Tap("GameSettleUI", "btn_close");
    // An advert may come between two rounds.
    for (int i = 0; i < 10 && !FindFront().empty(); ++i) game.Play(0.5f);
    if (!button.empty()) {
      next = deck;
      Tap("GamePlayUI", "btn_games");
      const bool isInMenu = button == "btn_playAgain";
      if (!isInMenu) Tap("GameControlUI", "btn_home");
      Tap(isInMenu ? "GameControlUI" : "MainUI", button.c_str());
      if (IsOpen("DailyChallengeUI")) Tap("DailyChallengeUI", "btn_play");
    }
    game.Play(4);
  }

  // Drawing takes far longer than playing.
  void TakePicture(const std::string& what) {
    static const char* const folder = std::getenv("VELOMIR_PICTURES");
    if (!folder) return;
    setenv("SDL_VIDEODRIVER", "offscreen", 0);
    Display::Open("Rounds", kDisplay);
    game.Play(0.1f);
    Display::SavePng(fmt::format("{}/{:03}-{}.png", folder, ++pictureCount_, what));
    Display::Close();
  }

  // Leaves it as soon as it has promised something.
  void GiveUp() {
    player->isWon = player->isLost = false;
    for (int i = 0; i < 500 && !IsOpen("GameControlUI"); ++i) {
      if (const BaseUI* dialog = UIMgr::Instance()->GetFrontDialog()) {
        const UiObject* close = dialog->GetCloseButton();  // an advert's countdown has none
        close ? Tap(*close) : game.Play(1);
      } else if (LeftOffers::HasAny()) {
        Tap("GamePlayUI", "btn_games");
      } else {
        player->FollowHint();
        game.Play(0.5f);
      }
    }
    Tap("GameControlUI", "btn_playAgain");
    Tap("AffirmUI", "btn_affirm");
  }

  // To the dialog that leads to the next one.
  Round Play() {
    Round round;
    player->isWon = player->isLost = false;
    for (int i = 0; i < 1000; ++i) {
      game.Play(1);  // a look at the table
      if (i % 4 == 0) AwaitServer();
      const std::string dialog = FindFront();
      if (dialog.empty()) {
        player->FollowHint();
        continue;
      }
      game.Play(0.5f);  // until it is there
      AwaitServer();
      if (FindFront() != dialog) continue;
      Names& closed = player->IsOver() ? round.after : round.during;
      closed.push_back(dialog);
      if (!player->IsOver()) round.firstAt = std::min(round.firstAt, Data().roundMoves);
      TakePicture(dialog);
      if (dialog == "GameSettleUI" || dialog == "GameRetryUI") {
        round.isWon = player->isWon;
        return round;
      }
      Tap(*UIMgr::Instance()->GetFrontDialog()->GetCloseButton());
    }
    ADD_FAILURE() << "it doesn't end";
    return round;
  }

  // What the dialog that has ended the round still pays, if anything.
  static LeftOfferCom* FindRow() {
    UiObject* left = Shown<UiComponent>(FindFront().c_str()).FindPart("left");
    UiList& rows = *dynamic_cast<LeftOffersCom&>(*left).list;
    auto* row = rows.GetCount() > 0 ? dynamic_cast<LeftOfferCom*>(rows.GetRow(0)) : nullptr;
    return row && !row->amount->GetText().empty() ? row : nullptr;
  }
  // With all that follows, until the dialog is there again. Returns what it has paid.
  std::string Collect(const LeftOfferCom& row) {
    const std::string end = FindFront();
    const CreditService& balances = *CreditService::Instance();
    const int diamonds = balances.GetCredit();
    const double cash = balances.GetPP();
    Tap(row.cont_price->GetPage() == LeftOfferCom::Price::video ? *row.btn_video : *row.btn_collect);
    for (int dialogs = 0; dialogs < 4 && FindFront() != end; ++dialogs) {
      const BaseUI& dialog = *UIMgr::Instance()->GetFrontDialog();
      const UiObject* button = dialog.GetCloseButton();
      for (const char* better : {"btn_collect", "btn_video", "btn_claim"}) {
        const UiObject* part = dialog.baseUI->FindPart(better);
        if (part && part->IsShown()) button = part;
      }
      if (button) Tap(*button);
      game.Play(2);
    }
    const int gained = balances.GetCredit() - diamonds;
    return "+" + (gained > 0 ? WriteNumber(gained) : WriteMoney(balances.GetPP() - cash));
  }

  PlayedServer server{server::ReadJsonFile(InAssets("operation.json")),
                      server::ReadJsonFile(InAssets("tables.json"))};
  PlayedGame game{server.Url()};
  std::optional<TablePlayer> player;

 private:
  std::int64_t seenAt_ = 0;
  int pictureCount_ = 0;
};

TEST_F(WholeRoundsTest, FlowFromTheFirstCardToTheNextDeal) {
  // By how it begins: with a button of the menu or of home, else as the results or the loss lead on.
  struct Deal {
    std::string button;
    std::uint32_t seed;
    GameMode mode;
    bool isWon;
  };
  const Deal deals[] = {{"btn_playAgain", 1, GameMode::Common, true},
                        {"", 2, GameMode::Common, false},
                        {"btn_threeCards", 1, GameMode::ThirCards, true},
                        {"", 11, GameMode::ThirCards, false},
                        {"btn_relaxed", 3, GameMode::Multi, true},
                        {"", 11, GameMode::Multi, false},
                        {"btn_dailyChallenge", 2, GameMode::Daily, false},
                        {"", 5, GameMode::Daily, true},
                        {"", 6, GameMode::Daily, true},
                        {"btn_threeCards", 8, GameMode::ThirCards, true}};
  for (const Deal& deal : deals) {
    SCOPED_TRACE(fmt::format("{} {}", deal.button, deal.seed));
    Begin(deal.button, deal.seed);
    TakePicture("table");
    EXPECT_EQ(Data().gameMode, deal.mode);
    const int before = CreditService::Instance()->GetCredit();
    const Round round = Play();
    EXPECT_EQ(round.isWon, deal.isWon);
    EXPECT_GE(round.firstAt, RoundOffers::kMovesBetween) << fmt::format("{}", fmt::join(round.during, " "));
    if (deal.isWon) {
      EXPECT_THAT(round.after, testing::AnyOf(Names{"GameSettleUI"}, Names{"GameRecordUI", "GameSettleUI"}));
      EXPECT_EQ(Shown<SettlementBinding>("GameSettleUI").text_coin->value->GetText(),
                WriteNumber(CreditService::Instance()->GetCredit() - before));
    } else {
      EXPECT_EQ(round.after, Names{"GameRetryUI"});
      const bool isHopeless = deal.seed == 2;
      EXPECT_THAT(Shown<GameRetryComponent>("GameRetryUI").text_undo->GetText(),
                  testing::StartsWith(GetText(isHopeless ? "Undo_Useless" : "Undo_Free")));
    }
  }
}

TEST_F(WholeRoundsTest, PayWhatTheyPromiseAtTheirEnd) {
  dynamic_cast<DesktopHost&>(Host::Current()).Play("video=watched");
  int collected = 0;
  for (const std::uint32_t seed : {1, 2, 3, 4, 5, 6, 7, 8, 9, 11}) {
    SCOPED_TRACE(seed);
    Begin(seed == 1 ? "btn_playAgain" : "", seed);
    Play();
    for (; const LeftOfferCom* row = FindRow(); ++collected) {
      const std::string promised = row->amount->GetText();
      TakePicture("left");
      ASSERT_EQ(Collect(*row), promised);
    }
    server.Do([seen = CreditService::Instance()->GetCredit()](server::Game& game) {
      EXPECT_EQ(game.database.Row("SELECT credit FROM players")["credit"], seen);
    });
  }
  EXPECT_GE(collected, 2) << "the first win and the fifth pay cash";
}

// As phones do it: nothing is missing, and who taps for a video gets it at the latest a moment later.
TEST_F(WholeRoundsTest, PayTheSameWhenAdvertsAreLoadedOnRequest) {
  dynamic_cast<DesktopHost&>(Host::Current()).Play("adverts=slow video=watched");
  Tap("GamePlayUI", "com_rocket");
  for (int taps = 0; taps < 2; ++taps) {
    ASSERT_TRUE(IsOpen("GameRocketUI")) << taps;
    Tap("GameRocketUI", "btn_free");
  }
  EXPECT_FALSE(IsOpen("GameRocketUI"));
  EXPECT_TRUE(Data().IsRocketActive());

  int videos = 0;
  for (const std::uint32_t seed : {1, 3, 5}) {
    Begin("btn_playAgain", seed);
    const bool isGivenUp = seed > 1;
    isGivenUp ? GiveUp() : void(Play());
    while (const LeftOfferCom* row = FindRow()) {
      const std::string promised = row->amount->GetText();
      videos += row->cont_price->GetPage() == LeftOfferCom::Price::video;
      TakePicture("left");
      if (Collect(*row) == promised) continue;
      row = FindRow();
      ASSERT_TRUE(row) << promised;
      ASSERT_EQ(Collect(*row), promised);
    }
    ASSERT_EQ(FindFront(), isGivenUp ? "GameLeftUI" : "GameSettleUI");
    if (!isGivenUp) continue;
    EXPECT_EQ(player->world->stock->GetCount(), FightConst::CARDS_IN_DECK) << "the next deal is to be seen";
    Tap("GameLeftUI", "btn_close");
  }
  EXPECT_GE(videos, 2);
}

}  // namespace
}  // namespace velomir

#include "app/game/props/offered_rounds.h"

#include "app/base/events/balances.h"
#include "app/base/events/days.h"
#include "app/base/events/round.h"
#include "app/base/events/start.h"
#include "app/config/text.h"
#include "app/game/challenge/daily_challenge_model.h"
#include "app/game/props/big_diamons_ui.h"
#include "app/game/props/diamond_reward_ui.h"
#include "app/game/props/game_magic_ui.h"
#include "app/game/props/game_rocket_model.h"
#include "app/game/props/game_rocket_ui.h"
#include "app/game/round/game_play_ui_ctrl.h"
#include "app/game/round/game_play_ui_model.h"
#include "app/game/table/round_offers.h"
#include "app/lobby/dialogs/reward_transition_ui.h"
#include "app/session/credit_service.h"
#include "app/session/player_game_data.h"
#include "framework/core/app.h"

namespace velomir {

struct OfferedRounds::Offer {
  enum Kind { diamonds, time, wand };
  const char* screen;
  const char* button;
  Kind kind = diamonds;
};

OfferedRounds::OfferedRounds() {
  Add<DailyChallengeModel>();
  Add<GamePlayUIModel>();
  Add<GamePlayUICtrl>();
  Add<RewardTransitionUICtrl>();
  Add<GameRocketModel>();
  Add<GameRocketUICtrl>();
  Add<GameMagicUICtrl>();
  Add<DiamondRewardUICtrl>();
  Add<BigDiamonsUICtrl>();
  App::UserInfo() = UserInfo{"1"};
  Raise(CtrlMsg::Game_Start);
  player.Wait();
}

int OfferedRounds::ReadAmount(std::string text) {
  std::erase_if(text, [](char sign) { return sign < '0' || sign > '9'; });
  return std::stoi(text);
}

// What the rocket's sentence says: "5 min" or "04:37".
int OfferedRounds::ReadSeconds(const std::string& sentence) {
  const std::string around = GetText("Rocket_Offer", "|");
  const std::string time = sentence.substr(around.find('|'), sentence.size() + 1 - around.size());
  const int figure = ReadAmount(time);
  const bool isClock = time.find(':') != std::string::npos;
  return isClock ? figure / 100 * 60 + figure % 100 : figure * 60;
}

std::string OfferedRounds::PlayRound(std::uint32_t seed, const std::string& videos) {
  constexpr int kMostSteps = 250;
  phone.Play("video=" + videos);
  Raise(CtrlMsg::ServerNewDays);
  prefs.rocketDuration = 0;
  player.Deal(seed);
  movesAtLast_ = 0;
  for (int step = 0; step < kMostSteps && !player.IsOver(); ++step) {
    const bool isReady = player.Wait();
    if (player.IsOver()) break;
    if (!isReady) return "the table is stuck";
    if (std::string fault = player.FindFault(); !fault.empty()) return fault;
    Ask(step);
    if (step % 4 == 0) Pass(0.8f);
    if (std::string fault = Answer(videos); !fault.empty()) return fault;
    if (!player.IsOver()) player.PlayOn();
  }
  return {};
}

void OfferedRounds::Ask(int step) {
  if (step % 40 == 8) Click(*Table().com_rocket);
  if (step % 40 == 20) {
    movesAtLast_ = -RoundOffers::kMovesBetween;  // who taps for it needn't wait
    Raise(GamePlayUIModelMsg::UIEvent_Balloon_OnClick);
  }
  if (step % 40 == 32) Click(*Table().com_magic);
}

std::string OfferedRounds::Answer(const std::string& videos) {
  for (const Offer& offer :
       {Offer{"DiamondRewardUI", "btn_free"}, Offer{"BigDiamonsUI", "btn_collect"},
        Offer{"GameRocketUI", "btn_free", Offer::time}, Offer{"GameMagicUI", "btn_free", Offer::wand}}) {
    if (!IsOpen(offer.screen)) continue;
    const std::string fault = Answer(offer, videos);
    if (!fault.empty()) return offer.screen + (": " + fault);
  }
  return {};
}

std::string OfferedRounds::Answer(const Offer& offer, const std::string& videos) {
  ++offers[offer.screen];
  if (!player.world->IsIdle()) return "it covers a move";
  const int moves = PlayerGameData::Instance()->roundMoves;
  if (offer.kind == Offer::diamonds &&
      moves - std::exchange(movesAtLast_, moves) < RoundOffers::kMovesBetween) {
    return "it comes too soon";
  }
  const auto& screen = Shown<UiComponent>(offer.screen);
  const PlayerGameData& round = *PlayerGameData::Instance();
  const int time = round.roundTime, score = round.roundScore, before = GetBalance(offer);
  const int promised = videos == "watched" ? GetPromise(offer) : 0;
  Click(*screen.FindPart(offer.button));
  Pass(0.3f);
  // A second may have passed.
  const int difference = std::abs(GetBalance(offer) - before - promised);
  if (difference > (offer.kind == Offer::time)) return "it pays something else";
  if (videos != "watched") Click(*screen.FindPart("btn_close"));
  Raise(CtrlMsg::Request_Delayed);  // no server answers here, for which the big offer waits
  if (IsOpen(offer.screen)) return "it doesn't go";
  if (player.IsOver()) return {};  // the next round's figures
  return round.roundTime > time + 1 || round.roundScore < score - 10 ? "it costs time or points" : "";
}

int OfferedRounds::GetPromise(const Offer& offer) {
  if (offer.kind == Offer::wand) return 1;
  const auto& frame = dynamic_cast<OfferFrameCom&>(*Shown<UiComponent>(offer.screen).FindPart("offer"));
  return offer.kind == Offer::time ? ReadSeconds(frame.sentence->GetText())
                                   : ReadAmount(frame.amount->GetText());
}

int OfferedRounds::GetBalance(const Offer& offer) {
  switch (offer.kind) {
    case Offer::time:
      return prefs.rocketDuration;
    case Offer::wand:
      return prefs.daily["Get_N_Free_Magic_wands"];
    default:
      return CreditService::Instance()->GetCredit();
  }
}

}  // namespace velomir

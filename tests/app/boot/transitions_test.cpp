#include <fmt/format.h>
#include <gtest/gtest.h>

#include <deque>
#include <map>
#include <set>
#include <thread>

#include "app/base/events/home.h"
#include "app/game/table/round_offers.h"
#include "app/game/table/table_player.h"
#include "app/session/outbox.h"
#include "app/support/played_game.h"
#include "app/support/shown_screens.h"
#include "engine/draw/display.h"
#include "engine/frame/engine.h"
#include "engine/host/desktop_host.h"
#include "engine/input/pointer_system.h"
#include "engine/time/time.h"
#include "engine/ui/list.h"
#include "engine/ui/parts.h"
#include "places/places.h"
#include "server/files.h"
#include "support/layers.h"

namespace velomir {
namespace {

// Sees in each frame which screen lies in front, on its way in or out too, and how much light the masks leave
// to what is beneath. Players don't see what is there for a moment; they see that something flashes up.
class Watcher : public Module {
 public:
  static constexpr double kMoment = 0.25, kFlash = 1;  // seconds

  Watcher() { Listen(AppMsg::UIEvent_UIOpen, &Watcher::OnOpen); }

  void Look() {
    const Screen* front = nullptr;
    for (const Screen& one : screens_) {
      if (one.IsSeen() && (!front || front->GetPlace() < one.GetPlace())) front = &one;
    }
    for (const Screen& notice : std::exchange(notices_, {})) {
      if (front && notice.IsSeen() && notice.GetPlace() < front->GetPlace())
        faults_ += notice.name + " rises behind " + front->name + "\n";
    }
    const std::string name = front ? front->name : "the table";
    if (const double time = Follow(fronts_, name); time < kMoment) Blame("a screen", time);
    const float light = GetLight();
    if (light > 0.4f && light < 0.6f) return;  // on its way
    const bool isDark = light < 0.5f;
    if (const double time = Follow(lights_, isDark); time < kFlash && isDark) Blame("the light", time);
  }

  std::string TakeFaults() { return std::exchange(faults_, ""); }

 private:
  struct Screen {
    std::string name;
    Ref<UiComponent> component;
    bool IsSeen() const {
      // A wait comes softly, and may end at any time.
      return component && component->IsShown() && name != "GameLoadingUI";
    }
    std::pair<int, int> GetPlace() const {
      return {component->GetParent()->GetIndex(), component->GetIndex()};
    }
  };
  template<class State>
  using History = std::vector<std::pair<State, double>>;

  void OnOpen(const Ref<BaseUI>& ui) {
    std::erase_if(screens_, [](const Screen& one) { return !one.component; });
    const Screen opened{ui->uiName, ui->baseUI};
    const bool isNotice = !ui->uiInfo.isClosetWorldRaycast && ui->uiInfo.layerType > UILayerType::Normal;
    (isNotice ? notices_ : screens_).push_back(opened);
  }

  // How long the state was there that ends now, if it came after another one.
  template<class State>
  static double Follow(History<State>& past, const State& state) {
    const double now = Time::Get().realNow;
    if (!past.empty() && past.back().first == state) return INFINITY;
    past.emplace_back(state, now);
    return past.size() > 2 ? now - past[past.size() - 2].second : INFINITY;
  }

  void Blame(const char* what, double time) {
    faults_ += fmt::format("{} flashed up for {:.2f} s:", what, time);
    for (std::size_t i = fronts_.size() - std::min<std::size_t>(fronts_.size(), 5); i < fronts_.size(); ++i)
      faults_ += fmt::format(" {:.2f} {}", fronts_[i].second, fronts_[i].first);
    faults_ += "\n";
  }

  std::vector<Screen> screens_, notices_;
  History<std::string> fronts_;
  History<bool> lights_;
  std::string faults_;
};

// Taps every button that it finds behind those of home, of the table and of what a round offers.
class TransitionsTest : public testing::TestWithParam<float> {
 protected:
  using Path = std::vector<std::string>;
  using Buttons = std::map<std::string, Ref<UiObject>>;

  TransitionsTest() {
    Display::SetSize({720, 1280});
    game_.Start();
    auto& phone = dynamic_cast<DesktopHost&>(Host::Current());
    phone.openPage = [](const std::string&) { return true; };
    phone.Play("video=watched");
    EXPECT_TRUE(game_.PlayUntilStarted());
    EXPECT_TRUE(game_.TellAge());
    PlayForWeeks();
    EXPECT_TRUE(game_.SignIn());
    EXPECT_TRUE(game_.PlayUntil([] { return GamePlayWorld::Get()->IsIdle(); }));
    game_.CloseGreetings();
    watcher_.reset(new Watcher);
    player_.emplace();
  }

  // That is enough for every order.
  void PlayForWeeks() {
    server_.Do([](server::Game& game) {
      game.database.Run("INSERT INTO scores SELECT 0, id, 5200, 0 FROM players");
      for (int day = 1; day <= 200; ++day) {
        game.database.Run("INSERT INTO days (player, day, videos) SELECT id, ?, 20 FROM players",
                          game.clock.Day() - day);
      }
    });
    PreferencesMgr::Instance()->max_score = 5200;
  }

  void Play(float seconds) {
    for (; seconds > 0; seconds -= 1 / 60.f) {
      Engine::Get().Step(1 / 60.f);
      watcher_->Look();
      if (server_.IsSilent()) continue;
      server_.Do([](server::Game&) {});
      if (!Outbox::Instance()->IsSettled()) std::this_thread::sleep_for(std::chrono::milliseconds(3));
    }
  }

  static void FindButtons(const UiGroup& group, const std::string& path, Buttons& found) {
    for (int i = 0; i < group.GetPartCount(); ++i) {
      UiObject& part = group.GetPart(i);
      if (!part.IsShown()) continue;
      const std::string name = path + "/" + (part.name.empty() ? std::to_string(i) : part.name);
      const auto* button = dynamic_cast<const UiButton*>(&part);
      if (button && !part.onClick.IsEmpty()) {
        if (button->IsEnabled()) found[name] = &part;
      } else if (const auto* inner = dynamic_cast<const UiGroup*>(&part)) {
        FindButtons(*inner, name, found);
      }
      auto* list = dynamic_cast<UiList*>(&part);
      if (list && !list->onRowClick.IsEmpty() && list->GetCount() > 0) found[name + "/row"] = list->GetRow(0);
    }
  }
  static Buttons FindButtons() {
    Buttons found;
    const BaseUI* dialog = UIMgr::Instance()->GetFrontDialog();
    if (dialog) return FindButtons(*dialog->baseUI, dialog->uiName, found), found;
    for (const char* screen : {IsOpen("MainUI") ? "MainUI" : "GamePlayUI", "BasicInfoUI"})
      FindButtons(Shown<UiComponent>(screen), screen, found);
    return found;
  }

  // False if that isn't there any more.
  bool Do(const std::string& step) {
    static const std::map<std::string, RoundOffer> kOffers = {{"a combo", RoundOffer::combo},
                                                              {"a card", RoundOffer::card},
                                                              {"a gift box", RoundOffer::giftBox},
                                                              {"cash", RoundOffer::cash}};
    if (kOffers.contains(step)) return RoundOffers::Instance()->Open(kOffers.at(step)), true;
    if (step == "home") return Raise(UICtrlMsg_Logic::Ctrl_MainUI_Open), true;
    if (step == "a win") return Win(), true;
    const Buttons buttons = FindButtons();
    const auto button = buttons.find(step);
    if (button == buttons.end()) return false;
    const Vec2 place = button->second->ToDisplay(button->second->GetSize() * 0.5f);
    PointerSystem::Get().Press(0, place);
    PointerSystem::Get().Release(0, place);
    return true;
  }

  void Win() {
    player_->isWon = false;
    ASSERT_TRUE(player_->Wait());
    player_->Lay(
        "foundation0: ac 2c 3c 4c 5c 6c 7c 8c 9c tc jc; foundation1: ad 2d 3d 4d 5d 6d 7d 8d 9d td jd qd kd;"
        "foundation2: ah 2h 3h 4h 5h 6h 7h 8h 9h th jh qh kh;"
        "foundation3: as 2s 3s 4s 5s 6s 7s 8s 9s ts js qs ks; display0: -kc qc");
    for (const RoundOffer offer : {RoundOffer::combo, RoundOffer::card, RoundOffer::giftBox})
      RoundOffers::Add(offer);
    player_->Tap(player_->Card("qc"));
    Play(6);
  }

  // Unseen, it would still take the taps on what lies beneath.
  static void ExpectNothingLeft() {
    EXPECT_EQ(static_cast<int>(ListParts().size()), UIMgr::Instance()->GetExistDynamicUICount());
  }

  // By the ways out of all that is open.
  void GoToTable() {
    for (int i = 0; i < 40; ++i) {
      const bool isCovered = UIMgr::Instance()->GetFrontDialog();
      if (isCovered) Raise(AppMsg::KeyCode_Escape);
      if (!isCovered && !IsOpen("MainUI")) {
        Play(1);
        return ExpectNothingLeft();
      }
      if (!isCovered) Do("MainUI/btn_play");
      Play(1.6f);
    }
    FAIL() << "no way out of " << UIMgr::Instance()->GetFrontDialog()->uiName;
  }

  bool Go(const Path& path) {
    GoToTable();
    server_.Do([](server::Game& game) {
      game.database.Run("UPDATE players SET credit = 450000, usd = 20000, pp = 50000");
    });
    for (const std::string& step : path) {
      if (!Do(step)) return false;
      Play(1.6f);
    }
    return true;
  }

  PlayedServer server_{server::ReadJsonFile(InAssets("operation.json")),
                       server::ReadJsonFile(InAssets("tables.json"))};
  PlayedGame game_{server_.Url()};
  Owned<Watcher> watcher_;
  std::optional<TablePlayer> player_;
};

TEST_P(TransitionsTest, ShowNothingForAMoment) {
  std::deque<Path> paths = {{}, {"home"}, {"a combo"}, {"a card"}, {"a gift box"}, {"cash"}, {"a win"}};
  std::set<std::string> tapped, seen;
  while (!paths.empty()) {
    const Path path = paths.front();
    std::string next;
    if (Go(path)) {
      for (const auto& [name, button] : FindButtons()) {
        if (next.empty() && tapped.insert(name).second) next = name;
      }
    }
    if (next.empty()) {
      paths.pop_front();
      continue;
    }
    // Yes to all that is asked.
    for (std::string step = next; Do(step); step = "AffirmUI/0/btn_affirm") {
      if (GetParam() > 0) server_.Pause();
      Play(GetParam());
      if (server_.IsSilent()) server_.GoOn();
      Play(3);
    }
    EXPECT_EQ(watcher_->TakeFaults(), "") << fmt::format("{} > {}", fmt::join(path, " > "), next);
    const BaseUI* dialog = UIMgr::Instance()->GetFrontDialog();
    if (!dialog || !seen.insert(dialog->uiName).second) continue;
    paths.push_back(path);
    paths.back().push_back(next);
  }
  EXPECT_GT(tapped.size(), 140);
  EXPECT_GT(seen.size(), 35);
  EXPECT_TRUE(seen.contains("GameSettleUI"));
}

INSTANTIATE_TEST_SUITE_P(WithAnswers, TransitionsTest, testing::Values(0, 2),  // seconds later
                         [](const auto& one) { return one.param > 0 ? "Late" : "AtOnce"; });

}  // namespace
}  // namespace velomir

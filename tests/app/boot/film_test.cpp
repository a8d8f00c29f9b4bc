#include <fmt/format.h>
#include <gtest/gtest.h>

#include <cstdlib>
#include <fstream>
#include <list>
#include <map>
#include <sstream>

#include "app/base/events/round.h"
#include "app/game/table/round_offers.h"
#include "app/game/table/table_player.h"
#include "app/support/played_game.h"
#include "app/support/shown_screens.h"
#include "engine/base/clock.h"
#include "engine/draw/display.h"
#include "engine/frame/engine.h"
#include "engine/host/desktop_host.h"
#include "engine/input/pointer_system.h"
#include "engine/scene/world.h"
#include "engine/sound/audio_source.h"
#include "engine/time/time.h"
#include "engine/time/tween.h"
#include "engine/ui/input.h"
#include "engine/ui/list.h"
#include "framework/core/app.h"
#include "framework/net/app_global.h"
#include "framework/net/ws_net_mgr.h"
#include "places/places.h"
#include "server/files.h"
#include "support/noon.h"

namespace velomir {
namespace {

// Plays the whole game by a script and draws what it films frame by frame, to look at motion:
//   VELOMIR_FILM=script.txt VELOMIR_PICTURES=/tmp/out app_test --gtest_filter='Film*'
// VELOMIR_SIZE=1080x2400 is another display. Each line is one of these; seconds are the game's, places are
// pixels.
//   play 2                 goes on without drawing
//   film 1.5 results 30    saves results-0001.png and so on, 30 a second
//   picture home           saves home.png
//   until GameSettleUI     plays until this screen lies in front, or none does: "until none"
//   greetings              closes what greets the player, and tells their age
//   tap MainUI btn_task    a part of an open screen; of a list, its rows count: tap TaskUI list_task 0 btn_go
//   tap 360 640
//   press 360 640, move 360 700, release 360 700
//   drag 360 640 600 1200 0.5    from one place to another in so many seconds, while the next lines run
//   type ann@example.com   into the field that was tapped last
//   card 5h                taps a card
//   on                     does something that makes sense on the table, mostly
//   lay display0: kh qs; display1: jd     the table anew: see TablePlayer::Lay
//   win                    lays a round that is won with the next tap: card jd
//   restart                the game starts anew
//   gift                   sends a gift box across the table
//   back                   the phone's back key
//   earn combo             an offer waits in the round: combo, card, giftBox or cash
//   offer combo            the same, and it comes at once
//   phone video=closed     how the phone behaves from now on: see DesktopHost
//   books UPDATE players SET credit = 5000    changes what the server has
//   silence on             the server answers nothing, until "silence off"
//   cut                    the connection breaks off
//   pass 86400             so many seconds go by at once, for the game and its server
//   pass 23:59:57          the same, until that time of the day
//   away 3600              the same, while another app lies in front
//   listen                 writes each sound that begins from now on, and when
class Film : public Tracked {
 public:
  explicit Film(const char* pictures) : pictures_(pictures) {
    setenv("SDL_VIDEODRIVER", "offscreen", 0);
    if (const char* size = std::getenv("VELOMIR_SIZE")) std::sscanf(size, "%fx%f", &display_.x, &display_.y);
    Display::SetSize(display_);
    Clock::HoldStill(kNoon * 1000);
    Engine::Get().onFrame.Add({this, &Film::Tick});
    game_.Start();
    if (!game_.PlayUntilStarted()) throw std::runtime_error("the game doesn't start");
  }

  ~Film() override { Clock::Release(); }

  void Do(const std::string& line) {
    std::istringstream words(line);
    std::string verb, name;
    words >> verb >> name;
    const auto number = [&](float otherwise) {
      float value = otherwise;
      return words >> value ? value : otherwise;
    };
    const std::string rest = line.substr(std::min(line.size(), verb.size() + 1));
    PointerSystem& pointers = PointerSystem::Get();
    if (verb == "play") return game_.Play(std::stof(name));
    if (verb == "film") {
      std::string title;
      words >> title;
      return Draw(std::stof(name), title, number(30));
    }
    if (verb == "picture") return Draw(0, name, 60);
    if (verb == "until") return Await(name);
    if (verb == "greetings") return Greet();
    if (verb == "tap" && std::isdigit(name[0])) return Tap({std::stof(name), number(0)});
    if (verb == "tap") return TapPart(name, words);
    if (verb == "press") return pointers.Press(0, {std::stof(name), number(0)});
    if (verb == "move") return pointers.Move(0, {std::stof(name), number(0)});
    if (verb == "release") return pointers.Release(0, {std::stof(name), number(0)});
    if (verb == "drag") {
      const Vec2 from{std::stof(name), number(0)}, to{number(0), number(0)};
      return Drag(from, to, number(0.5f));
    }
    if (verb == "type") return void(UiInput::TakeEvent({.type = DisplayEvent::Type::Text, .text = rest}));
    if (verb == "on") return Player().PlayOn();
    if (verb == "card") return Player().Tap(Player().Card(name));
    if (verb == "lay") return Player().Lay(rest);
    if (verb == "win") {
      return Player().Lay(
          "foundation0: ac 2c 3c 4c 5c 6c 7c 8c 9c tc; foundation1: ad 2d 3d 4d 5d 6d 7d 8d 9d td;"
          "foundation2: ah 2h 3h 4h 5h 6h 7h 8h 9h th; foundation3: as 2s 3s 4s 5s 6s 7s 8s 9s ts;"
          "display0: -ks jd; display1: kh qs jh; display2: kc qd js; display3: kd qc; display5: qh jc");
    }
    if (verb == "restart") return Restart();
    if (verb == "gift") return Raise(GamePlayMsg_Logic::GameControlUIEvent_BalloonRound);
    if (verb == "back") return Raise(AppMsg::KeyCode_Escape);
    if (verb == "earn") return RoundOffers::Add(kOffers.at(name));
    if (verb == "offer") return RoundOffers::Instance()->Open(kOffers.at(name));
    if (verb == "silence") return name == "on" ? server_.Pause() : server_.GoOn();
    if (verb == "cut") return WSNetMgr::Instance()->BreakOff();
    if (verb == "phone") return dynamic_cast<DesktopHost&>(Host::Current()).Play(rest);
    if (verb == "books") {
      const char* sql = books_.emplace_back(rest).c_str();
      return server_.Do([&](server::Game& game) { game.database.Run(sql); });
    }
    if (verb == "pass") return Engine::Get().Step(ReadSeconds(name));
    if (verb == "away") return Leave(std::stof(name));
    if (verb == "listen") return void(isListening_ = true);
    if (!verb.empty() && verb[0] != '#') throw std::runtime_error("unknown: " + line);
  }

 private:
  const std::map<std::string, RoundOffer> kOffers = {{"combo", RoundOffer::combo},
                                                     {"card", RoundOffer::card},
                                                     {"giftBox", RoundOffer::giftBox},
                                                     {"cash", RoundOffer::promisedCash}};

  TablePlayer& Player() { return player_ ? *player_ : player_.emplace(); }

  void Draw(float seconds, const std::string& title, float perSecond) {
    Display::Open("Film", display_);
    Display::SetFrameRate(0);
    if (isListening_) fmt::print("{:7.2f} {} is filmed\n", Time::Get().realNow, title);
    int count = 0;
    do {
      Engine::Get().Step(1 / perSecond);
      const std::string number = seconds > 0 ? fmt::format("-{:04}", ++count) : "";
      Display::SavePng(fmt::format("{}/{}{}.png", pictures_, title, number));
    } while (static_cast<float>(count) < seconds * perSecond);
    Display::Close();
  }

  void Await(const std::string& name) {
    const bool isThere = game_.PlayUntil([&] {
      const BaseUI* front = UIMgr::Instance()->GetFrontDialog();
      return name == (front ? front->uiName : "none");
    });
    if (!isThere) throw std::runtime_error("waited in vain for " + name);
  }

  void Restart() {
    App::Restart();
    game_.PlayUntil([] { return !AppGlobal::Get().IsGameStart; });
    if (!game_.PlayUntilStarted()) throw std::runtime_error("the game doesn't start again");
    if (player_) player_->world = &GamePlayWorld::Create();
  }

  void Greet() {
    if (!game_.TellAge()) throw std::runtime_error("the age isn't told");
    game_.PlayUntil([] { return GamePlayWorld::Get()->IsIdle(); });
    game_.CloseGreetings();
  }

  static void Tap(Vec2 place) {
    PointerSystem::Get().Press(0, place);
    PointerSystem::Get().Release(0, place);
  }
  void Drag(Vec2 from, Vec2 to, float seconds) {
    PointerSystem& pointers = PointerSystem::Get();
    pointers.Press(0, from);
    const auto move = [=, &pointers](float t) { pointers.Move(0, from + (to - from) * t); };
    Tween::Start(this, seconds, move)->OnComplete({this, [=, &pointers] { pointers.Release(0, to); }});
  }
  static void TapPart(const std::string& screen, std::istream& path) {
    UiObject* part = &Shown<UiComponent>(screen.c_str());
    for (std::string name; path >> name;) {
      auto* list = dynamic_cast<UiList*>(part);
      part = list ? list->GetRow(std::stoi(name)) : dynamic_cast<UiComponent&>(*part).FindPart(name);
      if (!part) throw std::runtime_error(screen + " has no " + name);
    }
    Tap(part->ToDisplay(part->GetSize() * 0.5f));
  }

  // The phone's clock and the server's go on with the film.
  void Tick() {
    Clock::Advance(Time::Get().realDelta);
    if (isListening_) Hear();
    if (server_.IsSilent()) return;
    server_.Do([now = Clock::UtcMillis() / 1000](server::Game& game) {
      game.clock.shift += now - game.clock.Now();
    });
  }

  static float ReadSeconds(const std::string& text) {
    int hour = 0, minute = 0, second = 0;
    if (std::sscanf(text.c_str(), "%d:%d:%d", &hour, &minute, &second) < 3) return std::stof(text);
    const std::int64_t passed = Clock::UtcMillis() % 86'400'000;
    return static_cast<float>((hour * 3600 + minute * 60 + second) * 1000LL - passed) / 1000;
  }

  static void Leave(float seconds) {
    PointerSystem::Get().CancelAll();
    World::Get().TellFocus(false);
    World::Get().TellPause(true);
    Engine::Get().Step(seconds);
    World::Get().TellPause(false);
    World::Get().TellFocus(true);
  }

  void Hear() {
    std::map<const AudioSource*, std::string> heard;
    for (const auto& root : World::Get().GetRoots()) {
      root->Walk([&](SceneObject& object) {
        for (const AudioSource* source : object.GetAll<AudioSource>()) {
          if (source->IsPlaying()) heard[source] = source->GetClip()->GetName();
        }
      });
    }
    const auto tell = [](const auto& these, const auto& others, const char* what) {
      for (const auto& [source, name] : these) {
        const auto other = others.find(source);
        if (other == others.end() || other->second != name)
          fmt::print("{:7.2f} {}{}\n", Time::Get().realNow, name, what);
      }
    };
    tell(heard, heard_, "");
    std::erase_if(heard_, [](const auto& one) { return !one.first->isLoop; });
    tell(heard_, heard, " ends");
    heard_ = std::move(heard);
  }

  std::string pictures_;
  Vec2 display_{720, 1280};
  std::list<std::string> books_;  // the database knows a statement by its address
  PlayedServer server_{server::ReadJsonFile(InAssets("operation.json")),
                       server::ReadJsonFile(InAssets("tables.json"))};
  PlayedGame game_{server_.Url()};
  std::optional<TablePlayer> player_;
  bool isListening_ = false;
  std::map<const AudioSource*, std::string> heard_;
};

TEST(FilmTest, Script) {
  const char *const script = std::getenv("VELOMIR_FILM"), *const pictures = std::getenv("VELOMIR_PICTURES");
  if (!script || !pictures) GTEST_SKIP() << "nothing to film";
  std::ifstream lines(script);
  ASSERT_TRUE(lines) << script;
  Film film(pictures);
  for (std::string line; std::getline(lines, line);) film.Do(line);
}

}  // namespace
}  // namespace velomir

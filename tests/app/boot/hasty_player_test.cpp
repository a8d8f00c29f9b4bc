#include <gtest/gtest.h>

#include <random>

#include "app/support/played_game.h"
#include "engine/draw/display.h"
#include "engine/host/desktop_host.h"
#include "engine/input/pointer_system.h"
#include "engine/scene/world.h"
#include "engine/ui/parts.h"
#include "framework/core/app.h"
#include "framework/ui/ui_mgr.h"

namespace velomir {
namespace {

// A child with the phone in its hands: it taps and drags, on buttons mostly, while calls come in and dialogs
// are on their way. Any logged error fails the test.
class HastyPlayerTest : public testing::Test {
 protected:
  int Dice(int sides) { return static_cast<int>(dice_() % sides); }
  Vec2 Anywhere() {
    const Vec2 size = Display::GetSize();
    return {static_cast<float>(Dice(static_cast<int>(size.x))),
            static_cast<float>(Dice(static_cast<int>(size.y)))};
  }

  Vec2 SomeButton() {
    std::vector<Vec2> places;
    for (int layer = 0; layer <= static_cast<int>(UILayerType::System); ++layer) {
      FindButtons(UIMgr::Instance()->GetLayer(static_cast<UILayerType>(layer)), places);
    }
    return places.empty() ? Anywhere() : places[Dice(static_cast<int>(places.size()))];
  }
  static void FindButtons(const UiGroup& group, std::vector<Vec2>& places) {
    for (int i = 0; i < group.GetPartCount(); ++i) {
      const UiObject& part = group.GetPart(i);
      if (!part.IsShown()) continue;
      if (dynamic_cast<const UiButton*>(&part)) {
        places.push_back(part.ToDisplay(part.GetSize() * 0.5f));
      } else if (const auto* inner = dynamic_cast<const UiGroup*>(&part)) {
        FindButtons(*inner, places);
      }
    }
  }

  void Touch() {
    PointerSystem& pointers = PointerSystem::Get();
    const int finger = Dice(8) / 7;
    Vec2 place = Dice(3) ? SomeButton() : Anywhere();
    pointers.Press(finger, place);
    if (Dice(4) == 0) {
      game_.Play(0.02f);
      pointers.Move(finger, place = Anywhere());
      game_.Play(0.02f);
    }
    if (Dice(20)) pointers.Release(finger, place);
  }
  void Unfold() {
    static constexpr Vec2 kSizes[] = {{720, 1280}, {1080, 2400}, {768, 1024}, {640, 960}};
    Display::SetSize(kSizes[Dice(4)]);
  }
  void TakeCall() {
    PointerSystem::Get().CancelAll();
    World::Get().TellPause(true);
    game_.Play(0.1f);
    World::Get().TellPause(false);
  }

  std::mt19937 dice_{5};
  PlayedServer server_;
  PlayedGame game_{server_.Url()};
};

TEST_F(HastyPlayerTest, LeavesAGameThatCanBePlayed) {
  Display::SetSize({720, 1280});
  dynamic_cast<DesktopHost&>(Host::Current()).openPage = [](const std::string&) { return true; };
  game_.Start();
  for (int start = 0; start < 2; ++start) {
    ASSERT_TRUE(game_.PlayUntilStarted());
    for (int i = 0; i < 600; ++i) {
      Touch();
      if (Dice(50) == 0) TakeCall();
      if (Dice(50) == 0) Unfold();
      if (Dice(2)) game_.Play(0.02f * static_cast<float>(1 + Dice(20)));
    }
    // The player may not have been greeted yet.
    do {
      UIMgr::Instance()->CloseAllUI();
      game_.Play(1);
    } while (UIMgr::Instance()->GetFrontDialog());
    // At the second start there is a lot to spend.
    server_.Do([](server::Game& game) {
      game.database.Run("UPDATE players SET birth = '1990-05', credit = 450000, usd = 20000, pp = 50000");
    });
    // A slow machine may have lost the connection just now.
    EXPECT_TRUE(World::Get().isPickingEnabled || UIMgr::Instance()->IsExistUI("ReconnectUI"));
    App::Restart();
    game_.Play(0.5f);
  }
}

}  // namespace
}  // namespace velomir

#include "app/boot/stage_scene.h"

#include <gtest/gtest.h>

#include "app/support/load_tables.h"
#include "engine/base/log.h"

namespace velomir {
namespace {

TEST(StageScene, IsShownOnceForEachTimeThatItIsEntered) {
  LoadTables();
  int shown = 0;
  const int sink =
      LogUtil::AddSink([&](LogLevel, std::string_view line) { shown += line == "[LobbyScene]ShowScene"; });
  StageScene lobby(1, "LobbyScene", "Loading_Home");
  for (int times = 1; times <= 2; ++times) {
    lobby.Enter();
    EXPECT_EQ(shown, times - 1);
    lobby.SwitchSceneComplete({});
    EXPECT_EQ(shown, times);
    lobby.Leave();
    App::SetLoadingUIProgressComplete();  // that of another scene
    EXPECT_EQ(shown, times);
  }
  LogUtil::RemoveSink(sink);
}

}  // namespace
}  // namespace velomir

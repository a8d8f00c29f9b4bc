#include "framework/core/red_dot_dispatcher.h"

#include <gtest/gtest.h>

#include "framework/core/prefs_util.h"

namespace velomir {
namespace {

enum : std::uint32_t { Lobby = 1, Tasks, Mail };

struct DotScreen : Tracked {
  std::string seen;
  void OnRedDot(const RedDotData& dot) { seen += std::to_string(dot.msgId) + (dot.IsRed() ? "+ " : "- "); }
};

class RedDots : public testing::Test {
 protected:
  RedDots() {
    for (std::uint32_t dot : {Lobby, Tasks, Mail}) {
      Dot(dot);
      RedDotDispatcher::Instance()->AddListener(dot, {&screen, &DotScreen::OnRedDot});
    }
    Dot(Tasks).SetParentRoot(Dot(Lobby));
    Dot(Mail).SetParentRoot(Dot(Lobby));
  }
  static RedDotData& Dot(std::uint32_t msgId) { return RedDotDispatcher::Instance()->GetRedDot(msgId); }
  static std::string Stored() { return PrefsUtil::ReadString("RedDotDispatcher_beforeRedDotRecords"); }
  DotScreen screen;
};

TEST_F(RedDots, AParentIsRedWhileAnythingBelowItIs) {
  Dot(Tasks).Update(true);
  EXPECT_EQ(Stored(), "[1,2]");
  Dot(Mail).Update(true);
  Dot(Lobby).Update(false);
  Dot(Tasks).Update(false);
  EXPECT_EQ(screen.seen, "2+ 1+ 3+ 2- ");
  EXPECT_EQ(Stored(), "[1,2]");
  Dot(Mail).Update(false);
  EXPECT_EQ(screen.seen, "2+ 1+ 3+ 2- 3- 1- ");
  EXPECT_EQ(Stored(), "[]");
}

TEST_F(RedDots, AreRememberedBetweenRuns) {
  Dot(Mail).Update(true);
  Globals::Clear();
  EXPECT_TRUE(Dot(Mail).IsRed());
  EXPECT_FALSE(Dot(Tasks).IsRed());
}

}  // namespace
}  // namespace velomir

#include "app/rewards/broadcast/broadcast_ui.h"

#include "app/base/common_const.h"
#include "app/config/text.h"
#include "app/lobby/dialogs/tips_ui.h"
#include "app/support/screen_test.h"

namespace velomir {
namespace {

S2C_broadcast_data News(const std::string& text, int priority = 0) {
  return {.pri = priority, .msg = BroadcastMsg{.def = text}};
}

struct BroadcastTest : ScreenTest {
  BroadcastTest() {
    Add<BroadcastModel>();
    Add<BroadcastUICtrl>();
  }
  void Tell(const std::string& text, int priority = 0) {
    Receive<S2C_broadcast>(fmt::format(R"({{"pri": {}, "msg": {{"def": "{}"}}}})", priority, text));
  }
  BroadcastBarComponent& Strip() { return *Shown<BroadcastCom>("BroadcastUI").com_broad; }
};

TEST_F(BroadcastTest, HandsOutTheMostImportantFirst) {
  BroadcastModel model;
  for (const auto& [text, priority] : {std::pair{"a", 5}, {"b", 3}, {"c", 3}, {"d", 4}, {"e", 9}}) {
    model.AddBroadcast(News(text, priority));
  }
  std::string order;
  while (model.HasNext()) order += model.TakeNextText();
  EXPECT_EQ(order, "eadbc");
  for (int i = 0; i < 100; ++i) model.AddBroadcast(News(std::to_string(i)));
  EXPECT_EQ(model.TakeNextText(), "0");
  for (int i = 1; i < 99; ++i) model.TakeNextText();
  EXPECT_TRUE(model.HasNext()) << "all wait until somebody sees them";
  model.AddBroadcast(News("Check In/Ann/7", 1));
  EXPECT_EQ(model.TakeNextText(), GetText("News_CheckIn", "Ann"));
}

TEST_F(BroadcastTest, LetsNewsRunByOneAfterTheOther) {
  Tell("[color=#FF0000]Ann[/color]");
  Tell("Ben");
  EXPECT_EQ(Strip().text_broadcast1->GetText(), "[color=#FF0000]Ann[/color]");
  EXPECT_EQ(Strip().text_broadcast2->GetText(), "");
  Pass(5);
  EXPECT_EQ(Strip().text_broadcast2->GetText(), "Ben");
  Pass(5);
  EXPECT_FALSE(IsOpen("BroadcastUI"));
}

TEST_F(BroadcastTest, LeavesTheCardsAlone) {
  Add<TipsUICtrl>();
  Tell("Zoe");
  Tell("Ben has missed you.", 1);
  CommonConst::SetOpenBroadcastFunc(false);
  Pass(1);
  EXPECT_FALSE(IsOpen("BroadcastUI")) << "whose buttons the strip would cover";
  Tell("Ann");
  EXPECT_FALSE(IsOpen("BroadcastUI"));
  EXPECT_EQ(Shown<TipsComponent>("TipsUI").text->GetText(), "Ben has missed you.") << "nobody else has";
  Pass(5);
  Tell("Eve has missed you.", 1);
  EXPECT_TRUE(IsOpen("TipsUI"));
  CommonConst::SetOpenBroadcastFunc(true);
  EXPECT_EQ(Strip().text_broadcast1->GetText(), "Zoe") << "nobody has read it to its end";
}

TEST_F(BroadcastTest, TellsWhatCameWhileItLeftBesideTheCards) {
  Add<TipsUICtrl>();
  Tell("Zoe");
  const UiObject& strip = *Shown<BroadcastCom>("BroadcastUI").FindPart("gp_strip");
  Pass(1);
  while (strip.GetAlpha() == 1) Pass(0.02f);
  Tell("Ben has missed you.", 1);
  CommonConst::SetOpenBroadcastFunc(false);
  Pass(1);
  EXPECT_TRUE(IsOpen("TipsUI"));
}

}  // namespace
}  // namespace velomir

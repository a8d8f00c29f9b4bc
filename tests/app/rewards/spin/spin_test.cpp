#include <cmath>

#include "app/ads/videos/paid_videos.h"
#include "app/base/events/dialogs.h"
#include "app/base/events/start.h"
#include "app/config/constant_tables.h"
#include "app/config/text.h"
#include "app/lobby/dialogs/congratulate_ui.h"
#include "app/protocol/balance.h"
#include "app/rewards/spin/spin_extra_ui.h"
#include "app/rewards/spin/spin_model.h"
#include "app/rewards/spin/spin_ui.h"
#include "app/session/ads_const.h"
#include "app/session/credit_service.h"
#include "app/session/doors.h"
#include "app/support/screen_test.h"
#include "engine/base/random.h"
#include "framework/core/config_mgr.h"

namespace velomir {
namespace {

struct SpinTest : ScreenTest {
  SpinTest() {
    Add<SpinModel>();
    Add<SpinUICtrl>();
    Add<SpinExtraUICtrl>();
  }

  SpinComponent& Open() {
    Raise(UICtrlMsg_Logic::Ctrl_SpinOpen);
    Pass(0.5f);
    return Shown<SpinComponent>("SpinUI");
  }
  void Watch(UiObject& button, const char* course = "watched") {
    phone.Play("video=" + std::string(course));
    Click(button);
    Pass(0.2f);
  }
  SpinExtraComponent& Extra() { return Shown<SpinExtraComponent>("SpinExtraUI"); }
  // All that the wheel can pay, added up: each prize raises it by its amount.
  double Belongings() const {
    return CreditService::Instance()->GetCredit() + prefs.magicCount + prefs.rocketDuration + prefs.coin;
  }
};

TEST_F(SpinTest, StopsOnThePrizeAndPaysWhatItShows) {
  Random::Seed(3);
  SpinComponent& wheel = Open();
  for (int spin = 0; spin < 25; ++spin) {
    prefs.spinCount = prefs.spinColdStamp = 0;
    prefs.rocketDuration = CommonVOStatic::Get().rocketTimeLimit * 60;
    Watch(*wheel.btn_free);
    EXPECT_FALSE(wheel.btn_close->IsEnabled());
    Pass(2.5f);
    const SpinNewVO row = SpinModel::GetRow();
    const float turned = wheel.com_spin->turning->GetRotation() + 45.f * static_cast<float>(row.index);
    EXPECT_NEAR(std::remainder(turned, 360.f), 0, 0.01f) << "slot " << row.index;
    const int amount = Find<SpinModel>()->GetAmount();
    EXPECT_GE(amount, row.showLowLimit);
    EXPECT_LE(amount, row.showUpLimit);
    const double before = Belongings();
    Click(*Extra().btn_close);
    Pass(0.5f);
    EXPECT_EQ(Belongings(), before + amount);
  }
  EXPECT_EQ(prefs.daily["play_N_Free_Lucky_Spin"], 25);
}

TEST_F(SpinTest, VideosRaiseThePrizeByWhatTheyOfferAndNoFurtherThanTheTop) {
  SpinComponent& wheel = Open();
  for (int raised = 0; raised < 10;) {
    prefs.spinCount = prefs.spinColdStamp = 0;
    prefs.rocketDuration = CommonVOStatic::Get().rocketTimeLimit * 60;
    Watch(*wheel.btn_free);
    Pass(2.5f);
    const SpinModel& model = *Find<SpinModel>();
    const double before = Belongings();
    const int most = model.GetRow().rewardUpLimit;
    const bool isRaised = model.GetExtra();
    while (model.GetExtra()) {
      const int amount = model.GetAmount(), extra = static_cast<int>(model.GetExtra()->amount);
      Watch(*Extra().btn_watchAD, "closed");
      EXPECT_EQ(model.GetAmount(), amount);
      phone.Play("video=watched");
      Click(*Extra().btn_watchAD);
      for (int frame = 0; frame < 20 && model.HasPrize() && model.GetAmount() == amount; ++frame) Pass(0.01f);
      if (model.HasPrize()) {
        const UiText& shown = *Extra().offer->amount;
        const std::string all = WritePrize(model.GetRow(), amount + extra);
        EXPECT_NE(shown.GetText(), all) << "it counts up from what it was";
        Pass(0.3f);
        EXPECT_EQ(shown.GetText(), all);
        EXPECT_EQ(model.GetAmount(), amount + extra);
      }
      Pass(0.2f);
      ++raised;
    }
    Pass(0.5f);
    EXPECT_NE(IsOpen("SpinExtraUI"), isRaised) << "it closes by itself at the top";
    if (!isRaised) {
      EXPECT_FALSE(Extra().btn_watchAD->IsShown());
      EXPECT_EQ(Extra().offer->amount->GetText(), WritePrize(model.GetRow(), most));
      Click(*Extra().btn_collect);
      Pass(0.5f);
    }
    EXPECT_EQ(Belongings(), before + most);
  }
}

TEST_F(SpinTest, CongratulatesOnWhatWasPaid) {
  Add<CongratulateUICtrl>();
  for (const SpinNewVO& row : SpinModel::GetSlots()) {
    Promises::Make({.scene = QMAdConst::LUCK_SPIN_EVENT,
                    .amount = 100,
                    .row = row.index,
                    .source = RoundOffer::wheel,
                    .prop = row.propID});
    Raise(UICtrlMsg_Logic::SpinExtraUI_Close);
    Receive<S2C_update_credit>(R"({"credit": 100})");
    ASSERT_TRUE(IsOpen("CongratulateUI")) << row.propID;
    Raise(UICtrlMsg_Logic::Ctrl_CongratulateUI_Close);
    Pass(0.5f);
  }
}

TEST_F(SpinTest, KeepsAPrizeUntilTheNextStart) {
  Open();
  Watch(*Shown<SpinComponent>("SpinUI").btn_free);
  const int amount = Find<SpinModel>()->GetAmount();
  UIMgr::Instance()->CloseAllUI();
  Add<SpinModel>();  // as after a new start
  const double before = Belongings();
  const int prop = std::exchange(Promises::Find(RoundOffer::wheel)->prop, 99);
  EXPECT_FALSE(Doors::IsOpen(UICtrlMsg_Logic::SpinExtraUI_Open)) << "only a newer game can pay that";
  Promises::Find(RoundOffer::wheel)->prop = prop;
  ASSERT_TRUE(Doors::IsOpen(UICtrlMsg_Logic::SpinExtraUI_Open)) << "it greets the player";
  Raise(UICtrlMsg_Logic::SpinExtraUI_Open);
  Click(*Extra().btn_close);
  EXPECT_EQ(Belongings(), before + amount);
  EXPECT_FALSE(Find<SpinModel>()->HasPrize());
}

// Its video was watched when the game ended, and the prize before it wasn't collected.
TEST_F(SpinTest, PaysAPrizeBeforeTheNextTurn) {
  Watch(*Open().btn_free);
  const double belongings = Belongings() + Find<SpinModel>()->GetAmount();
  UIMgr::Instance()->CloseAllUI();
  PaidVideos::Instance()->Watch({QMAdConst::LUCK_SPIN_EVENT});
  Pass(0.2f);
  EXPECT_EQ(Belongings(), belongings);
  EXPECT_TRUE(Find<SpinModel>()->HasPrize());
}

// The receipt comes late.
TEST_F(SpinTest, PaysForAVideoThatEndsAfterItsPrizeWasCollected) {
  SpinComponent& wheel = Open();
  while (!SpinModel::GetExtra()) {
    Raise(UICtrlMsg_Logic::SpinExtraUI_Close);
    Pass(0.5f);
    prefs.spinCount = prefs.spinColdStamp = 0;
    Watch(*wheel.btn_free);
    Pass(2.5f);
  }
  const double before = Belongings() + SpinModel::GetAmount() + SpinModel::GetExtra()->amount;
  Click(*Extra().btn_watchAD);
  Click(*Extra().btn_close);
  Pass(1);
  EXPECT_EQ(Belongings(), before);
}

// The other phone has told of the prize, but not of what a video here adds to it.
TEST_F(SpinTest, PaysWhatWasAddedToAPrizeThatAnotherPhoneCollected) {
  const SpinNewVO row = SpinModel::GetSlots().front();
  Promises::Make({.scene = QMAdConst::Spin_Extra,
                  .amount = 7,
                  .row = row.index,
                  .source = RoundOffer::wheelMore,
                  .prop = row.propID});
  const double before = Belongings();
  PaidVideos::Instance()->Watch(*SpinModel::GetExtra());
  Pass(0.2f);
  EXPECT_EQ(Belongings(), before + 7);
}

TEST_F(SpinTest, OffersNoPrizeThatAnotherPhoneHasCollected) {
  Watch(*Open().btn_free);
  Pass(2.5f);
  ASSERT_TRUE(IsOpen("SpinExtraUI"));
  Promises::Drop(*Promises::Find(RoundOffer::wheel));
  Pass(1.1f);
  EXPECT_FALSE(IsOpen("SpinExtraUI"));
}

TEST_F(SpinTest, PaysAPrizeWhoseSlotNewTablesLack) {
  Open();
  Watch(*Shown<SpinComponent>("SpinUI").btn_free);
  Pass(2.5f);
  UIMgr::Instance()->CloseAllUI();
  const double before = Belongings() + SpinModel::GetAmount();
  auto& rows = const_cast<std::vector<SpinNewVO>&>(BaseVOModel<SpinNewVO>::Instance()->GetList());
  for (SpinNewVO& row : rows) row.propID = 100;
  Raise(UICtrlMsg_Logic::SpinExtraUI_Open);
  Click(*Extra().btn_close);
  EXPECT_EQ(Belongings(), before);

  for (SpinNewVO& row : rows) row.rate = 0;
  PaidVideos::Instance()->Watch({QMAdConst::LUCK_SPIN_EVENT});
  Pass(0.2f);
  EXPECT_FALSE(SpinModel::HasPrize()) << "without a weight nothing is drawn";
}

TEST_F(SpinTest, PausesAfterACycle) {
  SpinComponent& wheel = Open();
  const int most = CommonVOStatic::Get().spinCountLimit;
  for (int spin = 0; spin < most; ++spin) {
    EXPECT_TRUE(wheel.btn_free->IsEnabled());
    EXPECT_EQ(wheel.text_spinCD->GetText(), GetText("Spin_Left", most - spin, most));
    Watch(*wheel.btn_free);
    Pass(2.5f);
    Click(*Extra().btn_close);
    Pass(0.5f);
  }
  EXPECT_FALSE(wheel.btn_free->IsEnabled());
  EXPECT_EQ(wheel.spinCDTip->GetPage(), SpinComponent::SpinCDTip::paused);
}

}  // namespace
}  // namespace velomir

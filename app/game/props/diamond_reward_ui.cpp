#include "app/game/props/diamond_reward_ui.h"

#include "app/ads/videos/paid_videos.h"
#include "app/config/constant_tables.h"
#include "app/config/written.h"
#include "app/lobby/dialogs/celebrations.h"
#include "app/session/ads_const.h"
#include "app/session/preferences_mgr.h"
#include "engine/base/random.h"
#include "framework/core/config_mgr.h"
#include "framework/platform/channel.h"

namespace velomir {
void DiamondRewardUI::OnBind() {
  OfferDialog::OnBind();
  Com().btn_free->onClick.Add({this, &DiamondRewardUI::OnFreeClick});
}

void DiamondRewardUI::OnOpen(const Payload& args) {
  const auto type = args.Or(DiamondRewardType::lihe);
  offer_ = DrawDiamondOffer(type);
  Com().cont_source->Select(static_cast<int>(type));
  Com().offer->amount->SetText(WriteNumber(offer_.amount));
  Channel::Current().showBannerAdView();
}

void DiamondRewardUI::OnClose() {
  Channel::Current().hideBannerAdView();
}

void DiamondRewardUI::OnFreeClick() {
  PaidVideos::Instance()->Watch(offer_);
}

void DiamondRewardUICtrl::AddListener() {
  Listen(UICtrlMsg_Logic::Ctrl_RewardOpen, &DiamondRewardUICtrl::OpenUI);
  Listen(UICtrlMsg_Logic::Ctrl_RewardClose, &DiamondRewardUICtrl::CloseUI);
  PaidVideos& videos = *PaidVideos::Instance();
  videos.SetReward(QMAdConst::Rocket_DiamondReward, {this, &DiamondRewardUICtrl::PayGiftBox});
  videos.SetReward(QMAdConst::Combo_DiamondReward, {this, &DiamondRewardUICtrl::PayCombo});
  videos.SetReward(QMAdConst::Cover_DiamondReward, {this, &DiamondRewardUICtrl::PayCover});
}

void DiamondRewardUICtrl::OpenUI(const Payload& type) {
  if (!TryDiamondSpree()) ScreenCtrl::OpenUI(type);
}

bool DiamondRewardUICtrl::TryDiamondSpree() {
  PreferencesMgr& prefs = *PreferencesMgr::Instance();
  const CommonVOStatic& common = CommonVOStatic::Get();
  const bool isDue = prefs.receiveCoinTime >= common.diamondSpreedNeedRewardTimes &&
                     prefs.dayReceiveBigCoinTime < common.diamondSpreedLimit &&
                     Random::Range(0.f, 1.f) <= common.diamondSpreedRate;
  if (!isDue) return false;
  prefs.receiveCoinTime = 0;
  Raise(UICtrlMsg::BigDiamonsUI_Open);
  return true;
}

void DiamondRewardUICtrl::PayGiftBox(const RewardOffer& offer) {
  ++PreferencesMgr::Instance()->rocketDiamondLimit;
  Pay(offer);
}

void DiamondRewardUICtrl::PayCover(const RewardOffer& offer) {
  ++PreferencesMgr::Instance()->diamondCoverLimit;
  Pay(offer);
}

void DiamondRewardUICtrl::Pay(const RewardOffer& offer) {
  ++PreferencesMgr::Instance()->receiveCoinTime;
  CloseUI({});
  Celebrations::PresentCreditGain(static_cast<int>(offer.amount),
                                  *VOModel<AppCommonVO>::Instance()->GetVO(AppCommonVO::kRewardRange),
                                  "staticValue");
}

}  // namespace velomir

#include "app/game/props/diamond_reward_ui.h"

#include "app/ads/videos/paid_videos.h"
#include "app/config/constant_tables.h"
#include "app/config/round_tables.h"
#include "app/config/written.h"
#include "app/lobby/dialogs/celebrations.h"
#include "app/session/ads_const.h"
#include "app/session/common_data_helper.h"
#include "app/session/preferences_mgr.h"
#include "framework/core/config_mgr.h"

namespace velomir {

void DiamondRewardUI::OnBind() {
  OfferDialog::OnBind();
  Com().btn_free->onClick.Add({this, &DiamondRewardUI::RequestVideo});
}

void DiamondRewardUI::OnOpen(const Payload& args) {
  const auto type = *args.Get<DiamondRewardType>();
  offer_ = DrawDiamondOffer(type);
  Com().cont_source->Select(static_cast<int>(type));
  Com().offer->amount->SetText(WriteNumber(offer_.amount));
  ShowDiamondOutlook(*Com().note);
}

void DiamondRewardUI::RequestVideo() {
  PaidVideos::Instance()->Watch(offer_);
}

void DiamondRewardUICtrl::AddListener() {
  DialogCtrl::AddListener();
  PaidVideos& videos = *PaidVideos::Instance();
  videos.SetReward(QMAdConst::Rocket_DiamondReward, {this, &DiamondRewardUICtrl::PayGiftBox});
  videos.SetReward(QMAdConst::Combo_DiamondReward, {this, &DiamondRewardUICtrl::PayCombo});
  videos.SetReward(QMAdConst::Cover_DiamondReward, {this, &DiamondRewardUICtrl::PayCover});
}

void DiamondRewardUICtrl::OpenUI(const Payload& args) {
  const auto type = args.Get<DiamondRewardType>();
  if (type && !IsOpen() && !TryDiamondSpree(DrawDiamondOffer(*type))) DialogCtrl::OpenUI(args);
}

bool DiamondRewardUICtrl::TryDiamondSpree(const RewardOffer& offer) {
  const bool isBig = offer.scene == QMAdConst::BigGiftBagDia;
  if (isBig) Raise(UICtrlMsg::BigDiamonsUI_Open);
  return isBig;
}

void DiamondRewardUICtrl::PayGiftBox(const RewardOffer& offer) {
  if (Promises::IsToday(offer.time)) ++PreferencesMgr::Instance()->rocketDiamondLimit;
  Pay(offer);
}

void DiamondRewardUICtrl::PayCover(const RewardOffer& offer) {
  if (Promises::IsToday(offer.time)) ++PreferencesMgr::Instance()->diamondCoverLimit;
  Pay(offer);
}

void DiamondRewardUICtrl::Pay(const RewardOffer& offer) {
  ++PreferencesMgr::Instance()->receiveCoinTime;
  if (IsOpen() && ui->Shows(offer)) CloseUI({});
  Celebrations::PresentCreditGain(static_cast<int>(offer.amount), offer.cell);
}

}  // namespace velomir

#include "app/game/props/diamond_reward_ui.h"

#include "app/ads/videos/paid_videos.h"
#include "app/config/constant_tables.h"
#include "app/config/round_tables.h"
#include "app/config/written.h"
#include "app/game/props/diamond_output.h"
#include "app/game/table/round_offers.h"
#include "app/session/ads_const.h"
#include "app/session/player_game_data.h"
#include "app/session/statistic_const.h"
#include "engine/base/random.h"
#include "framework/core/config_mgr.h"
#include "framework/platform/channel.h"

namespace velomir {
namespace {

struct Source {
  const char* scene;
  std::vector<int> DiamondOutputVO::*range;
};
// By DiamondRewardType.
const Source kSources[] = {{QMAdConst::Rocket_DiamondReward, &DiamondOutputVO::rocketReward},
                           {QMAdConst::Combo_DiamondReward, &DiamondOutputVO::comboReward},
                           {QMAdConst::Cover_DiamondReward, &DiamondOutputVO::diamondCoverReward}};

const Source& GetSource(DiamondRewardType type) {
  return kSources[static_cast<int>(type)];
}

}  // namespace

void DiamondRewardUI::OnBind() {
  OfferDialog::OnBind();
  Com().btn_free->onClick.Add({this, &DiamondRewardUI::OnFreeClick});
}

void DiamondRewardUI::OnOpen(const Payload& args) {
  type_ = args.Or(DiamondRewardType::lihe);
  amount_ = DrawDiamonds(GetDiamondOutput().*GetSource(type_).range);
  Com().cont_source->Select(static_cast<int>(type_));
  Com().offer->amount->SetText(WriteNumber(amount_));
  Channel::Current().showBannerAdView();
}

void DiamondRewardUI::OnClose() {
  Channel::Current().hideBannerAdView();
}

void DiamondRewardUI::OnFreeClick() {
  PaidVideos::Instance()->Watch({.scene = GetSource(type_).scene,
                                 .detail = std::to_string(amount_),
                                 .watched = StatisticConst::prop_rocket_ad_btn_click_success});
}

void DiamondRewardUICtrl::AddListener() {
  Listen(UICtrlMsg_Logic::Ctrl_RewardOpen, &DiamondRewardUICtrl::Offer);
  Listen(UICtrlMsg_Logic::Ctrl_RewardClose, &DiamondRewardUICtrl::CloseUI);
  PaidVideos& videos = *PaidVideos::Instance();
  videos.SetReward(QMAdConst::Rocket_DiamondReward, {this, &DiamondRewardUICtrl::PayGiftBox});
  videos.SetReward(QMAdConst::Combo_DiamondReward, {this, &DiamondRewardUICtrl::PayCombo});
  videos.SetReward(QMAdConst::Cover_DiamondReward, {this, &DiamondRewardUICtrl::PayCover});
}

void DiamondRewardUICtrl::Offer(const Payload& args) {
  const auto type = args.Get<DiamondRewardType>();
  if (type) RoundOffers::Instance()->Add({this, [this, type = *type] { Open(type); }});
}

void DiamondRewardUICtrl::Open(DiamondRewardType type) {
  if (!TryDiamondSpree()) OpenUI(type);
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

void DiamondRewardUICtrl::PayGiftBox(const std::string& amount) {
  ++PreferencesMgr::Instance()->rocketDiamondLimit;
  Pay(amount);
}

void DiamondRewardUICtrl::PayCover(const std::string& amount) {
  ++PreferencesMgr::Instance()->diamondCoverLimit;
  Pay(amount);
}

void DiamondRewardUICtrl::Pay(const std::string& amount) {
  ++PreferencesMgr::Instance()->receiveCoinTime;
  CloseUI({});
  PlayerGameData::Instance()->PresentCreditGain(std::stoi(amount),
                                                *VOModel<AppCommonVO>::Instance()->GetVO(4), "staticValue");
}

}  // namespace velomir

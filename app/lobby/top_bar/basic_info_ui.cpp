#include "app/lobby/top_bar/basic_info_ui.h"

#include "app/base/common_const.h"
#include "app/base/events/balances.h"
#include "app/base/events/cash.h"
#include "app/base/events/redeem.h"
#include "app/base/events/settings.h"
#include "app/base/events/start.h"
#include "app/config/written.h"
#include "app/session/channel_mgr.h"
#include "app/session/common_data_helper.h"
#include "app/session/credit_service.h"
#include "app/session/doors.h"
#include "app/session/reward_requests.h"
#include "app/session/statistic_const.h"
#include "framework/core/date_time_mgr.h"
#include "framework/ui/ui_mgr.h"

namespace velomir {
namespace {

constexpr int kRedeemTitlePause = 43200;  // seconds after the player has followed it
constexpr float kGap = 6;                 // between the pills and the level

}  // namespace

void BasicInfoUI::SetUIInfo(UIInfo& info) {
  Screen::SetUIInfo(info);
  info.layerType = UILayerType::Top;
  info.isNeedUIAnimation = info.isNeedUIMask = info.isClosetWorldRaycast = false;
}

void BasicInfoUI::AddListener() {
  Listen(CtrlMsg::EnableBasicInfo, &BasicInfoUI::Refresh);
  Listen(CtrlMsg::Info_Updated, &BasicInfoUI::Refresh);
  Listen(ModelMsg::Database_UpdateCredit, &BasicInfoUI::Refresh);
  Listen(ModelMsg::Database_UpdateGPCard, &BasicInfoUI::Refresh);
  Listen(UICtrlMsg::UpdateUI_GiftCardUpdateCredit, &BasicInfoUI::Refresh);
}

void BasicInfoUI::OnBind() {
  InfoHeaderComponent& header = *Com().com_Info;
  header.btn_diamond->onClick.Add({this, &BasicInfoUI::OnDiamondClick});
  header.btn_cash->onClick.Add({this, &BasicInfoUI::OnCashClick});
  header.btn_redeemTitle->onClick.Add({this, &BasicInfoUI::OnRedeemTitleClick});
  header.btn_googlePlay->onClick.Add({this, [] { Raise(UICtrlMsg::GPCardExchangeUI_Open); }});
  header.btn_lv->onClick.Add({this, &BasicInfoUI::OnLevelClick});
}

void BasicInfoUI::Refresh() {
  const PreferencesMgr& prefs = *PreferencesMgr::Instance();
  InfoHeaderComponent& header = *Com().com_Info;
  header.cont_uiStatus->Select(CommonDataHelper::Instance()->IsCashShown());
  header.cont_RedeemTitle->Select(IsTimeToRedeem());
  header.cont_googlePlay->Select(Doors::IsOpen(UICtrlMsg::GPCardExchangeUI_Open) &&
                                 CommonDataHelper::Instance()->IsGiftsSwitchOn());
  header.text_MaxScore->SetText(WriteNumber(prefs.max_score));
  ShowLevel();
  if (!CommonConst::RewardAniStatus()) ShowBalances();
  // Long figures need the room of the word.
  header.text_best->SetVisible(true);
  header.text_best->SetVisible(header.gp_pills->GetBounds().Right() + kGap <= header.btn_lv->GetBounds().x);
  RaiseRewardAnchors();
}

// Nobody raises the level yet, so the first one says nothing.
void BasicInfoUI::ShowLevel() {
  const int level = PreferencesMgr::Instance()->level;
  InfoHeaderComponent& header = *Com().com_Info;
  header.cont_level->Select(level > 1 ? InfoHeaderComponent::Level::higher
                                      : InfoHeaderComponent::Level::first);
  header.btn_lv->text_level->SetText(level > 1 ? fmt::format("Lv.{}", level) : "");
}

void BasicInfoUI::ShowBalances() {
  const CreditService& player = *CreditService::Instance();
  Com().com_Info->text_diamond->SetText(WriteNumber(player.GetShown(RewardAniType::diamond)));
  Com().com_Info->text_cash->SetText(WriteBalance(player.GetShown(RewardAniType::cash)));
  Com().com_Info->text_googlePlay->SetText(WriteMoney(PreferencesMgr::Instance()->totalGooglePlayCardReward));
}

void BasicInfoUI::RaiseRewardAnchors() {
  const InfoHeaderComponent& header = *Com().com_Info;
  const auto corner = [](const UiObject& icon) {
    return UIMgr::Instance()->GetStage().FromDisplay(icon.ToDisplay({}));
  };
  Raise(CtrlMsg::SetRewardConst, RewardAnchors{.secondPoint = corner(*header.img_diamonds),
                                               .secondText = header.text_diamond,
                                               .thirdPoint = corner(*header.img_cash),
                                               .thirdText = header.text_cash});
}

// Diamonds can become dollars, and these a payment.
bool BasicInfoUI::IsTimeToRedeem() const {
  const CommonDataHelper& player = *CommonDataHelper::Instance();
  return player.IsGiftsSwitchOn() && player.CanExchangeCredit() &&
         player.GetPersonal().free_active_days >= player.GetExchangeDays() &&
         DateTimeMgr::GetServerCurrTimestamp() - PreferencesMgr::Instance()->lastRedeemTitleTime >=
             kRedeemTitlePause;
}

void BasicInfoUI::OnDiamondClick() {
  CommonDataHelper::Instance()->OpenGiftRedeem();
  ChannelMgr::Instance()->SendEvent(StatisticConst::basicInfo_diamond_btn_click);
}

void BasicInfoUI::OnCashClick() {
  CommonDataHelper::Instance()->OpenCashRedeem();
}

void BasicInfoUI::OnRedeemTitleClick() {
  PreferencesMgr::Instance()->lastRedeemTitleTime = DateTimeMgr::GetServerCurrTimestamp();
  Raise(UICtrlMsg::C_OpenRedeemUI, RedeemKind::cash);
  Refresh();
}

void BasicInfoUI::OnLevelClick() {
  Raise(CtrlMsg::OpenSetting);
}

void BasicInfoUICtrl::AddListener() {
  Listen(UICtrlMsg::BasicInfoUI_Open, &BasicInfoUICtrl::OpenUI);
  Listen(UICtrlMsg::BasicInfoUI_Close, &BasicInfoUICtrl::CloseUI);
  Listen(CtrlMsg::Game_StartBefore, &BasicInfoUICtrl::OpenUI);
}

}  // namespace velomir

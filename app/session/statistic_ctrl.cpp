#include "app/session/statistic_ctrl.h"

#include "app/base/events/balances.h"
#include "app/base/events/start.h"
#include "app/session/channel_mgr.h"
#include "app/session/common_data_helper.h"
#include "app/session/fb_statistic.h"
#include "app/session/statistic_const.h"
#include "app/session/user_session_ctrl.h"
#include "engine/time/time.h"
#include "framework/net/app_global.h"
#include "framework/platform/consent.h"

namespace velomir {
namespace {

struct FirstGame {
  bool isReported = false;
};

}  // namespace

void StatisticCtrl::LogPayPalEvent(const std::string& name) {
  if (const auto session = UserSessionCtrl::Instance()) session->LogUserEvent(name);
  ChannelMgr::Instance()->SendEvent(name);
}

void StatisticCtrl::ReportGame() {
  ChannelMgr& channel = *ChannelMgr::Instance();
  // New players agree to be counted when their first cards lie already.
  bool& isFirstReported = Globals::Get<FirstGame>().isReported;
  if (Consent::IsGiven() && !std::exchange(isFirstReported, true)) {
    channel.SendEvent(StatisticConst::user_first_card_game);
  }
  channel.SendEvent(StatisticConst::user_card_game_times);
}

void StatisticCtrl::AddListener() {
  Listen(CtrlMsg::Game_Start, &StatisticCtrl::OnGiftsSwitchChange);
  Listen(CtrlMsg::Module_GiftSwitchChange, &StatisticCtrl::OnGiftsSwitchChange);
  ListenPreference("coin", &StatisticCtrl::OnCoinChanged);
}

void StatisticCtrl::ReportGiftsSwitch() {
  if (!AppGlobal::Get().IsGameStart) return;
  const int isOn = CommonDataHelper::Instance()->GetGiftsSwitchValue();
  if (const auto session = UserSessionCtrl::Instance()) {
    session->LogUserStatus(StatisticConst::PayPal_turn_on, isOn);
  }
  ChannelMgr& channel = *ChannelMgr::Instance();
  channel.SendEventParam(StatisticConst::PayPal_turn_on, std::to_string(isOn));
  if (!isOn) return;
  channel.SendEvent(StatisticConst::gifts_switch_on);
  LogUtil::LogWarning("[StatisticCtrl]use Gifts_switch_open_duration");
  const int secondsSinceStart = static_cast<int>(Time::Get().realNow);
  channel.SendEventValue(StatisticConst::gifts_switch_open_duration, secondsSinceStart, true);
}

void StatisticCtrl::OnCoinChanged(const ChangeValue<double>& change) {
  const double gained = change.newValue - change.oldValue;
  if (gained < 0) FBStatisticUtil::LogSpentCredits(SpentCurrencyType::Coin, "Coin_Null", gained);
}

}  // namespace velomir

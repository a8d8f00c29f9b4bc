#include "app/rewards/sign_in/sign_in_ui.h"

#include <fmt/format.h>

#include <algorithm>

#include "app/ads/videos/paid_videos.h"
#include "app/base/common_item_url_mgr.h"
#include "app/base/events/balances.h"
#include "app/base/events/days.h"
#include "app/base/events/login.h"
#include "app/base/events/sign_in.h"
#include "app/base/events/start.h"
#include "app/cashout/cards/pp_card_ctrl.h"
#include "app/config/activity_tables.h"
#include "app/config/text.h"
#include "app/lobby/dialogs/celebrations.h"
#include "app/session/ads_const.h"
#include "app/session/channel_mgr.h"
#include "app/session/common_data_helper.h"
#include "app/session/credit_service.h"
#include "app/session/doors.h"
#include "app/session/outbox.h"
#include "app/session/promises.h"
#include "app/session/reward_requests.h"
#include "app/session/spending.h"
#include "app/session/statistic_const.h"
#include "app/session/statistic_ctrl.h"
#include "framework/core/config_mgr.h"
#include "framework/core/date_time_mgr.h"
#include "framework/core/module_mgr.h"
#include "framework/net/app_global.h"

namespace velomir {
namespace {

constexpr int kInCash = 2;

std::optional<DailySignInConf>& SignIn() {
  return Find<LoginModel>()->loginData->daily_sign_in;
}

GiftDay MakeDay(const QMCheckInVO& row, int today, int last) {
  const bool hasGifts = CommonDataHelper::Instance()->IsGiftsSwitchOn();
  const bool isCash = hasGifts && row.rewardType == kInCash;
  const std::string picture = isCash ? "icon/day_paypal" : fmt::format("icon/day{}", row.id);
  using State = GiftDayCom::State;
  return {.number = row.id,
          .reward = hasGifts ? row.reward : row.rewardBlackList,
          .isCash = isCash,
          .state = row.id < today    ? State::done
                   : row.id == today ? State::today
                   : row.id == last  ? State::bonus
                                     : State::later,
          .picture = CommonItemUrlMgr::GetCommonItemURL(picture)};
}

// That today's reward can be had a second time, for a video.
bool IsExtraAvailable() {
  const DailySignInConf& state = *SignIn();
  const bool isGot = state.days < std::ssize(state.extra_gots) && state.extra_gots[state.days];
  return !isGot && std::ranges::count(state.extra_days, state.days + 1);
}

}  // namespace

void SignInUI::OnBind() {
  Dialog::OnBind();
  Com().btn_close->onClick.Add({this, [] { Raise(CtrlMsg::NextGameStartProcess); }});
  UiButton *collect = Com().btn_collect.Get(), *once = Com().btn_once.Get();
  for (UiButton* button : {collect, once})
    button->onClick.Add({this, [] { Find<SignInUICtrl>()->Claim(false); }});
  for (UiButton* button : {collect, once, static_cast<UiButton*>(Com().btn_double.Get())})
    Spending::Instance()->AddSpender(*button);
  Com().btn_double->onClick.Add(
      {this, [] { PaidVideos::Instance()->Watch({QMAdConst::DOUBLE_DAILY_EVENT}); }});
  lastDay_ = MakeItemView<GiftDayItem>(Com().com_lastDay.Get());
}

void SignInUI::TellImpression() {
  const GiftDay today = FindToday();
  const bool isLast = today.number == BaseVOModel<QMCheckInVO>::Instance()->GetCount();
  if (today.isCash && !isLast) StatisticCtrl::LogPayPalEvent(StatisticConst::PayPal_impression);
}

GiftDay SignInUI::FindToday() {
  const auto& rows = BaseVOModel<QMCheckInVO>::Instance()->GetList();
  const QMCheckInVO& today = rows[SignIn()->days % rows.size()];
  return MakeDay(today, today.id, static_cast<int>(rows.size()));
}

void SignInUI::Refresh() {
  if (!SignIn()) return Close();  // taken on another phone
  const auto& rows = BaseVOModel<QMCheckInVO>::Instance()->GetList();
  const int count = static_cast<int>(rows.size());
  const int today = SignIn()->days % count;
  std::vector<GiftDay> days;
  for (const QMCheckInVO& row : rows) days.push_back(MakeDay(row, today + 1, count));
  GiftDay now = FindToday();
  countdown_.Show(*Com().text_next, GetText("Gift_Next", days[(today + 1) % count].GetReward(), "{}"),
                  DateTimeMgr::GetServerNextDay());
  using Offer = SignInComponent::DoubleCollect;
  Com().cont_doubleCollect->Select(IsExtraAvailable() ? Offer::offered : Offer::none);
  const auto name = [&](auto& button, const char* picture) {
    button.SetText(GetText("Gift_Claim", now.GetAmount()));
    if (picture) button.SetPicture(picture);
  };
  name(*Com().btn_collect, now.GetPicture());
  name(*Com().btn_once, now.GetPicture());
  now.reward *= 2;
  name(*Com().btn_double, nullptr);
  if (now.isCash) Com().text_note->SetText(GetOutlook(true));
  if (IsExtraAvailable()) ShowDiamondOutlook(*Com().text_note);
  lastDay_->SetData(days.back());
  days.pop_back();
  days_.Show(*Com().list_days, days);
}

void SignInUICtrl::OnInit() {
  PaidVideos::Instance()->SetReward(QMAdConst::DOUBLE_DAILY_EVENT, {this, [this] { Claim(true); }});
}

void SignInUICtrl::AddListener() {
  Doors::Add(CtrlMsg::OpenSignIn,
             {[] { return CommonDataHelper::Instance()->IsSignInDue(); }, [] { return Gain::free; }});
  Listen(CtrlMsg::OpenSignIn, &SignInUICtrl::OpenUI);
  Listen(CtrlMsg::Module_GiftSwitchChange, &SignInUICtrl::OnGiftSwitchChange);
  Listen(CtrlMsg::Login_ReloginSucceed, &SignInUICtrl::RefreshUI);
  Listen(CtrlMsg::ServerNewDays, &SignInUICtrl::OnNewDay);
}

void SignInUICtrl::RefreshUI() {
  if (IsOpen() && SignIn()) ui->Refresh();
}

// Its rewards are others now.
void SignInUICtrl::OnGiftSwitchChange() {
  RefreshUI();
  if (IsOpen() && SignIn()) ui->TellImpression();
}

// A game that was left open greets its player as one that starts.
void SignInUICtrl::OnNewDay() {
  if (AppGlobal::Get().IsGameStart) Raise(CtrlMsg::GameStartProcess);
}

void SignInUICtrl::Claim(bool isDouble) {
  C2S_daily_sign_in message;
  message.data.extra = isDouble;
  Spending::Instance()->CarryOut(message, this, &SignInUICtrl::OnClaimed,
                                 SignIn() ? SignInUI::FindToday() : GiftDay());
}

// Also when it was asked for before the game ended. An answer that was lost comes again, and that yesterday's
// is taken says nothing of today's.
void SignInUICtrl::OnSignInReply(const S2C_daily_sign_in& reply) {
  if (!reply.data) return;
  const Outbox::Request* claim = Outbox::Instance()->GetAnswered();
  const bool isOfToday = !reply.err.empty() || !claim || Promises::IsToday(claim->time);
  if (isOfToday || reply.data->daily_sign_in) SignIn() = reply.data->daily_sign_in;
}

void SignInUICtrl::OnClaimed(const S2C_daily_sign_in& reply, GiftDay today) {
  CloseUI({});
  if (!reply.err.empty()) return Raise(CtrlMsg::NextGameStartProcess);
  if (today.isCash) {
    StatisticCtrl::LogPayPalEvent(StatisticConst::PayPal_click);
    StatisticCtrl::LogPayPalEvent(StatisticConst::PayPal_reward_success);
  }
  const double gain = today.isCash ? today.reward * (reply.data->extra ? 2 : 1) : reply.data->credit;
  Celebrations::Fly(today.isCash ? RewardAniType::cash : RewardAniType::diamond, gain, true,
                    {this, [] { Raise(CtrlMsg::NextGameStartProcess); }});
}

}  // namespace velomir

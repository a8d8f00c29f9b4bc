#include "app/rewards/raffle/raffle_ctrl.h"

#include <algorithm>
#include <utility>

#include "app/ads/videos/paid_videos.h"
#include "app/base/events/login.h"
#include "app/base/events/raffle.h"
#include "app/base/events/start.h"
#include "app/config/text.h"
#include "app/config/written.h"
#include "app/lobby/dialogs/celebrations.h"
#include "app/session/ads_const.h"
#include "app/session/channel_mgr.h"
#include "app/session/common_data_helper.h"
#include "app/session/outbox.h"
#include "app/session/reward_requests.h"
#include "app/session/spending.h"
#include "app/session/statistic_const.h"
#include "framework/core/app.h"
#include "framework/core/date_time_mgr.h"
#include "framework/core/timer_mgr.h"
#include "framework/net/ws_net_mgr.h"
#include "framework/ui/ui_mgr.h"

namespace velomir {

void RaffleCtrl::AddListener() {
  // First the rules, then the news.
  Listen(CtrlMsg::InitRafflePopupsProcess, &RaffleCtrl::ShowRules);
  Listen(CtrlMsg::NextRafflePopupsProcess, &RaffleCtrl::OnRulesRead);
  Listen(CtrlMsg::ReqRaffleBasicInfo, &RaffleCtrl::RequestBasicInfo);
  Listen(CtrlMsg::ReqRaffleExtraInfo, &RaffleCtrl::RequestExtraInfo);
  Listen(CtrlMsg::ReqRaffleHistoryInfo, &RaffleCtrl::RequestHistory);
  Listen(CtrlMsg::BuyTicketMsg, &RaffleCtrl::BuyTicket);
  Listen(CtrlMsg::GetFreeOrADTicketMsg, &RaffleCtrl::OnGetTicket);
  Listen(CtrlMsg::GetRaffleRewardMsg, &RaffleCtrl::GetPrize);
  // What waits there is shown on the way to it.
  Listen(CtrlMsg::Game_Start, &RaffleCtrl::RequestExtraInfo);
  Listen(CtrlMsg::Login_ReloginSucceed, &RaffleCtrl::StartAnew);
  PaidVideos::Instance()->SetReward(QMAdConst::RAFFLE, {this, &RaffleCtrl::PayVideo});
}

void RaffleCtrl::AddServerListener() {
  ListenMessage(&RaffleCtrl::OnExtraInfo);
  ListenMessage(&RaffleCtrl::OnHistory);
  ListenMessage(&RaffleCtrl::OnPrizeGone);
}

// --- What there is to know

void RaffleCtrl::ShowRules() {
  isTellingRules_ = true;
  Raise(CtrlMsg::OpenRaffleRules);
}

void RaffleCtrl::OnRulesRead() {
  if (!std::exchange(isTellingRules_, false)) return;  // the player has asked for them
  RequestBasicInfo();
  Raise(CtrlMsg::RafflePopupsProcessFinish);
}

void RaffleCtrl::RequestBasicInfo() {
  if (!isExtraInfoPending_) RequestExtraInfo();
  if (!isHistoryPending_) RequestHistory();
}

void RaffleCtrl::RequestExtraInfo() {
  isExtraInfoPending_ = true;
  WSNetMgr::Instance()->Send(C2S_common_raffle_extra_info());
}

void RaffleCtrl::RequestHistory() {
  isHistoryPending_ = true;
  WSNetMgr::Instance()->Send(C2S_common_raffle_history());
}

// What was asked before the connection was lost isn't answered any more.
void RaffleCtrl::StartAnew() {
  isExtraInfoPending_ = isHistoryPending_ = false;
  RequestBasicInfo();
}

void RaffleCtrl::OnExtraInfo(const S2C_common_raffle_extra_info& reply) {
  isExtraInfoPending_ = false;
  if (!reply.err.empty()) return App::ShowTipsUI(reply.err);
  const bool wasPending = model_->IsRevealPending();
  model_->extraInfo = reply.data;
  // There are new winners.
  if (wasPending && !model_->IsRevealPending()) RequestHistory();
  if (model_->extraInfo) AwaitNews();
  Raise(CtrlMsg::FreshRaffleExtraInfo);
}

// Others can fill the pool, too, so that a draw comes unseen.
void RaffleCtrl::AwaitNews() {
  constexpr float kLongest = 300;  // seconds that a prize stays unknown
  const auto left = DateTimeMgr::GetServerCurrTimeInterval(model_->extraInfo->reveal_time);
  const float wait = model_->IsRevealPending() ? std::clamp<float>(left, 1, kLongest) : kLongest;
  TimerUtil::GlobalSimpleTimer()->AddTimer(wait, {this, &RaffleCtrl::RequestExtraInfo});
}

void RaffleCtrl::OnHistory(const S2C_common_raffle_history& reply) {
  isHistoryPending_ = false;
  if (!reply.err.empty()) return App::ShowTipsUI(reply.err);
  model_->isHistoryKnown = true;
  if (reply.data && !reply.data->history.empty()) model_->history = reply.data->history;
  Raise(CtrlMsg::FreshRaffleHistoryInfo);
}

// --- Tickets

void RaffleCtrl::BuyTicket(int index) {
  const RaffleTicket* offer = model_->GetOffer(index);
  if (!offer) return;
  ChannelMgr::Instance()->SendEventParam(StatisticConst::raffle_buy_ticket_btn_click,
                                         std::to_string(offer->tickets));
  const int price = model_->GetPrice(index);
  if (CommonDataHelper::Instance()->GetCredit() < price) {
    return App::ShowTipsUI(GetText("Not_Enough_Diamonds"));
  }
  C2S_common_raffle_pool_buy_ticket message;
  message.data = {index, price};
  Spending::Instance()->Spend({.name = GetText("Name_Tickets", offer->tickets),
                               .diamonds = static_cast<double>(price),
                               .question = GetText("Raffle_Sure", offer->tickets, WriteNumber(price)),
                               .yes = GetText("Buy")},
                              message, this, &RaffleCtrl::OnBought, index, offer->tickets);
}

void RaffleCtrl::OnBought(const S2C_common_raffle_pool_buy_ticket& reply, int index, int tickets) {
  if (reply.err.empty() && model_->extraInfo) model_->CountBought(index);
  TakeTickets(reply.err, tickets);
}

void RaffleCtrl::OnGetTicket(const Payload& isForVideo) {
  isForVideo.Or(false) ? PayVideo() : GetFreeTicket();
}

void RaffleCtrl::GetFreeTicket() {
  Outbox::Instance()->Ask(C2S_common_raffle_pool_free_ticket(), this, &RaffleCtrl::OnFreeTicket);
}

void RaffleCtrl::OnFreeTicket(const S2C_common_raffle_pool_free_ticket& reply) {
  if (model_->extraInfo) model_->extraInfo->is_free = 0;
  TakeTickets(reply.err, CommonDataHelper::Instance()->GetLoginConf().daily_free);
}

// Never dropped, whatever else is on its way. A video was spent for it.
void RaffleCtrl::PayVideo() {
  C2S_common_raffle_pool_free_ticket message;
  message.data.ad = true;
  const auto take = [this](const BaseS2CJsonProto& reply) {
    if (reply.err.empty() && model_->extraInfo) model_->CountAdTicket();
    TakeTickets(reply.err, RaffleModel::freeTicketCount);
  };
  Spending::Instance()->CarryOut({this, [=, this] { Outbox::Instance()->Send(message, {this, take}); }});
}

// They are seen at once. The server tells the new chances.
void RaffleCtrl::TakeTickets(const std::string& mistake, int count) {
  if (mistake.empty()) {
    if (model_->extraInfo) model_->extraInfo->ticket += count;
    Raise(CtrlMsg::FreshRaffleExtraInfo);
    UIMgr::Instance()->WhenGone({this, [count] { Raise(UICtrlMsg::TicketBannerUI_Open, count); }});
  }
  Raise(CtrlMsg::FinishTickets, mistake);
  RequestExtraInfo();
}

// --- Prizes

void RaffleCtrl::GetPrize() {
  if (!model_->extraInfo) return;
  Outbox::Instance()->Ask(C2S_get_common_raffle_reward(), this, &RaffleCtrl::OnPrize,
                          model_->extraInfo->credit, model_->extraInfo->USDs);
}

// Also when it was asked for before the game ended. The next one is told with the news.
void RaffleCtrl::OnPrizeGone(const S2C_get_common_raffle_reward&) {
  if (model_->extraInfo) model_->extraInfo->last_reward = 0;
  RequestExtraInfo();
}

void RaffleCtrl::OnPrize(const S2C_get_common_raffle_reward& reply, int diamonds, int dollars) {
  if (!reply.err.empty()) return;
  if (diamonds > 0) Celebrations::Fly(RewardAniType::diamond, diamonds);
  if (dollars > 0)
    App::ShowTipsUI(GetText("Raffle_Dollars", GetMoneyText(dollars), GetActiveDaysFor(dollars)));
}

}  // namespace velomir

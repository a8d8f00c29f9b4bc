#include "app/rewards/raffle/raffle_ui.h"

#include "app/ads/videos/paid_videos.h"
#include "app/base/common_const.h"
#include "app/base/common_item_url_mgr.h"
#include "app/base/events/round.h"
#include "app/base/events/settings.h"
#include "app/base/events/start.h"
#include "app/cashout/redeem_offer.h"
#include "app/config/text.h"
#include "app/rewards/raffle/raffle_reward_pop_ui.h"
#include "app/session/ads_const.h"
#include "app/session/channel_mgr.h"
#include "app/session/common_data_helper.h"
#include "app/session/doors.h"
#include "app/session/outbox.h"
#include "app/session/spending.h"
#include "app/session/statistic_const.h"
#include "framework/core/app.h"
#include "framework/core/module_mgr.h"

namespace velomir {
namespace {

constexpr float kRefreshInterval = 10;
constexpr const char* kTicketPictures[] = {"icon/ticket", "icon/tickets", "icon/ticket_pile"};

// The places or offers that have something.
template<class Row>
std::vector<int> ListRows(const Row* (RaffleModel::*get)(int) const) {
  const RaffleModel& raffle = *Find<RaffleModel>();
  std::vector<int> rows = {0, 1, 2};
  std::erase_if(rows, [&](int row) { return !(raffle.*get)(row); });
  return rows;
}

// A prize, or else the free ticket of the day, once the last one has arrived.
void ShowGain() {
  const bool isAsked = !Outbox::Instance()->GetWaiting(C2S_get_common_raffle_reward::wireName).empty();
  if (isAsked || CommonConst::RewardAniStatus()) return;
  const RaffleModel& raffle = *Find<RaffleModel>();
  if (raffle.HasPrize()) return Raise(UICtrlMsg::C_OpenRaffleRewardUI, RaffleRewardPopMode::reward);
  if (raffle.HasFreeTicket()) Raise(UICtrlMsg::C_OpenRaffleRewardUI, RaffleRewardPopMode::freeTacket);
}

// Each day brings new videos for tickets.
Gain FindRaffleGain() {
  const RaffleModel& raffle = *Find<RaffleModel>();
  if (raffle.HasPrize() || raffle.HasFreeTicket()) return Gain::free;
  return CommonConst::RaffleRedPiont() ? Gain::video : Gain::none;
}

}  // namespace

void RaffleRewardItem::Refresh() {
  const RaffleModel& raffle = *Find<RaffleModel>();
  const int place = data.Or(0);
  const RaffleReward& reward = *raffle.GetReward(place);
  const bool isDollars = reward.type == kRaffleDollars;
  const std::string value = GetPrizeText(reward.type, reward.value);
  component->cont_kind->Select(isDollars ? LotteryAwardsChanceBinding::Kind::dollars
                                         : LotteryAwardsChanceBinding::Kind::diamonds);
  component->text_value->SetText(isDollars ? value : GetText("Gift_Diamonds", value));
  component->cont_place->Select(place);
  component->text_chance->SetText(WritePercent(raffle.GetWinChance(place)));
}

void RaffleTicketItem::AddListeners() {
  component->btn_buy->onClick.Add({this, [this] { Raise(CtrlMsg::BuyTicketMsg, data); }});
  component->btn_use->onClick.Add({this, [] { PaidVideos::Instance()->Watch({QMAdConst::RAFFLE}); }});
  for (UiButton* button : {component->btn_buy.Get(), component->btn_use.Get()}) {
    Spending::Instance()->AddSpender(*button);
  }
  component->btn_use->SetText(GetText("Raffle_Free"));
  component->btn_use->SetPicture("icon/play");
  component->btn_buy->SetPicture("icon/gem");
}

void RaffleTicketItem::Refresh() {
  const RaffleModel& raffle = *Find<RaffleModel>();
  const int index = data.Or(0);
  const bool isFree = raffle.IsAdTicketReady(index);
  component->state->Select(isFree ? ShopCellCom::State::use : ShopCellCom::State::buy);
  component->SetPicture(kTicketPictures[index]);
  component->amount->SetText(
      WriteFactor(isFree ? RaffleModel::freeTicketCount : raffle.GetOffer(index)->tickets));
  component->btn_buy->SetText(WriteNumber(raffle.GetPrice(index)));
  for (UiButton* button : {component->btn_buy.Get(), component->btn_use.Get()}) {
    button->SetEnabled(!raffle.IsRevealPending());
  }
}

void RaffleUI::OnBind() {
  BasePrefab::OnBind();
  Com().btn_more->onClick.Add({this, &RaffleUI::OpenWinners});
  Com().btn_rules->onClick.Add({this, [] { Raise(UICtrlMsg::RaffleRulesUI_Open); }});
}

void RaffleUI::AddListener() {
  Listen(CtrlMsg::RafflePopupsProcessFinish, &RaffleUI::OnRulesRead);
  Listen(CtrlMsg::FreshRaffleExtraInfo, &RaffleUI::OnNews);
  Listen(CtrlMsg::FreshRaffleHistoryInfo, &RaffleUI::RefreshWinner);
  Listen(CtrlMsg::FinishTickets, &RaffleUI::OnTickets);
}

void RaffleUI::OnOpen(const Payload&) {
  revealTime_ = 0;
  ShowTerms();
  RefreshAll();
  RefreshWinner();
  Raise(CtrlMsg::InitRafflePopupsProcess);
}

void RaffleUI::OnClose() {
  Raise(CtrlMsg::NextGameStartProcess);
  if (refresh_) refresh_->Dispose();
  countdown_.Stop();
  untilFreeTicket_.Stop();
}

void RaffleUI::ShowTerms() {
  Com().answer->state->Select(AnswerCom::State::terms);
  Com().answer->SetText(GetDollarTerms(GetMoneyText(1)));
}

void RaffleUI::OnTickets(const std::string& mistake) {
  if (!Outbox::Instance()->IsFor(*this)) return;
  if (mistake.empty()) return ShowTerms();
  Outbox::Instance()->TakeRefusal();
  Com().answer->state->Select(AnswerCom::State::refused);
  Com().answer->SetText(mistake);
}

// Prizes and free tickets are told from now on.
void RaffleUI::OnRulesRead() {
  if (refresh_) return;
  refresh_ = TimerUtil::GlobalTimer()->AddLoopTimer(kRefreshInterval,
                                                    {this, [] { Raise(CtrlMsg::ReqRaffleExtraInfo); }});
  ShowGain();
}

void RaffleUI::OnNews() {
  RefreshAll();
  Refresh();
}

void RaffleUI::Refresh() {
  if (refresh_) ShowGain();
}

void RaffleUI::RefreshAll() {
  const RaffleReward* first = Find<RaffleModel>()->GetReward(0);
  Com().text_firstPrize->SetText(first ? GetPrizeText(first->type, first->value) : "?");
  prizes_.Show(*Com().list_prizes, ListRows(&RaffleModel::GetReward));
  offers_.Show(*Com().list_shop, ListRows(&RaffleModel::GetOffer));
  RefreshPool();
}

void RaffleUI::RefreshPool() {
  const RaffleModel& raffle = *Find<RaffleModel>();
  const auto info = raffle.extraInfo.value_or(S2C_common_raffle_extra_info_data{});
  Com().cont_pool->Select(raffle.IsRevealPending() ? RaffleComponent::Pool::drawing
                                                   : RaffleComponent::Pool::selling);
  Com().bar_pool->SetValue(static_cast<float>(info.progress * 100));
  Com().fact_tickets->value->SetText(WriteNumber(info.ticket));
  ShowFreeTickets();
  if (std::exchange(revealTime_, info.reveal_time) == info.reveal_time) return;
  if (info.reveal_time == 0) return ShowTerms();  // what the draw has refused is sold again
  countdown_.Show(*Com().text_countdown, GetText("Raffle_Draw_In", "{}"), info.reveal_time,
                  {this, [] { Raise(CtrlMsg::ReqRaffleExtraInfo); }});
}

// How many are left today, and when the next one comes.
void RaffleUI::ShowFreeTickets() {
  const RaffleModel& raffle = *Find<RaffleModel>();
  untilFreeTicket_.Stop();
  if (!raffle.extraInfo) return Com().text_adverts->SetText("");
  const int left = raffle.extraInfo->ad_lefts;
  const std::int64_t next = raffle.GetNextAdTicketTime();
  if (raffle.IsRevealPending()) return Com().text_adverts->SetText(GetText("Raffle_Sale_Over"));
  if (next == 0) return Com().text_adverts->SetText(GetText("Raffle_Videos", left));
  untilFreeTicket_.Show(*Com().text_adverts, GetText("Raffle_Next_Video", "{}", left), next,
                        {this, [] { Raise(CtrlMsg::ReqRaffleExtraInfo); }});
}

void RaffleUI::RefreshWinner() {
  const RaffleModel& raffle = *Find<RaffleModel>();
  WinnerCom& winner = *Com().btn_more;
  winner.SetVisible(raffle.isHistoryKnown);
  winner.cont_winner->Select(raffle.history.empty() ? WinnerCom::Winner::none : WinnerCom::Winner::some);
  if (raffle.history.empty()) return;
  const HistoryInfo& latest = raffle.history.back();
  winner.SetText(latest.name);
  winner.text_draw->SetText(GetText("Raffle_Latest", latest.NO));
  winner.icon->SetPicture(CommonDataHelper::GetAvatarUrl(latest.icon));
  winner.loader_flag->SetUrl(CommonItemUrlMgr::GetNationFlagURL(latest.country));
  winner.img_gem->SetVisible(latest.type != kRaffleDollars);
  winner.text_price->SetText(GetPrizeText(latest.type, latest.price));
}

void RaffleUI::OpenWinners() {
  Raise(UICtrlMsg::C_OpenLotteryRankUI);
  ChannelMgr::Instance()->SendEvent(StatisticConst::raffle_watch_more_people_btn_click);
}

void RaffleUICtrl::AddListener() {
  DialogCtrl::AddListener();
  Doors::Add(UICtrlMsg::C_OpenRaffleUI,
             {[] { return CommonDataHelper::Instance()->IsCashShown(); }, &FindRaffleGain});
  Listen(CtrlMsg::OpenRaffle, &RaffleUICtrl::Greet);
  Doors::Add(CtrlMsg::OpenRaffle, {[] { return Find<RaffleUICtrl>()->IsGreetingDue(); }});
  Doors::Add(UICtrlMsg::C_OpenRaffleRewardUI, {[] { return Find<RaffleModel>()->HasPrize(); }});
}

// At the second start of a day, once: a new day of the server's may greet a game that was left open.
bool RaffleUICtrl::IsGreetingDue() const {
  return !hasGreeted_ && CommonDataHelper::Instance()->IsGiftsSwitchOn() &&
         PreferencesMgr::Instance()->loginGameTodayTimes == 2;
}

void RaffleUICtrl::Greet() {
  hasGreeted_ = true;
  OpenUI({});
}

// It costs diamonds and pays cash.
void RaffleUICtrl::OpenUI(const Payload& args) {
  if (std::exchange(CommonConst::RaffleRedPiont(), false)) Raise(UICtrlMsg_Logic::UIEvent_RefreshRedPoint);
  const CommonDataHelper& player = *CommonDataHelper::Instance();
  if (player.IsAgeWanted()) {
    return Raise(UICtrlMsg::C_OpenAgeUI, Callback<>(this, [] { Raise(UICtrlMsg::C_OpenRaffleUI); }));
  }
  if (!player.IsGiftsSwitchOn()) return App::ShowTipsUI(GetText("Raffle_Closed"));
  DialogCtrl::OpenUI(args);
}

}  // namespace velomir

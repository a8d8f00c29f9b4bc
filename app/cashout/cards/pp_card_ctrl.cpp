#include "app/cashout/cards/pp_card_ctrl.h"

#include <algorithm>
#include <optional>

#include "app/base/events/cash.h"
#include "app/base/events/dialogs.h"
#include "app/base/events/login.h"
#include "app/base/events/start.h"
#include "app/cashout/order_form.h"
#include "app/config/constant_tables.h"
#include "app/config/text.h"
#include "app/config/written.h"
#include "app/lobby/pages/qm_prefab_path_const.h"
#include "app/lobby/pages/qm_ui_tool_ctrl.h"
#include "app/session/app_variant.h"
#include "app/session/channel_mgr.h"
#include "app/session/common_data_helper.h"
#include "app/session/credit_service.h"
#include "app/session/doors.h"
#include "app/session/outbox.h"
#include "app/session/preferences_mgr.h"
#include "app/session/qm_global_ctrl.h"
#include "app/session/statistic_const.h"
#include "framework/core/app.h"
#include "framework/core/config_mgr.h"
#include "framework/core/module_mgr.h"
#include "framework/core/string_util.h"
#include "framework/net/ws_net_mgr.h"
#include "framework/platform/channel.h"
#include "framework/ui/ui_mgr.h"

namespace velomir {
namespace {

constexpr const char* kUpdate = "Cash_Update";

std::vector<int> ReadVersion(const std::string& version) {
  std::vector<int> numbers;
  for (const auto& part : SplitUtil::SplitAt(version, '.'))
    numbers.push_back(std::atoi(std::string(part).c_str()));
  while (!numbers.empty() && numbers.back() == 0) numbers.pop_back();
  return numbers;
}

// The versions and limits of a card stand side by side with the countries for which they hold.
std::size_t FindPlace(const PpCardVO& card) {
  const auto& countries = card.redeemCountries;
  auto place = std::ranges::find(countries, PPCardCtrl::GetCountryKey());
  if (place == countries.end()) place = std::ranges::find(countries, "ALL");
  return place - countries.begin();
}

// Why nobody can order a card here with this game: the words for players and those for the log.
struct Closure {
  std::string text;
  LogLevel level;
  std::string line;
};

std::optional<Closure> FindClosure(const PpCardVO& card) {
  using enum LogLevel;
  const std::size_t place = FindPlace(card);
  if (card.redeemCountries.empty()) {
    return Closure{"Cash_Not_Here", Error, "[PPCardCtrl] redeemCountries is empty"};
  }
  if (place == card.redeemCountries.size()) {
    return Closure{"Cash_Not_Here", Error, "[PPCardCtrl] can not find cur country"};
  }
  if (place >= card.redeemVers.size()) {
    return Closure{"Cash_Not_Here", Error, "[PPCardCtrl] redeemVers config is not correct"};
  }
  if (!PPCardCtrl::IsVersionSupported(Channel::Current().ver(), card.redeemVers[place])) {
    return Closure{kUpdate, Info, "[PPCardCtrl] ver not support"};
  }
  if (place >= card.dailyRedeemLimit.size()) {
    constexpr const char* kLine =
        "[PPCardCtrl] dailyRedeemLimit config is not correct pisiton: {0} ppId: {1}";
    return Closure{"Cash_Not_Here", Error, fmt::format(fmt::runtime(kLine), place, card.id)};
  }
  if (card.dailyRedeemLimit[place] <= 0) {
    return Closure{"Cash_Not_Here", Info, "[PPCardCtrl] cur country is limited count"};
  }
  return std::nullopt;
}

// What cash can still become, also after an update of the game.
PPCardCtrl::Cards GetGoals() {
  PPCardCtrl::Cards cards = PPCardCtrl::GetOpenCards();
  std::erase_if(cards, [](const PpCardVO* card) {
    const auto closure = FindClosure(*card);
    return closure && closure->text != kUpdate;
  });
  return cards;
}

// A card that can be ordered.
Gain FindCashGain() {
  const bool isReady = CommonDataHelper::Instance()->IsGiftsSwitchOn() &&
                       std::ranges::any_of(PPCardCtrl::GetOpenCards(),
                                           [](const PpCardVO* card) { return PPCardCtrl::IsReady(*card); });
  return isReady ? Gain::free : Gain::none;
}

PPCardCtrl::Cards GetCards(bool isHad) {
  PPCardCtrl::Cards cards;
  const auto& had = PreferencesMgr::Instance()->newPPCardAlreadyRedeemIds;
  for (const PpCardVO& card : BaseVOModel<PpCardVO>::Instance()->GetList()) {
    if ((std::ranges::count(had, card.id) > 0) == isHad) cards.push_back(&card);
  }
  return cards;
}

}  // namespace

Ref<PPCardCtrl> PPCardCtrl::Instance() {
  return Find<PPCardCtrl>();
}

void PPCardCtrl::AddListener() {
  Listen(UICtrlMsg::C_OpenCashUI, &PPCardCtrl::OpenPage);
  Doors::Add(UICtrlMsg::C_OpenCashUI,
             {[] { return CommonDataHelper::Instance()->IsCashShown(); }, &FindCashGain});
  Listen(CtrlMsg::Game_Start, &PPCardCtrl::RequestRedeemHistory);
  Listen(CtrlMsg::Login_ReloginSucceed, &PPCardCtrl::RequestRedeemHistory);
}

void PPCardCtrl::AddServerListener() {
  ListenMessage(&PPCardCtrl::OnRedeemHistory);
}

void PPCardCtrl::OpenPage() {
  CommonDataHelper& player = *CommonDataHelper::Instance();
  if (player.IsAgeWanted()) return player.OpenCashRedeem();
  QmUIToolCtrl::Instance()->OpenRedeem();
}

// --- Cards

PPCardCtrl::Cards PPCardCtrl::GetOpenCards() {
  return GetCards(false);
}

PPCardCtrl::Cards PPCardCtrl::GetRedeemedCards() {
  return GetCards(true);
}

const PpCardVO* PPCardCtrl::GetNextCard() {
  const auto open = GetOpenCards();
  return open.empty() ? nullptr : open.front();
}

bool PPCardCtrl::IsCashUseful() {
  int dollars = 0;
  for (const PpCardVO* card : GetGoals()) dollars += card->reward;
  return CreditService::Instance()->GetPP() < dollars;
}

PPCardCtrl::Outlook PPCardCtrl::GetOutlook() {
  const Cards goals = GetGoals();
  if (goals.empty()) return {GetText("Cash_No_Card")};
  const PpCardVO& card = *goals.front();
  const PpCardTask next = AppVariant::Current().FindNext(card);
  if (!next.IsComplete) return {next.missing, card.reward};
  return {IsReady(card) ? GetText("Cash_Ready", WriteMoney(card.reward)) : GetText(kUpdate), card.reward};
}

bool PPCardCtrl::IsReady(const PpCardVO& card) {
  return AppVariant::Current().IsReached(card) && !FindClosure(card);
}

std::string PPCardCtrl::GetCountryKey() {
  std::string country = QmGlobalCtrl::Instance()->GetIpCountry();
  std::ranges::transform(country, country.begin(), [](unsigned char sign) { return std::toupper(sign); });
  return country.empty() ? "All" : country;
}

float PPCardCtrl::GetPropUseCountRate() {
  if (QmGlobalCtrl::Instance()->GetIpCountry().empty()) {
    LogUtil::Log("[ip_country] is null!");
    return 1;
  }
  const auto& rates = PpCardConstVOStatic::Get().propUseCountRate;
  const auto rate = rates.find(GetCountryKey());
  return rate == rates.end() ? 1 : rate->second;
}

bool PPCardCtrl::IsVersionSupported(const std::string& current, const std::string& required) {
  return ReadVersion(current) >= ReadVersion(required);
}

// --- Ordering

void PPCardCtrl::CheckRedeem(const PpCardVO& card) {
  const bool isPaid = CreditService::Instance()->GetPP() >= card.reward;
  if (!isPaid || !AppVariant::Current().IsReached(card)) {
    App::ShowTipsUI(GetText(isPaid ? "Not_Yet_Reached" : "Not_Enough_Cash"));
    QmUIToolCtrl::Instance()->OpenPage(QmPrefabPathConst::QmPrefabPpCardPpCardPpCardTaskPrefab, {}, card.id);
    return;
  }
  if (const auto closure = FindClosure(card)) {
    LogUtil::Write(closure->level, closure->line);
    return App::ShowTipsUI(GetText(closure->text));
  }
  // What was said of another card would be read as said of this one's form.
  for (const char* text : {"Not_Yet_Reached", "Not_Enough_Cash", "Cash_Not_Here", kUpdate})
    Raise(UICtrlMsg::C_CloseTipsUI, GetText(text));
  const std::size_t place = FindPlace(card);
  pendingRedeem = card.id;
  C2S_get_counter message;
  message.data.name = fmt::format("redeem_limit_{}_{}", card.id, card.redeemCountries[place]);
  message.data.type = "daily";
  Outbox::Instance()->Inquire(message, this, &PPCardCtrl::OnGetCounter, card.reward,
                              card.dailyRedeemLimit[place]);
}

void PPCardCtrl::OnGetCounter(const S2C_get_counter& message, int value, int limit) {
  if (!message.data) return;
  const bool isLeft = message.data->cnt < limit;
  if (!isLeft) {
    ChannelMgr::Instance()->SendEventParam(StatisticConst::pp_card_redeem_fail,
                                           fmt::format("{}_no_order_check", value));
  }
  Raise(UICtrlMsg::UpdateUI_PpCardInventoryStatus, isLeft);
}

void PPCardCtrl::SubmitRedeem(const PpCardVO& card, const std::string& email) {
  C2S_redeem_spec_coin message;
  message.data.amount = static_cast<float>(card.reward);
  message.data.redeem_email = email;
  message.data.redeem_type = card.IsPayment() ? "PP" : "AWS";
  message.data.country = QmGlobalCtrl::Instance()->GetIpCountry();
  message.data.item_id = card.id;
  PlaceOrder(MakeOffer(card), message, this, &PPCardCtrl::OnRedeemSpecCoin, card.reward, card.id);
}

void PPCardCtrl::OnRedeemSpecCoin(const S2C_redeem_spec_coin& message, int value, int card) {
  const bool isTaken = message.err.empty();
  ChannelMgr::Instance()->SendEventParam(
      isTaken ? StatisticConst::pp_card_redeem_success : StatisticConst::pp_card_redeem_fail,
      std::to_string(value) + (isTaken ? "" : "_server_error"));
  if (isTaken) {
    PreferencesMgr::Instance()->newPPCardAlreadyRedeemIds.push_back(card);
    RefreshEnabledCards();
    RequestRedeemHistory();
  }
  Raise(UICtrlMsg::UpdateUI_PpCardRedeemStatus, isTaken);
  OfferNewTerms(message);
}

// --- Orders

void PPCardCtrl::RequestRedeemHistory() {
  WSNetMgr::Instance()->Send(C2S_redeem_history());
}

std::vector<WalletOrder> PPCardCtrl::ListOrders() const {
  std::vector<WalletOrder> orders;
  for (const SpecCoinRecordData& order : orders_) orders.insert(orders.begin(), MakeOrder(order));
  return orders;
}

void PPCardCtrl::OnRedeemHistory(const S2C_redeem_history& message) {
  if (!message.data) return;
  orders_ = message.data->records;
  if (orders_.empty()) LogUtil::Log("[PPCardCtrl] There are no orders");
  RememberOrders();
  Raise(UICtrlMsg::UpdateUI_PpCardRedeemHistory, orders_);
  RefreshEnabledCards();
}

// One entry for each card, the first that was heard of, and which ones the player has.
void PPCardCtrl::RememberOrders() const {
  PreferencesMgr& prefs = *PreferencesMgr::Instance();
  auto history = prefs.newRedeemHistoryTime.value_or(std::vector<RedeemHistoryTime>());
  std::vector<int> had;
  for (const SpecCoinRecordData& order : orders_) {
    if (!MakeOrder(order).IsRefused()) had.push_back(order.item_id);
    if (order.item_id == 0 || std::ranges::count(history, order.item_id, &RedeemHistoryTime::itemId) > 0)
      continue;
    history.push_back({order.item_id, order.time, order.IsPayment() ? 2 : 1, order.amount});
  }
  if (!history.empty()) prefs.newRedeemHistoryTime = history;
  prefs.newPPCardAlreadyRedeemIds = had;
  prefs.isHaveRedeem = !had.empty();
}

void PPCardCtrl::RefreshEnabledCards() {
  Raise(UICtrlMsg::UpdateUI_PpCardEnableList, GetOpenCards());
}

void PPCardCtrl::SetStageEnabled(bool enabled) {
  using enum UILayerType;
  for (const UILayerType layer : {Bottom, Normal, Top, Highest}) {
    UIMgr::Instance()->GetLayer(layer).SetVisible(enabled);
  }
}

std::string GetOutlook(bool isCash) {
  return isCash ? PPCardCtrl::GetOutlook().text : CommonDataHelper::Instance()->GetDiamondOutlook();
}

}  // namespace velomir

#include "app/cashout/cards/pp_card_ctrl.h"

#include <algorithm>
#include <optional>

#include "app/base/events/cash.h"
#include "app/base/events/login.h"
#include "app/base/events/start.h"
#include "app/cashout/cards/app_profile.h"
#include "app/cashout/order_form.h"
#include "app/config/text.h"
#include "app/config/written.h"
#include "app/lobby/pages/qm_ui_tool_ctrl.h"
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

namespace velomir {
namespace {

std::vector<int> ReadVersion(const std::string& version) {
  std::vector<int> numbers;
  for (const auto& part : SplitUtil::SplitAt(version, '.'))
    numbers.push_back(std::atoi(std::string(part).c_str()));
  while (!numbers.empty() && numbers.back() == 0) numbers.pop_back();
  return numbers;
}

// The versions and limits of a card stand side by side with the countries for which they hold.
std::optional<std::size_t> FindCountry(const PpCardVO& card) {
  const auto& countries = card.redeemCountries;
  auto place = std::ranges::find(countries, QmGlobalCtrl::Instance()->GetIpCountry());
  if (place == countries.end()) place = std::ranges::find(countries, "ALL");
  const std::size_t index = place - countries.begin();
  if (index >= std::min({countries.size(), card.redeemVers.size(), card.dailyRedeemLimit.size()})) return {};
  return index;
}

// A card that can be ordered.
Gain FindCashGain() {
  const PpCardVO* card = PPCardCtrl::GetNextCard();
  const bool isReady =
      card && CommonDataHelper::Instance()->IsGiftsSwitchOn() && AppProfile::IsReached(*card);
  return isReady ? Gain::free : Gain::none;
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
  RequestRedeemHistory();
  QmUIToolCtrl::Instance()->OpenRedeem();
}

// --- Cards

std::vector<const PpCardVO*> PPCardCtrl::GetOpenCards() {
  std::vector<const PpCardVO*> open;
  const auto& had = PreferencesMgr::Instance()->newPPCardAlreadyRedeemIds;
  for (const PpCardVO& card : VOModel<PpCardVO>::Instance()->GetList()) {
    if (std::ranges::count(had, card.id) == 0) open.push_back(&card);
  }
  return open;
}

const PpCardVO* PPCardCtrl::GetNextCard() {
  const auto open = GetOpenCards();
  return open.empty() ? nullptr : open.front();
}

bool PPCardCtrl::IsVersionSupported(const std::string& current, const std::string& required) {
  return ReadVersion(current) >= ReadVersion(required);
}

// --- Ordering

void PPCardCtrl::CheckRedeem(const PpCardVO& card) {
  if (CreditService::Instance()->GetPP() < card.reward) {
    return App::ShowTipsUI(GetText("Not_Enough_Cash"));
  }
  const auto place = FindCountry(card);
  if (!place || card.dailyRedeemLimit[*place] <= 0) return App::ShowTipsUI(GetText("Cash_Not_Here"));
  if (!IsVersionSupported(Channel::Current().ver(), card.redeemVers[*place])) {
    return App::ShowTipsUI(GetText("Cash_Update"));
  }
  C2S_get_counter message;
  message.data.name = fmt::format("redeem_limit_{}_{}", card.id, card.redeemCountries[*place]);
  message.data.type = "daily";
  Outbox::Instance()->Ask(message, this, &PPCardCtrl::OnGetCounter, card.reward,
                          card.dailyRedeemLimit[*place]);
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
  message.data.redeem_type = card.giftCardType == 1 ? "AWS" : "PP";
  message.data.country = QmGlobalCtrl::Instance()->GetIpCountry();
  message.data.item_id = card.id;
  ConfirmOrder(MakeOffer(card), email, {this, [this, message, reward = card.reward] {
                                          Outbox::Instance()->Ask(message, this,
                                                                  &PPCardCtrl::OnRedeemSpecCoin, reward);
                                        }});
}

void PPCardCtrl::OnRedeemSpecCoin(const S2C_redeem_spec_coin& message, int value) {
  const bool isTaken = message.err.empty();
  ChannelMgr::Instance()->SendEventParam(
      isTaken ? StatisticConst::pp_card_redeem_success : StatisticConst::pp_card_redeem_fail,
      std::to_string(value) + (isTaken ? "" : "_server_error"));
  if (isTaken) RequestRedeemHistory();
  Raise(UICtrlMsg::UpdateUI_PpCardRedeemStatus, isTaken);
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
  PreferencesMgr& prefs = *PreferencesMgr::Instance();
  std::vector<int> had;
  for (const SpecCoinRecordData& order : orders_) {
    if (order.status != OrderStatus::refused) had.push_back(order.item_id);
  }
  prefs.newPPCardAlreadyRedeemIds = had;
  prefs.isHaveRedeem = !had.empty();
  Raise(UICtrlMsg::UpdateUI_PpCardRedeemHistory);
}

}  // namespace velomir

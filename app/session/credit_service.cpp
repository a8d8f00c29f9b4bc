#include "app/session/credit_service.h"

#include <algorithm>
#include <cctype>
#include <utility>

#include "app/base/events/balances.h"
#include "app/base/events/cash.h"
#include "app/base/events/themes.h"
#include "app/config/item_tables.h"
#include "app/config/text.h"
#include "app/protocol/info.h"
#include "app/session/fb_statistic.h"
#include "app/session/info_model.h"
#include "app/session/outbox.h"
#include "app/session/preferences_mgr.h"
#include "app/session/reward_requests.h"
#include "app/session/statistic_const.h"
#include "app/session/statistic_ctrl.h"
#include "framework/core/app.h"
#include "framework/core/config_mgr.h"
#include "framework/core/module_mgr.h"

namespace velomir {

struct HeldGain {
  RewardAniType type;
  double amount;
};

namespace {

// The changes that the server hasn't answered yet. Those of an earlier start are in the balance already, or
// come with their answer.
template<class Message>
double SumWaiting() {
  double sum = 0;
  for (const Outbox::Request* request : Outbox::Instance()->GetWaiting(Message::wireName)) {
    if (request->frame >= 0) sum += request->Read<Message>().change;
  }
  return sum;
}

Outbox::OnAnswer TellWhetherBooked(CreditService::OnAnswer onAnswer) {
  if (!onAnswer) return {};
  return Outbox::OnAnswer::Detached(
      [onAnswer](const BaseS2CJsonProto& answer) { onAnswer(answer.err.empty()); });
}

C2S_update_credit MakeChange(int change, const ConfigPos& cell) {
  C2S_update_credit message;
  message.data = {change, cell.from, cell.conf_pos};
  return message;
}

}  // namespace

void CreditService::Init() {
  info_ = Find<InfoModel>();
  ListenMessage(&CreditService::OnCreditUpdate, true);
  ListenMessage(&CreditService::OnSpecCoin, true);
  ListenMessage(&CreditService::OnUSDUpdate, true);
  ListenMessage(&CreditService::OnInfoResp);
}

Basic& CreditService::ServerBalances() const {
  return info_->GetBasic();
}

float& CreditService::ServerPP() const {
  auto& coins = ServerBalances().SPEC_COIN;
  return coins ? coins->PP : coins.emplace().PP;
}

int CreditService::GetCredit() const {
  return ServerBalances().credit + static_cast<int>(SumWaiting<C2S_update_credit>());
}
double CreditService::GetUSD() const {
  return ServerBalances().USD;
}
double CreditService::GetPP() const {
  return ServerPP() + SumWaiting<C2S_update_spec_coin>();
}

std::shared_ptr<HeldGain> CreditService::HoldBack(RewardAniType type, double gain) {
  const auto held = std::make_shared<HeldGain>(type, gain);
  std::erase_if(held_, [](const auto& one) { return one.expired(); });
  held_.push_back(held);
  return held;
}

double CreditService::GetShown(RewardAniType type) const {
  double shown = type == RewardAniType::cash ? GetPP() : GetCredit();
  for (const auto& one : held_) {
    if (const auto held = one.lock(); held && held->type == type) shown -= held->amount;
  }
  return shown;
}

void CreditService::Grant(int amount, const ConfigPos& cell, OnAnswer onAnswer) {
  Outbox::Instance()->Send(MakeChange(amount, cell), TellWhetherBooked(std::move(onAnswer)));
}

void CreditService::Earn(int amount, const ConfigPos& cell, OnAnswer onAnswer) {
  SendAndWait(MakeChange(amount, cell), RewardAniType::diamond, std::move(onAnswer));
}

bool CreditService::Spend(int price, const ConfigPos& cell, OnAnswer onAnswer) {
  if (price > GetCredit()) {
    App::ShowTipsUI(GetText("Not_Enough_Diamonds"));
    return false;
  }
  Outbox::Instance()->Send(MakeChange(-price, cell), TellWhetherBooked(std::move(onAnswer)));
  FBStatisticUtil::LogSpentCredits(SpentCurrencyType::Credit, cell.from, -price);
  // What is spent is gone from the display at once; what is gained flies to it first. A list that shows
  // itself anew may take the row with it.
  Raise(ModelMsg::Database_UpdateCredit);
  return true;
}

void CreditService::EarnCash(float amount, const ConfigPos& cell, OnAnswer onAnswer, std::string source) {
  std::ranges::transform(source, source.begin(), [](unsigned char sign) { return std::tolower(sign); });
  C2S_update_spec_coin message;
  message.data.change = amount;
  message.data.from = source.empty() ? cell.from : source;
  message.data.conf_pos = cell.conf_pos;
  SendAndWait(message, RewardAniType::cash, std::move(onAnswer));
}

// The top bar shows it once it is booked, or when it flies there then.
template<class Message>
void CreditService::SendAndWait(const Message& message, RewardAniType type, OnAnswer onAnswer) {
  const auto tell = [held = HoldBack(type, message.data.change),
                     onAnswer = std::move(onAnswer)](bool isBooked) {
    held->amount = 0;
    onAnswer(isBooked);
  };
  Outbox::Instance()->SendAndWait(message, TellWhetherBooked(OnAnswer::Detached(tell)));
}

void CreditService::OnCreditUpdate(const S2C_update_credit& message) {
  LogUtil::Log("[On_S2C_update_credit] ");
  if (message.err.empty() && message.data) {
    const int before = std::exchange(ServerBalances().credit, message.data->credit);
    spent_ += std::max(0, before - message.data->credit);
  }
  if (message.err.empty()) TakeSkin();
  Raise(ModelMsg::Database_UpdateCredit);
  Raise(CtrlMsg::Info_Updated);
}

void CreditService::OnSpecCoin(const S2C_update_spec_coin& message) {
  if (message.err.empty() && message.data) ServerPP() = message.data->spec_coin;
  if (message.err.empty()) StatisticCtrl::LogPayPalEvent(StatisticConst::PayPal_reward_success);
  Raise(UICtrlMsg::UpdateUI_GiftCardUpdateCredit, static_cast<float>(GetPP()));
  Raise(CtrlMsg::Info_Updated);
}

void CreditService::OnUSDUpdate(const S2C_update_usd& message) {
  if (!message.err.empty() || !message.data) return;
  ServerBalances().USD = message.data->usd;
  Raise(ModelMsg::Database_UpdateUSD);
}

// The information's controller has taken the values already.
void CreditService::OnInfoResp(const S2C_info& message) {
  if (message.HasData("basic/USD")) Raise(ModelMsg::Database_UpdateUSD);
  if (message.HasData("basic/credit")) Raise(ModelMsg::Database_UpdateCredit);
  if (message.HasData("basic/SPEC_COIN"))
    Raise(UICtrlMsg::UpdateUI_GiftCardUpdateCredit, static_cast<float>(GetPP()));
}

// A skin is the player's when it is paid. Here and not by who asked for it: the game may have been started
// anew since.
void CreditService::TakeSkin() {
  const Outbox::Request* request = Outbox::Instance()->GetAnswered();
  if (!request) return;
  const auto change = request->Read<C2S_update_credit>();
  for (const ThemeConfigVO& row : BaseVOModel<ThemeConfigVO>::Instance()->GetList()) {
    if (ConfigPos(row, "themePrice").from != change.from) continue;
    auto& skins = PreferencesMgr::Instance()->skinPurchasedList;
    if (std::ranges::count(skins, row.id) == 0) skins.push_back(row.id);
    Raise(ThemesUIModelMsg::UIEvent_Bought_Skin, row);
  }
}

}  // namespace velomir

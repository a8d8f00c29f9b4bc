#include "app/session/credit_service.h"

#include <fmt/format.h>

#include <algorithm>
#include <numeric>
#include <random>

#include "app/base/events/balances.h"
#include "app/base/events/login.h"
#include "app/config/item_tables.h"
#include "app/config/position.h"
#include "app/protocol/info.h"
#include "app/protocol/login.h"
#include "app/session/channel_mgr.h"
#include "app/session/info_model.h"
#include "app/session/preferences_mgr.h"
#include "framework/core/app.h"
#include "framework/core/module_mgr.h"
#include "framework/core/tick_update_mgr.h"
#include "framework/core/timer_mgr.h"
#include "framework/net/app_global.h"
#include "framework/net/ws_net_mgr.h"

namespace velomir {
namespace {

// Of this device: what couldn't be sent before a player signed in goes to their account.
constexpr const char* kKeptKey = "CreditService_changes";

constexpr float kPatience = 5;  // seconds

// Different on every start of every device, unlike the game's own chance.
std::string MakeOperationName() {
  std::random_device random;
  return fmt::format("{:08x}{:08x}{:08x}", random(), random(), random());
}

}  // namespace

void CreditService::Init() {
  info_ = Find<InfoModel>();
  Listen(CtrlMsg::Login_Succeed, &CreditService::OnLogin);
  Listen(CtrlMsg::Login_ReloginSucceed, &CreditService::OnLogin);
  Listen(AppMsg::WebSocketServer_Disconnect, &CreditService::OnDisconnect);
  ListenFirst(AppMsg::App_Pause_True, &CreditService::Keep);
  ListenMessage(&CreditService::OnCredit);
  ListenMessage(&CreditService::OnSpecCoin);
  ListenMessage(&CreditService::OnUSD);
  ListenMessage(&CreditService::OnInfo);
  ListenMessage(&CreditService::OnExcept);
}

void CreditService::StartUp() {
  TickUpdateMgr::Instance()->Add({this, &CreditService::OnFrameEnd}, TickUpdateType::LateUpdate, 4);
}

// Together with the player's record, so that the disk never has one without the other.
void CreditService::OnFrameEnd() {
  Keep();
  if (AppGlobal::Get().IsLoginSucceed) SendChanges();
}

Basic& CreditService::ServerBalances() const {
  return info_->GetBasic();
}

float& CreditService::ServerPP() const {
  auto& coins = ServerBalances().SPEC_COIN;
  return coins ? coins->PP : coins.emplace().PP;
}

double CreditService::GetPending(bool isPP) const {
  return std::accumulate(changes_.begin(), changes_.end(), 0.0, [&](double sum, const Change& change) {
    return change.isPP == isPP ? sum + change.amount : sum;
  });
}

int CreditService::GetCredit() const {
  return ServerBalances().credit + static_cast<int>(GetPending(false));
}
double CreditService::GetUSD() const {
  return ServerBalances().USD;
}
double CreditService::GetPP() const {
  return ServerPP() + GetPending(true);
}

bool CreditService::SaveCredit(int change, const BaseVO& row, const std::string& column, OnAnswer onAnswer) {
  if (change < 0 && GetCredit() + change < 0) return false;
  Add(false, change, row, column, std::move(onAnswer));
  // What is spent is gone from the display at once; what is gained flies to it first.
  if (change < 0) {
    Raise(ModelMsg::Database_UpdateCredit);
    ChannelMgr::Instance()->SendFbEvent(
        "fb_mobile_spent_credits", change,
        {{"fb_content_type", "Credit"}, {"fb_content_id", changes_.back().from}});
  }
  return true;
}

bool CreditService::SavePPSpecCoin(float change, const BaseVO& row, const std::string& column,
                                   OnAnswer onAnswer) {
  if (change < 0 && GetPP() + change < 0) return false;
  Add(true, change, row, column, std::move(onAnswer));
  return true;
}

void CreditService::Add(bool isPP, double amount, const BaseVO& row, const std::string& column,
                        OnAnswer onAnswer) {
  const ConfigPos position(row, column);
  const int skin = dynamic_cast<const ThemeConfigVO*>(&row) ? row.id : 0;
  changes_.push_back({MakeOperationName(), isPP, amount, position.conf_pos, position.from, skin, 0, false,
                      std::move(onAnswer)});
  isChanged_ = true;
}

void CreditService::Keep() {
  if (!std::exchange(isChanged_, false)) return;
  PrefsUtil::WriteObject(kKeptKey, changes_);
  for (Change& change : changes_) {
    if (!change.storedWith) change.storedWith = PrefsUtil::GetLastChange();
  }
}

// Takes up what the game had no answer to when it ended or lost the connection.
void CreditService::OnLogin() {
  if (changes_.empty() && !isChanged_) {
    changes_ = PrefsUtil::ReadObject<std::vector<Change>>(kKeptKey).value_or(std::vector<Change>{});
  }
  if (!changes_.empty()) mustAskBalances_ = true;
  if (mustAskBalances_ && changes_.empty()) AskBalances();
}

void CreditService::OnDisconnect() {
  for (Change& change : changes_) change.isSent = false;
}

// The server could not work a message and doesn't say which: what it hasn't answered by then goes out again.
void CreditService::OnExcept(const S2C_except&) {
  TimerUtil::GlobalSimpleTimer()->AddTimer(kPatience, {this, &CreditService::SendAgain});
}

void CreditService::SendAgain() {
  OnDisconnect();
  OnLogin();
}

// A change goes out when the device can't forget it any more, nor what the player's record says about it.
void CreditService::SendChanges() {
  for (Change& change : changes_) {
    if (change.isSent) continue;
    if (!PrefsUtil::IsSaved(change.storedWith) || !Send(change)) return;
    change.isSent = true;
  }
}

bool CreditService::Send(const Change& change) {
  if (change.isPP) {
    C2S_update_spec_coin message;
    message.op = change.op;
    message.data.change = static_cast<float>(change.amount);
    message.data.from = change.from;
    message.data.conf_pos = change.conf_pos;
    return WSNetMgr::Instance()->Send(message);
  }
  C2S_update_credit message;
  message.op = change.op;
  message.data = {static_cast<int>(change.amount), change.from, change.conf_pos};
  return WSNetMgr::Instance()->Send(message);
}

void CreditService::OnCredit(const S2C_update_credit& message) {
  if (IsRepeated(message)) return;
  if (message.data) ServerBalances().credit = message.data->credit;
  Answer(message);
  Raise(ModelMsg::Database_UpdateCredit);
  Raise(CtrlMsg::Info_Updated);
}

void CreditService::OnSpecCoin(const S2C_update_spec_coin& message) {
  if (IsRepeated(message)) return;
  if (message.data) ServerPP() = message.data->spec_coin;
  Answer(message);
  Raise(CtrlMsg::Info_Updated);
}

void CreditService::OnUSD(const S2C_update_usd& message) {
  if (!message.data) return;
  ServerBalances().USD = message.data->usd;
  Raise(ModelMsg::Database_UpdateUSD);
}

// The information's controller has taken the values already.
void CreditService::OnInfo(const S2C_info& message) {
  if (message.HasData("basic/USD")) Raise(ModelMsg::Database_UpdateUSD);
  if (!message.HasData("basic/credit")) return;
  if (changes_.empty()) mustAskBalances_ = false;
  Raise(ModelMsg::Database_UpdateCredit);
}

bool CreditService::IsRepeated(const BaseS2CJsonProto& message) const {
  return !message.op.empty() && std::ranges::count(changes_, message.op, &Change::op) == 0;
}

void CreditService::Answer(const BaseS2CJsonProto& message) {
  const auto answered = std::ranges::find(changes_, message.op, &Change::op);
  if (message.op.empty() || answered == changes_.end()) return;
  const Change change = std::move(*answered);
  changes_.erase(answered);
  isChanged_ = true;
  const bool isBooked = message.err.empty();
  if (isBooked) {
    TakeSkin(change.skin);
  } else {
    App::ShowTipsUI(message.err);
    mustAskBalances_ = true;
  }
  if (mustAskBalances_ && changes_.empty()) AskBalances();
  change.onAnswer(isBooked);
}

// Here and not by who asked for it: the game may have been started anew since.
void CreditService::TakeSkin(int skin) {
  auto& skins = PreferencesMgr::Instance()->skinPurchasedList;
  if (skin && std::ranges::count(skins, skin) == 0) skins.push_back(skin);
}

void CreditService::AskBalances() {
  C2S_info ask;
  ask.data.fields = {InfoFieldConst::Field_basic};
  WSNetMgr::Instance()->Send(ask);
}

}  // namespace velomir

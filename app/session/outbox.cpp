#include "app/session/outbox.h"

#include <fmt/format.h>

#include <algorithm>
#include <random>

#include "app/base/events/balances.h"
#include "app/base/events/dialogs.h"
#include "app/base/events/login.h"
#include "app/config/text.h"
#include "app/protocol/info.h"
#include "app/protocol/login.h"
#include "framework/core/app.h"
#include "framework/core/date_time_mgr.h"
#include "framework/core/json_config_parser.h"
#include "framework/core/prefs_util.h"
#include "framework/core/tick_update_mgr.h"
#include "framework/core/timer_mgr.h"
#include "framework/core/ws_net_dispatcher.h"
#include "framework/net/app_global.h"
#include "framework/net/ws_net_mgr.h"

namespace velomir {
namespace {

// Of this device: what couldn't be sent before a player signed in goes to their account.
constexpr const char* kKeptKey = "Outbox_requests";

constexpr float kAnswerTime = 5;  // seconds

// Different on every start of every device, unlike the game's own chance.
std::string MakeOperationName() {
  std::random_device random;
  return fmt::format("{:08x}{:08x}{:08x}", random(), random(), random());
}

// Carries a request as it was kept.
struct KeptMessage : C2SJsonProto<AnyJson> {
  explicit KeptMessage(const Outbox::Request& request) : C2SJsonProto(request.type) {
    op = request.op;
    data = request.data;
    time = request.time;
    tables = request.tables;
    terms = request.terms;
  }
};

}  // namespace

void Outbox::Init() {
  Listen(CtrlMsg::Login_Succeed, &Outbox::OnLogin);
  Listen(CtrlMsg::Login_ReloginSucceed, &Outbox::OnLogin);
  Listen(AppMsg::WebSocketServer_Disconnect, &Outbox::OnDisconnect);
  Listen(AppMsg::WebSocketServer_Disconnect, &Outbox::OnBrokenConnection);
  Listen(AppMsg::WebSocketServer_ConnectFailed, &Outbox::OnBrokenConnection);
  ListenMessage(&Outbox::OnExcept);
  ListenMessage(&Outbox::OnInfo);
  WSNetDispatcher::Instance()->admitAnswer = [this](const BaseS2CJsonProto& answer) { return Admit(answer); };
}

void Outbox::StartUp() {
  TickUpdateMgr::Instance()->Add({this, &Outbox::OnFrameEnd}, TickUpdateType::LateUpdate, 4);
}

void Outbox::Dispose() {
  if (auto* messages = WSNetDispatcher::Instance()) messages->admitAnswer = {};
  BaseMgr::Dispose();
}

// --- Taking requests

void Outbox::Send(const BaseC2SJsonProto& message, OnAnswer onAnswer, Callback<> onKept) {
  requests_.push_back({.op = message.op.empty() ? MakeOperationName() : message.op,
                       .type = message.type,
                       .data = AnyJson{message.DataToJson()},
                       .time = DateTimeMgr::GetServerCurrTimestamp(),
                       .tables = JsonConfigParser::GetVersion(),
                       .terms = message.terms,
                       .onAnswer = std::move(onAnswer),
                       .onKept = std::move(onKept)});
  isChanged_ = true;
}

bool Outbox::AddAsked(const BaseC2SJsonProto& message, OnAnswer onAnswer) {
  if (IsAsked(message.type)) {
    App::ShowTipsUI(GetText("Request_Waits"));
    return false;
  }
  SendAndWait(message, std::move(onAnswer));
  return true;
}

void Outbox::SendAndWait(const BaseC2SJsonProto& message, OnAnswer onAnswer) {
  Send(message, std::move(onAnswer));
  requests_.back().isAsked = true;
  ShowWait();
}

void Outbox::ShowWait() {
  isWaitShown_ = true;
  App::DisplayWaitTimeUI(kAnswerTime, {this, &Outbox::OnLongWait});
}

bool Outbox::IsAsked(std::string_view type) const {
  return std::ranges::any_of(requests_, [&](const Request& one) { return one.isAsked && one.type == type; });
}

// The game waits no longer then.
void Outbox::OnBrokenConnection() {
  if (isWaitShown_) OnLongWait();
}

void Outbox::OnLongWait() {
  isWaitShown_ = false;
  // A form says it beside its button.
  HasListener(CtrlMsg::Request_Delayed) ? Raise(CtrlMsg::Request_Delayed)
                                        : App::ShowTipsUI(GetText("Request_Waits"));
}

std::vector<const Outbox::Request*> Outbox::GetWaiting(std::string_view type) const {
  std::vector<const Request*> waiting;
  for (const Request& request : requests_) {
    if (request.type == type) waiting.push_back(&request);
  }
  return waiting;
}

// --- Keeping and sending

// Together with the player's record, so that the disk never has one without the other.
void Outbox::OnFrameEnd() {
  Keep();
  TellKept();
  if (AppGlobal::Get().IsLoginSucceed) SendWaiting();
}

void Outbox::Keep() {
  if (!std::exchange(isChanged_, false)) return;
  PrefsUtil::WriteObject(kKeptKey, requests_);
  for (Request& request : requests_) {
    if (!request.storedWith) request.storedWith = PrefsUtil::GetLastChange();
  }
}

void Outbox::TellKept() {
  for (Request& request : requests_) {
    if (PrefsUtil::IsSaved(request.storedWith)) std::exchange(request.onKept, {})();
  }
}

// A request goes out when the device can't forget it any more, nor what the player's record says about it.
void Outbox::SendWaiting() {
  for (Request& request : requests_) {
    if (request.isSent) continue;
    if (!PrefsUtil::IsSaved(request.storedWith) || !WSNetMgr::Instance()->Send(KeptMessage(request))) return;
    request.isSent = true;
  }
}

// Takes up what the game had no answer to when it ended or lost the connection.
void Outbox::OnLogin() {
  if (requests_.empty() && !isChanged_) {
    requests_ = PrefsUtil::ReadObject<std::vector<Request>>(kKeptKey).value_or(std::vector<Request>{});
    if (IsSpent()) SetSpending(true);
  }
  if (!requests_.empty()) mustAskBalances_ = true;
  if (mustAskBalances_ && requests_.empty()) AskBalances();
}

void Outbox::OnDisconnect() {
  for (Request& request : requests_) request.isSent = false;
}

// The server could not work a message and doesn't say which: what it hasn't answered by then goes out again.
void Outbox::OnExcept(const S2C_except&) {
  TimerUtil::GlobalSimpleTimer()->AddTimer(kAnswerTime, {this, &Outbox::SendAgain});
}

void Outbox::SendAgain() {
  OnDisconnect();
  OnLogin();
}

// --- Answers

// Before an answer is delivered. One that nobody waits for any more has been delivered before.
bool Outbox::Admit(const BaseS2CJsonProto& answer) {
  const auto request = std::ranges::find(requests_, answer.op, &Request::op);
  if (request == requests_.end()) return false;
  answered_ = std::move(*request);
  requests_.erase(request);
  isChanged_ = true;
  // After all others who listen to it.
  WSNetDispatcher::Instance()->AddOnceListener(answer.type, {this, &Outbox::Finish});
  return true;
}

void Outbox::Finish(const BaseS2CJsonProto& answer) {
  const Request request = std::exchange(answered_, {});
  if (request.isAsked) {
    isWaitShown_ = false;
    App::HideWaitUI();
  }
  const auto isAwaited = [](const Request& one) { return one.isAsked || one.isSpending; };
  if (isAwaited(request) && std::ranges::none_of(requests_, isAwaited))
    Raise(UICtrlMsg::C_CloseTipsUI, GetText("Request_Waits"));
  refusal_ = answer.err;
  if (!refusal_.empty()) mustAskBalances_ = true;
  if (mustAskBalances_ && requests_.empty()) AskBalances();
  request.onAnswer(answer);
  // Whoever asked for it before the game ended still wants to know.
  if (refusal_.empty() && request.isSpending && !request.isAsked) App::ShowTipsUI(GetText("Request_Done"));
  if (!refusal_.empty()) App::ShowTipsUI(TakeRefusal());
  if (request.isSpending) ShowOutcome();
}

void Outbox::OnInfo(const S2C_info& message) {
  if (requests_.empty() && message.HasData("basic/credit")) mustAskBalances_ = false;
}

void Outbox::AskBalances() {
  C2S_info ask;
  ask.data.fields = {InfoFieldConst::Field_basic};
  WSNetMgr::Instance()->Send(ask);
}

}  // namespace velomir

#include "app/session/outbox.h"

#include <fmt/format.h>

#include <algorithm>
#include <random>

#include "app/base/events/balances.h"
#include "app/base/events/dialogs.h"
#include "app/base/events/login.h"
#include "app/config/text.h"
#include "app/protocol/info.h"
#include "app/protocol/preferences.h"
#include "app/protocol/registry.h"
#include "app/session/preferences_mgr.h"
#include "engine/time/time.h"
#include "framework/core/app.h"
#include "framework/core/date_time_mgr.h"
#include "framework/core/json_config_parser.h"
#include "framework/core/prefs_util.h"
#include "framework/core/tick_update_mgr.h"
#include "framework/core/ws_net_dispatcher.h"
#include "framework/net/app_global.h"
#include "framework/net/patience.h"
#include "framework/net/ws_net_mgr.h"
#include "framework/ui/base_ui.h"

namespace velomir {
namespace {

// Of this device: what couldn't be sent before a player signed in goes to their account.
constexpr const char* kKeptKey = "Outbox_requests";

constexpr float kAnswerTime = 5;  // seconds

// Two days before the server takes it no more.
bool IsOld(std::int64_t time) {
  constexpr int kLongest = 60 * 86400;
  return DateTimeMgr::GetServerCurrTimestamp() - time > kLongest;
}

bool CanBeAnswered() {
  return WSNetMgr::Instance()->state != WSNetState::PlayedElsewhere;
}

// Carries a request as it was kept.
struct KeptMessage : C2SJsonProto<AnyJson> {
  explicit KeptMessage(const Outbox::Request& request) : C2SJsonProto(request.type) {
    op = request.op;
    data = request.data;
    time = request.time;
    tables = request.tables;
    name = request.name;
    terms = request.terms;
  }
};

}  // namespace

void Outbox::Init() {
  Listen(CtrlMsg::Login_Succeed, &Outbox::OnLogin);
  Listen(CtrlMsg::Login_ReloginSucceed, &Outbox::OnLogin);
  Listen(AppMsg::WebSocketServer_Disconnect, &Outbox::OnDisconnect);
  Listen(AppMsg::WebSocketServer_ConnectNoNetwork, &Outbox::StopWaiting);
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

// Different on every start of every device, unlike the game's own chance.
std::string Outbox::MakeName() {
  std::random_device random;
  return fmt::format("{:08x}{:08x}{:08x}", random(), random(), random());
}

void Outbox::Send(const BaseC2SJsonProto& message, OnAnswer onAnswer, Callback<> onKept) {
  Request request = paying_;
  request.type = message.type;
  request.data = AnyJson{message.DataToJson()};
  request.terms = message.terms;
  request.frame = Time::Get().frame;
  request.onAnswer = std::move(onAnswer);
  request.onKept = std::move(onKept);
  if (!message.op.empty()) {
    request.op = message.op;
  } else if (std::exchange(paying_.op, {}).empty()) {
    request.op = MakeName();
  }
  if (message.time) request.time = message.time;
  if (!request.time) request.time = DateTimeMgr::GetServerCurrTimestamp();
  if (request.tables.empty()) request.tables = JsonConfigParser::GetVersion();
  requests_.push_back(std::move(request));
  isChanged_ = true;
}

void Outbox::SendFor(const RewardOffer& promise, const Callback<>& pay) {
  Request outer = std::exchange(
      paying_,
      {.op = promise.name, .time = IsOld(promise.time) ? 0 : promise.time, .tables = promise.tables});
  Guarded("Outbox", pay);
  paying_ = std::move(outer);
}

bool Outbox::AddAsked(const BaseC2SJsonProto& message, bool isQuestion, OnAnswer onAnswer) {
  const bool isPromised = !paying_.op.empty();  // and paid for, maybe with a video
  if (!isPromised && IsAsked(message.type)) {
    if (!isQuestion) TellLate();
    return false;
  }
  Send(message, std::move(onAnswer));
  requests_.back().isQuestion = isQuestion;
  Await(requests_.back());
  return true;
}

void Outbox::SendAndWait(const BaseC2SJsonProto& message, OnAnswer onAnswer) {
  Send(message, std::move(onAnswer));
  Await(requests_.back());
}

bool Outbox::SendSpending(const Callback<>& send, const std::string& name, bool isFinal) {
  const std::size_t others = requests_.size();
  send();
  for (std::size_t i = others; i < requests_.size(); ++i) {
    requests_[i].isSpending = true;
    requests_[i].name = name;
    requests_[i].isFinal = isFinal;
    Await(requests_[i]);
  }
  return IsSpending();
}

bool Outbox::IsSpending() const {
  return std::ranges::any_of(requests_, &Request::isSpending);
}

void Outbox::Await(Request& request) {
  request.isAsked = request.isAwaited = true;
  if (!CanBeAnswered()) return OnLongWait();
  // Questions are over when the wait is. Whoever asks for more is only told that it is late.
  const bool isAsking = std::ranges::any_of(requests_, &Request::isQuestion);
  App::DisplayWaitTimeUI(isAsking ? Patience::Get() : kAnswerTime, {this, &Outbox::OnLongWait});
}

bool Outbox::IsAwaiting() const {
  return std::ranges::any_of(requests_, &Request::isAwaited);
}

bool Outbox::IsAsked(std::string_view type) const {
  return std::ranges::any_of(requests_, [&](const Request& one) { return one.isAsked && one.type == type; });
}

// It may be there again before anybody has noticed.
void Outbox::OnDisconnect() {
  if (!CanBeAnswered()) return StopWaiting();
  if (IsAwaiting()) App::DisplayWaitTimeUI(kAnswerTime, {this, &Outbox::OnLongWait});
}

// For answers that can't come now.
void Outbox::StopWaiting() {
  if (!IsAwaiting()) return;
  App::HideWaitUI({this, &Outbox::OnLongWait});
  OnLongWait();
}

void Outbox::OnLongWait() {
  if (std::erase_if(requests_, &Request::isQuestion)) {
    AskBalances();
    App::ShowTipsUI(GetText("No_Answer"));
  }
  if (!IsAwaiting()) return;
  for (Request& request : requests_) request.isAwaited = false;
  // A form says it beside its button.
  HasListener(CtrlMsg::Request_Delayed) ? Raise(CtrlMsg::Request_Delayed) : TellLate();
}

// What takes something stands until the next start, all else for as long as the server takes it.
void Outbox::TellLate() {
  const auto takes = [](const Request& one) { return !one.name.empty(); };
  App::ShowTipsUI(GetText(std::ranges::any_of(requests_, takes) ? "Request_Waits" : "Reward_Waits"));
}

std::vector<const Outbox::Request*> Outbox::GetWaiting(std::string_view type) const {
  std::vector<const Request*> waiting;
  for (const Request& request : requests_) {
    if (request.type == type) waiting.push_back(&request);
  }
  return waiting;
}

bool Outbox::Has(const std::string& op) const {
  return std::ranges::count(requests_, op, &Request::op) > 0;
}

// --- Keeping and sending

// Together with the player's record, so that the disk never has one without the other.
void Outbox::OnFrameEnd() {
  Keep();
  TellKept();
  if (AppGlobal::Get().IsLoginSucceed) SendWaiting();
}

// Until the first login the device holds what an earlier start has left.
void Outbox::Keep() {
  if (!hasTakenKept_ || !std::exchange(isChanged_, false)) return;
  std::vector<Request> kept = requests_;
  std::erase_if(kept, &Request::isQuestion);
  PrefsUtil::WriteObject(kKeptKey, kept);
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
// The server hears that first: another phone must not offer again what is on its way to be paid.
void Outbox::SendWaiting() {
  for (Request& request : requests_) {
    if (request.isSent) continue;
    if (!PrefsUtil::IsSaved(request.storedWith)) return;
    PreferencesMgr::Instance()->SendSavePreferences();
    if (!WSNetMgr::Instance()->Send(KeptMessage(request))) return;
    request.isSent = true;
  }
}

void Outbox::OnLogin() {
  if (!std::exchange(hasTakenKept_, true)) TakeKept();
  for (Request& request : requests_) request.isSent = false;
  if (!requests_.empty()) mustAskBalances_ = true;
  AskBalances();
}

// In front of what is there already, such as a purchase that the phone has told before the login.
void Outbox::TakeKept() {
  auto kept = PrefsUtil::ReadObject<std::vector<Request>>(kKeptKey).value_or(std::vector<Request>{});
  // A newer game may have kept what this one can't send, and all others would wait behind it.
  std::erase_if(kept, [](const Request& one) {
    return std::ranges::count(MessagesToServer(), one.type, &C2SProtoType::name) == 0;
  });
  requests_.insert(requests_.begin(), kept.begin(), kept.end());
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
  if (answered_.isAwaited && !IsAwaiting()) App::HideWaitUI({this, &Outbox::OnLongWait});
  const auto isMissed = [](const Request& one) { return one.isAsked || one.isSpending; };
  if (isMissed(answered_) && std::ranges::none_of(requests_, isMissed)) {
    for (const char* text : {"Request_Waits", "Reward_Waits"}) Raise(UICtrlMsg::C_CloseTipsUI, GetText(text));
  }
  isTold_ = false;
  refusal_ = answer.err;
  if (!refusal_.empty()) mustAskBalances_ = true;
  AskBalances();
  Guarded("Outbox", [&] { answered_.onAnswer(answer); });
  if (!isTold_) TellOutcome(answer.err);
  if (std::exchange(answered_, {}).isSpending) onSpent();
  if (!answer.err.empty()) Raise(ModelMsg::Database_UpdateCredit);  // what was spent or promised is as before
}

std::string Outbox::TakeRefusal() {
  isTold_ = true;
  return std::exchange(refusal_, {});
}

bool Outbox::IsFor(const BaseUI& page) const {
  return answered_.op.empty() || answered_.frame >= page.GetOpenedInFrame();
}

// No page shows it any more. What comes late and changes nothing for the player says nothing, unless it has
// come too late to be paid.
void Outbox::TellOutcome(const std::string& refusal) {
  const std::string& name = answered_.name;
  if (refusal.empty()) {
    if (answered_.isFinal) App::ShowTipsUI(GetText("Request_Done", name));
  } else if (answered_.isAwaited || IsOld(answered_.time) ||
             (!name.empty() && refusal.find(name) != std::string::npos)) {
    App::ShowTipsUI(refusal);  // which may name it itself
  } else if (answered_.isFinal) {
    App::ShowTipsUI(GetText("Request_Refused", name, refusal));
  }
}

void Outbox::OnInfo(const S2C_info& message) {
  if (requests_.empty() && message.HasData("basic/credit")) mustAskBalances_ = false;
}

// Once nothing is on its way that changes them.
void Outbox::AskBalances() {
  if (!mustAskBalances_ || !requests_.empty()) return;
  C2S_info ask;
  ask.data.fields = {InfoFieldConst::Field_basic};
  WSNetMgr::Instance()->Send(ask);
}

}  // namespace velomir

#include "app/session/preferences_mgr.h"

#include <cassert>

#include "app/base/events/login.h"
#include "app/protocol/profile.h"
#include "app/session/login_model.h"
#include "app/session/outbox.h"
#include "framework/core/app.h"
#include "framework/core/module_mgr.h"
#include "framework/core/tick_update_mgr.h"
#include "framework/core/timer_mgr.h"
#include "framework/net/ws_net_mgr.h"

namespace velomir {
namespace {

constexpr const char* kUnconfirmedKey = "PreferencesMgr_unconfirmed";

template<class T>
T& At(Preferences& record, const Field& field) {
  return *reinterpret_cast<T*>(reinterpret_cast<char*>(&record) + field.offset);
}

}  // namespace

void PreferencesMgr::Init() {
  Listen(AppMsg::App_Pause_True, &PreferencesMgr::ImmediatelySendSave);
  Listen(AppMsg::WebSocketServer_Disconnect, &PreferencesMgr::OnDisconnect);
  Listen(CtrlMsg::Login_ReloginSucceed, &PreferencesMgr::SendSavePreferences);
  ListenMessage(&PreferencesMgr::OnExcept);
}

void PreferencesMgr::StartUp() {
  TickUpdateMgr::Instance()->Add({this, &PreferencesMgr::NoticeChanges}, TickUpdateType::LateUpdate, 4);
  TimerUtil::GlobalTimer()->AddLoopTimer(AutoDelaySaveTimeInterval,
                                         {this, &PreferencesMgr::SendSavePreferences});
}

void PreferencesMgr::DisposeBefore() {
  ImmediatelySendSave();
}

KeptPreferences PreferencesMgr::ReadKept() {
  return PrefsUtil::ReadObject<KeptPreferences>(kUnconfirmedKey).value_or(KeptPreferences());
}

void PreferencesMgr::ForgetKept() {
  PrefsUtil::DeleteKey(kUnconfirmedKey);
}

void PreferencesMgr::InitPreferences() {
  S2C_reg_login_data& login = *Find<LoginModel>()->loginData;
  static_cast<Preferences&>(*this) = ReadPreferences(std::exchange(login.preferences, {}), unreadable_);
  version_ = login.preferences_version;
  noticed_ = *this;
  isInited_ = true;
  TakeKept();
  // However often they have logged in: an earlier start may have ended before the cards lay.
  Find<LoginModel>()->isNewPlayer = date.empty();
  // What is on its way to be paid is promised no more.
  std::erase_if(promises, [](const RewardOffer& offer) { return Outbox::Instance()->Has(offer.name); });
  Raise(CtrlMsg::Preferences_Inited);
  // From the first change on the server knows that this device has the record now.
  ImmediatelySendSave();
}

// On top of the server's.
void PreferencesMgr::TakeKept() {
  for (const auto& [key, value] : ReadKept().preferences) {
    const Field* field = FindField(Fields(), key);
    if (!field) continue;
    ReadJsonText(value.text, field->type(), &At<char>(*this, *field));
    unconfirmed_[key] = {value};
    unreadable_.erase(key);
  }
  noticed_ = *this;
}

void PreferencesMgr::Keep() {
  KeptPreferences kept{App::UserInfo().value_or(UserInfo{}).userId, {}, version_, date, lastLoginDays};
  for (const auto& [key, change] : unconfirmed_) kept.preferences[key] = change.value;
  PrefsUtil::WriteObject(kUnconfirmedKey, kept);
}

template<class T>
bool PreferencesMgr::Notice(const Field& field) {
  if (&field.type() != &TypeOf<T>()) return false;
  const T& now = At<T>(*this, field);
  T& before = At<T>(noticed_, field);
  if (now == before) return true;
  const ChangeValue<T> change{std::exchange(before, now), now};
  if (isInited_ && !unreadable_.contains(field.name))
    unconfirmed_[field.name] = {AnyJson{SerializeUtil::ToJson(now)}};
  hasNews_ = true;
  PreferencesDispatcher<T>::Instance()->Dispatch(field.name, change);
  return true;
}

template<class... Types>
void PreferencesMgr::NoticeAll() {
  for (const Field& field : Fields()) {
    [[maybe_unused]] const bool isKnown = (Notice<Types>(field) || ...);
    assert(isKnown && "a type that isn't listed below");
  }
}

void PreferencesMgr::NoticeChanges() {
  NoticeAll<int, bool, float, double, std::int64_t, std::string, RoundStatistics, std::vector<int>,
            std::map<int, std::int64_t>, std::map<int, bool>, std::map<std::string, int>,
            std::map<std::string, DailyChallengeRecord>, ClaimedTasks, std::vector<RewardOffer>,
            std::optional<std::vector<RedeemHistoryTime>>>();
  if (!std::exchange(hasNews_, false) || !isInited_) return;
  Keep();
  for (auto& [key, change] : unconfirmed_) {
    if (!change.storedWith) change.storedWith = PrefsUtil::GetLastChange();
  }
}

// Never what the device itself could still forget.
void PreferencesMgr::SendSavePreferences() {
  const auto isDue = [](const Unconfirmed& change) {
    return !change.batch && PrefsUtil::IsSaved(change.storedWith);
  };
  C2S_preferences message;
  for (const auto& [key, change] : unconfirmed_) {
    if (isDue(change)) message.data[key] = change.value;
  }
  if (message.data.empty() || !WSNetMgr::Instance()->Send(message)) return;
  ++batch_;
  for (auto& [key, change] : unconfirmed_) {
    if (message.data.contains(key)) change.batch = batch_;
  }
}

// Nobody knows what has arrived of it, so everything goes out again.
void PreferencesMgr::OnDisconnect() {
  for (auto& [key, change] : unconfirmed_) change.batch = 0;
}

void PreferencesMgr::OnHeartbeatAnswered() {
  const auto isConfirmed = [&](const auto& entry) {
    return entry.second.batch && entry.second.batch <= askedBatch_;
  };
  if (std::erase_if(unconfirmed_, isConfirmed)) Keep();
}

void PreferencesMgr::ImmediatelySendSave() {
  NoticeChanges();
  Outbox::Instance()->Keep();
  PrefsUtil::Save();
  SendSavePreferences();
  Outbox::Instance()->SendWaiting();
}

}  // namespace velomir

#include "app/rewards/friends/invite_data_accessor.h"

#include <algorithm>

#include "app/session/common_data_helper.h"

namespace velomir {
namespace {

const CommonDataHelper& Player() {
  return *CommonDataHelper::Instance();
}

ConfigInvite GetConfig() {
  return Player().GetLoginConf().invite.value_or(ConfigInvite{});
}

InviteWakeup GetInviteWakeup() {
  return Player().GetInfoData().invite_wakeup.value_or(InviteWakeup{});
}

InviteWakeup_summary GetSummary() {
  return GetInviteWakeup().summary.value_or(InviteWakeup_summary{});
}

}  // namespace

bool InviteDataAccessor::IsInvited() {
  return Player().GetPersonal().invited == 1;
}

std::string InviteDataAccessor::GetInviteCode() {
  return Player().GetLoginData().invite_code;
}

std::string InviteDataAccessor::GetShareLink() {
  return Player().GetLoginConf().share_links.value_or(ShareLinks{}).more + GetInviteCode();
}

int InviteDataAccessor::GetInviteReward() {
  return GetConfig().credit;
}

int InviteDataAccessor::GetInvitedCredit() {
  return GetConfig().invited_credit;
}

Invite InviteDataAccessor::GetInvite() {
  return Player().GetInfoData().invite.value_or(Invite{});
}

bool InviteDataAccessor::IsPaid(const std::string& uid) {
  const Invite invite = GetInvite();
  return std::ranges::count(invite.history, uid, &History::uid) > 0;
}

int InviteDataAccessor::GetWakeupCount() {
  return GetSummary().count;
}

int InviteDataAccessor::GetWakeupInactiveCount() {
  const InviteWakeup_summary summary = GetSummary();
  return summary.count - summary.active;
}

int InviteDataAccessor::GetWakeupTotal() {
  return GetSummary().total;
}

int InviteDataAccessor::GetWakeupPending() {
  return GetSummary().pending;
}

bool InviteDataAccessor::CanWakeUp() {
  return GetInviteWakeup().can_wakeup && GetWakeupInactiveCount() > 0;
}

}  // namespace velomir

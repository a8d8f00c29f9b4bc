#pragma once

#include <string>
#include <vector>

#include "app/protocol/message.h"

namespace velomir {

// A friend for whom the player has been paid.
struct History {
  double time = 0;
  std::string uid;
  FIELDS(History, time, uid)
};

struct InviteTask {
  int id = 0;
  int count = 1;
  int credit = 0;
  int extra_credit = 0;
  std::string status = "invite";
  FIELDS(InviteTask, id, count, credit, extra_credit, status)
};

struct Tasks {
  int reset_time = 0;
  int count = 0;
  std::vector<InviteTask> tasks;
  FIELDS(Tasks, reset_time, count, tasks)
};

struct Invite {
  std::string code;
  int count = 0;   // friends who entered the player's code
  int credit = 0;  // earned from them
  std::vector<std::string> friends;
  std::vector<History> history;
  std::optional<Tasks> tasks;
  FIELDS(Invite, code, count, credit, friends, history, tasks)
};

struct InviteWakeup_summary {
  int count = 0;
  int credit = 0;
  int total = 0;
  int pending = 0;
  int active = 0;
  FIELDS(InviteWakeup_summary, count, credit, total, pending, active)
};

struct InviteWakeup {
  bool can_wakeup = false;
  std::optional<InviteWakeup_summary> summary;
  FIELDS(InviteWakeup, can_wakeup, summary)
};

struct C2S_invited_data {
  std::string code;
  FIELDS(C2S_invited_data, code)
};
struct S2C_invited_data {
  int invited = 0;  // 1: the code was accepted
  int credit = 0;
  FIELDS(S2C_invited_data, invited, credit)
};

struct C2S_invite_wakeup_collect_data {
  int credit = 0;  // what the player was promised; friends may have earned more since
  FIELDS(C2S_invite_wakeup_collect_data, credit)
};

struct C2S_friends_info_data {
  std::vector<std::string> uids;
  FIELDS(C2S_friends_info_data, uids)
};
struct FriendInfo {
  std::string uid;
  int valid_online_time = 0;
  std::string icon;
  std::string nick;
  bool asleep = false;  // hasn't played for days
  FIELDS(FriendInfo, uid, valid_online_time, icon, nick, asleep)
};
struct S2C_friends_info_data {
  std::string status;
  std::vector<FriendInfo> result;
  FIELDS(S2C_friends_info_data, status, result)
};

// Handed to the phone's share sheet: one text for the messenger, one for everything else.
struct ShareContent {
  std::string whatsapp;
  std::string more;
  FIELDS(ShareContent, whatsapp, more)
};

MESSAGE_TO_SERVER(C2S_invited, C2S_invited_data)
MESSAGE_FROM_SERVER(S2C_invited, S2C_invited_data)
MESSAGE_TO_SERVER(C2S_invite_wakeup, EmptyData)
MESSAGE_FROM_SERVER(S2C_invite_wakeup, EmptyData)
MESSAGE_TO_SERVER(C2S_invite_wakeup_collect, C2S_invite_wakeup_collect_data)
MESSAGE_FROM_SERVER(S2C_invite_wakeup_collect, EmptyData)
MESSAGE_TO_SERVER(C2S_friends_info, C2S_friends_info_data)
MESSAGE_FROM_SERVER(S2C_friends_info, S2C_friends_info_data)

}  // namespace velomir

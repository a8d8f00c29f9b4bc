#pragma once

#include "app/protocol/message.h"
#include "app/protocol/preferences.h"

// What the server keeps for a player: preferences, counters, profile, events.

namespace velomir {

struct C2S_get_preference_data {
  std::string uid;
  FIELDS(C2S_get_preference_data, uid)
};
struct S2C_get_preference_data {
  std::shared_ptr<Preferences> preferences;
  FIELDS(S2C_get_preference_data, preferences)
};

struct C2S_get_counter_data {
  std::string name;
  std::string type;  // "daily"
  FIELDS(C2S_get_counter_data, name, type)
};
struct S2C_get_counter_data {
  std::string name;
  int cnt = 0;
  FIELDS(S2C_get_counter_data, name, cnt)
};
struct C2S_add_counter_data {
  std::string name;
  int cnt = 1;
  std::string type;
  FIELDS(C2S_add_counter_data, name, cnt, type)
};

// What isn't given stays as it is.
struct C2S_set_personal_data {
  OptionalText nick;
  OptionalText icon;
  OptionalText sex;
  OptionalText mobile;
  OptionalText email;
  OptionalText firebase_token;
  OptionalText birth;  // the month, "2001-07"; the first statement holds
  FIELDS(C2S_set_personal_data, nick, icon, sex, mobile, email, firebase_token, birth)
};

struct UserEvent {
  std::string e;
  int times = 0;
  FIELDS(UserEvent, e, times)
};
struct C2S_user_event_data {
  int session_time = 0;
  std::vector<UserEvent> events;
  FIELDS(C2S_user_event_data, session_time, events)
};

struct UserStatus {
  std::string name;
  std::string value;
  FIELDS(UserStatus, name, value)
};
struct C2S_user_status_data {
  std::vector<UserStatus> status;
  FIELDS(C2S_user_status_data, status)
};

// Key to new value.
using ChangedPreferences = std::map<std::string, AnyJson>;

// What a device has changed of a player's record.
struct KeptPreferences {
  std::string uid;
  ChangedPreferences preferences;
  int version = 0;  // on top of which it has changed them
  // On which it did, where the player was and on the server: some are of no use on others.
  std::string date;
  int lastLoginDays = 0;
  FIELDS(KeptPreferences, uid, preferences, version, date, lastLoginDays)
};

MESSAGE_TO_SERVER(C2S_preferences, ChangedPreferences)
// What the server hadn't heard when the player went on with another phone, or a guest became part of them.
MESSAGE_TO_SERVER(C2S_join_preferences, KeptPreferences)
MESSAGE_FROM_SERVER(S2C_join_preferences, AnyJson)
MESSAGE_TO_SERVER(C2S_get_preference, C2S_get_preference_data)
MESSAGE_FROM_SERVER(S2C_get_preference, S2C_get_preference_data)
MESSAGE_TO_SERVER(C2S_get_counter, C2S_get_counter_data)
MESSAGE_FROM_SERVER(S2C_get_counter, S2C_get_counter_data)
MESSAGE_TO_SERVER(C2S_add_counter, C2S_add_counter_data)
MESSAGE_TO_SERVER(C2S_set_personal, C2S_set_personal_data)
MESSAGE_FROM_SERVER(S2C_set_personal, AnyJson)
MESSAGE_TO_SERVER(C2S_user_event, C2S_user_event_data)
MESSAGE_TO_SERVER(C2S_user_status, C2S_user_status_data)

}  // namespace velomir

#pragma once

#include <map>
#include <span>
#include <string_view>
#include <vector>

#include "server/request.h"

// How two players become one, when a guest signs in to an account that has been played with before. What they
// have and how long they have played adds up, the better result stays, and what happens once has happened.
// Nothing is left of the guest but what there can be thousands of, the answers to their requests and friends
// who have only entered their code, and their stored record, which tells what of it has been joined.

namespace velomir::server {

// For each table with something about players: what becomes of the guest's rows. In the statements ?1 is the
// account, ?2 the guest and ?3 the current time.
struct TableJoining {
  const char* table;
  std::vector<const char*> statements;
};
std::span<const TableJoining> TableJoinings();

// For each column of the table of players: the account's new value, made of those of the `account` and the
// `guest`. None where the account keeps its own.
struct ColumnJoining {
  const char* column;
  const char* value = nullptr;
};
std::span<const ColumnJoining> PlayerColumns();

// For each value of the player's stored record: what two of them make.
struct PreferenceJoining {
  Json (*join)(const Json& account, const Json& guest);
  const char* day = nullptr;  // starts anew with this value of the record: yesterday's is worth nothing today
};
constexpr const char* kDate = "date";  // where the player is
constexpr const char* kServersDay = "lastLoginDays";
const std::map<std::string_view, PreferenceJoining>& PreferenceJoinings();
// The same for what a phone brings back that was away while its player went on with another one. It may have
// told a part of that before, so the higher counts, and nothing adds up. Of all else only the latest is worth
// anything.
const std::map<std::string_view, PreferenceJoining>& ReturnedPreferences();
// The account's value once the guest's is `now`, when it has that of `before` already. Null stands for none.
Json JoinValue(const PreferenceJoining& rule, Json own, const Json& before, const Json& now);
// Under which it is paid; none if there is none.
std::string NameOfPromise(const Json& promise);

// The asking guest becomes part of the account.
void Join(const Request& request, int64_t account);

}  // namespace velomir::server

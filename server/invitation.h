#pragma once

#include "server/request.h"

namespace velomir::server {

constexpr int kDaysOfFriend = 3;  // on which one must watch a video to count

// Sections of the player's information.
Json InviteState(const Request& request);
Json WakeUpState(const Request& request);
Json Commissions(const Request& request);

// Also when the friend has turned out to be the player, on another phone.
bool HasEnteredCode(const Request& request);
int64_t CountFriends(const Request& request);
// Pays whoever invited the asking player, once that player counts as a friend.
void PayInviter(const Request& request);

// Before the asking guest becomes part of the account. A player has come through one friend: whoever invited
// first, the account or the guest. The other keeps what they have earned until then.
void JoinInvitations(const Request& request, int64_t account);

// Greets a player who has come back and was missed.
void TellWakeUp(const Request& request);

}  // namespace velomir::server

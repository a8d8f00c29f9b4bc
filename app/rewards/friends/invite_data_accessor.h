#pragma once

#include <string>

#include "app/protocol/invitation.h"

namespace velomir {

// The player's invitations, as the server last told them.
struct InviteDataAccessor {
  static bool IsInvited();
  static std::string GetInviteCode();
  static std::string GetShareLink();

  static int GetInviteReward();   // diamonds for the player, once a friend counts
  static int GetInvitedCredit();  // diamonds for whoever enters a friend's code
  static Invite GetInvite();
  // Whether the player has been paid for this friend.
  static bool IsPaid(const std::string& uid);

  static int GetWakeupCount();          // friends
  static int GetWakeupInactiveCount();  // of them
  static int GetWakeupTotal();          // diamonds that they have earned for the player
  static int GetWakeupPending();        // and those that wait
  // Whether friends who sleep can be woken, which is once a day.
  static bool CanWakeUp();
};

}  // namespace velomir

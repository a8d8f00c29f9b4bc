#pragma once

#include "framework/ui/item_view.h"
#include "screens/C501_invite.h"

namespace velomir {

// What an invitation brings, and the code and link, which copy themselves.
class InvitationView : public ItemView<InvitedStatusComponent> {
 public:
  void AddListeners() override;
  void Refresh() override;

 private:
  void CopyInviteCode();
  void CopyInviteLink();
};

}  // namespace velomir

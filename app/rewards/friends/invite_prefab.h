#pragma once

#include "app/lobby/pages/base_page.h"
#include "app/rewards/friends/invitation_view.h"

namespace velomir {

// All about invitations on one page of the canvas.
class InvitePrefab : public BasePrefab<InvitePageCom> {
 public:
  static constexpr const char* kPath = "Prefab/Invite/InvitePrefab";

 private:
  void OnBind() override;
  void AddListener() override;
  void OnOpen(const Payload&) override;
  void Refresh();
  void SubmitInviteCode();
  void OnBeInviteStatus(const std::string& mistake);

  Owned<InvitationView> invitation_;
};

}  // namespace velomir

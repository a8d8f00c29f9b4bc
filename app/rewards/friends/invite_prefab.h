#pragma once

#include "app/lobby/pages/base_page.h"
#include "app/lobby/pages/qm_prefab_path_const.h"
#include "app/rewards/friends/invitation_view.h"

namespace velomir {

// All about invitations on one page of the canvas.
class InvitePrefab : public BasePrefab<InvitePageCom> {
 public:
  static constexpr const char* kPath = QmPrefabPathConst::QmPrefabInviteInvitePrefab;

 private:
  void OnBind() override;
  void AddListener() override;
  void Ask() override;
  void Refresh() override;
  void OnGiftSwitch(bool isOn);
  void SubmitInviteCode();
  void OnBeInviteStatus(const std::string& mistake);

  Owned<InvitationView> invitation_;
};

}  // namespace velomir

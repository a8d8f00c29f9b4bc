#pragma once

#include <string>

#include "app/protocol/invitation.h"
#include "framework/core/base_ctrl.h"

namespace velomir {

// What all screens about friends ask of the server.
class QmInviteCtrl : public BaseCtrl {
 public:
  static Ref<QmInviteCtrl> Instance();

  void RequestInviteInfo();
  // Raises UpdateUI_BeInviteStatus when it is over: with the reason when the code wasn't accepted, with an
  // empty text after its diamonds have been counted up.
  void SubmitReferralCode(const std::string& code);

 private:
  void OnInit() override;
  void OnInvited(const S2C_invited& reply);
};

}  // namespace velomir

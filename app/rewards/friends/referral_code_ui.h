#pragma once

#include "app/base/events/invite.h"
#include "framework/ui/base_ui.h"
#include "screens/C501_invite.h"

namespace velomir {

// Takes the code of the friend who invited the player.
class ReferralCodeUI : public Dialog<ReferralCodePopCom> {
 private:
  void OnBind() override;
  void AddListener() override;
  void OnOpen(const Payload&) override;
  void OnClose() override;
  void SubmitCode();
  void OnStatus(const std::string& mistake);
};

// The game's start asks for it once, after the first rounds. Whoever closes it isn't asked again.
class ReferralCodeUICtrl
    : public DialogCtrl<ReferralCodeUI, UICtrlMsg::C_OpenReferralCodeUI, UICtrlMsg::C_CloseReferralCodeUI> {
 private:
  void AddListener() override;
  void OfferAtStart();
};

}  // namespace velomir

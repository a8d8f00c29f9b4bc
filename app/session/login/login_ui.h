#pragma once

#include "app/base/events/login.h"
#include "framework/ui/base_ui.h"
#include "screens/CS603_gameWindows.h"

namespace velomir {

// Lets the player sign in with an account of another service, through the phone. It stays open until the
// account is bound.
class LoginUI : public Dialog<LoginCom> {
 private:
  void OnBind() override;
  void FacebookLogin();
  void GoogleLogin();
};

class LoginUICtrl : public DialogCtrl<LoginUI, UICtrlMsg::C_OpenLoginUI, UICtrlMsg::C_CloseLoginUI> {
 private:
  void AddListener() override;
};

}  // namespace velomir

#pragma once

#include "framework/ui/base_ui.h"
#include "screens/CS603_gameWindows.h"

namespace velomir {

// Lets the player sign in with an account of another service, through the phone. It stays open until the
// account is bound.
class LoginUI : public Screen<LoginCom> {
 private:
  void SetUIInfo(UIInfo& info) override;
  void OnBind() override;
  void FacebookLogin();
  void GoogleLogin();
};

class LoginUICtrl : public ScreenCtrl<LoginUI> {
 private:
  void AddListener() override;
};

}  // namespace velomir

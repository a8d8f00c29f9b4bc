#include "app/session/login/login_ui.h"

#include "framework/platform/channel.h"

namespace velomir {

void LoginUI::OnBind() {
  Dialog::OnBind();
  Com().btn_facebookLogin->onClick.Add({this, &LoginUI::FacebookLogin});
  Com().btn_googleLogin->onClick.Add({this, &LoginUI::GoogleLogin});
}

void LoginUI::FacebookLogin() {
  Channel::Current().facebookLogin();
}

void LoginUI::GoogleLogin() {
  Channel::Current().googleLogin();
}

void LoginUICtrl::AddListener() {
  DialogCtrl::AddListener();
  Listen(CtrlMsg::BindLoginTokenFinish, &LoginUICtrl::CloseUI);
}

}  // namespace velomir

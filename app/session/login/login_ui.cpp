#include "app/session/login/login_ui.h"

#include "app/base/events/login.h"
#include "framework/platform/channel.h"

namespace velomir {

void LoginUI::SetUIInfo(UIInfo& info) {
  Screen::SetUIInfo(info);
  info.layerType = UILayerType::Top;
}

void LoginUI::OnBind() {
  Com().btn_facebookLogin->onClick.Add({this, &LoginUI::FacebookLogin});
  Com().btn_googleLogin->onClick.Add({this, &LoginUI::GoogleLogin});
  Com().btn_close->onClick.Add({this, &LoginUI::Close});
}

void LoginUI::FacebookLogin() {
  Channel::Current().facebookLogin();
}

void LoginUI::GoogleLogin() {
  Channel::Current().googleLogin();
}

void LoginUICtrl::AddListener() {
  Listen(UICtrlMsg::C_OpenLoginUI, &LoginUICtrl::OpenUI);
  Listen(UICtrlMsg::C_CloseLoginUI, &LoginUICtrl::CloseUI);
  Listen(CtrlMsg::BindLoginTokenFinish, &LoginUICtrl::CloseUI);
}

}  // namespace velomir

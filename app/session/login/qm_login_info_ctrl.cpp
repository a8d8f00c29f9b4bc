#include "app/session/login/qm_login_info_ctrl.h"

#include "app/base/events/login.h"
#include "app/base/events/start.h"
#include "engine/base/log.h"

namespace velomir {

void QmLoginInfoCtrl::AddListener() {
  Listen(CtrlMsg::Login_Succeed, &QmLoginInfoCtrl::OnLoginSuccess);
  Listen(CtrlMsg::Login_ReloginSucceed, &QmLoginInfoCtrl::OnLoginSuccess);
  Listen(AppMsg::WebSocketServer_Disconnect, &QmLoginInfoCtrl::OnDisconnect);
  Listen(CtrlMsg::Game_Start, &QmLoginInfoCtrl::OnGameStart);
}

void QmLoginInfoCtrl::OnLoginSuccess() {
  LogUtil::Log("[LoginInfoCtrl] OnLoginSuccess");
}
void QmLoginInfoCtrl::OnDisconnect() {
  LogUtil::Log("[LoginInfoCtrl] OnDisconnect...");
}
void QmLoginInfoCtrl::OnGameStart() {
  LogUtil::Log("[LoginInfoCtrl] OnGameStart");
}

}  // namespace velomir

#include "app/session/qm_global_ctrl.h"

#include "app/base/events/login.h"
#include "app/session/channel_mgr.h"
#include "framework/core/module_mgr.h"

namespace velomir {

Ref<QmGlobalCtrl> QmGlobalCtrl::Instance() {
  return Find<QmGlobalCtrl>();
}

void QmGlobalCtrl::OnInit() {
  loginModel_ = Find<LoginModel>();
  infoModel_ = Find<InfoModel>();
}

void QmGlobalCtrl::AddListener() {
  Listen(CtrlMsg::Login_Succeed, &QmGlobalCtrl::OnLoginSuccess);
  Listen(CtrlMsg::Login_ReloginSucceed, &QmGlobalCtrl::OnLoginSuccess);
  Listen(AppMsg::WebSocketServer_Disconnect, &QmGlobalCtrl::OnDisconnect);
}

const Conf* QmGlobalCtrl::GetConf() const {
  const auto& login = loginModel_->loginData;
  return login && login->conf ? &*login->conf : nullptr;
}
int QmGlobalCtrl::GetLoginDays() const {
  return loginModel_->loginData ? loginModel_->loginData->login_days : 0;
}
std::string QmGlobalCtrl::GetIpCountry() const {
  return loginModel_->loginData ? loginModel_->loginData->ip_country : "";
}
std::string QmGlobalCtrl::GetInviteCode() const {
  return loginModel_->loginData ? loginModel_->loginData->invite_code : "";
}

void QmGlobalCtrl::ShareReferralCode() const {
  ChannelMgr::Instance()->ShareReferralCode(GetInviteCode(), GetGiftsSwitch());
}

void QmGlobalCtrl::OnLoginSuccess() {
  LogUtil::Log("[QmGlobalCtrl] OnLoginSuccess");
  IsLogin = true;
}

void QmGlobalCtrl::OnDisconnect() {
  LogUtil::Log("[QmGlobalCtrl] OnDisconnect...");
  IsLogin = false;
}

}  // namespace velomir

#pragma once

#include "app/session/info_model.h"
#include "app/session/login_model.h"
#include "framework/core/base_ctrl.h"

namespace velomir {

// Who the player is to the server: whether they are connected, since when they play, where, and with which
// code they invite. Before the login, and for what it left out, the facts are none, 0, false or empty.
class QmGlobalCtrl : public BaseCtrl {
 public:
  static Ref<QmGlobalCtrl> Instance();

  bool IsLogin = false;     // follows logins and lost connections
  bool PropSwitch = false;  // whether uses of props are counted and offers made from them

  void OnInit() override;
  void AddListener() override;

  const Basic& GetBasic() const { return infoModel_->GetBasic(); }
  const Personal& GetPersonal() const { return infoModel_->GetPersonal(); }
  bool GetGiftsSwitch() const { return GetBasic().gifts_switch; }
  bool IsNewPlayer() const { return loginModel_->isNewPlayer; }
  const Conf* GetConf() const;
  int GetLoginDays() const;
  std::string GetIpCountry() const;
  std::string GetInviteCode() const;
  void ShareReferralCode() const;

 private:
  void OnLoginSuccess();
  void OnDisconnect();

  Ref<LoginModel> loginModel_;
  Ref<InfoModel> infoModel_;
};

}  // namespace velomir

#pragma once

#include "app/protocol/invitation.h"
#include "app/protocol/login.h"
#include "app/session/info_model.h"
#include "framework/core/base_ctrl.h"

namespace velomir {

// Fills the InfoModel: from each login, and from what the server tells afterwards.
class InfoCtrl : public BaseCtrl {
 public:
  static Ref<InfoCtrl> Instance();

  void MergeLoginInfo(const S2C_reg_login_data& reply);
  // The whole profile, as it is here.
  void SendPersonal();
  // The phone's address for notifications.
  void SendFirebaseToken();

  void OnInit() override;
  void AddServerListener() override;

 private:
  void OnInfoMsg(const S2C_info& message);
  void OnInvitedMsg(const S2C_invited& message);
  void Merge(const S2C_info_data& news);
  void NoticeGiftSwitch();

  Ref<InfoModel> infoModel_;
  // Whether it is on, and the age that would turn it on: cash is shown for either.
  using GiftSwitch = std::pair<bool, int>;
  GiftSwitch giftSwitch_;  // as the others know it
};

}  // namespace velomir

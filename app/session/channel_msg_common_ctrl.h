#pragma once

#include <optional>
#include <string>

#include "app/boot/events.h"
#include "app/session/info_model.h"
#include "framework/core/app.h"
#include "framework/core/base_ctrl.h"

namespace velomir {

// What the phone reports and the player's profile and tasks need: sign-ins, checked phone numbers, watched
// videos, shares.
class ChannelMsg_CommonCtrl : public BaseCtrl {
 public:
  void AddListener() override;

 private:
  void OnLoginBindToken(const FirebaseUserInfo& user);
  void OnAccountKitMobile(std::string mobile);
  void OnVideoAdRewarded();
  void OnShareSuccess(bool isSuccess);
  // Puts what is waiting into the profile and sends it, as soon as the server can hear it.
  void UpdateProfile();

  std::optional<FirebaseUserInfo> user_;
  std::string mobile_;
};

}  // namespace velomir

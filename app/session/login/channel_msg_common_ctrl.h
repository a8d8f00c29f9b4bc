#pragma once

#include <optional>
#include <string>

#include "app/protocol/login.h"
#include "framework/core/app.h"
#include "framework/core/base_ctrl.h"

namespace velomir {

// What the phone reports and the player's profile and tasks need: sign-ins, checked phone numbers, shares.
class ChannelMsg_CommonCtrl : public BaseCtrl {
 public:
  void AddListener() override;
  void AddServerListener() override { ListenMessage(&ChannelMsg_CommonCtrl::OnSignIn); }

 private:
  void HandleLoginBindToken(const FirebaseUserInfo& user);
  void HandleAccountKitMobile(std::string mobile);
  void HandleShareSuccess();
  void OnGameStart();

  // Tell the server what is waiting here, as soon as it can hear it.
  void SendAll();
  void SignIn();
  void AskToJoin();
  void ForgetSignIn();
  void SendMobile();
  void OnSignIn(const S2C_sign_in& message);

  std::optional<FirebaseUserInfo> user_;  // until the server has answered, whatever ends the game
  bool isAsked_ = false;                  // whether two games become one
  bool isJoining_ = false;                // they do
  std::string mobile_;
};

}  // namespace velomir

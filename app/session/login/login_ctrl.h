#pragma once

#include <cmath>
#include <string>

#include "app/session/login/server_settings.h"
#include "app/session/login_model.h"
#include "framework/core/base_ctrl.h"

namespace velomir {

struct S2C_join_preferences;

// Connects to the server and logs the player in, at the start and whenever the connection was lost. It never
// gives up: after each failure it waits a little longer, up to a minute. WSNetState tells where it stands:
//
//   Connecting ──► Logining ──► RequestConfiging, for newer tables ──► LoginSuccess
//                     ├──► NeedUpdate, until the player has decided ───────▲
//                     ├──► LoginFailed_MustDelay, until the player's turn comes
//                     ├──► MustUpdate, until the player comes back to the game
//                     └──► PlayedElsewhere or ConfigParseError, until the game starts anew
class LoginCtrl : public BaseCtrl {
 public:
  static Ref<LoginCtrl> Instance();

  // False when no attempt can be started now.
  bool ConnectLogin();
  // For a player who doesn't want to wait. Nothing happens while the server has asked to. Without any tables
  // the whole game starts anew.
  void Retry();
  // What is going on, in the player's words.
  std::string GetStateText() const;

  void OnInit() override;
  void AddListener() override;
  void AddServerListener() override;

 private:
  void OnSocketOpen();
  void LogIn(bool isAgain);
  void SendAndWait(const BaseC2SJsonProto& message);
  void OnNoAnswer();
  void OnUnreadable();
  void OnNoTables();
  void OnRegLogin(const S2C_reg_login& reply);
  void OnUnlogined(const S2C_unlogined& message);
  void OnJoinPreferences(const S2C_join_preferences& message);

  void Refuse(const std::string& reason);
  void Wait(double seconds);
  void AwaitTurn();
  void OnReloginDelayEnd();
  // True when the login has to wait for an update, or for the player's decision about one.
  bool CheckUpdate(const S2C_reg_login& reply);
  void HandleLoginData(const S2C_reg_login& reply);
  void AskToGoOnHere();
  void LoginSucceed();
  void AskAgain();

  void OnExcept(const S2C_except& message);
  void OnConnectException();
  void OnConnectLost();
  void OnNetworkAvailable();
  void OnAppResume();
  void OnReconnectTimer();

  Ref<LoginModel> loginModel_;
  ServerSettings settings_;
  std::string refusal_;          // why the server doesn't let the player in
  float reconnectDelay_ = 1;     // seconds
  double askedAt_ = 0;           // when the login went out
  double turn_ = 0;              // when the server lets this player in, if it has asked to wait
  double failedAt_ = -INFINITY;  // when the server last couldn't work a message
  int loginSuccessCount_ = 0;
  bool hasOfferedUpdate_ = false;
};

}  // namespace velomir

#pragma once

#include "framework/net/ws_net_mgr.h"
#include "framework/ui/base_ui.h"
#include "screens/CS603_gameWindows.h"

namespace velomir {

// Covers the game while it isn't logged in. It says why, counts down to the next try and makes it.
class ReconnectUI : public Screen<RetryBinding> {
 public:
  // The server has asked to come back later.
  void StartWait(float seconds) { untilTry_ = seconds; }

 private:
  void SetUIInfo(UIInfo& info) override;
  void OnBind() override;
  void OnOpen(const Payload& args) override;
  void Update() override;
  void OnClose() override;

  void ShowTrying();
  void ShowNextTry(const std::string& text, const std::string& time);
  void ShowReason();
  void Retry();
  void OfferHelp();
  void ReportState();
  void Help();

  float untilTry_ = 0;  // seconds
  WSNetState lastState_ = WSNetState::None;
};

// Opens it when a login takes too long or the network is gone, and closes it when the player is in.
class ReconnectUICtrl : public ScreenCtrl<ReconnectUI> {
 public:
  void OpenUI(const Payload& args) override;
  void CloseUI(const Payload& args) override;

 private:
  void AddListener() override;
  void OnEnableReconnect();
  void OnDisableReconnect() { reconnectEnabled_ = false; }
  void OnConnectStart();
  void OnConnectSucceed();
  void OnReconnectCheck();
  void OnReloginWait(int seconds);

  bool reconnectEnabled_ = true;
};

}  // namespace velomir

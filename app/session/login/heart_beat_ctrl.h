#pragma once

#include "app/protocol/login.h"
#include "app/session/login_model.h"
#include "framework/core/base_ctrl.h"
#include "framework/core/timer_mgr.h"

namespace velomir {

// Asks the server every few seconds whether it is still there. The answers set the server's clock, which all
// daily things go by, and confirm what was uploaded before. When a day is over, the server asks for a new
// login.
class HeartBeatCtrl : public BaseCtrl {
 public:
  void AddListener() override;
  void AddServerListener() override { ListenMessage(&HeartBeatCtrl::OnHeartbeatReply); }
  void OnDispose() override;

 private:
  void StartHeartbeat();
  void OnHeartbeatTick();
  void OnHeartbeatReply(const S2C_heartbeat& message);
  void OnNoAnswer();

  Ref<TimerInfo> heartbeatTimer_;
  double askedAt_ = 0;  // 0 if all is answered
  int zone_ = 0;        // as the login has told it
};

}  // namespace velomir

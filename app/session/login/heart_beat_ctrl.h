#pragma once

#include "app/protocol/login.h"
#include "app/session/login_model.h"
#include "framework/core/base_ctrl.h"
#include "framework/core/timer_mgr.h"

namespace velomir {

// Asks the server every few seconds whether it is still there. The answers set the server's clock, which all
// daily things go by, and confirm what was uploaded before. A new day begins with a new login, so that a game
// that stays open hears of it too.
class HeartBeatCtrl : public BaseCtrl {
 public:
  void AddListener() override;
  void AddServerListener() override { ListenMessage(&HeartBeatCtrl::OnHeartbeatReply); }
  void OnDispose() override;

 private:
  void StartHeartbeat();
  void OnHeartbeatTick();
  void OnHeartbeatReply(const S2C_heartbeat& message);
  static bool IsDayOver(std::int64_t now);

  Ref<TimerInfo> timer_;
  int missed_ = 0;  // ticks since the heartbeat that isn't answered yet
};

}  // namespace velomir

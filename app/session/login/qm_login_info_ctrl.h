#pragma once

#include "framework/core/base_ctrl.h"

namespace velomir {

// Writes the milestones of a session to the log.
class QmLoginInfoCtrl : public BaseCtrl {
 public:
  void AddListener() override;

 private:
  void OnLoginSuccess();
  void OnDisconnect();
  void OnGameStart();
};

}  // namespace velomir

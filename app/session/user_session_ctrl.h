#pragma once

#include <map>
#include <string>

#include "framework/core/base_ctrl.h"
#include "framework/core/timer_mgr.h"

namespace velomir {

// Counts what players use. The phone's own statistics get it at once, or the game's server in batches; these
// wait on the device for the next session when they have to.
class UserSessionCtrl : public BaseCtrl {
 public:
  static Ref<UserSessionCtrl> Instance();

  bool forwardToCoreSdk = true;

  void LogUserEvent(const std::string& name);
  void LogUserStatus(const std::string& name, int value);

  void AddListener() override;
  void OnDispose() override;

 private:
  void StartSession();
  void Flush();
  bool FlushStatus();
  bool FlushEvents();

  std::map<std::string, std::string> pendingStatus_;
  std::map<std::string, int> pendingEvents_;
  Ref<TimerInfo> timer_;
};

}  // namespace velomir

#pragma once

#include "app/session/preferences_mgr.h"
#include "framework/core/base_ctrl.h"

namespace velomir {

// Lets statistics, advertising ids and the push token leave the phone as soon as the player has agreed, and
// not before.
class PrivacyCtrl : public BaseCtrl {
 public:
  void AddListener() override;

 private:
  void OnPreferencesInited();
  void OnAnswer(const ChangeValue<bool>& isAgreed);
  void OpenNotice();
};

}  // namespace velomir

#pragma once

#include "app/lobby/pages/base_page.h"
#include "app/lobby/pages/qm_prefab_path_const.h"
#include "screens/CS603_gameWindows.h"

namespace velomir {

// Asks whether the player may be counted. Who doesn't agree plays on. In the settings everybody finds the
// choice again.
class PrivacyNoticePrefab : public BaseDialog<PrivacyNoticeCom> {
 public:
  static constexpr const char* kPath = QmPrefabPathConst::QmPrefabOthersPrivacyNoticePrefab;
  PrivacyNoticePrefab() { isShowBannerAd = false; }

 private:
  void OnBind() override;
  UiObject* GetCloseButton() const override;
  void OnPrivacyPolicyClick();
  void OnWithdraw();
  void Answer(bool isAgreed);
};

}  // namespace velomir

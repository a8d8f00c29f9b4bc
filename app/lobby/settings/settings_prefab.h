#pragma once

#include "app/lobby/pages/base_page.h"
#include "app/lobby/pages/qm_prefab_path_const.h"
#include "screens/G011_creer.h"

namespace velomir {

// A choice for pages that open it by its path: rate the game, or see all orders. Either replaces it.
class SettingsPrefab : public BaseDialog<SettingsCom> {
 public:
  static constexpr const char* kPath = QmPrefabPathConst::QmPrefabPrefabSettingsSettingsPrefab;

 private:
  void OnBind() override;
  void OnRateUsClick();
  void OnBalanceClick();
};

}  // namespace velomir

#include "app/lobby/settings/settings_prefab.h"

#include "app/lobby/pages/qm_ui_tool_ctrl.h"

namespace velomir {

void SettingsPrefab::OnBind() {
  BaseDialog::OnBind();
  Com().btn_rateUs->onClick.Add(
      {this, [this] { ReplaceWith(QmPrefabPathConst::QmPrefabRateUsRateUsPrefab); }});
  Com().btn_rateUs->SetVisible(
      QmUIToolCtrl::Instance()->HasPage(QmPrefabPathConst::QmPrefabRateUsRateUsPrefab));
  Com().btn_balance->onClick.Add(
      {this, [this] { ReplaceWith(QmPrefabPathConst::QmPrefabSettingsBalanceGiftBalancePrefab); }});
}

void SettingsPrefab::ReplaceWith(const char* path) {
  Close();
  QmUIToolCtrl::Instance()->OpenPage(path);
}

}  // namespace velomir

#include "app/lobby/settings/settings_prefab.h"

#include "app/lobby/pages/qm_ui_tool_ctrl.h"

namespace velomir {

void SettingsPrefab::OnBind() {
  BaseDialog::OnBind();
  Com().btn_rateUs->onClick.Add({this, &SettingsPrefab::OnRateUsClick});
  Com().btn_rateUs->SetVisible(
      QmUIToolCtrl::Instance()->HasPage(QmPrefabPathConst::QmPrefabRateUsRateUsPrefab));
  Com().btn_balance->onClick.Add({this, &SettingsPrefab::OnBalanceClick});
}

void SettingsPrefab::OnRateUsClick() {
  Close();
  QmUIToolCtrl::Instance()->OpenPage(QmPrefabPathConst::QmPrefabRateUsRateUsPrefab);
}

void SettingsPrefab::OnBalanceClick() {
  Close();
  QmUIToolCtrl::Instance()->OpenPage(QmPrefabPathConst::QmPrefabSettingsBalanceGiftBalancePrefab);
}

}  // namespace velomir

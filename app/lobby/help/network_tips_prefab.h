#pragma once

#include "app/lobby/pages/base_page.h"
#include "app/lobby/pages/qm_prefab_path_const.h"
#include "screens/CS603_gameWindows.h"

namespace velomir {

// Tells that there is no connection. The game itself opens ReconnectUI instead, which makes the next try.
class NetworkTipsPrefab : public BaseDialog<NetworkTipsCom> {
 public:
  static constexpr const char* kPath = QmPrefabPathConst::QmPrefabGamePlayNetworkTipsPrefab;

 private:
  void OnBind() override {
    BaseDialog::OnBind();
    Com().btn_ok->onClick.Add({this, &BaseUI::Close});
  }
  UiObject* GetCloseButton() const override { return Com().btn_ok.Get(); }
};

}  // namespace velomir

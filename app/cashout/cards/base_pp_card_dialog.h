#pragma once

#include "app/config/cashout_tables.h"
#include "app/lobby/pages/base_page.h"
#include "app/lobby/pages/qm_prefab_path_const.h"
#include "framework/core/config_mgr.h"
#include "screens/PpCard.h"

namespace velomir {

// A dialog about cash cards and their orders. Its OK button closes it.
template<class Component>
class BasePpCardDialog : public BaseDialog<Component> {
 protected:
  void OnBind() override {
    BaseDialog<Component>::OnBind();
    if constexpr (requires(Component & com) { com.btn_ok; }) {
      this->Com().btn_ok->onClick.Add({this, &BaseUI::Close});
    }
  }
  // With whose id it is opened. The developer's console gives none and sees the first.
  static const PpCardVO& GetCard(const Payload& id) {
    return *VOModel<PpCardVO>::Instance()->GetVO(id.Or(1));
  }
};

}  // namespace velomir

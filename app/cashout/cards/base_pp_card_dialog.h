#pragma once

#include "app/cashout/cards/card_face.h"
#include "app/config/cashout_tables.h"
#include "app/lobby/pages/base_page.h"
#include "app/lobby/pages/qm_prefab_path_const.h"
#include "app/lobby/pages/qm_ui_tool_ctrl.h"
#include "app/session/common_data_helper.h"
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
    return *BaseVOModel<PpCardVO>::Instance()->GetVO(id.Or(1));
  }
};

// One about a card that the player has yet to get, with the ways to the balance and to how the card is
// reached.
template<class Component>
class BasePpCardOffer : public BasePpCardDialog<Component> {
 protected:
  void OnBind() override {
    BasePpCardDialog<Component>::OnBind();
    this->Com().btn_balance->onClick.Add({this, &BasePpCardOffer::OpenBalance});
    this->Com().btn_tips->onClick.Add({this, &BasePpCardOffer::OpenTips});
  }
  void OnOpen(const Payload& cardId) override {
    card_ = &this->GetCard(cardId);
    if constexpr (requires(Component & com) { com.card; }) ShowCard(*this->Com().card, *card_);
    ShowBalance();
  }
  void ShowBalance() {
    this->Com().btn_balance->SetText("$" + CommonDataHelper::Instance()->GetPayPalCoinText());
  }
  void OpenBalance() {
    QmUIToolCtrl::Instance()->OpenPage(QmPrefabPathConst::QmPrefabPpCardPpCardPpCardBalancePrefab);
  }
  void OpenTips() {
    QmUIToolCtrl::Instance()->OpenPage(QmPrefabPathConst::QmPrefabPpCardPpCardPpCardTipsPrefab, {},
                                       card_->id);
  }

  const PpCardVO* card_ = nullptr;
};

}  // namespace velomir

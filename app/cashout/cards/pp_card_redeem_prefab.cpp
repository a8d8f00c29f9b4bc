#include "app/cashout/cards/pp_card_redeem_prefab.h"

#include <algorithm>

#include "app/base/events/balances.h"
#include "app/base/events/cash.h"
#include "app/cashout/cards/app_profile.h"
#include "app/cashout/cards/pp_card_ctrl.h"
#include "app/config/text.h"
#include "app/lobby/pages/qm_ui_tool_ctrl.h"

namespace velomir {

void PpCardRedeemPrefab::OnBind() {
  BasePrefab::OnBind();
  Com().btn_order->onClick.Add({this, &PpCardRedeemPrefab::OnOrderClick});
  Com().btn_then->onClick.Add({this, &PpCardRedeemPrefab::OnThenClick});
  Com().toolbar->btn_cash->onClick.Add({this, &PpCardRedeemPrefab::OnBalanceClick});
  Com().btn_tips->onClick.Add({this, &PpCardRedeemPrefab::OnTipsClick});
  Com().list_orders->onRowClick.Add({this, &PpCardRedeemPrefab::OnRowClick});
}

void PpCardRedeemPrefab::AddListener() {
  Listen(UICtrlMsg::UpdateUI_PpCardInventoryStatus, &PpCardRedeemPrefab::OnInventoryStatus);
  Listen(UICtrlMsg::UpdateUI_PpCardRedeemHistory, &PpCardRedeemPrefab::Refresh);
  Listen(CtrlMsg::Info_Updated, &PpCardRedeemPrefab::Refresh);
}

void PpCardRedeemPrefab::Refresh() {
  const auto cards = PPCardCtrl::GetOpenCards();
  Com().cont_then->Select(cards.size() > 1 ? PpCardRedeemCom::Then::more : PpCardRedeemCom::Then::last);
  if (cards.empty()) {
    Com().cont_card->Select(PpCardRedeemCom::Card::none);
  } else {
    ShowNextCard(*cards[0]);
  }
  if (cards.size() > 1) {
    Com().btn_then->text_value->SetText(WriteMoney(cards[1]->reward));
    Com().btn_then->SetText(GetText("Cash_Then", GetCardName(*cards[1])));
  }
  ShowOrders();
}

void PpCardRedeemPrefab::ShowNextCard(const PpCardVO& card) {
  const bool isReady = AppProfile::IsReached(card);
  using Card = PpCardRedeemCom::Card;
  Com().cont_card->Select(isReady ? Card::ready : Card::missing);
  Com().btn_order->SetEnabled(isReady);
  Com().btn_order->SetText(GetText("Cash_Order", WriteMoney(card.reward)));
  Com().text_value->SetText(WriteMoney(card.reward));
  Com().text_kind->SetText(card.provider);
  tasks_.Show(*Com().list_tasks, AppProfile::BuildPpCardTasks(card));
}

void PpCardRedeemPrefab::ShowOrders() {
  const auto orders = PPCardCtrl::Instance()->ListOrders();
  Com().cont_orders->Select(orders.empty() ? PpCardRedeemCom::Orders::none : PpCardRedeemCom::Orders::some);
  orders_.Show(*Com().list_orders, orders);
}

void PpCardRedeemPrefab::OnOrderClick() {
  const PpCardVO& card = *PPCardCtrl::GetNextCard();
  wantedCard_ = card.id;
  PPCardCtrl::Instance()->CheckRedeem(card);
}

// The order, or when there are new cards.
void PpCardRedeemPrefab::OnInventoryStatus(bool isLeft) {
  QmUIToolCtrl::Instance()->OpenPage(isLeft ? QmPrefabPathConst::QmPrefabPpCardPpCardPpCardConfirmInfoPrefab
                                            : QmPrefabPathConst::QmPrefabPpCardPpCardPpCardRedeemWaitPrefab,
                                     {}, wantedCard_);
}

void PpCardRedeemPrefab::OnThenClick() {
  QmUIToolCtrl::Instance()->OpenPage(QmPrefabPathConst::QmPrefabPpCardPpCardPpCardTaskPrefab, {},
                                     PPCardCtrl::GetOpenCards().at(1)->id);
}

void PpCardRedeemPrefab::OnBalanceClick() {
  QmUIToolCtrl::Instance()->OpenPage(QmPrefabPathConst::QmPrefabPpCardPpCardPpCardBalancePrefab);
}

void PpCardRedeemPrefab::OnTipsClick() {
  QmUIToolCtrl::Instance()->OpenPage(QmPrefabPathConst::QmPrefabPpCardPpCardPpCardTipsPrefab, {},
                                     PPCardCtrl::GetOpenCards().at(0)->id);
}

void PpCardRedeemPrefab::OnRowClick(int index) {
  const auto& orders = PPCardCtrl::Instance()->GetOrders();
  const SpecCoinRecordData& order = orders[orders.size() - 1 - index];
  if (MakeOrder(order).IsRefused()) return;  // the row says all
  QmUIToolCtrl::Instance()->OpenPage(QmPrefabPathConst::PpCardRedeemSuccessTipPrefab, {}, order);
}

}  // namespace velomir

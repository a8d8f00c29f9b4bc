#include "app/cashout/cards/pp_card_redeem_prefab.h"

#include <algorithm>

#include "app/base/events/cash.h"
#include "app/cashout/cards/card_face.h"
#include "app/config/text.h"
#include "app/lobby/pages/qm_ui_tool_ctrl.h"
#include "app/session/app_variant.h"
#include "app/session/credit_service.h"

namespace velomir {

void PpCardRedeemItemPrefab::Refresh() {
  const PpCardVO& card = **data.Get<const PpCardVO*>();
  using State = PpCardRedeemItemCom::State;
  component->SetPicture(GetCardPicture(card));
  component->SetText(GetCardName(card));
  component->text_value->SetText(WriteMoney(card.reward));
  component->state->Select(PPCardCtrl::IsReady(card) ? State::ready : State::missing);
}

void PpCardRedeemPrefab::OnBind() {
  BasePrefab::OnBind();
  const auto orderNext = [this] { OnCardClick(0); };
  Com().btn_order->onClick.Add({this, orderNext});
  Com().btn_order->onTapAtRest.Add({this, orderNext});  // it tells what is missing
  Com().list_cards->onRowClick.Add({this, [this](int row) { OnCardClick(row + 1); }});
  Com().toolbar->btn_cash->onClick.Add({this, &PpCardRedeemPrefab::OnBalanceClick});
  Com().btn_tips->onClick.Add({this, &PpCardRedeemPrefab::OnTipsClick});
  Com().list_orders->onRowClick.Add({this, &PpCardRedeemPrefab::OnOrderClick});
}

void PpCardRedeemPrefab::AddListener() {
  Listen(UICtrlMsg::UpdateUI_PpCardEnableList, &PpCardRedeemPrefab::OnEnableList);
  Listen(UICtrlMsg::UpdateUI_PpCardInventoryStatus, &PpCardRedeemPrefab::OnInventoryStatus);
  Listen(UICtrlMsg::UpdateUI_PpCardRedeemHistory, &PpCardRedeemPrefab::RefreshRedeemedRows);
}

void PpCardRedeemPrefab::Refresh() {
  RefreshRedeemedRows();
  PPCardCtrl::Instance()->RefreshEnabledCards();
}

void PpCardRedeemPrefab::OnEnableList(const PPCardCtrl::Cards& cards) {
  cards_ = cards;
  Com().cont_then->Select(cards.size() > 1 ? PpCardRedeemCom::Then::more : PpCardRedeemCom::Then::last);
  if (cards.empty()) return ShowRest();
  ShowNextCard(*cards[0]);
  others_.Show(*Com().list_cards, PPCardCtrl::Cards(cards.begin() + 1, cards.end()));
}

void PpCardRedeemPrefab::ShowRest() {
  const double left = CreditService::Instance()->GetPP();
  Com().cont_card->Select(PpCardRedeemCom::Card::none);
  Com().text_left->SetText(left > 0 ? GetText("Cash_Left", WriteMoney(left)) : "");
}

void PpCardRedeemPrefab::ShowNextCard(const PpCardVO& card) {
  const bool isReady = PPCardCtrl::IsReady(card);
  using Card = PpCardRedeemCom::Card;
  Com().cont_card->Select(isReady ? Card::ready : Card::missing);
  Com().btn_order->SetText(GetText("Cash_Order", WriteMoney(card.reward)));
  Com().btn_order->SetResting(!isReady);
  ShowCard(*Com().card, card);
  tasks_.Show(*Com().list_tasks, AppVariant::Current().BuildPpCardTasks(card));
}

void PpCardRedeemPrefab::RefreshRedeemedRows() {
  const auto orders = PPCardCtrl::Instance()->ListOrders();
  Com().cont_orders->Select(orders.empty() ? PpCardRedeemCom::Orders::none : PpCardRedeemCom::Orders::some);
  orders_.Show(*Com().list_orders, orders);
}

void PpCardRedeemPrefab::OnClose() {
  PPCardCtrl::Instance()->pendingRedeem = 0;
  PPCardCtrl::SetStageEnabled(true);
}

void PpCardRedeemPrefab::OnCardClick(int index) {
  PPCardCtrl::Instance()->CheckRedeem(*cards_.at(index));
}

// The order, or when there are new cards.
void PpCardRedeemPrefab::OnInventoryStatus(bool isLeft) {
  const int asked = std::exchange(PPCardCtrl::Instance()->pendingRedeem, 0);
  const auto card = std::ranges::find(cards_, asked, &PpCardVO::id);
  if (card == cards_.end()) return;
  QmUIToolCtrl::Instance()->OpenPage(isLeft ? QmPrefabPathConst::QmPrefabPpCardPpCardPpCardConfirmInfoPrefab
                                            : QmPrefabPathConst::QmPrefabPpCardPpCardPpCardRedeemWaitPrefab,
                                     {}, (*card)->id);
}

void PpCardRedeemPrefab::OnBalanceClick() {
  QmUIToolCtrl::Instance()->OpenPage(QmPrefabPathConst::QmPrefabPpCardPpCardPpCardBalancePrefab);
}

void PpCardRedeemPrefab::OnTipsClick() {
  QmUIToolCtrl::Instance()->OpenPage(QmPrefabPathConst::QmPrefabPpCardPpCardPpCardTipsPrefab, {},
                                     cards_.at(0)->id);
}

void PpCardRedeemPrefab::OnOrderClick(int index) {
  const auto& orders = PPCardCtrl::Instance()->GetOrders();
  const SpecCoinRecordData& order = orders[orders.size() - 1 - index];
  if (MakeOrder(order).IsRefused()) return;  // the row says all
  QmUIToolCtrl::Instance()->OpenPage(QmPrefabPathConst::PpCardRedeemSuccessTipPrefab, {}, order);
}

}  // namespace velomir

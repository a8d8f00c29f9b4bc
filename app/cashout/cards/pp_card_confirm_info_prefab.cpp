#include "app/cashout/cards/pp_card_confirm_info_prefab.h"

#include "app/base/events/balances.h"
#include "app/base/events/cash.h"
#include "app/cashout/cards/order_text.h"
#include "app/cashout/cards/pp_card_ctrl.h"
#include "app/lobby/pages/qm_ui_tool_ctrl.h"
#include "app/session/outbox.h"
#include "framework/core/date_time_mgr.h"

namespace velomir {

void PpCardConfirmInfoPrefab::OnBind() {
  BasePpCardOffer::OnBind();
  Com().btn_back->onClick.Add({this, &BaseUI::Close});
  Com().btn_order->onClick.Add({this, &PpCardConfirmInfoPrefab::OnCashOutClick});
}

void PpCardConfirmInfoPrefab::AddListener() {
  Listen(UICtrlMsg::UpdateUI_PpCardRedeemStatus, &PpCardConfirmInfoPrefab::OnRedeemStatus);
  Listen(CtrlMsg::Request_Delayed, &PpCardConfirmInfoPrefab::OnDelay);
}

void PpCardConfirmInfoPrefab::Refresh() {
  ShowBalance();
  form_.Refresh();
}

void PpCardConfirmInfoPrefab::OnOpen(const Payload& cardId) {
  BasePpCardOffer::OnOpen(cardId);
  form_.Show({Com().head, Com().field_email, Com().field_again, Com().answer, Com().btn_order},
             MakeOffer(*card_));
}

void PpCardConfirmInfoPrefab::OnCashOutClick() {
  const std::string email = form_.ReadEmail();
  if (!email.empty() && form_.CanOrder()) PPCardCtrl::Instance()->SubmitRedeem(*card_, email);
}

// A refused order can be mended and sent again.
void PpCardConfirmInfoPrefab::OnRedeemStatus(bool isTaken) {
  if (!Outbox::Instance()->IsFor(*this)) return;
  const std::string refusal = Outbox::Instance()->TakeRefusal();
  if (!isTaken) return form_.ShowRefusal(refusal);
  SpecCoinRecordData order;
  order.time = static_cast<int>(DateTimeMgr::GetServerCurrTimestamp());
  order.due = order.time + card_->orderPendingTime * kSecondsOfDay;
  order.amount = card_->reward;
  order.redeem_type = card_->IsPayment() ? "PP" : "AWS";
  order.provider = card_->provider;
  order.item_id = card_->id;
  Close();
  QmUIToolCtrl::Instance()->OpenPage(QmPrefabPathConst::PpCardRedeemSuccessTipPrefab, {}, order);
}

}  // namespace velomir

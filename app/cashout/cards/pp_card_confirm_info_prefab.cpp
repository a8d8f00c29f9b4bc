#include "app/cashout/cards/pp_card_confirm_info_prefab.h"

#include "app/base/events/balances.h"
#include "app/base/events/cash.h"
#include "app/cashout/cards/pp_card_ctrl.h"
#include "app/cashout/email_fields.h"
#include "app/config/text.h"
#include "app/lobby/pages/qm_ui_tool_ctrl.h"
#include "app/session/outbox.h"
#include "app/session/spending.h"
#include "framework/core/date_time_mgr.h"

namespace velomir {

void PpCardConfirmInfoPrefab::OnBind() {
  BasePpCardDialog::OnBind();
  Com().btn_back->onClick.Add({this, &BaseUI::Close});
  Com().btn_order->onClick.Add({this, &PpCardConfirmInfoPrefab::OnCashOutClick});
  Spending::Instance()->AddSpender(*Com().btn_order);
}

void PpCardConfirmInfoPrefab::AddListener() {
  Listen(UICtrlMsg::UpdateUI_PpCardRedeemStatus, &PpCardConfirmInfoPrefab::OnRedeemStatus);
  Listen(CtrlMsg::Request_Delayed, &PpCardConfirmInfoPrefab::OnDelay);
}

void PpCardConfirmInfoPrefab::OnOpen(const Payload& cardId) {
  card_ = &GetCard(cardId);
  const bool isPayment = card_->giftCardType != 1;
  Com().text_name->SetText(GetText(isPayment ? "Offer_Payment" : "Offer_Gift_Card", card_->provider));
  Com().text_value->SetText(WriteMoney(card_->reward));
  Com().field_email->SetText(GetText(isPayment ? "Email_PayPal" : "Email_Gift_Card"));
  promise_.Show(*Com().answer, GetText(isPayment ? "Cash_Time" : "Gift_Card_Time", card_->orderPendingTime));
  Com().btn_order->SetText(GetText("Cash_Order", WriteMoney(card_->reward)));
}

void PpCardConfirmInfoPrefab::OnCashOutClick() {
  const std::string email = ReadEmail(*Com().field_email, *Com().field_again);
  if (email.empty()) return;
  promise_.Refresh();
  PPCardCtrl::Instance()->SubmitRedeem(*card_, email);
}

// A refused order can be mended and sent again.
void PpCardConfirmInfoPrefab::OnRedeemStatus(bool isTaken) {
  if (!Outbox::Instance()->IsFor(*this)) return;
  const std::string refusal = Outbox::Instance()->TakeRefusal();
  if (!isTaken) return promise_.ShowRefusal(refusal);
  SpecCoinRecordData order;
  order.time = static_cast<int>(DateTimeMgr::GetServerCurrTimestamp());
  order.amount = card_->reward;
  order.redeem_type = card_->giftCardType == 1 ? "AWS" : "PP";
  order.provider = card_->provider;
  order.item_id = card_->id;
  Close();
  QmUIToolCtrl::Instance()->OpenPage(QmPrefabPathConst::PpCardRedeemSuccessTipPrefab, {}, order);
}

}  // namespace velomir

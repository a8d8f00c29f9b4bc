#include "app/cashout/cards/pp_card_confirm_info_prefab.h"

#include "app/base/events/cash.h"
#include "app/cashout/cards/pp_card_ctrl.h"
#include "app/cashout/email.h"
#include "app/config/text.h"
#include "app/lobby/pages/qm_ui_tool_ctrl.h"
#include "framework/core/config_mgr.h"
#include "framework/core/date_time_mgr.h"
#include "framework/core/string_util.h"

namespace velomir {
namespace {

std::string ReadEmail(const InputFieldCom& field) {
  return std::string(StringExtend::Trim(field.input->GetText()));
}

// An empty text takes the mistake away.
void ShowMistake(InputFieldCom& field, const std::string& mistake) {
  field.mistake->SetText(mistake);
  field.state->Select(mistake.empty() ? InputFieldCom::State::plain : InputFieldCom::State::wrong);
}

}  // namespace

void PpCardConfirmInfoPrefab::OnBind() {
  BaseDialog::OnBind();
  Com().btn_back->onClick.Add({this, &BaseUI::Close});
  Com().btn_order->onClick.Add({this, &PpCardConfirmInfoPrefab::OnCashOutClick});
}

void PpCardConfirmInfoPrefab::AddListener() {
  Listen(UICtrlMsg::UpdateUI_PpCardRedeemStatus, &PpCardConfirmInfoPrefab::OnRedeemStatus);
}

void PpCardConfirmInfoPrefab::OnOpen(const Payload& cardId) {
  card_ = VOModel<PpCardVO>::Instance()->GetVO(*cardId.Get<int>());
  const bool isPayment = card_->giftCardType != 1;
  Com().text_value->SetText(fmt::format("${}", card_->reward));
  Com().field_email->SetText(GetText(isPayment ? "Email_PayPal" : "Email_Gift_Card"));
  Com().text_time->SetText(GetText("Cash_Time", card_->orderPendingTime));
  Com().btn_order->SetText(GetText("Cash_Order", card_->reward));
}

bool PpCardConfirmInfoPrefab::CheckEmail() {
  const std::string email = ReadEmail(*Com().field_email);
  const char* mistake = email.empty() ? "Email_Missing" : IsEmail(email) ? nullptr : "Email_Wrong";
  const bool isSame = email == ReadEmail(*Com().field_again);
  ShowMistake(*Com().field_email, mistake ? GetText(mistake) : "");
  ShowMistake(*Com().field_again, mistake || isSame ? "" : GetText("Email_Differs"));
  return !mistake && isSame;
}

void PpCardConfirmInfoPrefab::OnCashOutClick() {
  if (CheckEmail()) PPCardCtrl::Instance()->SubmitRedeem(*card_, ReadEmail(*Com().field_email));
}

// A refused order can be mended and sent again.
void PpCardConfirmInfoPrefab::OnRedeemStatus(bool isTaken) {
  if (!isTaken) return;
  SpecCoinRecordData order;
  order.time = static_cast<int>(DateTimeMgr::GetServerCurrTimestamp());
  order.amount = card_->reward;
  order.redeem_type = card_->giftCardType == 1 ? "AWS" : "PP";
  order.item_id = card_->id;
  Close();
  QmUIToolCtrl::Instance()->OpenPage(QmPrefabPathConst::PpCardRedeemSuccessTipPrefab, {}, order);
}

}  // namespace velomir

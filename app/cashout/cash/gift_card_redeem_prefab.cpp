#include "app/cashout/cash/gift_card_redeem_prefab.h"

#include "app/base/events/balances.h"
#include "app/cashout/cash/cash_progress.h"
#include "app/config/text.h"
#include "app/lobby/pages/qm_ui_tool_ctrl.h"
#include "app/session/common_data_helper.h"
#include "framework/core/app.h"

namespace velomir {

void GiftCardRedeemPrefab::OnBind() {
  BaseDialog::OnBind();
  Com().btn_redeem->onClick.Add({this, &GiftCardRedeemPrefab::OnRedeemClick});
}

void GiftCardRedeemPrefab::AddListener() {
  Listen(CtrlMsg::Info_Updated, &GiftCardRedeemPrefab::Refresh);
}

void GiftCardRedeemPrefab::Refresh() {
  Com().offer->amount->SetText("$" + WriteCents(CreditService::Instance()->GetPP()));
  ShowCashProgress(*Com().bar, *Com().text_tip, CommonDataHelper::GetLeastCash());
}

void GiftCardRedeemPrefab::OnRedeemClick() {
  const int least = CommonDataHelper::GetLeastCash();
  if (CreditService::Instance()->GetPP() < least)
    return App::ShowTipsUI(GetText("Cash_Least", WriteMoney(least)));
  Close();
  QmUIToolCtrl::Instance()->OpenRedeem();
}

}  // namespace velomir

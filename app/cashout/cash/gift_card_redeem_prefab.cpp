#include "app/cashout/cash/gift_card_redeem_prefab.h"

#include "app/cashout/cards/pp_card_ctrl.h"
#include "app/cashout/cash/cash_balance.h"
#include "app/config/text.h"
#include "app/lobby/pages/qm_ui_tool_ctrl.h"
#include "app/session/app_variant.h"
#include "app/session/common_data_helper.h"
#include "framework/core/app.h"

namespace velomir {

void GiftCardRedeemPrefab::OnBind() {
  BaseDialog::OnBind();
  Com().btn_redeem->onClick.Add({this, &GiftCardRedeemPrefab::OnRedeemClick});
  for (const auto& row : {Com().task1, Com().task2, Com().task3})
    tasks_.push_back(MakeItemView<PpCardTaskItemPrefab>(row.Get()));
}

void GiftCardRedeemPrefab::Refresh() {
  Com().offer->amount->SetText(WriteBalance(CreditService::Instance()->GetShown(RewardAniType::cash)));
  ShowCashBalance(*Com().balance);
  Com().text_tip->SetText(PPCardCtrl::GetOutlook().text);
  if (const PpCardVO* card = PPCardCtrl::GetNextCard()) ShowTasks(*card);
}

// All but the balance, which stands in front.
void GiftCardRedeemPrefab::ShowTasks(const PpCardVO& card) {
  Com().text_also->SetText(GetText("Cash_Also", WriteMoney(card.reward)));
  const auto tasks = AppVariant::Current().BuildPpCardTasks(card);
  for (std::size_t i = 0; i < tasks_.size(); ++i) tasks_[i]->SetData(tasks.at(i + 1));
}

void GiftCardRedeemPrefab::OnRedeemClick() {
  const int least = CommonDataHelper::GetLeastCash();
  if (CreditService::Instance()->GetPP() < least)
    return App::ShowTipsUI(GetText("Cash_Least", WriteMoney(least)));
  Close();
  QmUIToolCtrl::Instance()->OpenRedeem();
}

}  // namespace velomir

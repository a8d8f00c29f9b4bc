#include "app/cashout/cash/cash_balance.h"

#include "app/cashout/cards/pp_card_ctrl.h"
#include "app/config/text.h"
#include "app/session/credit_service.h"

namespace velomir {

void ShowCashBalance(ConditionRowCom& row, float time) {
  const int price = PPCardCtrl::GetOutlook().price;
  const double balance = CreditService::Instance()->GetShown(RewardAniType::cash);
  const std::string money = WriteMoney(balance);
  const bool isOnItsWay = price > 0 && balance <= price;
  row.bar->SetVisible(isOnItsWay);
  if (isOnItsWay) {
    const auto percent = static_cast<float>(100 * balance / price);
    time > 0 ? row.bar->TweenValue(percent, time) : row.bar->SetValue(percent);
  }
  row.fraction->SetText(isOnItsWay ? GetText("Task_Progress", money, WriteMoney(price)) : money);
}

}  // namespace velomir

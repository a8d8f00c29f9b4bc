#include "app/cashout/cash/cash_progress.h"

#include "app/config/text.h"
#include "app/session/credit_service.h"
#include "app/session/reward_requests.h"

namespace velomir {

void ShowCashProgress(UiProgress& bar, UiText& text, int dollars, float time) {
  const double balance = CreditService::Instance()->GetShown(RewardAniType::cash);
  const bool isEnough = balance >= dollars;
  const float value = isEnough ? 100 : static_cast<float>(balance / dollars * 100);
  time > 0 ? bar.TweenValue(value, time) : bar.SetValue(value);
  bar.SetVisible(balance <= dollars);
  text.SetText(isEnough ? GetText("Cash_Enough", WriteMoney(dollars))
                        : GetText("Cash_Missing", WriteMoney(dollars - balance), WriteMoney(dollars)));
}

}  // namespace velomir

#include "app/cashout/cash/cash_progress.h"

#include "app/cashout/cards/pp_card_ctrl.h"

namespace velomir {

void ShowCashProgress(UiProgress& bar, UiText& text, float time) {
  const auto [sentence, share] = PPCardCtrl::GetOutlook();
  time > 0 ? bar.TweenValue(share * 100, time) : bar.SetValue(share * 100);
  bar.SetVisible(share < 1);
  text.SetText(sentence);
}

}  // namespace velomir

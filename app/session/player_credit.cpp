#include <cstdlib>

#include "app/base/events/dialogs.h"
#include "app/config/item_tables.h"
#include "app/session/player_game_data.h"
#include "app/session/reward_requests.h"
#include "framework/core/app.h"

namespace velomir {

void PlayerGameData::PresentCreditGain(int amount, const BaseVO& row, const std::string& column,
                                       Callback<> onDone) {
  const int before = CreditService::Instance()->GetCredit();
  CreditService::Instance()->Grant(amount, row, column);
  CongratulateRequest request{.kind = CongratulateKind::box, .amount = amount};
  request.fly = RewardAniData{.fromValue = double(before), .toValue = double(before + amount)};
  request.fly->onDone = std::move(onDone);
  Raise(UICtrlMsg_Logic::Ctrl_CongratulateUI_Open, request);
}

bool PlayerGameData::ChangeThemeCredit(const ThemeConfigVO& row, CreditService::OnAnswer onAnswer) {
  const int price = std::abs(row.themePrice);
  if (price > CreditService::Instance()->GetCredit()) {
    App::ShowTipsUI("No Enough Money!");
    return false;
  }
  return CreditService::Instance()->Spend(price, row, "themePrice", std::move(onAnswer));
}

}  // namespace velomir

#include <cstdlib>

#include "app/base/events/dialogs.h"
#include "app/config/item_tables.h"
#include "app/session/player_game_data.h"
#include "app/session/reward_requests.h"

#include "framework/core/app.h"

namespace velomir {

bool PlayerGameData::ChangeCredit(int amount, const BaseVO& row, const std::string& column,
                                  Callback<> onDone) {
  CreditService& credits = *CreditService::Instance();
  if (amount > 0) {
    PresentCreditGain(amount, std::move(onDone));
    credits.SaveCredit(amount, row, column);
    return false;
  }
  // This gate never takes the last diamond.
  if (credits.GetCredit() <= -amount) {
    App::ShowTipsUI("No Enough Diamonds!");
    return false;
  }
  return credits.SaveCredit(amount, row, column);
}

void PlayerGameData::PresentCreditGain(int amount, Callback<> onDone) {
  const int before = CreditService::Instance()->GetCredit();
  CongratulateRequest request{.kind = CongratulateKind::box, .amount = amount};
  request.fly = RewardAniData{.fromValue = double(before), .toValue = double(before + amount)};
  request.fly->onDone = std::move(onDone);
  Raise(UICtrlMsg_Logic::Ctrl_CongratulateUI_Open, request);
}

bool PlayerGameData::ChangeThemeCredit(const ThemeConfigVO& row, CreditService::OnAnswer onAnswer) {
  const int price = std::abs(row.themePrice);
  if (CreditService::Instance()->SaveCredit(-price, row, "themePrice", std::move(onAnswer))) return true;
  App::ShowTipsUI("No Enough Money!");
  return false;
}

}  // namespace velomir

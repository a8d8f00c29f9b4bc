#include <cstdlib>

#include "app/base/events/dialogs.h"
#include "app/config/item_tables.h"
#include "app/session/common_data_helper.h"
#include "app/session/player_game_data.h"

namespace velomir {

namespace {

// Of diamonds that the balance has already.
RewardAniData MakeFlight(int amount) {
  const double balance = CreditService::Instance()->GetCredit();
  return {.fromValue = balance - amount, .toValue = balance};
}

}  // namespace

void PlayerGameData::CollectCredit(int amount, const BaseVO& row, const std::string& column,
                                   Callback<> onDone) {
  const auto fly = [amount, onDone = std::move(onDone)](bool isBooked) {
    if (!isBooked) return onDone();
    RewardAniData flight = MakeFlight(amount);
    flight.onDone = onDone;
    CommonDataHelper::Instance()->PlayRewardTransition(std::move(flight));
  };
  CreditService::Instance()->Earn(amount, row, column, {this, fly});
}

void PlayerGameData::PresentCreditGain(int amount, const BaseVO& row, const std::string& column) {
  const auto congratulate = [amount](bool isBooked) {
    if (!isBooked) return;
    Raise(UICtrlMsg_Logic::Ctrl_CongratulateUI_Open,
          CongratulateRequest{.kind = CongratulateKind::box, .amount = amount, .fly = MakeFlight(amount)});
  };
  CreditService::Instance()->Earn(amount, row, column, {this, congratulate});
}

bool PlayerGameData::ChangeThemeCredit(const ThemeConfigVO& row, CreditService::OnAnswer onAnswer) {
  return CreditService::Instance()->Spend(std::abs(row.themePrice), row, "themePrice", std::move(onAnswer));
}

}  // namespace velomir

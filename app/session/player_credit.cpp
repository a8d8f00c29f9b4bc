#include <cstdlib>

#include "app/base/events/dialogs.h"
#include "app/config/item_tables.h"
#include "app/session/common_data_helper.h"
#include "app/session/player_game_data.h"

namespace velomir {

void PlayerGameData::CollectCredit(int amount, const BaseVO& row, const std::string& column,
                                   Callback<> onDone) {
  const auto fly = [amount, onDone = std::move(onDone)](bool isBooked) {
    if (!isBooked) return onDone();
    const double balance = CreditService::Instance()->GetCredit();
    CommonDataHelper::Instance()->PlayRewardTransition(RewardAniType::diamond, balance - amount, balance,
                                                       onDone);
  };
  CreditService::Instance()->Earn(amount, row, column, {this, fly});
}

void PlayerGameData::PresentCreditGain(int amount, const BaseVO& row, const std::string& column) {
  const auto celebrate = [amount](bool isBooked) {
    const int before = CreditService::Instance()->GetCredit() - amount;
    if (isBooked) CommonDataHelper::Instance()->CelebrateDiamonds(amount, before);
  };
  CreditService::Instance()->Earn(amount, row, column, {this, celebrate});
}

bool PlayerGameData::ChangeThemeCredit(const ThemeConfigVO& row, CreditService::OnAnswer onAnswer) {
  return CreditService::Instance()->Spend(std::abs(row.themePrice), row, "themePrice", std::move(onAnswer));
}

}  // namespace velomir

#include "app/cashout/redeem/gp_card_exchange_ui.h"

#include <algorithm>

#include "app/config/cashout_tables.h"
#include "app/session/common_data_helper.h"
#include "framework/core/config_mgr.h"

namespace velomir {

bool GPCardExchangeModel::CanAddGooglePlayCard() {
  const int next = std::max(1, PreferencesMgr::Instance()->googlePlayCardID);
  return CommonDataHelper::Instance()->IsGiftsSwitchOn() &&
         next < static_cast<int>(VOModel<GpCardVO>::Instance()->GetList().size());
}

void GPCardExchangeModel::AddReward(float amount) {
  PreferencesMgr& prefs = *PreferencesMgr::Instance();
  prefs.totalGooglePlayCardReward += amount;
  prefs.todayGooglePlayCardRewardCount += 1;
}

void GPCardExchangeModel::AddRewardAndNextCard(float amount) {
  int& next = PreferencesMgr::Instance()->googlePlayCardID;
  next = std::max(1, next) + 1;
  AddReward(amount);
}

void GPCardExchangeUI::OnOpen(const Payload&) {
  Com().offer->amount->SetText(CommonDataHelper::Instance()->GetGiftCardRewardText());
}

}  // namespace velomir

#include "app/cashout/redeem/gp_card_exchange_ui.h"

#include <algorithm>

#include "app/base/events/balances.h"
#include "app/config/cashout_tables.h"
#include "app/config/constant_tables.h"
#include "app/session/common_data_helper.h"
#include "engine/base/log.h"
#include "framework/core/config_mgr.h"

namespace velomir {

RedeemOffer GPCardExchangeModel::MakeOffer() {
  return {.purse = RedeemOffer::Purse::collected,
          .provider = "Google Play",
          .currency = "USD",
          .amount = kDollarsOfCard,
          .price = kDollarsOfCard,
          .activeDays = GetActiveDaysFor(kDollarsOfCard),
          .days = CommonVOStatic::Get().orderDays};
}

bool GPCardExchangeModel::CanAddGooglePlayCard() {
  const int next = std::max(1, PreferencesMgr::Instance()->googlePlayCardID);
  if (!CommonDataHelper::Instance()->IsGiftsSwitchOn()) return false;
  if (next < static_cast<int>(BaseVOModel<GpCardVO>::Instance()->GetList().size())) return true;
  LogUtil::Log(
      "[GPCardCongratulationUICtrl] CanAddGooglePlayCard  GooglePlayCardID:{}, reach max return false", next);
  return false;
}

void GPCardExchangeModel::AddReward(double dollars) {
  PreferencesMgr& prefs = *PreferencesMgr::Instance();
  prefs.totalGooglePlayCardReward += static_cast<float>(dollars);
  prefs.todayGooglePlayCardRewardCount += 1;
}

void GPCardExchangeModel::AddRewardAndNextCard() {
  AddReward(kDollarsOfCard);
  PreferencesMgr& prefs = *PreferencesMgr::Instance();
  prefs.googlePlayCardID = std::max(1, prefs.googlePlayCardID) + 1;
}

void GPCardExchangeUI::OnBind() {
  Dialog::OnBind();
  Com().btn_exchange->onClick.Add({this, &GPCardExchangeUI::OnClickExchange});
  Com().btn_next->onClick.Add({this, [] { Raise(UICtrlMsg::GPCardCongratulationUI_Open); }});
}

void GPCardExchangeUI::AddListener() {
  Listen(CtrlMsg::Info_Updated, &GPCardExchangeUI::Refresh);
  Listen(ModelMsg::Database_UpdateGPCard, &GPCardExchangeUI::Refresh);
}

void GPCardExchangeUI::Refresh() {
  const RedeemOffer card = GPCardExchangeModel::MakeOffer();
  const std::string obstacle = FindObstacle(card);
  Com().offer->amount->SetText(CommonDataHelper::Instance()->GetGiftCardRewardText());
  Com().btn_exchange->SetEnabled(obstacle.empty());
  Com().text_terms->SetText(obstacle.empty() ? GetTerms(card) : obstacle);
  Com().cont_next->Select(GPCardExchangeModel::CanAddGooglePlayCard() ? GPCardExchangeComponent::Next::offered
                                                                      : GPCardExchangeComponent::Next::none);
}

}  // namespace velomir

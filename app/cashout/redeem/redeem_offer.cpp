#include "app/cashout/redeem/redeem_offer.h"

#include <cctype>
#include <cmath>

#include "app/cashout/trial/pay_pal_card_model.h"
#include "app/config/constant_tables.h"
#include "app/config/text.h"
#include "app/session/common_data_helper.h"
#include "engine/draw/picture.h"

namespace velomir {
namespace {

constexpr const char* kCards = "Image/Redeem/GiftProvider/bg_gift_";

std::string GetSumWithUnit(const RedeemOffer& offer, double sum) {
  const std::string figures = GetSum(offer, sum);
  return offer.isPayment ? figures
                         : GetText(offer.isCollected ? "Offer_Collected" : "Gift_Diamonds", figures);
}

}  // namespace

RedeemOffer MakeOffer(const Gifts& gift, const std::string& provider) {
  return {.id = gift.id,
          .provider = provider,
          .currency = gift.currency,
          .amount = gift.amount,
          .price = static_cast<double>(gift.credit),
          .activeDays = gift.active_days};
}

RedeemOffer MakeOffer(const RedeemVO& payment) {
  const CommonDataHelper& player = *CommonDataHelper::Instance();
  const bool isFree = payment.id == PayPalCardModel::kTrialId;
  const double amount = payment.amount * player.GetRedeemUsdRate();
  return {.isPayment = true,
          .id = payment.id,
          .provider = "PayPal",
          .currency = player.GetRedeemCurrency(),
          .amount = amount,
          .price = isFree ? 0 : amount,
          .activeDays = isFree ? 0 : payment.amount * CommonVOStatic::Get().diamondRedeemCondition};
}

std::string GetName(const RedeemOffer& offer) {
  return GetText(offer.isPayment ? "Offer_Payment" : "Offer_Gift_Card", offer.provider);
}

std::string GetValue(const RedeemOffer& offer) {
  return WriteMoney(offer.currency, offer.amount);
}

std::string GetPrice(const RedeemOffer& offer) {
  return GetSumWithUnit(offer, offer.price);
}

std::string GetSum(const RedeemOffer& offer, double sum) {
  return offer.isPayment || offer.isCollected ? WriteMoney(offer.currency, sum) : WriteNumber(sum);
}

std::string GetTerms(const RedeemOffer& offer) {
  if (offer.price == 0) return GetText("Offer_Free");
  return GetText("Offer_Takes", GetSum(offer, offer.price), GetSumWithUnit(offer, GetBalance(offer)),
                 offer.activeDays, CommonDataHelper::Instance()->GetPersonal().free_active_days);
}

std::string GetPicture(const RedeemOffer& offer) {
  std::string path = kCards;
  for (const char sign : offer.provider) {
    path += sign == ' ' ? '_' : static_cast<char>(std::tolower(static_cast<unsigned char>(sign)));
  }
  return Pictures::Has(path) ? path : std::string(kCards) + "default";
}

double GetBalance(const RedeemOffer& offer) {
  const CommonDataHelper& player = *CommonDataHelper::Instance();
  if (offer.isCollected) return PreferencesMgr::Instance()->totalGooglePlayCardReward;
  return offer.isPayment ? player.GetCashValue() : player.GetCredit();
}

std::string FindObstacle(const RedeemOffer& offer) {
  if (GetBalance(offer) < offer.price) {
    return GetText(offer.isPayment     ? "Not_Enough_Dollars"
                   : offer.isCollected ? "Not_Collected"
                                       : "Not_Enough_Diamonds");
  }
  const int days = CommonDataHelper::Instance()->GetPersonal().free_active_days;
  return days < offer.activeDays ? GetText("Not_Enough_Days", offer.activeDays, days) : "";
}

std::string GetMoneyText(double dollars) {
  const CommonDataHelper& player = *CommonDataHelper::Instance();
  return WriteMoney(player.GetRedeemCurrency(), dollars * player.GetRedeemUsdRate());
}

}  // namespace velomir

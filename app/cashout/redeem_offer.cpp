#include "app/cashout/redeem_offer.h"

#include <fmt/format.h>

#include <cmath>

#include "app/cashout/redeem_util.h"
#include "app/cashout/trial/pay_pal_card_model.h"
#include "app/config/constant_tables.h"
#include "app/config/text.h"
#include "app/session/common_data_helper.h"
#include "engine/draw/picture.h"

namespace velomir {
namespace {

using Purse = RedeemOffer::Purse;

// "450,000 diamonds", "$2 for Google Play", "$3.10".
std::string GetSumWithUnit(const RedeemOffer& offer, double sum) {
  const std::string figures = GetSum(offer, sum);
  return offer.purse == Purse::diamonds    ? GetText("Gift_Diamonds", figures)
         : offer.purse == Purse::collected ? GetText("Offer_Collected", figures)
                                           : figures;
}

}  // namespace

RedeemOffer MakeOffer(const Gifts& gift, const std::string& provider) {
  return {.id = gift.id,
          .provider = provider,
          .currency = gift.currency,
          .amount = gift.amount,
          .price = static_cast<double>(gift.credit),
          .activeDays = gift.active_days,
          .days = CommonVOStatic::Get().orderDays};
}

RedeemOffer MakeOffer(const RedeemVO& payment) {
  const CommonDataHelper& player = *CommonDataHelper::Instance();
  const bool isFree = payment.id == PayPalCardModel::kTrialId;
  const double worth = payment.amount * player.GetRedeemUsdRate();
  return {.purse = Purse::dollars,
          .isPayment = true,
          .id = payment.id,
          .provider = "PayPal",
          .currency = player.GetRedeemCurrency(),
          .amount = std::round(worth * 100) / 100,  // as it is paid
          .price = isFree ? 0 : worth,
          .activeDays = isFree ? 0 : GetActiveDaysFor(payment.amount),
          .days = CommonVOStatic::Get().orderDays};
}

RedeemOffer MakeOffer(const PpCardVO& card) {
  return {.purse = Purse::cash,
          .isPayment = card.IsPayment(),
          .id = card.id,
          .provider = card.provider,
          .currency = "USD",
          .amount = static_cast<double>(card.reward),
          .price = static_cast<double>(card.reward),
          .days = card.orderPendingTime};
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
  return offer.purse == Purse::diamonds ? WriteNumber(sum) : WriteMoney(offer.currency, sum);
}

std::string GetTerms(const RedeemOffer& offer) {
  if (offer.price == 0) return GetText("Offer_Free");
  const std::string price = GetSum(offer, offer.price), balance = GetSumWithUnit(offer, GetBalance(offer));
  if (offer.activeDays == 0) return GetText("Offer_Takes_Sum", price, balance);
  const int days = CommonDataHelper::Instance()->GetPersonal().free_active_days;
  if (GetBalance(offer) >= offer.price && days >= offer.activeDays)
    return GetText("Offer_Takes", price, balance, offer.activeDays, days);
  return GetText("Offer_Lacks", GetSumWithUnit(offer, offer.price), GetSum(offer, GetBalance(offer)),
                 offer.activeDays, days);
}

std::string GetDollarTerms(const std::string& dollar) {
  const CommonVOStatic& rules = CommonVOStatic::Get();
  return GetText("Redeem_Dollar_Days", dollar, rules.diamondRedeemCondition, rules.videosOfActiveDay);
}

// As the server describes them (server/orders.cpp). Money pays for its own amount.
std::string DescribeTerms(const RedeemOffer& offer) {
  return fmt::format("{} {} {:.2f} for {:.0f} diamonds and {} active days, within {} days", offer.provider,
                     offer.currency, offer.amount, offer.purse == Purse::diamonds ? offer.price : 0,
                     offer.activeDays, offer.days);
}

std::string GetCashCardPicture(bool isPayment) {
  return isPayment ? "Image/Redeem/ppk/paypal_1" : "Image/Redeem/ppk/amazon";
}

std::string GetPicture(const RedeemOffer& offer) {
  if (offer.purse == Purse::cash) return GetCashCardPicture(offer.isPayment);
  const std::string path = RedeemUtil::GetGiftProviderImagePath(offer.provider);
  return Pictures::Has(path) ? path : RedeemUtil::GetGiftProviderImagePath("default");
}

double GetBalance(const RedeemOffer& offer) {
  const CommonDataHelper& player = *CommonDataHelper::Instance();
  switch (offer.purse) {
    case Purse::collected:
      return PreferencesMgr::Instance()->totalGooglePlayCardReward;
    case Purse::dollars:
      return player.GetCashValue();
    case Purse::cash:
      return CreditService::Instance()->GetPP();
    default:
      return player.GetCredit();
  }
}

bool LacksDays(const RedeemOffer& offer) {
  return GetBalance(offer) >= offer.price &&
         CommonDataHelper::Instance()->GetPersonal().free_active_days < offer.activeDays;
}

std::string FindObstacle(const RedeemOffer& offer) {
  if (offer.provider.empty()) return GetText("Not_Collected");
  if (GetBalance(offer) < offer.price) {
    return GetText(offer.purse == Purse::diamonds    ? "Not_Enough_Diamonds"
                   : offer.purse == Purse::collected ? "Not_Collected"
                   : offer.purse == Purse::dollars   ? "Not_Enough_Dollars"
                                                     : "Not_Enough_Cash");
  }
  return LacksDays(offer) ? GetText("Not_Enough_Days", offer.activeDays,
                                    CommonDataHelper::Instance()->GetPersonal().free_active_days)
                          : "";
}

}  // namespace velomir

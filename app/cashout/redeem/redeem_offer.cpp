#include "app/cashout/redeem/redeem_offer.h"

#include <algorithm>
#include <cctype>
#include <cmath>
#include <string_view>
#include <utility>

#include "app/cashout/trial/pay_pal_card_model.h"
#include "app/config/constant_tables.h"
#include "app/config/text.h"
#include "app/session/common_data_helper.h"
#include "engine/draw/picture.h"
#include "framework/core/unit_convert_util.h"

namespace velomir {
namespace {

constexpr const char* kCards = "Image/Redeem/GiftProvider/bg_gift_";

// The signs that stand for one currency alone. Others are told by their codes.
constexpr std::pair<std::string_view, std::string_view> kSigns[] = {
    {"USD", "$"},  {"EUR", "€"},   {"GBP", "£"}, {"JPY", "¥"}, {"INR", "₹"}, {"BRL", "R$"}, {"CAD", "CA$"},
    {"AUD", "A$"}, {"MXN", "MX$"}, {"RUB", "₽"}, {"TRY", "₺"}, {"VND", "₫"}, {"KRW", "₩"},  {"PHP", "₱"},
};

std::string GetSign(const std::string& currency) {
  const auto* known =
      std::ranges::find(kSigns, currency, &std::pair<std::string_view, std::string_view>::first);
  if (known != std::end(kSigns)) return std::string(known->second);
  const bool isWord = std::ranges::all_of(currency, [](unsigned char sign) { return std::isalpha(sign); });
  return currency + (isWord ? " " : "");
}

std::string GetSumWithUnit(const RedeemOffer& offer, double sum) {
  const std::string figures = GetSum(offer, sum);
  return offer.isPayment ? figures
                         : GetText(offer.isCollected ? "Offer_Collected" : "Offer_Diamonds", figures);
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
  return GetMoneyText(offer.currency, offer.amount);
}

std::string GetPrice(const RedeemOffer& offer) {
  return GetSumWithUnit(offer, offer.price);
}

std::string GetSum(const RedeemOffer& offer, double sum) {
  return offer.isPayment || offer.isCollected ? GetMoneyText(offer.currency, sum)
                                              : UnitConvertUtil::GroupDigits(std::llround(sum));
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

std::string GetMoneyText(const std::string& currency, double amount) {
  const auto cents = std::llround(amount * 100);
  const std::string whole = GetSign(currency) + UnitConvertUtil::GroupDigits(cents / 100);
  return cents % 100 ? fmt::format("{}.{:02}", whole, cents % 100) : whole;
}

std::string GetMoneyText(double dollars) {
  const CommonDataHelper& player = *CommonDataHelper::Instance();
  return GetMoneyText(player.GetRedeemCurrency(), dollars * player.GetRedeemUsdRate());
}

}  // namespace velomir

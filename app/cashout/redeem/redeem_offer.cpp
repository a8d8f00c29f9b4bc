#include "app/cashout/redeem/redeem_offer.h"

#include <algorithm>
#include <cmath>

#include "app/cashout/trial/pay_pal_card_model.h"
#include "app/config/constant_tables.h"
#include "app/config/text.h"
#include "app/session/common_data_helper.h"
#include "engine/draw/picture.h"
#include "framework/core/unit_convert_util.h"

namespace velomir {
namespace {

int GetActiveDays(double dollars) {
  return static_cast<int>(std::lround(dollars * CommonVOStatic::Get().diamondRedeemCondition));
}

}  // namespace

RedeemOffer MakeOffer(const Gifts& gift, const std::string& provider) {
  return {.id = gift.id,
          .provider = provider,
          .currency = gift.currency,
          .amount = gift.amount,
          .price = static_cast<double>(gift.credit),
          .activeDays = GetActiveDays(gift.amount)};
}

RedeemOffer MakeOffer(const RedeemVO& payment) {
  const CommonDataHelper& player = *CommonDataHelper::Instance();
  const bool isFree = payment.id == PayPalCardModel::kTrialId;
  return {.isPayment = true,
          .id = payment.id,
          .provider = "PayPal",
          .currency = player.GetRedeemCurrency(),
          .amount = payment.amount * player.GetRedeemUsdRate(),
          .price = isFree ? 0. : payment.amount,
          .activeDays = isFree ? 0 : GetActiveDays(payment.amount)};
}

std::string GetName(const RedeemOffer& offer) {
  return GetText(offer.isPayment ? "Offer_Payment" : "Offer_Gift_Card", offer.provider);
}

std::string GetValue(const RedeemOffer& offer) {
  return GetMoneyText(offer.currency, offer.amount);
}

std::string GetPrice(const RedeemOffer& offer) {
  if (offer.isPayment) return GetMoneyText("$", offer.price);
  return GetText("Offer_Diamonds", UnitConvertUtil::GroupDigits(std::llround(offer.price)));
}

std::string GetPicture(const RedeemOffer& offer) {
  std::string path = "Image/Redeem/GiftProvider/bg_gift_";
  for (const char sign : offer.provider) {
    path += sign == ' ' ? '_' : static_cast<char>(std::tolower(static_cast<unsigned char>(sign)));
  }
  return Pictures::Has(path) ? path : "common/card";
}

double GetBalance(const RedeemOffer& offer) {
  const CreditService& balances = *CreditService::Instance();
  return offer.isPayment ? balances.GetUSD() : balances.GetCredit();
}

std::string FindObstacle(const RedeemOffer& offer) {
  if (GetBalance(offer) < offer.price)
    return GetText(offer.isPayment ? "Not_Enough_Dollars" : "Not_Enough_Diamonds");
  const int days = CommonDataHelper::Instance()->GetPersonal().free_active_days;
  return days < offer.activeDays ? GetText("Not_Enough_Days", offer.activeDays, days) : "";
}

std::string GetMoneyText(const std::string& currency, double amount) {
  const std::string sign = currency == "USD" ? "$" : currency;
  const bool isWhole = amount == std::floor(amount);
  return fmt::format("{}{}{:.{}f}", sign, sign.size() == 3 ? " " : "", amount, isWhole ? 0 : 2);
}

}  // namespace velomir

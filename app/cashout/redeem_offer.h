#pragma once

#include <string>

#include "app/config/cashout_tables.h"
#include "app/protocol/redeem.h"

namespace velomir {

// What can be ordered: a shop's card or a payment, for one of the player's balances.
struct RedeemOffer {
  enum class Purse {
    diamonds,
    collected,  // cards that videos have paid for
    dollars,    // from diamonds and prizes
    cash,       // earned in play; it buys cash cards and nothing else
  };
  Purse purse = Purse::diamonds;
  bool isPayment = false;  // to an account; else a gift card
  int id = 0;              // of the gift card, or of the row in the table "Redeem" or "PpCard"
  std::string provider;    // "Amazon"
  std::string currency;    // its code, or the sign of the player's own
  double amount = 0;
  double price = 0;    // in what the purse holds
  int activeDays = 0;  // that the order uses up
  int days = 0;        // within which it is sent, or given back
  FIELDS(RedeemOffer, purse, isPayment, id, provider, currency, amount, price, activeDays, days)
};

RedeemOffer MakeOffer(const Gifts& gift, const std::string& provider);
RedeemOffer MakeOffer(const RedeemVO& payment);
RedeemOffer MakeOffer(const PpCardVO& card);

std::string GetName(const RedeemOffer& offer);     // Amazon gift card
std::string GetValue(const RedeemOffer& offer);    // $1
std::string GetPrice(const RedeemOffer& offer);    // 200,000 diamonds
std::string GetPicture(const RedeemOffer& offer);  // of the card
std::string GetCashCardPicture(bool isPayment);
double GetBalance(const RedeemOffer& offer);  // of what it is paid with
// In figures alone: "200,000", "$1".
std::string GetSum(const RedeemOffer& offer, double sum);
// It takes 200,000 of your 450,000 diamonds, and 14 of your 30 active days. Or what it takes, and what there
// is, when that isn't enough.
std::string GetTerms(const RedeemOffer& offer);
// What the player confirms, for the server, which takes no order on other terms.
std::string DescribeTerms(const RedeemOffer& offer);
// What a dollar from diamonds or prizes takes, however it is written in the player's country.
std::string GetDollarTerms(const std::string& dollar);
bool LacksDays(const RedeemOffer& offer);  // and nothing else
// Why the player can't have it yet; empty if they can. An offer of nobody is none.
std::string FindObstacle(const RedeemOffer& offer);

}  // namespace velomir

#pragma once

#include <string>

#include "app/config/cashout_tables.h"
#include "app/protocol/redeem.h"

namespace velomir {

// What can be ordered: a gift card for diamonds, or a payment for dollars that came from diamonds and prizes.
// Cash that is earned in play buys neither.
struct RedeemOffer {
  bool isPayment = false;
  int id = 0;            // of the gift card, or of the row in the table "Redeem"
  std::string provider;  // "Amazon"
  std::string currency;
  double amount = 0;
  double price = 0;    // diamonds or dollars
  int activeDays = 0;  // that the order uses up
};

RedeemOffer MakeOffer(const Gifts& gift, const std::string& provider);
RedeemOffer MakeOffer(const RedeemVO& payment);

std::string GetName(const RedeemOffer& offer);     // Amazon gift card
std::string GetValue(const RedeemOffer& offer);    // $1
std::string GetPrice(const RedeemOffer& offer);    // 200,000 diamonds
std::string GetPicture(const RedeemOffer& offer);  // of the card
double GetBalance(const RedeemOffer& offer);       // of what it is paid with
// Why the player can't have it yet; empty if they can.
std::string FindObstacle(const RedeemOffer& offer);

// "$1", "$1.50", "EUR 5"
std::string GetMoneyText(const std::string& currency, double amount);

}  // namespace velomir

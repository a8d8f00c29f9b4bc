#pragma once

#include <map>
#include <set>
#include <string>
#include <vector>

#include "app/cashout/redeem_offer.h"
#include "framework/core/base_model.h"

namespace velomir {

// The gift cards of each country, as far as the server has told them.
class GiftCardModel : public BaseModel {
 public:
  // Where players get the cards who have none in their own country.
  static constexpr const char* kElsewhere = "US";

  void SetGiftList(const S2C_gift_list_data& news);
  // None while the server has yet to tell them.
  const std::vector<RedeemOffer>* GetGiftCards(const std::string& country) const;
  // Whose cards this player gets.
  std::string GetCountry() const;

 private:
  std::map<std::string, std::vector<RedeemOffer>> giftCards_;
  std::set<std::string> without_;  // any shops at all
};

}  // namespace velomir

#include "app/cashout/redeem/gift_card_model.h"

#include "app/session/common_data_helper.h"

namespace velomir {

void GiftCardModel::SetGiftList(const S2C_gift_list_data& news) {
  without_.erase(news.country);
  if (news.gift_list.empty()) without_.insert(news.country);
  auto& cards = giftCards_[news.country];
  cards.clear();
  for (const DiamondTypeCardData& group : news.gift_list) {
    if (group.provider == "PayPal") continue;  // paid with dollars
    for (const Gifts& gift : group.gifts) cards.push_back(MakeOffer(gift, group.provider));
  }
}

const std::vector<RedeemOffer>* GiftCardModel::GetGiftCards(const std::string& country) const {
  const auto found = giftCards_.find(country);
  return found == giftCards_.end() ? nullptr : &found->second;
}

std::string GiftCardModel::GetCountry() const {
  const std::string own = CommonDataHelper::Instance()->GetRedeemCountry();
  return without_.contains(own) ? kElsewhere : own;
}

}  // namespace velomir

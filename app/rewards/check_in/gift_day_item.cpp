#include "app/rewards/check_in/gift_day_item.h"

#include "app/config/text.h"

namespace velomir {

std::string GiftDay::GetAmount() const {
  return isCash ? WriteMoney(reward) : WriteNumber(reward);
}
std::string GiftDay::GetReward() const {
  return isCash ? GetAmount() : GetText("Gift_Diamonds", GetAmount());
}
const char* GiftDay::GetPicture() const {
  return isCash ? "icon/cash" : "icon/gem";
}

void GiftDayItem::Refresh() {
  const GiftDay& day = *data.Get<GiftDay>();
  component->SetText(GetText("Gift_Day", day.number));
  component->SetPicture(day.picture.empty() ? day.GetPicture() : day.picture);
  component->amount->SetText(day.GetAmount());
  component->state->Select(day.state);
}

}  // namespace velomir

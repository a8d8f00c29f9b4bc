#include "app/rewards/check_in/gift_day_item.h"

#include "app/config/text.h"
#include "framework/core/unit_convert_util.h"

namespace velomir {

std::string GiftDay::GetAmount() const {
  return (isCash ? "$" : "") + UnitConvertUtil::GroupDigits(reward);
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
  component->SetPicture(day.GetPicture());
  component->amount->SetText(day.GetAmount());
  component->state->Select(day.state);
}

}  // namespace velomir

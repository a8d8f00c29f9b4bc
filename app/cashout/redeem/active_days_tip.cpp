#include "app/cashout/redeem/active_days_tip.h"

#include "app/config/constant_tables.h"
#include "app/config/text.h"
#include "app/session/common_data_helper.h"

namespace velomir {

void ActiveDaysTip::OnBind() {
  BaseDialog::OnBind();
  Com().btn_ok->onClick.Add({this, &BaseUI::Close});
}

void ActiveDaysTip::OnOpen(const Payload& needed) {
  const CommonVOStatic& rules = CommonVOStatic::Get();
  needed_ = needed.Or(rules.diamondRedeemCondition);
  Com().text_tip->SetText(GetText("Redeem_Days", needed_));
  Com().text_help->SetText(
      GetText("Redeem_Days_Count", rules.videosOfActiveDay, WriteTime(DateTimeMgr::GetServerNextDay())));
}

void ActiveDaysTip::Refresh() {
  const int own = CommonDataHelper::Instance()->GetPersonal().free_active_days;
  Com().text_days->SetText(fmt::format("{} / {}", own, needed_));
  Com().bar->SetValue(100.f * static_cast<float>(own) / static_cast<float>(needed_));
}

}  // namespace velomir

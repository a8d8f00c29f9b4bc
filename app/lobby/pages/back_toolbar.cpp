#include "app/lobby/pages/back_toolbar.h"

#include "app/base/events/balances.h"
#include "app/session/common_data_helper.h"
#include "framework/core/unit_convert_util.h"

namespace velomir {

void BackToolbar::AddListeners() {
  Listen(CtrlMsg::Info_Updated, &BackToolbar::Refresh);
  Listen(ModelMsg::Database_UpdateCredit, &BackToolbar::Refresh);
  Refresh();
}

void BackToolbar::Refresh() {
  if (!component) return;
  const CommonDataHelper& player = *CommonDataHelper::Instance();
  component->btn_coins->SetText(UnitConvertUtil::GroupDigits(std::llround(player.GetCredit())));
  component->btn_cash->SetText("$" + player.GetPayPalCoinText());
}

}  // namespace velomir

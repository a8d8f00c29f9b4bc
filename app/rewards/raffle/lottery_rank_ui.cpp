#include "app/rewards/raffle/lottery_rank_ui.h"

#include "app/base/common_item_url_mgr.h"
#include "app/config/text.h"
#include "app/rewards/raffle/raffle_model.h"
#include "framework/core/date_time_mgr.h"
#include "framework/core/module_mgr.h"
#include "framework/core/unit_convert_util.h"

namespace velomir {

void RaffleHistoryItem::Refresh() {
  constexpr int kDollars = 3;
  const HistoryInfo& one = *data.Get<HistoryInfo>();
  const bool isDollars = one.type == kDollars;
  component->cont_kind->Select(isDollars ? LotteryRankItemCom::Kind::dollars
                                         : LotteryRankItemCom::Kind::diamonds);
  component->SetText(one.name);
  component->SetPicture(one.icon.empty() ? "head/default" : one.icon);
  component->loader_flag->SetUrl(CommonItemUrlMgr::GetNationFlagURL(one.country));
  component->text_time->SetText(
      GetText("Raffle_Winner", DateTimeMgr::GetIntervalDateSimpleString(one.revealed_time), one.ticket));
  component->text_price->SetText(isDollars ? fmt::format("${}", one.price)
                                           : UnitConvertUtil::GroupDigits(one.price));
}

void LotteryRankUI::OnOpen(const Payload&) {
  std::vector<HistoryInfo> winners = Find<RaffleModel>()->history;
  std::ranges::reverse(winners);
  Com().cont_winners->Select(winners.empty() ? LotteryRankCom::Winners::none : LotteryRankCom::Winners::some);
  rows_.Show(*Com().list_winners, winners);
}

}  // namespace velomir

#include "app/rewards/raffle/lottery_rank_ui.h"

#include <algorithm>

#include "app/base/common_item_url_mgr.h"
#include "app/config/text.h"
#include "app/rewards/raffle/raffle_model.h"
#include "app/session/common_data_helper.h"
#include "framework/core/date_time_mgr.h"
#include "framework/core/module_mgr.h"

namespace velomir {

void RaffleHistoryItem::Refresh() {
  const HistoryInfo& one = *data.Get<HistoryInfo>();
  component->cont_kind->Select(one.type == kRaffleDollars ? LotteryRankItemCom::Kind::dollars
                                                          : LotteryRankItemCom::Kind::diamonds);
  component->SetText(one.name);
  component->SetPicture(CommonDataHelper::GetAvatarUrl(one.icon));
  component->loader_flag->SetUrl(CommonItemUrlMgr::GetNationFlagURL(one.country));
  component->text_time->SetText(GetText("Raffle_Winner", WriteDay(one.revealed_time), one.ticket));
  component->text_price->SetText(GetPrizeText(one.type, one.price));
}

void LotteryRankUI::OnOpen(const Payload&) {
  std::vector<HistoryInfo> winners = Find<RaffleModel>()->history;
  std::ranges::reverse(winners);
  Com().cont_winners->Select(winners.empty() ? LotteryRankCom::Winners::none : LotteryRankCom::Winners::some);
  rows_.Show(*Com().list_winners, winners);
}

}  // namespace velomir

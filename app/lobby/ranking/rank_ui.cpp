#include "app/lobby/ranking/rank_ui.h"

#include "app/config/written.h"
#include "app/session/common_data_helper.h"
#include "app/session/preferences_mgr.h"
#include "framework/core/module_mgr.h"
#include "framework/net/ws_net_mgr.h"

namespace velomir {

void RankItem::Refresh() {
  const UserInfoData& player = *data.Get<UserInfoData>();
  component->place->Select(player.num <= 3 ? player.num : PlayerRowCom::Place::other);
  component->number->SetText(player.num > 0 ? WriteNumber(player.num) : "–");
  component->SetText(player.name);
  component->figure->SetText(WriteNumber(player.score));
  component->SetPicture(CommonDataHelper::GetAvatarUrl(player.icon));
}

void RankUI::Refresh() {
  const RankModel& ranking = *Find<RankModel>();
  // Until then it keeps the room for many.
  if (ranking.isKnown) rows_.Show(*Com().list_rank, ranking.rankList);
  using List = RankingCom::List;
  Com().cont_list->Select(!ranking.isKnown           ? List::waiting
                          : ranking.selfRank.num > 0 ? ranking.selfRank.unseen ? List::unseen : List::ranked
                          : ranking.rankList.empty() ? List::empty
                                                     : List::unranked);
  UserInfoData own = ranking.selfRank;
  if (own.num == 0) own.score = static_cast<int>(PreferencesMgr::Instance()->max_score);
  own.name = CommonDataHelper::Instance()->GetPlayerDisplayName();
  MakeItemView<RankItem>(Com().com_me.Get())->SetData(own);
}

void RankUI::Ask() {
  WSNetMgr::Instance()->Send(C2S_ranking_v2());
}

void RankUICtrl::OnRankingReply(const S2C_ranking_v2& message) {
  if (!message.err.empty() || !message.data || !message.data->cur_season) return;
  RankModel& ranking = *Find<RankModel>();
  ranking.rankList = message.data->cur_season->ranking;
  ranking.selfRank = message.data->cur_season->personal_ranking.value_or(UserInfoData{});
  ranking.isKnown = true;
  if (IsOpen()) ui->Refresh();
}

}  // namespace velomir

#pragma once

#include "app/base/events/ranking.h"
#include "app/protocol/activity.h"
#include "framework/core/base_model.h"
#include "framework/ui/base_ui.h"
#include "framework/ui/item_rows.h"
#include "screens/G008_ranking.h"

namespace velomir {

// The week's best players, as the server last told them.
class RankModel : public BaseModel {
 public:
  std::vector<UserInfoData> rankList;
  UserInfoData selfRank;  // without a place until the player has won a round
  bool isKnown = false;
};

class RankItem : public ItemView<PlayerRowCom> {
 public:
  void Refresh() override;
};

class RankUI : public Dialog<RankingCom> {
 public:
  void Refresh() override;

 private:
  void Ask() override;

  ItemRows<RankItem> rows_;
};

// Asks for the ranking whenever the screen opens, and keeps what the server tells by itself.
class RankUICtrl
    : public DialogCtrl<RankUI, UICtrlMsg_Logic::Ctrl_RankUI_Open, UICtrlMsg_Logic::Ctrl_RankUI_Close> {
 private:
  void AddServerListener() override { ListenMessage(&RankUICtrl::OnRankingReply); }
  void OnRankingReply(const S2C_ranking_v2& message);
};

}  // namespace velomir

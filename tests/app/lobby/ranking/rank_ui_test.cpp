#include "app/lobby/ranking/rank_ui.h"

#include "app/support/screen_test.h"

namespace velomir {
namespace {

TEST_F(ScreenTest, TheRankingShowsWhatCameWhileItWasClosed) {
  Add<RankModel>();
  Add<RankUICtrl>();
  Receive<S2C_ranking_v2>(
      R"({"cur_season": {"ranking": [{"num": 1, "name": "Ann", "score": 5200}, {"num": 4}],
                                             "personal_ranking": {"num": 240, "score": 90}}})");
  Raise(UICtrlMsg_Logic::Ctrl_RankUI_Open);
  const auto& ranking = Shown<RankingCom>("RankUI");
  const auto& first = dynamic_cast<PlayerRowCom&>(*ranking.list_rank->GetRow(0));
  EXPECT_EQ(first.GetText() + first.figure->GetText(), "Ann5,200");
  EXPECT_EQ(first.place->GetPage(), PlayerRowCom::Place::first);
  EXPECT_EQ(ranking.com_me->number->GetText(), "240");
  EXPECT_EQ(ranking.cont_list->GetPage(), RankingCom::List::ranked);
  Receive<S2C_ranking_v2>(R"({"cur_season": {"personal_ranking": {"num": 1, "score": 90, "unseen": true}}})");
  EXPECT_EQ(ranking.cont_list->GetPage(), RankingCom::List::unseen);
}

TEST_F(ScreenTest, TheRankingSaysNothingBeforeItKnowsAndShowsThePlayerWithoutAPlace) {
  Add<RankModel>();
  Add<RankUICtrl>();
  Raise(UICtrlMsg_Logic::Ctrl_RankUI_Open);
  const auto& ranking = Shown<RankingCom>("RankUI");
  EXPECT_EQ(ranking.cont_list->GetPage(), RankingCom::List::waiting);
  Receive<S2C_ranking_v2>(R"({"cur_season": {"ranking": []}})");
  EXPECT_EQ(ranking.cont_list->GetPage(), RankingCom::List::empty);
  Receive<S2C_ranking_v2>(R"({"cur_season": {"ranking": [{"num": 1, "name": "Ann", "score": 5200}]}})");
  EXPECT_EQ(ranking.cont_list->GetPage(), RankingCom::List::unranked);
  EXPECT_TRUE(ranking.com_me->IsShown());
  EXPECT_EQ(ranking.com_me->number->GetText(), "–");
}

}  // namespace
}  // namespace velomir

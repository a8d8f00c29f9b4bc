#include "app/game/props/game_magic_ui.h"

#include "app/ads/videos/paid_videos.h"
#include "app/base/events/round.h"
#include "app/config/text.h"
#include "app/session/ads_const.h"
#include "app/session/channel_mgr.h"
#include "app/session/player_game_data.h"
#include "app/session/statistic_const.h"
#include "app/session/task_progress_data.h"
#include "framework/ui/ui_mgr.h"

namespace velomir {

void GameMagicUI::OnBind() {
  Dialog::OnBind();
  Com().btn_free->onClick.Add({this, &GameMagicUI::OnFreeClick});
}

void GameMagicUI::OnFreeClick() {
  ChannelMgr::Instance()->SendEvent(StatisticConst::prop_magic_ad_btn_click);
  PaidVideos::Instance()->Watch(
      {.scene = QMAdConst::Magic_Wand, .watched = StatisticConst::prop_magic_ad_btn_click_success});
}

void GameMagicUICtrl::AddListener() {
  DialogCtrl::AddListener();
  PaidVideos::Instance()->SetReward(QMAdConst::Magic_Wand, {this, &GameMagicUICtrl::PayWand});
}

void GameMagicUICtrl::OpenUI(const Payload& args) {
  const PlayerGameData& data = *PlayerGameData::Instance();
  if (data.HasMagic() || !data.IsMagicCooledDown()) {
    LogUtil::Log("提示用户必须使用完魔术棒才能继续获取");
    return App::ShowTipsUI(GetText("Magic_Only_One"));
  }
  DialogCtrl::OpenUI(args);
}

void GameMagicUICtrl::PayWand() {
  TaskProgressData::Instance()->AddCounterAndNotify("Get_N_Free_Magic_wands", 1);
  PlayerGameData::Instance()->AddOneMagic();
  if (!IsOpen()) return;  // the video was proved late, and the player has gone on
  CloseUI({});
  UIMgr::Instance()->WhenGone({this, &GameMagicUICtrl::UseWand});
}

// The table spends it if there is a card for it.
void GameMagicUICtrl::UseWand() {
  Raise(GamePlayMsg_Logic::GamePlayUIEvent_TryMagic);
}

}  // namespace velomir

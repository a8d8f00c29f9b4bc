#include "app/game/round/game_left_ui.h"

#include "app/base/events/round.h"
#include "app/game/table/round_offers.h"
#include "framework/core/app_msg.h"

namespace velomir {

void GameLeftUI::SetUIInfo(UIInfo& info) {
  Dialog::SetUIInfo(info);
  info.isTickUpdate = info.isDeafAtFirst = true;
}

void GameLeftUI::OnBind() {
  Com().btn_close->onClick.Add({this, &GameLeftUI::GoOn});
}

void GameLeftUI::AddListener() {
  Listen(AppMsg::UIEvent_UIClose, &GameLeftUI::Update);  // it may have lain over this one
}

void GameLeftUI::GoOn() {
  Close();
  RoundOffers::Clear();
}

void GameLeftUICtrl::AddListener() {
  Listen(GamePlayMsg_Logic::GameControlUIEvent_Start, &GameLeftUICtrl::OnDeal);
}

// Won and lost rounds have offered it already.
void GameLeftUICtrl::OnDeal() {
  LeftOffers::HasAny() ? OpenUI({}) : CloseUI({});
}

}  // namespace velomir

#include "app/lobby/dialogs/game_loading_ui.h"

#include "app/base/events/dialogs.h"
#include "engine/time/tween.h"
#include "framework/core/timer_mgr.h"

namespace velomir {

void GameLoadingUI::SetUIInfo(UIInfo& info) {
  Screen::SetUIInfo(info);
  info.layerType = UILayerType::System;
  info.isNeedUIAnimation = false;
}

void GameLoadingUI::OnOpen(const Payload& args) {
  const auto wait = args.Or(WaitTimeActionClass{.waitTime = 5});
  action_ = wait.action;
  Com().img_loading->SetVisible(false);
  uiInfo.uiMaskCustomColor.a = 0;  // it keeps touches away, but a short wait can't be seen
  TimerUtil::GamePlaySimpleTimer()->AddTimer(0.5f, {this, &GameLoadingUI::RevealLoading});
  if (wait.waitTime > 0) {
    TimerUtil::GamePlaySimpleTimer()->AddTimer(wait.waitTime, {this, &GameLoadingUI::OnTimeOver});
  }
}

void GameLoadingUI::RevealLoading() {
  Com().img_loading->SetVisible(true);
  Com().tra_loading->Play();
  const auto darken = [this](float alpha) { uiInfo.uiMaskCustomColor.a = alpha; };
  Tween::To(&Com(), 0.f, UIInfoConst::DefaultUIMaskColor.a, 0.2f, darken)->SetRealTime();
}

void GameLoadingUI::OnTimeOver() {
  const Callback<> action = action_;
  Close();
  action();
}

void GameLoadingUI::OnClose() {
  TimerUtil::GamePlaySimpleTimer()->RemoveTimer({this, &GameLoadingUI::RevealLoading});
  TimerUtil::GamePlaySimpleTimer()->RemoveTimer({this, &GameLoadingUI::OnTimeOver});
}

void GameLoadingUICtrl::AddListener() {
  Listen(UICtrlMsg::GameLoadingUI_Open, &GameLoadingUICtrl::OpenUI);
  Listen(UICtrlMsg::GameLoadingUI_Close, &GameLoadingUICtrl::CloseUI);
  Listen(AppMsg::UI_DisplayWaitTimeUI, &GameLoadingUICtrl::OpenForTime);
  Listen(AppMsg::UI_DisplayWaitUI, &GameLoadingUICtrl::OpenWithoutEnd);
  Listen(AppMsg::UI_HideWaitUI, &GameLoadingUICtrl::CloseUI);
}

void GameLoadingUICtrl::OpenUI(const Payload& wait) {
  if (IsOpen()) return;
  LogUtil::Log("ouou = open ");
  ScreenCtrl::OpenUI(wait);
}

void MaskUI::SetUIInfo(UIInfo& info) {
  Screen::SetUIInfo(info);
  info.layerType = UILayerType::System;
  info.isNeedUIAnimation = info.isNeedUIMask = false;
}

}  // namespace velomir

#include "app/lobby/help/water_mask_ui.h"

#include "app/base/events/start.h"
#include "app/session/qm_global_ctrl.h"
#include "framework/platform/channel.h"

namespace velomir {

void WaterMaskUI::SetUIInfo(UIInfo& info) {
  Screen::SetUIInfo(info);
  info.layerType = UILayerType::System;
  info.isNeedUIAnimation = info.isNeedUIMask = info.isClosetWorldRaycast = false;
}

void WaterMaskUI::OnOpen(const Payload&) {
  const bool isTest = Channel::CurrType() == ChannelType::LocalDebug;
  Com().text_code->SetText((isTest ? "TestServer_" : "") + QmGlobalCtrl::Instance()->GetInviteCode());
}

void WaterMaskUICtrl::AddListener() {
  DialogCtrl::AddListener();
  Listen(CtrlMsg::Game_Start, &WaterMaskUICtrl::OpenUI);
}

}  // namespace velomir

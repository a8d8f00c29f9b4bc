#include "app/lobby/dialogs/tips_ui.h"

#include <algorithm>

namespace velomir {
namespace {

constexpr float kWidest = 680;

}  // namespace

void TipsUI::SetUIInfo(UIInfo& info) {
  Screen::SetUIInfo(info);
  info.layerType = UILayerType::Tips;
  info.isNeedUIAnimation = info.isNeedUIMask = info.isClosetWorldRaycast = false;
}

void TipsUI::OnOpen(const Payload& args) {
  Com().com_tip->SetText(args.Or<std::string>(""));
  // What the server says can be long: smaller is better than cut off.
  Com().com_tip->SetScale(std::min(1.f, kWidest / Com().com_tip->GetSize().x));
  Com().t0->Play({this, &TipsUI::Close});
}

void TipsUICtrl::AddListener() {
  Listen(UICtrlMsg::C_OpenTipsUI, &TipsUICtrl::OpenUI);
  Listen(AppMsg::UI_ShowTipsUI, &TipsUICtrl::OpenUI);
  Listen(UICtrlMsg::C_CloseTipsUI, &TipsUICtrl::CloseUI);
}

void TipsUICtrl::OpenUI(const Payload& args) {
  if (!IsOpen()) ScreenCtrl::OpenUI(args);
}

}  // namespace velomir

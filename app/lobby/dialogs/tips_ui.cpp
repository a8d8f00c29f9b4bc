#include "app/lobby/dialogs/tips_ui.h"

#include <algorithm>

namespace velomir {
namespace {

constexpr float kWidest = 680;
constexpr float kHeight = 88;
constexpr float kLineHeight = 32;

std::string BreakInTheMiddle(std::string text) {
  const std::size_t space = text.find(' ', text.size() / 2);
  if (space != text.npos) text[space] = '\n';
  return text;
}

}  // namespace

void TipsUI::SetUIInfo(UIInfo& info) {
  Screen::SetUIInfo(info);
  info.layerType = UILayerType::Tips;
  info.isNeedUIAnimation = info.isNeedUIMask = info.isClosetWorldRaycast = false;
}

void TipsUI::OnOpen(const Payload& args) {
  const auto text = args.Or<std::string>("");
  UiComponent& tip = *Com().com_tip;
  tip.SetText(text);
  const bool isLong = tip.GetSize().x > kWidest;
  if (isLong) tip.SetText(BreakInTheMiddle(text));
  tip.SetHeight(isLong ? kHeight + kLineHeight : kHeight);
  // What the server says can be longer still: smaller is better than cut off.
  tip.SetScale(std::min(1.f, kWidest / tip.GetSize().x));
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

#include "app/lobby/dialogs/tips_ui.h"

#include <algorithm>
#include <utility>

#include "engine/time/time.h"
#include "framework/ui/ui_mgr.h"

namespace velomir {
namespace {

constexpr Vec2 kInset{32, 28};

float GetReadingTime(const std::string& text) {
  return std::max(2.f, 1 + 0.08f * static_cast<float>(text.size()));
}

}  // namespace

void TipsUI::SetUIInfo(UIInfo& info) {
  Screen::SetUIInfo(info);
  info.layerType = UILayerType::Tips;
  info.isNeedUIAnimation = info.isNeedUIMask = info.isClosetWorldRaycast = false;
  info.isTickUpdate = true;
}

void TipsUI::OnOpen(const Payload& args) {
  const auto text = args.Or<std::string>("");
  Com().text->SetText(text);
  const Vec2 size = Com().text->GetBlock().GetTextSize() + kInset * 2;
  Com().plate->SetSize(size);
  Com().plate->SetY(size.y / 2);
  timeLeft_ = GetReadingTime(text);
  hasCome_ = false;
}

void TipsUI::Update() {
  if (timeLeft_ <= 0 || UIMgr::Instance()->IsCovered(UILayerType::Tips)) return;
  if (!std::exchange(hasCome_, true)) Com().come->Play();
  timeLeft_ -= Time::Get().delta;
  if (timeLeft_ <= 0) Com().go->Play({this, [this] { baseUICtrl->CloseUI({}); }});
}

void TipsUICtrl::AddListener() {
  Listen(UICtrlMsg::C_OpenTipsUI, &TipsUICtrl::OpenUI);
  Listen(AppMsg::UI_ShowTipsUI, &TipsUICtrl::OpenTip);
  Listen(UICtrlMsg::C_CloseTipsUI, &TipsUICtrl::CloseUI);
}

void TipsUICtrl::OpenUI(const Payload& args) {
  const auto text = args.Or<std::string>("");
  const auto isSame = [&](const Payload& one) { return one.Or<std::string>("") == text; };
  const bool isSaid = IsOpen() && ui->GetText() == text;
  if (isSaid || std::ranges::any_of(waiting_, isSame)) return;
  IsOpen() ? waiting_.push_front(text) : QueuedScreenCtrl::OpenUI(text);
}

void TipsUICtrl::CloseUI(const Payload& args) {
  const auto text = args.Or<std::string>("");
  std::erase_if(waiting_, [&](const Payload& one) { return one.Or<std::string>("") == text; });
  if (text.empty() || (IsOpen() && ui->GetText() == text)) QueuedScreenCtrl::CloseUI({});
}

}  // namespace velomir

#include "app/lobby/dialogs/affirm_ui.h"

#include <cmath>

#include "app/config/text.h"
#include "engine/input/pointer_system.h"
#include "framework/ui/ui_mgr.h"

namespace velomir {
namespace {

constexpr float kBeside = 140;  // more than a button is high

}  // namespace

void AffirmUI::SetUIInfo(UIInfo& info) {
  Screen::SetUIInfo(info);
  info.layerType = UILayerType::System;
  info.isDeafAtFirst = true;
}

void AffirmUI::OnBind() {
  Com().btn_affirm->onClick.Add({this, &AffirmUI::OnAffirm});
  Com().btn_cancel->onClick.Add({this, &AffirmUI::OnCancel});
}

void AffirmUI::OnOpen(const Payload& args) {
  request_ = args.Or(AffirmRequest{});
  if (!request_.title.empty()) Com().panel->SetText(request_.title);
  Com().text_content->SetText(request_.contentInfo);
  Com().btn_affirm->SetText(request_.affirmInfo.empty() ? GetText("Answer_Yes") : request_.affirmInfo);
  Com().btn_cancel->SetText(request_.cancelInfo.empty() ? GetText("Answer_No") : request_.cancelInfo);
  const Vec2 tap = Com().btn_affirm->FromDisplay(PointerSystem::Get().GetLastPress());
  const Vec2 size = Com().btn_affirm->GetSize();
  if (std::abs(tap.y - size.y / 2) < kBeside / 2) Com().SetY(Com().GetPosition().y - kBeside);
}

void AffirmUI::OnAffirm() {
  const AffirmRequest request = std::exchange(request_, {});
  if (!request.isAnswerAwaited) UIMgr::Instance()->WhenGone(request.affirmFunc);
  baseUICtrl->CloseUI({});
  if (request.isAnswerAwaited) request.affirmFunc();
}

void AffirmUI::OnCancel() {
  const Callback<> no = std::exchange(request_, {}).cancelFunc;
  baseUICtrl->CloseUI({});
  no();
}

void AffirmUICtrl::AddListener() {
  Listen(AppMsg::UI_ShowAffirmUI, &AffirmUICtrl::Ask);
}

}  // namespace velomir

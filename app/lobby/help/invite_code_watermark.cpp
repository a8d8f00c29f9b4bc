#include "app/lobby/help/invite_code_watermark.h"

#include <fmt/format.h>

#include "app/base/events/start.h"
#include "app/session/qm_global_ctrl.h"
#include "framework/net/app_global.h"
#include "framework/platform/channel.h"

namespace velomir {

InviteCodeWatermark::InviteCodeWatermark(UiText& inviteCodeText) : inviteCodeText_(&inviteCodeText) {
  inviteCodeText_->SetText(QmGlobalCtrl::Instance()->GetInviteCode());
  Listen(CtrlMsg::Game_Start, &InviteCodeWatermark::OnGameStart);
  if (AppGlobal::Get().IsGameStart) OnGameStart();
}

void InviteCodeWatermark::OnGameStart() {
  BaseChannel& phone = Channel::Current();
  inviteCodeText_->SetText(fmt::format("{}_{}_v{}{}", QmGlobalCtrl::Instance()->GetInviteCode(), phone.ver(),
                                       phone.ver_code(), phone.debug() ? "_test" : ""));
}

}  // namespace velomir

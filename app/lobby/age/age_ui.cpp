#include "app/lobby/age/age_ui.h"

#include "app/base/events/settings.h"
#include "app/config/text.h"
#include "app/session/common_data_helper.h"
#include "app/session/outbox.h"
#include "framework/core/app.h"
#include "framework/ui/ui_mgr.h"

namespace velomir {

void AgeUI::OnBind() {
  Dialog::OnBind();
  Com().btn_confirm->onClick.Add({this, &AgeUI::Confirm});
  for (const auto& input : {Com().input_month, Com().input_year}) {
    input->onChange.Add({this, [this] { Com().state->Select(AgeCom::State::plain); }});
  }
}

void AgeUI::OnOpen(const Payload& goOn) {
  goOn_ = goOn.Or(Callback<>());
  age_ = CommonDataHelper::Instance()->GetInfoData().basic->gifts_age;
  Com().text_reason->SetText(GetText("Age_Reason", age_));
}

// The server tells whether that is a month.
void AgeUI::Confirm() {
  Com().state->Select(AgeCom::State::plain);
  C2S_set_personal message;
  message.data.birth =
      fmt::format("{:0>4}-{:0>2}", Com().input_year->GetText(), Com().input_month->GetText());
  Outbox::Instance()->Inquire(message, this, &AgeUI::OnReply);
}

void AgeUI::OnReply(const S2C_set_personal& reply) {
  if (!IsOpen() || !Outbox::Instance()->IsFor(*this)) return;
  if (!reply.err.empty()) {
    Com().mistake->SetText(Outbox::Instance()->TakeRefusal());
    return Com().state->Select(AgeCom::State::wrong);
  }
  Close();
  CommonDataHelper::Instance()->IsGiftsSwitchOn() ? UIMgr::Instance()->WhenGone(goOn_)
                                                  : App::ShowTipsUI(GetText("Age_Too_Young", age_));
}

void AgeUICtrl::AddListener() {
  Listen(UICtrlMsg::C_OpenAgeUI, &AgeUICtrl::OpenUI);
}

}  // namespace velomir

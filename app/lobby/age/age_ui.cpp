#include "app/lobby/age/age_ui.h"

#include <regex>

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

// One slip would take all cash away for ever. What can't be read as a month is left to the server, which says
// how to write it.
void AgeUI::Confirm() {
  Com().state->Select(AgeCom::State::plain);
  const std::string year = Com().input_year->GetText(), month = Com().input_month->GetText();
  birth_ = fmt::format("{}-{:0>2}", year, month);
  static const std::regex shape("[0-9]{4}-(0[1-9]|1[0-2])");
  if (!std::regex_match(birth_, shape)) return Send();
  App::ShowAffirmUI(
      {.contentInfo = GetText("Age_Sure", GetText(fmt::format("Month_{}", std::stoi(month))), year),
       .affirmFunc = {this, &AgeUI::Send},
       .isAnswerAwaited = true});
}

void AgeUI::Send() {
  C2S_set_personal message;
  message.data.birth = birth_;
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

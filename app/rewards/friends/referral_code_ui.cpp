#include "app/rewards/friends/referral_code_ui.h"

#include "app/base/events/start.h"
#include "app/config/written.h"
#include "app/rewards/friends/invite_data_accessor.h"
#include "app/rewards/friends/qm_invite_ctrl.h"
#include "app/session/doors.h"
#include "app/session/outbox.h"
#include "app/session/preferences_mgr.h"
#include "framework/core/prefs_util.h"

namespace velomir {
namespace {

constexpr const char* kAskedKey = "ReferralCode_asked";
constexpr int kFirstRounds = 2;

// Once, and not before the player knows the game.
bool IsQuestionDue() {
  const PreferencesMgr& prefs = *PreferencesMgr::Instance();
  return !InviteDataAccessor::IsInvited() && !PrefsUtil::ReadBool(kAskedKey) &&
         prefs.statistic.playedCount + prefs.exStatistic.playedCount >= kFirstRounds;
}

}  // namespace

void ReferralCodeUI::OnBind() {
  Dialog::OnBind();
  Com().btn_inviteGo->onClick.Add({this, &ReferralCodeUI::SubmitCode});
  Com().field_code->input->onChange.Add(
      {this, [this] { Com().field_code->state->Select(InputFieldCom::State::plain); }});
}

void ReferralCodeUI::AddListener() {
  Listen(UICtrlMsg::UpdateUI_BeInviteStatus, &ReferralCodeUI::OnStatus);
}

void ReferralCodeUI::OnOpen(const Payload&) {
  Com().text_invateRewards->SetText("+" + WriteNumber(InviteDataAccessor::GetInvitedCredit()));
}

void ReferralCodeUI::OnClose() {
  Raise(CtrlMsg::NextGameStartProcess);
}

void ReferralCodeUI::SubmitCode() {
  Com().field_code->state->Select(InputFieldCom::State::plain);
  QmInviteCtrl::Instance()->SubmitReferralCode(Com().field_code->input->GetText());
}

void ReferralCodeUI::OnStatus(const std::string& mistake) {
  if (!Outbox::Instance()->IsFor(*this)) return;
  if (mistake.empty()) return Close();
  Com().field_code->mistake->SetText(mistake);
  Com().field_code->state->Select(InputFieldCom::State::wrong);
}

void ReferralCodeUICtrl::AddListener() {
  DialogCtrl::AddListener();
  Listen(CtrlMsg::OpenReferralCode, &ReferralCodeUICtrl::OfferAtStart);
  Doors::Add(CtrlMsg::OpenReferralCode, {&IsQuestionDue});
}

void ReferralCodeUICtrl::OfferAtStart() {
  PrefsUtil::WriteBool(kAskedKey, true);
  OpenUI({});
}

}  // namespace velomir

#include "app/game/round/game_control_ui.h"

#include "app/base/events/challenge.h"
#include "app/base/events/home.h"
#include "app/base/events/invite.h"
#include "app/base/events/settings.h"
#include "app/config/activity_tables.h"
#include "app/config/text.h"
#include "app/session/channel_mgr.h"
#include "app/session/doors.h"
#include "app/session/own_pages.h"
#include "app/session/player_game_data.h"
#include "app/session/statistic_const.h"
#include "framework/core/app.h"
#include "framework/core/config_mgr.h"
#include "framework/core/module_mgr.h"
#include "framework/media/audio_mgr.h"
#include "framework/platform/channel.h"

namespace velomir {
namespace {

constexpr int kVideosLink = 4;  // row of ShareConfig

constexpr std::tuple kMenuWays{
    Way{&NewGameComponent::btn_home, UICtrlMsg_Logic::Ctrl_MainUI_Open},
    Way{&NewGameComponent::btn_dailyChallenge, UICtrlMsg_Logic::Ctrl_DailyChallengeOpen},
    Way{&NewGameComponent::btn_rules, UICtrlMsg_Logic::Ctrl_RulesOpen},
    Way{&NewGameComponent::btn_invite, UICtrlMsg::C_OpenInviteUI}};

}  // namespace

void GameControlUI::OnBind() {
  Dialog::OnBind();
  NewGameComponent& com = Com();
  com.btn_Sounds->SetChecked(AudioMgr::Instance()->IsOpenEffect());
  com.btn_BackGround_Music->SetChecked(AudioMgr::Instance()->IsOpenBGM());
  ShowWhatIsOff();
  com.btn_Sounds->onChange.Add({this, &GameControlUI::OnSoundClick});
  com.btn_BackGround_Music->onChange.Add({this, &GameControlUI::OnMusicClick});
  com.btn_home->onClick.Add({this, &GameControlUI::Close});
  com.btn_dailyChallenge->onClick.Add({this, &GameControlUI::Close});
  Doors::Lead(com, kMenuWays);
  com.btn_feedback->onClick.Add({this, &GameControlUI::OnFeedbackClick});
  com.btn_youbute->onClick.Add({this, &GameControlUI::OnLinkClick});
  com.btn_playAgain->onClick.Add({this, &GameControlUI::OnPlayAgainClick});
  Pictures::Prepare("help/stock");  // the rules are one tap away
}

void GameControlUI::OnSoundClick() {
  const bool isOn = Com().btn_Sounds->IsChecked();
  AudioMgr::Instance()->SetOpenEffect(isOn);
  if (isOn) AudioMgr::Instance()->PlayDynamicEffect("ui_ButtonDefault");
  ShowWhatIsOff();
}

void GameControlUI::OnMusicClick() {
  AudioMgr::Instance()->SetOpenBGM(Com().btn_BackGround_Music->IsChecked());
  ShowWhatIsOff();
}

void GameControlUI::ShowWhatIsOff() {
  const bool isLoud = Com().btn_Sounds->IsChecked(), hasMusic = Com().btn_BackGround_Music->IsChecked();
  Com().img_silent->SetVisible(!isLoud);
  Com().img_loud->SetVisible(isLoud);
  Com().img_sound1->SetVisible(!hasMusic);
  Com().img_sound2->SetVisible(hasMusic);
}

void GameControlUI::OnFeedbackClick() {
  ChannelMgr::Instance()->SendEvent(StatisticConst::setting_ui_feedback_btn_click);
  Channel::Current().feedback("");
}

void GameControlUI::OnLinkClick() {
  const ShareConfigVO* row = BaseVOModel<ShareConfigVO>::Instance()->GetVO(kVideosLink);
  if (row) OpenOwnPage(row->androidLink);
}

void GameControlUI::OnPlayAgainClick() {
  Close();
  const auto deal = Callback<>::Detached([] { Raise(GamePlayMsg_Logic::GameControlUIEvent_PlayAgain); });
  if (PlayerGameData::Instance()->GetRoundState() != RoundState::Played) return deal();
  App::ShowAffirmUI({GetText("Give_Up_Round"), GetText("New_Game"), GetText("Play_On"), deal});
}

void GameControlUICtrl::AddListener() {
  DialogCtrl::AddListener();
  Doors::Add(UICtrlMsg_Logic::Ctrl_GameModeOpen, {.findGain = [] { return Doors::FindGain(kMenuWays); }});
}

}  // namespace velomir

#include "app/game/round/game_play_ui.h"

#include <algorithm>

#include "app/base/events/balances.h"
#include "app/base/events/cash.h"
#include "app/base/events/dialogs.h"
#include "app/base/events/props.h"
#include "app/base/events/round.h"
#include "app/base/events/spin.h"
#include "app/base/events/tasks.h"
#include "app/base/events/themes.h"
#include "app/config/text.h"
#include "app/config/written.h"
#include "app/game/challenge/daily_challenge_model.h"
#include "app/game/round/game_play_ui_model.h"
#include "app/game/table/game_play_world.h"
#include "app/game/table/hint_system.h"
#include "app/game/table/undo_system.h"
#include "app/lobby/dialogs/reward_transition_ui.h"
#include "app/session/channel_mgr.h"
#include "app/session/doors.h"
#include "app/session/player_game_data.h"
#include "app/session/reward_requests.h"
#include "app/session/statistic_const.h"
#include "engine/ui/loader.h"
#include "engine/ui/ui_tweens.h"
#include "framework/core/app.h"
#include "framework/core/date_time_mgr.h"
#include "framework/core/module_mgr.h"
#include "framework/ui/ui_mgr.h"

namespace velomir {
namespace {

constexpr float kFlightTime = 0.6f;

constexpr std::tuple kTableWays{Way{&PlayInterfaceCom::btn_games, UICtrlMsg_Logic::Ctrl_GameModeOpen},
                                Way{&PlayInterfaceCom::btn_themes, UICtrlMsg_Logic::Ctrl_ThemesOpen},
                                Way{&PlayInterfaceCom::btn_task, UICtrlMsg::C_OpenTaskAchievementUI},
                                Way{&PlayInterfaceCom::btn_redeem, UICtrlMsg::C_OpenCashUI}};

PreferencesMgr& Prefs() {
  return *PreferencesMgr::Instance();
}

void Select(UiController& controller, bool isSecond) {
  controller.Select(isSecond ? 1 : 0);
}

}  // namespace

void GamePlayUI::SetUIInfo(UIInfo& info) {
  Screen::SetUIInfo(info);
  info.layerType = UILayerType::Bottom;  // every other screen lies over it
  info.isNeedUIAnimation = info.isNeedUIMask = info.isClosetWorldRaycast = false;
  info.isTickUpdate = true;
}

void GamePlayUI::OnBind() {
  PlayInterfaceCom& com = Com();
  com.gp_combo->SetVisible(false);
  com.btn_hints->onClick.Add({this, &GamePlayUI::OnHintsClick});
  com.btn_undo->onClick.Add({this, &GamePlayUI::OnUndoClick});
  com.com_magic->onClick.Add({this, &GamePlayUI::OnMagicClick});
  com.com_rocket->onClick.Add({this, &GamePlayUI::OnRocketClick});
  Doors::Lead(com, kTableWays);
  Doors::Lead<UiObject>(*com.btn_spin, UICtrlMsg_Logic::Ctrl_SpinOpen);  // `Refresh` shows its sign
  Note(*com.btn_task, "我是一个每日任务..");
  Note(*com.btn_spin, "我是一个转盘..");
  Note(*com.btn_games, "我是一个游戏菜单..");
  Note(*com.btn_themes, "我是一个皮肤商店..");
}

void GamePlayUI::AddListener() {
  Listen(GamePlayUIModelMsg::UIEvent_Score, &GamePlayUI::OnUpdateScore);
  Listen(GamePlayUIModelMsg::UIEvent_Move, &GamePlayUI::OnUpdateMove);
  Listen(GamePlayUIModelMsg::UIEvent_Time, &GamePlayUI::OnUpdateTime);
  Listen(GamePlayUIModelMsg::UIEvent_Rocket, &GamePlayUI::OnRocket);
  Listen(GamePlayUIModelMsg::UIEvent_Magic_Count, &GamePlayUI::OnMagicCount);
  Listen(GamePlayUIModelMsg::UIEvent_Play_Mode, &GamePlayUI::OnPlayMode);
  Listen(GamePlayUIModelMsg::UIEvent_Diamond_Animation, &GamePlayUI::OnDiamondAnimation);
  Listen(GamePlayUIModelMsg::UIEvent_Magic_Tip, &GamePlayUI::OnMagicTip);
}

void GamePlayUI::OnClose() {
  StopClock();
  TimerUtil::GlobalSimpleTimer()->RemoveTimer({this, &GamePlayUI::HideCombo});
}

// --- The round's figures

void GamePlayUI::OnUpdateScore(int score) {
  Com().text_score->SetText(WriteNumber(score));
}
void GamePlayUI::OnUpdateTime(int seconds) {
  Com().text_time->SetText(DateTimeMgr::GetIntervalMSTextEn(seconds));
}
void GamePlayUI::OnUpdateMove(int moves) {
  Com().text_move->SetText(WriteNumber(moves));
}

void GamePlayUI::OnPlayMode() {
  OnUpdateScore(0);
  OnUpdateTime(0);
  OnUpdateMove(0);
  OnMagicTip(false);
  Select(*Com().cont_gameState, PlayerGameData::Instance()->gameMode != GameMode::Multi);
  Select(*Com().cont_downTime, false);
  ShowChallenge();
  wish_ = nullptr;
  Find<GamePlayUIModel>()->ResetPenaltyTicks();
  if (!clockTimer_) clockTimer_ = TimerUtil::GlobalTimer()->AddLoopTimer(1, {this, &GamePlayUI::OnClockTick});
}

void GamePlayUI::ShowChallenge() {
  const std::string date = Find<DailyChallengeModel>()->GetPlayingDay();
  const bool isShown =
      PlayerGameData::Instance()->gameMode == GameMode::Daily && DailyChallengeModel::GetRecord(date);
  Com().text_challenge->SetVisible(isShown);
  if (!isShown) return;
  Com().text_challenge->SetText(
      GetText("Challenge_On_Table", WriteDay(DateTimeMgr::GetDateTimeBy_yyyyMMddStr(date))));
}

// A menu or a video costs neither time nor points.
void GamePlayUI::OnClockTick() {
  if (!GamePlayWorld::IsCovered()) Find<GamePlayUIModel>()->TickSecond();
}

// Only here spins are pointed out, and not just a prize that waits: each takes a video.
void GamePlayUI::Refresh() {
  const Gain spins = Prefs().spinColdStamp > 0 ? Gain::none : Gain::video;
  const Gain gain = std::max(spins, Doors::FindGain(UICtrlMsg_Logic::Ctrl_SpinOpen));
  Com().btn_spin->redPoint->Select(static_cast<int>(gain));
}

void GamePlayUI::StopClock() {
  if (clockTimer_) clockTimer_->Dispose();
  clockTimer_ = nullptr;
}

void GamePlayUI::DisplayCombo(int count) {
  Com().gp_combo->SetVisible(true);
  Com().text_number2->SetText(WriteFactor(count));
  SimpleTimer& timer = *TimerUtil::GlobalSimpleTimer();
  if (!timer.HasTimer({this, &GamePlayUI::HideCombo})) timer.AddTimer(1, {this, &GamePlayUI::HideCombo});
}

void GamePlayUI::HideCombo() {
  Com().gp_combo->SetVisible(false);
}

// A diamond that was won at a card goes to its balance in the top bar, as a part of it: what lies over the
// table lies over the diamond, too.
void GamePlayUI::OnDiamondAnimation(const DiamondFlight& flight) {
  const BaseUI* bar = UIMgr::Instance()->GetDynamicUI("BasicInfoUI");
  // Rewards may come without their flight, and from a table that nobody sees they do.
  if (!bar || !HasListener(UICtrlMsg::C_OpenRewardTrasitionUI) || UIMgr::Instance()->IsCovered(*this)) return;
  const Vec2 balance = Find<RewardTransitionUICtrl>()->GetLanding(RewardAniType::diamond).point;
  auto& gem = bar->baseUI->Add(Owned<UiLoader>(new UiLoader));
  gem.SetTouch(Touch::None);
  gem.SetUrl("icon/gem");
  gem.SetSize({38, 38});
  gem.data = flight.held;
  const Vec2 start = bar->baseUI->FromDisplay(flight.from) - gem.GetSize() * 0.5f;
  gem.SetPosition(start);
  gem.SetAlpha(0);
  const auto fly = [&gem, start, balance](float t) {
    gem.SetAlpha(std::min(1.f, 4 * t));  // where the table's own sign has just faded
    gem.SetPosition({Lerp(start.x, balance.x, Eased(Ease::CubicOut, t)),
                     Lerp(start.y, balance.y, Eased(Ease::CubicIn, t))});
  };
  const auto land = [&gem] {
    gem.data = {};
    gem.Dispose();
    Raise(ModelMsg::Database_UpdateCredit);
  };
  Tween::Start(&gem, kFlightTime, fly)->SetEase(Ease::Linear)->OnComplete({&gem, land});
}

// --- Props

void GamePlayUI::RefreshView() {
  OnRocket();
  OnMagicCount();
}

void GamePlayUI::OnRocket() {
  const int seconds = Prefs().rocketDuration;
  PropSlotCom& rocket = *Com().com_rocket;
  Select(*rocket.cont_downTime, seconds > 0);
  if (seconds > 0) rocket.text_downTime->SetText(DateTimeMgr::GetTimeLeftText(seconds));
}

void GamePlayUI::OnMagicCount() {
  const int count = Prefs().magicCount;
  PropSlotCom& magic = *Com().com_magic;
  Select(*magic.cont_propCount, count > 0);
  if (count > 0) magic.text_propNumber->SetText(WriteNumber(count));
}

void GamePlayUI::OnMagicTip(bool isWorking) {
  Select(*Com().cont_diamondMode, isWorking);
}

// --- What was won

void GamePlayUI::ShowProgress(const std::array<int, 4>& winCounts, float share) {
  const Ref<UiText> labels[] = {Com().te1, Com().te2, Com().te3, Com().t4};
  for (std::size_t i = 0; i < winCounts.size(); ++i) labels[i]->SetText(WriteNumber(winCounts[i]));
  Com().bar->SetValue(share * 100);
}

void GamePlayUI::ShowMilestones(bool isOn) {
  Com().pp_bar->SetVisible(isOn);
}

// --- Buttons

void GamePlayUI::Note(UiObject& button, const char* note) {
  button.onClick.Add({this, [note] { LogUtil::Log("{}", note); }});
}

void GamePlayUI::OnHintsClick() {
  LogUtil::Log("我是一个提示..");
  Want(&GamePlayUI::Hint);
  ChannelMgr::Instance()->SendEvent(StatisticConst::game_play_hint_btn_click);
}

void GamePlayUI::OnUndoClick() {
  LogUtil::Log("我是一个撤回..");
  Want(&GamePlayUI::Undo);
  ChannelMgr::Instance()->SendEvent(StatisticConst::game_play_undo_btn_click);
}

void GamePlayUI::OnMagicClick() {
  LogUtil::Log("我是一个魔术棒..");
  // After the whole deal, or what another wand does, it would come as a surprise.
  GamePlayWorld* table = GamePlayWorld::Get();
  if (!table || !table->MakeReady() || UIMgr::Instance()->IsMoreToCome()) return;
  const bool hasMagic = PlayerGameData::Instance()->HasMagic();
  hasMagic ? Raise(GamePlayMsg_Logic::GamePlayUIEvent_TryMagic) : Raise(UICtrlMsg_Logic::Ctrl_MagicOpen);
}

void GamePlayUI::OnRocketClick() {
  LogUtil::Log("我是一个火箭..");
  Want(&GamePlayUI::OfferRocket);
}

// --- Wishes

void GamePlayUI::Want(Wish wish) {
  wish_ = wish;
  if (GamePlayWorld* world = GamePlayWorld::Get()) world->MakeReady();
  Update();
}

// After what the player has watched a video for. Who has gone on to another screen wants that instead.
void GamePlayUI::Update() {
  const GamePlayWorld* world = GamePlayWorld::Get();
  if (GamePlayWorld::IsCovered()) wish_ = nullptr;
  const bool isReady = world && world->IsIdle() && !UIMgr::Instance()->IsMoreToCome();
  if (wish_ && isReady) (this->*std::exchange(wish_, nullptr))();
}

void GamePlayUI::Hint() {
  Raise(GamePlayMsg_Logic::GamePlayEvent_PlayHint);
}

// An undo is only counted, or offered for a video, when there is a step that it can take back.
void GamePlayUI::Undo() {
  if (GamePlayWorld::Get()->undoSystem->CanUndo()) {
    PlayerGameData::Instance()->RequestUndo();
  } else {
    App::ShowTipsUI(GetText("Undo_Nothing"));
  }
}

void GamePlayUI::OfferRocket() {
  Raise(UICtrlMsg_Logic::Ctrl_RocketOpen);
}

}  // namespace velomir

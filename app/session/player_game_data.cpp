#include "app/session/player_game_data.h"

#include <algorithm>

#include "app/base/events/home.h"
#include "app/base/events/round.h"
#include "app/config/constant_tables.h"
#include "app/config/item_tables.h"
#include "app/config/round_tables.h"
#include "app/session/channel_mgr.h"
#include "app/session/info_model.h"
#include "engine/scene/world.h"
#include "framework/core/app.h"
#include "framework/core/config_mgr.h"
#include "framework/core/date_time_mgr.h"
#include "framework/core/module_mgr.h"
#include "framework/core/t_application.h"
#include "framework/platform/channel.h"
#include "framework/ui/ui_mgr.h"

namespace velomir {

void PlayerGameData::Init() {
  if (!secondTimer_)
    secondTimer_ = TimerUtil::GlobalTimer()->AddLoopTimer(1, {this, &PlayerGameData::OnSecond});
  EnsureDefaults();
}

void PlayerGameData::EnsureDefaults() {
  const auto ensure = [](int& value, std::int64_t start) {
    if (value == 0) value = static_cast<int>(start);
  };
  ensure(prefs->currentSkinFront, DefaultSkin::front);
  ensure(prefs->currentSkinBack, DefaultSkin::back);
  ensure(prefs->currentSkinBg, DefaultSkin::background);
  ensure(prefs->level, 1);
  ensure(prefs->offline_timestamp, DateTimeMgr::GetServerCurrTimestamp());
  for (int* count : {&prefs->spinConsumeCount, &prefs->magicConsumeCount, &prefs->rocketConsumeCount,
                     &prefs->spinRefreshConsumeCount}) {
    ensure(*count, 1);
  }
}

void PlayerGameData::EnsureStarterMagic() {
  if (prefs->magicCount == 0) prefs->magicCount = 1;
  ReportPlayerLevel();
}

void PlayerGameData::OnSecond() {
  TickSpinCooldown();
  TickRocket();
  TickUndoCooldown();
  Raise(UICtrlMsg_Logic::UIEvent_RefreshRedPoint);
  Raise(UICtrlMsg_Logic::UIEvent_RefreshAutoStart);
  TickBalloon();
}

void PlayerGameData::TickBalloon() {
  const int interval = CommonVOStatic::Get().rocketCoolTime;
  if (roundTime < 1 || interval < 1 || IsTableCovered()) return;
  if (++balloonTicks_ % interval == 0) Raise(GamePlayMsg_Logic::GameControlUIEvent_BalloonRound);
}

void PlayerGameData::ResetRound() {
  if (roundMoves > 0) {
    ++prefs->gamesToday;
    ++prefs->gamesTotal;
  }
  roundCounter = roundScore = roundMoves = roundTime = 0;
  end_ = RoundState::Dealt;
  roundStakes.clear();
}

RoundState PlayerGameData::GetRoundState() const {
  if (end_ != RoundState::Dealt) return end_;
  return roundMoves > 0 || roundTime > 0 ? RoundState::Played : RoundState::Dealt;
}

void PlayerGameData::WinRound() {
  end_ = RoundState::Won;
  Raise(UICtrlMsg_Logic::UIEvent_RoundWon);
}

void PlayerGameData::EndRound() {
  ResetRound();
  end_ = RoundState::Over;
}

void PlayerGameData::StartRound(GameMode mode) {
  nextMode = mode;
  if (GetRoundState() == RoundState::Won) return;
  nextMode.reset();
  gameMode = mode;
  Raise(GamePlayMsg_Logic::GameControlUIEvent_Start);
  Raise(GamePlayUIModelMsg::UIEvent_Play_Mode);
  ChannelMgr::Instance()->PlayDueInterstitial();
}

void PlayerGameData::GoToTable() {
  Raise(UICtrlMsg_Logic::Ctrl_MainUI_Close);
  if (GetRoundState() == RoundState::Over) StartNextRound();
}

void PlayerGameData::StartNextRound() {
  StartRound(nextMode.value_or(gameMode));
}

void PlayerGameData::ResetDailyCounters() {
  prefs->spinConsumeCount = prefs->magicConsumeCount = prefs->rocketConsumeCount = 1;
  prefs->spinRefreshConsumeCount = 1;
  prefs->playTipShowToday = false;
  prefs->gamesToday = 0;
  prefs->gamesTotalDays += 1;
  prefs->outputDisplayDiamondToday = prefs->outputDiamondToday = prefs->outputWasteOpenCount = 0;
  prefs->outputCashToday = 0;
}

std::optional<std::vector<int>> PlayerGameData::NextFixedDeal() {
  const auto& deals = *BaseVOModel<FixedPartyVO>::Instance();
  if (prefs->fixedPartyCount >= deals.GetCount()) return {};
  const FixedPartyVO* deal = deals.GetVO(++prefs->fixedPartyCount);
  if (!deal) return {};
  return deal->cards;
}

bool PlayerGameData::IsTableCovered() {
  const TApplication* application = App::CurrApplication();
  return !World::Get().isPickingEnabled || (UIMgr::HasInstance() && UIMgr::Instance()->GetFrontDialog()) ||
         (application && application->IsAppPause);
}

void PlayerGameData::ReportPlayerLevel() const {
  Channel::Current().setPlayerLevel(prefs->level);
}

}  // namespace velomir

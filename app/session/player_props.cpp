#include <algorithm>

#include "app/base/events/round.h"
#include "app/config/constant_tables.h"
#include "app/session/player_game_data.h"
#include "framework/core/date_time_mgr.h"
#include "framework/core/module_mgr.h"

// Magic wands, the rocket, undos and spins.

namespace velomir {
namespace {

constexpr int kFirstTimestamp = 1'000'000'000;  // no rocket burns for decades

int InSeconds(int seconds) {
  return static_cast<int>(DateTimeMgr::GetServerCurrTimestamp()) + seconds;
}

// Sets an end that has passed back to 0.
void EndWhenOver(int& endTime) {
  if (DateTimeMgr::GetServerCurrTimeInterval(endTime) <= 0) endTime = 0;
}

}  // namespace

void PlayerGameData::AddMagic(int count) {
  prefs->magicCount += count;
  Raise(GamePlayUIModelMsg::UIEvent_Magic_Count);
}

void PlayerGameData::AddRocketTime(int seconds) {
  const CommonVOStatic& common = CommonVOStatic::Get();
  if (seconds == 0) seconds = common.rocketTime;
  const int most = std::max(prefs->rocketDuration, common.rocketTimeLimit * 60);
  prefs->rocketDuration = std::min(prefs->rocketDuration + seconds, most);
  Raise(GamePlayUIModelMsg::UIEvent_Rocket);
}

void PlayerGameData::TickRocket() {
  int& left = prefs->rocketDuration;
  if (left < 1 || IsTableCovered()) return;
  // Records of earlier versions hold the time at which it ends.
  if (left > kFirstTimestamp) {
    left = static_cast<int>(DateTimeMgr::GetServerCurrTimeInterval(left));
  }
  left = std::max(left - 1, 0);
  Raise(GamePlayUIModelMsg::UIEvent_Rocket);
}

void PlayerGameData::RequestUndo() {
  if (prefs->undoDuration > 0 || prefs->undoCount > 0) return Raise(UICtrlMsg_Logic::Ctrl_UndoOpen);
  CountUndo();
}

void PlayerGameData::CountUndo() {
  const CommonVOStatic& common = CommonVOStatic::Get();
  if (++prefs->undoCount >= common.undoCountLimit) {
    prefs->undoCount = 0;
    prefs->undoDuration = InSeconds(common.undoCountTimeCool * 60);
  }
  Raise(GamePlayMsg_Logic::GamePlayUIEvent_PlayUndo);
}

void PlayerGameData::TickUndoCooldown() {
  if (prefs->undoDuration < 1) return;
  EndWhenOver(prefs->undoDuration);
  Raise(GamePlayUIModelMsg::UIEvent_Undo_Cold, prefs->undoDuration);
}

void PlayerGameData::CountSpin() {
  const CommonVOStatic& common = CommonVOStatic::Get();
  if (++prefs->spinCount < common.spinCountLimit) return;
  prefs->spinCount = 0;
  prefs->spinColdStamp = InSeconds(common.spinCountTimeCool);
  Raise(GamePlayUIModelMsg::UIEvent_Spin_Cold);
}

void PlayerGameData::TickSpinCooldown() {
  if (prefs->spinColdStamp < 1) return;
  EndWhenOver(prefs->spinColdStamp);
  Raise(GamePlayUIModelMsg::UIEvent_Spin_Cold);
}

}  // namespace velomir

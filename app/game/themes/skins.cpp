#include "app/game/themes/skins.h"

#include <algorithm>

#include "app/base/events/themes.h"
#include "app/session/common_data_helper.h"
#include "app/session/player_game_data.h"
#include "framework/core/config_mgr.h"
#include "framework/core/date_time_mgr.h"

namespace velomir {
namespace {

// What belongs to each category.
struct SkinSlot {
  int Preferences::*current;
  int defaultSkin;
  GamePlayEvent changed;
  UICtrlEvent shown;
};

const SkinSlot& SlotOf(int skin) {
  static const SkinSlot back{&Preferences::currentSkinBack, DefaultSkin::back,
                             GamePlayMsg_Logic::GameControlUIEvent_SkinBack,
                             UICtrlMsg_Logic::UIEvent_SkinBack};
  static const SkinSlot front{&Preferences::currentSkinFront, DefaultSkin::front,
                              GamePlayMsg_Logic::GameControlUIEvent_SkinFront,
                              UICtrlMsg_Logic::UIEvent_SkinFront};
  static const SkinSlot background{&Preferences::currentSkinBg, DefaultSkin::background,
                                   GamePlayMsg_Logic::GameControlUIEvent_SkinBG,
                                   UICtrlMsg_Logic::UIEvent_SkinBG};
  const SkinCategory category = GetSkinCategory(skin);
  return category == SkinCategory::back ? back : category == SkinCategory::front ? front : background;
}

PreferencesMgr& Prefs() {
  return *PreferencesMgr::Instance();
}

bool IsTrialRunning(std::int64_t end) {
  return DateTimeMgr::GetServerCurrTimeInterval(end) >= 1;
}

void UseDefault(int insteadOf) {
  Preferences& prefs = Prefs();
  const SkinSlot& slot = SlotOf(insteadOf);
  if (prefs.*slot.current != insteadOf) return;
  prefs.*slot.current = slot.defaultSkin;
  Raise(slot.changed);
}

}  // namespace

void Skins::ApplySkin(const ThemeConfigVO& row) {
  const SkinSlot& slot = SlotOf(row.id);
  const bool isTimed = row.themeType == ThemeConfigVO::kTimed;
  // One whose trial has ended during the round can still be on the table, and be tried again.
  const bool isApplied = Prefs().*slot.current == row.id && (!isTimed || IsSkinOnTrial(row.id));
  if (isApplied || !CommonDataHelper::Instance()->OwnsSkin(row)) return;
  Prefs().*slot.current = row.id;
  if (isTimed) {
    Prefs().skinTrialDictionary.try_emplace(row.id,
                                            DateTimeMgr::GetServerCurrTimestamp() + row.validTime * 60);
  }
  Raise(slot.changed);
  Raise(slot.shown);
}

bool Skins::IsSkinOnTrial(int id) {
  return Prefs().skinTrialDictionary.contains(id);
}

std::int64_t Skins::GetSkinTrialEnd(int id) {
  const auto trial = Prefs().skinTrialDictionary.find(id);
  return trial == Prefs().skinTrialDictionary.end() ? 0 : trial->second;
}

void Skins::ExpireSkinTrials() {
  auto& trials = Prefs().skinTrialDictionary;
  if (trials.empty()) return;
  for (auto trial = trials.begin(); trial != trials.end();) {
    const auto [skin, end] = *trial;
    if (IsTrialRunning(end)) {
      ++trial;
      continue;
    }
    trial = trials.erase(trial);
    if (PlayerGameData::Instance()->roundTime < 1) UseDefault(skin);
  }
  Raise(UICtrlMsg_Logic::UIEvent_UpdateSkinTime);
}

void Skins::RevertLapsedTrialSkins() {
  for (const int skin : {Prefs().currentSkinBack, Prefs().currentSkinFront, Prefs().currentSkinBg}) {
    const ThemeConfigVO* row = BaseVOModel<ThemeConfigVO>::Instance()->GetVO(skin);
    const bool isTimed = row && row->themeType == ThemeConfigVO::kTimed;
    if (isTimed && !IsTrialRunning(GetSkinTrialEnd(skin))) UseDefault(skin);
  }
}

}  // namespace velomir

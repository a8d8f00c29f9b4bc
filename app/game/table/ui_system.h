#pragma once

#include <map>
#include <string_view>

#include "app/game/table/base_system.h"
#include "app/game/table/card_entity.h"

namespace velomir {

class GiftBox;

// Stands between the table and the screens: it hands on what these ask for, tells them what happens to the
// cards, and shows on the table what was earned.
class UISystem : public BaseSystem {
 public:
  explicit UISystem(GamePlayWorld& world) : BaseSystem(world) {}
  void AddListeners();

  void OnPlayHint();
  // The player may be reaching for it.
  bool IsGiftBoxFlying() const;

  // --- What happens on the table.
  void ScoreMove(const CardEntity& card, MapType from, MapType to);
  void ScoreCard(const CardEntity& card, StepType step, bool isDouble = false);
  void SendScore(const CardEntity& card, StepType step, bool isDouble = false);
  void CountMove();
  void NotifyMagicUsed();
  void NotifyUndo();
  void NotifyGameEnd(bool isWon);

  // The delay is in game time, by which cards fly. Several cards that land in one frame are heard once.
  void PlaySound(const char* name, float delay = 0);

 private:
  void OnPlayUndo();
  void OnTryMagic();
  void OnStart();
  void OnPlayAgain();
  void OnSkinFront();
  void OnSkinBack();
  void OnSkinBG();
  void OnLeave();
  void OnRaiseUpScore(const ScoreStep& step);
  void OnTipDone(Vec3 place, std::shared_ptr<void> held);
  void OnBalloonRound();
  void OnGiftBoxClick();

  Ref<GiftBox> giftBox_;
  std::map<std::string_view, long> playedIn_;  // the last frame of each sound
};

}  // namespace velomir

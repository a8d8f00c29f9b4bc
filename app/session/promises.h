#pragma once

#include <string>
#include <vector>

#include "app/session/preferences_mgr.h"
#include "engine/base/callback.h"

namespace velomir {

// What players were shown, have bought or have watched a video for, as entries of their record: drawn once,
// and there until it is paid, turned down or over, whatever happens to the game. Controllers make them,
// dialogs and rows read them:
//   const RewardOffer offer = Promises::Make({.scene = QMAdConst::Task, .amount = 250});
//   PaidVideos::Instance()->Watch(offer);  // or Collect(offer)
struct Promises {
  static std::vector<RewardOffer>& All() { return PreferencesMgr::Instance()->promises; }
  // None if it was paid or turned down. Good until the next one is made.
  static RewardOffer* Find(const std::string& name);
  // The latest that a round offers by this.
  static RewardOffer* Find(RoundOffer source);
  // Gives it a name, unless it has one, and its moment. What is there by that name stays as it is.
  static RewardOffer& Make(RewardOffer offer);
  // What it pays is drawn now, by the tables of now.
  static void NoteDraw(RewardOffer& offer);

  // It goes in the same frame as the request that books it.
  static void Pay(const RewardOffer& offer, const Callback<const RewardOffer&>& pay);
  // Its dialog was closed, or its round is over. One whose video was started may still be paid by that, and
  // what was earned by won rounds stays until it is collected.
  static void Drop(const RewardOffer& offer);
  // Forgets the videos of which nothing was heard for a day. Not at a start: the phone tells their receipts
  // then, however long the player was away.
  static void DropOld();

  // Whether that moment counts for the counters of today.
  static bool IsToday(std::int64_t time);
};

}  // namespace velomir

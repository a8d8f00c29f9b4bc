#pragma once

#include <map>
#include <string>

#include "app/session/promises.h"
#include "framework/core/module.h"

namespace velomir {

struct S2C_video_watched;

// The one way to pay with a video: offer, watch, prove, count, reward. What was watched pays once, also when
// the game has ended in the middle: then at its next start. So a controller says for its whole life how it
// pays, and a button only asks for the video:
//   PaidVideos::Instance()->SetReward(QMAdConst::UNDO, {this, &GameUndoUICtrl::MakeUndo});
//   PaidVideos::Instance()->Watch({QMAdConst::UNDO});
// Rewards are granted at once and celebrated afterwards. The player may have closed the offer and gone on by
// then: whatever isn't awaited any more is only granted, and neither closes nor plays anything.
class PaidVideos : public Listening<BaseMgr<PaidVideos>> {
 public:
  using Reward = Callback<const RewardOffer&>;

  void Init() override;

  void SetReward(const std::string& scene, Reward reward) { rewards_[scene] = std::move(reward); }
  // `onEnd` hears whether it was watched, after the reward. Why there was no video is said in a tip.
  void Watch(RewardOffer offer, Callback<bool> onEnd = {});
  // One that is free.
  void Collect(const RewardOffer& offer);

 private:
  void OnGameStart();
  void OnVideoEnd(const std::string& offer, bool isWatched);
  void OnReceipt(const std::string& text);
  void Count(std::int64_t time);
  void OnCounted(const S2C_video_watched& counts);

  std::map<std::string, Reward> rewards_;
  std::string watched_;  // the offer whose end `onEnd_` awaits
  Callback<bool> onEnd_;
};

}  // namespace velomir

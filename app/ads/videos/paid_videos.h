#pragma once

#include <map>
#include <string>

#include "framework/core/module.h"

namespace velomir {

struct S2C_video_watched;

// What a player may have, for a video or for nothing. It is drawn once: what is shown is what is paid.
struct RewardOffer {
  std::string scene;  // of QMAdConst: names it to statistics and server, and finds who pays
  bool isCash = false;
  double amount = 0;      // of dollars, diamonds or seconds
  int row = 0;            // of its table, if that has several: a task, a milestone
  bool isFree = false;    // needs no video
  std::string watched{};  // the statistics hear this once its video has paid
  FIELDS(RewardOffer, scene, isCash, amount, row, isFree, watched)
  bool operator==(const RewardOffer&) const = default;
};

// The one way to pay with a video: offer, watch, prove, count, reward. What was watched pays once, also when
// the game has ended in the middle: then at its next start. So a controller says for its whole life how it
// pays, and a button only asks for the video:
//   PaidVideos::Instance()->SetReward(QMAdConst::UNDO, {this, &GameUndoUICtrl::MakeUndo});
//   PaidVideos::Instance()->Watch({QMAdConst::UNDO});
// Rewards are granted at once and celebrated afterwards.
class PaidVideos : public Listening<BaseMgr<PaidVideos>> {
 public:
  using Reward = Callback<const RewardOffer&>;

  void Init() override;

  void SetReward(const std::string& scene, Reward reward) { rewards_[scene] = std::move(reward); }
  // Whether one can be had now. Nobody is offered a reward whose video is missing.
  static bool IsReady();
  // The same for an offer that the player asks for: why there is none is said in a tip.
  static bool IsReadyOrTell();
  // `onEnd` hears whether it was watched, after the reward. Why there was no video is said in a tip.
  void Watch(const RewardOffer& offer, Callback<bool> onEnd = {});

 private:
  void OnGameStart();
  void OnVideoEnd(bool isWatched);
  void OnReceipt(const std::string& text);
  void Pay(const RewardOffer& offer);
  void Count();
  void OnCounted(const S2C_video_watched& counts);

  std::map<std::string, Reward> rewards_;
  Callback<bool> onEnd_;
  int videos_ = 0;  // that were asked for
};

}  // namespace velomir

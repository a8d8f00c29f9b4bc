#pragma once

#include <map>
#include <string>

#include "framework/core/module.h"

namespace velomir {

struct S2C_video_watched;

// What a player gets for a video.
struct VideoOffer {
  std::string scene;    // of QMAdConst: names the offer to statistics and server, and finds who pays
  std::string detail;   // what the reward has to know, such as the number of a task
  std::string watched;  // the statistics hear this once it is paid
  FIELDS(VideoOffer, scene, detail, watched)
};

// The one way to pay with a video: offer, watch, prove, count, reward. What was watched pays once, also when
// the game has ended in the middle: then at its next start. So a controller says for its whole life how it
// pays, and a button only asks for the video:
//   PaidVideos::Instance()->SetReward(QMAdConst::UNDO, {this, &GameUndoUICtrl::PayUndo});
//   PaidVideos::Instance()->Watch({QMAdConst::UNDO});
// Rewards are granted at once and celebrated afterwards.
class PaidVideos : public Listening<BaseMgr<PaidVideos>> {
 public:
  // Called with the offer's `detail`.
  using Reward = Callback<const std::string&>;

  void Init() override;

  void SetReward(const std::string& scene, Reward reward) { rewards_[scene] = std::move(reward); }
  // Whether one can be had now. Nobody is offered a reward whose video is missing.
  static bool IsReady();
  // The same for an offer that the player asks for: why there is none is said in a tip.
  static bool IsReadyOrTell();
  // `onEnd` hears whether it was watched, after the reward. Why there was no video is said in a tip.
  void Watch(const VideoOffer& offer, Callback<bool> onEnd = {});

 private:
  void OnGameStart();
  void OnVideoEnd(bool isWatched);
  void OnReceipt(const std::string& text);
  void Pay(const VideoOffer& offer);
  void Count();
  void OnCounted(const S2C_video_watched& counts);

  std::map<std::string, Reward> rewards_;
  Callback<bool> onEnd_;
  int videos_ = 0;  // that were asked for
};

}  // namespace velomir

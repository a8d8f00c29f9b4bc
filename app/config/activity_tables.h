#pragma once

#include "app/config/row.h"
#include "app/protocol/player.h"
#include "app/protocol/preferences.h"

// Check-in, sign-in, lucky spin, tasks and the entries of the activity list. Where a row pays in two ways,
// the first holds while the player's cash features are on.

namespace velomir {

// The calendar of check-ins, which the player opens. `id` is the day, from 1.
struct CheckInVO : BaseVO {
  int reward = 0;
  int interstitial = 0;  // 1: an advert between screens comes with it
  int video = 0;         // 1: a rewarded video comes with it
  TABLE(CheckIn, reward, interstitial, video)
};

// The sign-in's seven rewards, which greet the player.
struct QMCheckInVO : BaseVO {
  static constexpr bool needsRows = true;
  int reward = 0;
  int rewardType = 0;  // 2: `reward` is in dollars, else in credits
  int interstitial = 0;
  int video = 0;            // 1: a video doubles it
  int rewardBlackList = 0;  // credits while the cash features are off
  TABLE(QMCheckIn, reward, rewardType, interstitial, video, rewardBlackList)
};

// The slices of the wheel, in their order.
struct SpinNewVO : BaseVO {
  float rate = 0;  // weight, in hundredths
  int showLowLimit = 0;
  int showUpLimit = 0;
  int rewardLowLimit = 0;
  int rewardUpLimit = 0;          // most that the slice and its refreshes pay
  std::vector<int> rewardRandom;  // from, below
  std::string icon;
  int propID = 0;
  std::vector<int> range;  // its name stands for the reward towards the server
  TABLE(SpinNew, rate, showLowLimit, showUpLimit, rewardLowLimit, rewardUpLimit, rewardRandom, icon, propID,
        range)
  static void InitVOStatic(const std::vector<SpinNewVO>& rows);
};

// What a refresh adds to a spin's result of the same prop.
struct SpinNewExtraVO : BaseVO {
  static constexpr bool needsRows = true;
  int extraReward = 0;
  float rate = 0;
  int propID = 0;
  TABLE(SpinNewExtra, extraReward, rate, propID)
};

// Rows that share a `taskKey` are steps of one task.
struct QMTaskVO : BaseVO {
  int type = 0;  // 1 daily task, 2 achievement
  std::string taskKey;
  int value = 0;
  int joinId = 0;
  int rewardType = 0;
  int reward = 0;         // credits while the cash features are off
  float rewardPapal = 0;  // dollars while they are on
  TABLE(QMTask, type, taskKey, value, joinId, rewardType, reward, rewardPapal)

  bool isAchieve() const { return type == 2; }
  // How far the player is; `personal` may be missing before the first answer of the server.
  int GetRecord(const Preferences& preferences, const Personal* personal) const;
  bool IsFinish(const Preferences& preferences, const Personal* personal) const {
    return GetRecord(preferences, personal) >= value;
  }
  bool IsClaim(const Preferences& preferences) const;
  TaskRewardData GetTaskRewardData() const { return {rewardType, reward}; }
  std::string GetName() const;
};

// The game's own pages in the web.
struct ShareConfigVO : BaseVO {
  std::string jump;
  std::string androidLink;
  std::string iosLink;
  TABLE(ShareConfig, jump, androidLink, iosLink)
};

// Tables that the game no longer reads.
struct SpinVO : BaseVO {
  float rate = 0;
  int reward = 0;
  std::string icon;
  int propID = 0;
  TABLE(Spin, rate, reward, icon, propID)
};
struct SpinExtraVO : BaseVO {
  int extraReward = 0;
  float rate = 0;
  TABLE(SpinExtra, extraReward, rate)
};
struct TaskVO : BaseVO {
  int type = 0;
  std::string taskKey;
  std::string desc;
  int value = 0;
  int joinId = 0;
  int rewardType = 0;
  int reward = 0;
  TABLE(Task, type, taskKey, desc, value, joinId, rewardType, reward)
};

}  // namespace velomir

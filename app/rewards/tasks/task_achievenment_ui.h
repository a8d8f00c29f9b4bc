#pragma once

#include <string>
#include <vector>

#include "app/ads/videos/paid_videos.h"
#include "app/base/events/tasks.h"
#include "app/rewards/tasks/task_steps.h"
#include "framework/ui/base_ui.h"
#include "framework/ui/countdown.h"
#include "framework/ui/item_rows.h"
#include "screens/CS601_taskAchievements.h"

namespace velomir {

// The step of a task: how far the player is, and what a video then pays.
class TaskItem : public ItemView<GoalRowCom> {
 public:
  void AddListeners() override;
  void Refresh() override;

 private:
  void ShowReward(const QMTaskVO& step);
  void OnPlayClick();
  void OnClaimClick();
};

class TaskAchievenmentUI : public Dialog<TaskAchievementsComponent> {
 public:
  // The claimed step makes room for the next one in the same place.
  void Refresh() override;
  // What can be claimed comes first again.
  void SortTasks();

 private:
  void OnBind() override;
  void AddListener() override;
  void OnOpen(const Payload&) override { SortTasks(); }
  void OnClose() override;
  bool LeaveEmptyGroup();
  void ShowOutlook();
  TaskGroup GetGroup() const;

  std::vector<std::string> tasks_;
  ItemRows<TaskItem> rows_;
  Countdown countdown_;
};

// Pays for finished tasks and starts those of the day anew.
class TaskAchievenmentUICtrl : public DialogCtrl<TaskAchievenmentUI, UICtrlMsg::C_OpenTaskAchievementUI,
                                                 UICtrlMsg::C_CloseTaskAchievementUI> {
 private:
  void AddListener() override;
  void OnClaimTask(const QMTaskVO& step);
  void OnNewDays();
  void PayTask(const RewardOffer& offer);
};

}  // namespace velomir

#include "app/rewards/tasks/task_achievenment_ui.h"

#include <algorithm>

#include "app/ads/videos/paid_videos.h"
#include "app/base/events/days.h"
#include "app/cashout/cards/pp_card_ctrl.h"
#include "app/cashout/cash/gp_card_ctrl.h"
#include "app/config/activity_tables.h"
#include "app/config/constant_tables.h"
#include "app/config/text.h"
#include "app/lobby/dialogs/celebrations.h"
#include "app/session/ads_const.h"
#include "app/session/channel_mgr.h"
#include "app/session/common_data_helper.h"
#include "app/session/doors.h"
#include "app/session/player_game_data.h"
#include "app/session/reward_requests.h"
#include "app/session/statistic_const.h"
#include "app/session/statistic_ctrl.h"
#include "app/session/task_progress_data.h"
#include "framework/core/config_mgr.h"

namespace velomir {
namespace {

// --- Rewards

void GrantCash(const RewardOffer& offer) {
  Celebrations::CollectCash(static_cast<float>(offer.amount), offer.cell);
  StatisticCtrl::LogPayPalEvent(StatisticConst::PayPal_impression);
  StatisticCtrl::LogPayPalEvent(StatisticConst::PayPal_click);
}

void GrantDiamonds(const RewardOffer& offer) {
  Celebrations::CollectCredit(static_cast<int>(offer.amount), offer.cell);
}

// By what it asks for, so that two phones are paid once for it.
std::string GetPromise(const QMTaskVO& step, const std::string& day) {
  return fmt::format("task {} {} {}", step.taskKey, step.value, step.isAchieve() ? "ever" : day);
}

}  // namespace

// --- One task

void TaskItem::AddListeners() {
  component->btn_play->onClick.Add({this, &TaskItem::OnPlayClick});
  component->btn_claim->onClick.Add({this, &TaskItem::OnClaimClick});
  component->btn_claim->SetPicture("icon/play_ink");
}

void TaskItem::Refresh() {
  const QMTaskVO& step = *data.Get<QMTaskVO>();
  const float progress = GetProgress(step);
  component->state->Select(progress >= 1 ? GoalRowCom::State::claim : GoalRowCom::State::play);
  component->SetText(step.GetName());
  component->btn_play->SetText(GetText(FindEntrance(step.taskKey) ? "Task_Go" : "Task_Play"));
  component->bar->SetValue(progress * 100);
  component->fraction->SetText(WriteProgress(std::min(GetRecord(step), step.value), step.value));
  ShowReward(step);
}

void TaskItem::ShowReward(const QMTaskVO& step) {
  const bool isCash = GpCardCtrl::IsCashOffered();
  component->prize->SetPicture(isCash ? "icon/cash" : "icon/gem");
  component->prize->SetText("+" + (isCash ? WriteMoney(step.rewardPapal) : WriteNumber(step.reward)));
}

void TaskItem::OnPlayClick() {
  const std::string task = data.Get<QMTaskVO>()->taskKey;
  Raise(UICtrlMsg::C_CloseTaskAchievementUI);
  const Entrance* there = FindEntrance(task);
  there ? there->open() : PlayerGameData::Instance()->GoToTable();
}

void TaskItem::OnClaimClick() {
  const QMTaskVO& step = *data.Get<QMTaskVO>();
  const bool isCash = GpCardCtrl::IsCashOffered();
  RewardOffer& offer =
      Promises::Make({.scene = QMAdConst::Task, .name = GetPromise(step, PreferencesMgr::Instance()->date)});
  // An earlier tap may have promised something else, and brought no video.
  offer.isCash = isCash;
  offer.amount = isCash ? step.rewardPapal : step.reward;
  offer.cell = {step, isCash ? "rewardPapal" : "reward"};
  Promises::NoteDraw(offer);
  PaidVideos::Instance()->Watch(offer);
}

// --- All of them

void TaskAchievenmentUI::OnBind() {
  Dialog::OnBind();
  Com().cont_group->onChange.Add({this, &TaskAchievenmentUI::SortTasks});
}

void TaskAchievenmentUI::AddListener() {
  Listen(CtrlMsg::UpdataTaskAchivenmentUI, &TaskAchievenmentUI::Refresh);
}

void TaskAchievenmentUI::OnClose() {
  countdown_.Stop();
  Raise(UICtrlMsg::TaskRed_Update);
}

TaskGroup TaskAchievenmentUI::GetGroup() const {
  const bool isDaily = Com().cont_group->GetPage() == TaskAchievementsComponent::Group::daily;
  return isDaily ? TaskGroup::daily : TaskGroup::achievements;
}

void TaskAchievenmentUI::SortTasks() {
  tasks_ = FindOpenTasks(GetGroup());
  Com().list_taskTreeList->ScrollToRow(0, 0);
  Refresh();
}

void TaskAchievenmentUI::Refresh() {
  const char* const news = HasClaimableTask(TaskGroup::daily) ? "Task_Collect" : "Task_Next";
  countdown_.Show(*Com().text_time, GetText(news, "{}"), TaskProgressData::GetEndOfDay());
  std::vector<QMTaskVO> steps;
  for (const std::string& task : tasks_) {
    if (const QMTaskVO* step = FindStep(GetGroup(), task)) steps.push_back(*step);
  }
  if (LeaveEmptyGroup()) return;
  ShowOutlook();
  rows_.Show(*Com().list_taskTreeList, steps);
  Com().empty->SetVisible(steps.empty());
  Com().dot_daily->SetVisible(HasClaimableTask(TaskGroup::daily));
  Com().dot_achievements->SetVisible(HasClaimableTask(TaskGroup::achievements));
}

void TaskAchievenmentUI::ShowOutlook() {
  const std::string outlook = GetOutlook(GpCardCtrl::IsCashOffered());
  using Outlook = TaskAchievementsComponent::Outlook;
  Com().cont_outlook->Select(outlook.empty() ? Outlook::none : Outlook::shown);
  Com().text_outlook->SetText(outlook);
}

// A group of which nothing is left goes with its last task.
bool TaskAchievenmentUI::LeaveEmptyGroup() {
  using Page = TaskAchievementsComponent;
  const bool hasDaily = !FindOpenTasks(TaskGroup::daily).empty();
  const bool hasBoth = hasDaily == !FindOpenTasks(TaskGroup::achievements).empty();
  Com().cont_left->Select(hasBoth ? Page::Left::both : Page::Left::one);
  if (hasBoth || hasDaily == (GetGroup() == TaskGroup::daily)) return false;
  Com().cont_group->Select(hasDaily ? Page::Group::daily : Page::Group::achievements);
  return true;
}

void TaskAchievenmentUICtrl::AddListener() {
  DialogCtrl::AddListener();
  Doors::Add(UICtrlMsg::C_OpenTaskAchievementUI, {.findGain = [] {
               return TaskProgressData::Instance()->AnyTaskFinished() ? Gain::video : Gain::none;
             }});
  Listen(CtrlMsg::ClaimTaskAchievement, &TaskAchievenmentUICtrl::OnClaimTask);
  Listen(CtrlMsg::NewDays, &TaskAchievenmentUICtrl::OnNewDays);
  PaidVideos::Instance()->SetReward(QMAdConst::Task, {this, &TaskAchievenmentUICtrl::PayTask});
}

void TaskAchievenmentUICtrl::OnClaimTask(const QMTaskVO& step) {
  const auto record =
      step.isAchieve() ? &TaskProgressData::RecordAchievementClaim : &TaskProgressData::RecordDailyTaskClaim;
  (TaskProgressData::Instance()->*record)(step.taskKey, step.value, step.GetTaskRewardData());
  Raise(CtrlMsg::UpdataTaskAchivenmentUI);
}

void TaskAchievenmentUICtrl::OnNewDays() {
  PreferencesMgr::Instance()->daily.clear();
  PreferencesMgr::Instance()->claim_dailytasks.clear();
  if (IsOpen()) ui->SortTasks();
  Raise(UICtrlMsg::TaskRed_Update);
}

// One of yesterday leaves today's open, and newer tables may no longer have it.
void TaskAchievenmentUICtrl::PayTask(const RewardOffer& offer) {
  const auto& steps = BaseVOModel<QMTaskVO>::Instance()->GetList();
  const auto step = std::ranges::find_if(steps, [&](const QMTaskVO& one) {
    return offer.name == GetPromise(one, PreferencesMgr::Instance()->date);
  });
  const bool isOpen = step != steps.end();
  if (isOpen && step->IsClaim(*PreferencesMgr::Instance())) return;
  offer.isCash ? GrantCash(offer) : GrantDiamonds(offer);
  if (isOpen) Raise(CtrlMsg::ClaimTaskAchievement, *step);
  Raise(UICtrlMsg::TaskRed_Update);
}

}  // namespace velomir

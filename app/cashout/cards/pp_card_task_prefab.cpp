#include "app/cashout/cards/pp_card_task_prefab.h"

#include <algorithm>

#include "app/config/constant_tables.h"
#include "app/config/text.h"
#include "app/session/app_variant.h"

namespace velomir {

void PpCardTaskItemPrefab::Refresh() {
  const PpCardTask& task = *data.Get<PpCardTask>();
  component->SetPicture(task.icon);
  component->SetText(task.Title);
  component->fraction->SetText(task.progress);
  component->bar->SetValue(task.share * 100);
  component->state->Select(task.IsComplete ? ConditionRowCom::State::done : ConditionRowCom::State::open);
}

bool PpCardTaskItemPrefab::IsComplete() const {
  return data.Get<PpCardTask>()->IsComplete;
}

void PpCardTaskItemPrefab::ShowTips() {
  component->tra_tips->Play(TipsEndCallback);
}

void PpCardTaskPrefab::OnOpen(const Payload& cardId) {
  BasePpCardOffer::OnOpen(cardId);
  if (card_->IsPayment()) Com().card->SetPicture("Image/Redeem/ppk/paypal_kkk");
  Com().text_time->SetText(GetText("Delivered_in_72_hrs", card_->orderPendingTime * 24));
  Com().text_videos->SetText(GetText("Active_Day_Takes", CommonVOStatic::Get().videosOfActiveDay,
                                     WriteTime(DateTimeMgr::GetServerNextDay())));
  const Ref<ConditionRowCom> rows[] = {Com().task1, Com().task2, Com().task3, Com().task4};
  const auto tasks = AppVariant::Current().BuildPpCardTasks(*card_);
  if (tasks.empty()) LogUtil::LogWarning("[PpCardTaskPrefab] task is empty");
  tasks_.clear();
  for (const PpCardTask& task : tasks) {
    tasks_.push_back(MakeItemView<PpCardTaskItemPrefab>(rows[tasks_.size()].Get()));
    tasks_.back()->SetData(task);
    tasks_.back()->TipsEndCallback = {this, &PpCardTaskPrefab::OpenTips};
  }
}

void PpCardTaskPrefab::Refresh() {
  ShowBalance();
  const auto tasks = AppVariant::Current().BuildPpCardTasks(*card_);
  for (std::size_t i = 0; i < tasks_.size(); ++i) tasks_[i]->SetData(tasks.at(i));
}

bool PpCardTaskPrefab::TaskIsComplete() const {
  if (tasks_.empty()) LogUtil::LogError("[PpCardTaskPrefab] task list error");
  return !tasks_.empty() && std::ranges::all_of(tasks_, [](const auto& task) { return task->IsComplete(); });
}

}  // namespace velomir

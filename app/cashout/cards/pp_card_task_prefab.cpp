#include "app/cashout/cards/pp_card_task_prefab.h"

#include "app/cashout/cards/app_profile.h"
#include "app/cashout/cards/order_text.h"
#include "app/lobby/pages/qm_ui_tool_ctrl.h"

namespace velomir {

void PpCardTaskItem::Refresh() {
  const PpCardTask& task = *data.Get<PpCardTask>();
  component->SetPicture(task.icon);
  component->SetText(task.Title);
  component->fraction->SetText(task.progress);
  component->bar->SetValue(task.share * 100);
  component->state->Select(task.IsComplete ? ConditionRowCom::State::done : ConditionRowCom::State::open);
}

void PpCardTaskPrefab::OnBind() {
  BasePpCardDialog::OnBind();
  Com().btn_tips->onClick.Add({this, &PpCardTaskPrefab::OpenTips});
}

void PpCardTaskPrefab::OnOpen(const Payload& cardId) {
  const PpCardVO& card = GetCard(cardId);
  cardId_ = card.id;
  Com().panel->SetText(GetCardName(card));
  const Ref<ConditionRowCom> rows[] = {Com().task1, Com().task2, Com().task3, Com().task4};
  const auto tasks = AppProfile::BuildPpCardTasks(card);
  for (std::size_t i = 0; i < tasks.size(); ++i)
    MakeItemView<PpCardTaskItem>(rows[i].Get())->SetData(tasks[i]);
}

void PpCardTaskPrefab::OpenTips() {
  QmUIToolCtrl::Instance()->OpenPage(QmPrefabPathConst::QmPrefabPpCardPpCardPpCardTipsPrefab, {}, cardId_);
}

}  // namespace velomir

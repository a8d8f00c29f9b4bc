/*
 * Opens and closes a list of choices through the controller "list" and shows the chosen one as its
 * own text. SetChoices sizes the list and selects the first choice, ShowChoice fills the rows, and
 * a click on a row ends in OnChoice.
 */
#include "engine/ui/combo.h"

#include "engine/ui/list.h"

namespace velomir {

void UiCombo::OnBuilt() {
  Ref<UiList> list;
  Take(list, "choices");
  list->SetRenderer({this, &UiCombo::ShowChoice});
  list->onRowClick.Add({this, &UiCombo::OnChoice});
  onClick.Add({this, &UiCombo::Toggle});
}

void UiCombo::SetChoices(std::vector<std::string> choices) {
  choices_ = std::move(choices);
  static_cast<UiList*>(FindPart("choices"))->SetCount(static_cast<int>(choices_.size()));
  Select(choices_.empty() ? -1 : 0);
}

// An index outside the choices counts as none: with 3 of them, 3 gives -1.
void UiCombo::Select(int index) {
  selected_ = index >= 0 && index < static_cast<int>(choices_.size()) ? index : -1;
  SetText(selected_ < 0 ? "" : choices_[selected_]);
}

void UiCombo::Toggle() {
  UiController* const list = FindController("list");
  if (!list) return;
  list->Select(list->GetPage() == 0 ? 1 : 0);
  // What is open lies above its neighbours.
  if (list->GetPage() == 1) SetParent(*GetParent());
}

void UiCombo::ShowChoice(int index, UiComponent& row) {
  row.SetText(choices_[index]);
}

void UiCombo::OnChoice(int index) {
  Select(index);
  Toggle();
  onSelect(index);
}

}  // namespace velomir

#include "app/lobby/help/help_prefab.h"

namespace velomir {

void HelpPrefab::OnBind() {
  BaseDialog::OnBind();
  Com().btn_ok->onClick.Add({this, &BaseUI::Close});
  Com().img_help->On(PointerEventType::BeginDrag).Add({this, [] {}});  // takes the drag
  Com().img_help->On(PointerEventType::EndDrag).Add({this, &HelpPrefab::OnDragEnd});
}

// To the left leafs on, anything else back.
void HelpPrefab::OnDragEnd(const PointerEvent& event) {
  const int count = static_cast<int>(spritesList.size());
  if (count == 0) return;
  const int step = event.position.x < event.pressedAt.x ? 1 : count - 1;
  pageIndex_ = (pageIndex_ + step) % count;
  Com().img_help->SetUrl(spritesList[pageIndex_]);
}

}  // namespace velomir

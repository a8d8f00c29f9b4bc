#include "app/lobby/rules/rules_ui.h"

namespace velomir {

void RulesUI::OnBind() {
  Dialog::OnBind();
  Com().btn_next->onClick.Add({this, [this] { LeafOn(Com().cont_rule->GetPage()); }});
  Com().btn_ok->onClick.Add({this, &RulesUI::Close});
  Com().list_howToPlay->onScroll.Add({this, &RulesUI::OnListScroll});
  Com().list_howToPlay->onRowClick.Add({this, &RulesUI::LeafOn});
}

void RulesUI::LeafOn(int page) {
  Com().list_howToPlay->ScrollToRow(page + 1);
}

void RulesUI::OnListScroll() {
  const int page = Com().list_howToPlay->GetFirstInView();
  Com().cont_rule->Select(page);
  Com().com_buttomStatus->cont_rule->Select(page);
}

}  // namespace velomir

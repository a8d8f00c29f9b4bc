#include "app/rewards/raffle/raffle_rules_ui.h"

#include "app/session/preferences_mgr.h"

namespace velomir {

void RaffleRulesUI::OnBind() {
  Dialog::OnBind();
  Com().list_rules->onScroll.Add({this, &RaffleRulesUI::OnListScroll});
  Com().list_rules->onRowClick.Add({this, [this](int page) { Com().list_rules->ScrollToRow(page + 1); }});
}

void RaffleRulesUI::OnListScroll() {
  Com().cont_page->Select(Com().list_rules->GetFirstInView());
}

void RaffleRulesUI::OnCloseUIAnimEnd() {
  Raise(CtrlMsg::NextRafflePopupsProcess);
}

void RaffleRulesUICtrl::AddListener() {
  DialogCtrl::AddListener();
  Listen(CtrlMsg::OpenRaffleRules, &RaffleRulesUICtrl::Greet);
}

void RaffleRulesUICtrl::Greet() {
  PreferencesMgr& prefs = *PreferencesMgr::Instance();
  if (prefs.raffleGuide_Game) return Raise(CtrlMsg::NextRafflePopupsProcess);
  prefs.raffleGuide_Game = true;
  OpenUI({});
}

}  // namespace velomir

#include "app/cashout/cards/pp_card_tips_prefab.h"

#include "app/cashout/cards/pp_card_ctrl.h"
#include "app/config/text.h"
#include "app/session/app_variant.h"

namespace velomir {

void PpCardTipsItemPrefab::Refresh() {
  const PpCardTip& tip = *data.Get<PpCardTip>();
  component->SetPicture(tip.icon);
  component->SetText(tip.Title);
  component->text_description->SetText(tip.Description);
}

void PpCardTipsPrefab::OnOpen(const Payload& cardId) {
  const PpCardVO& card = GetCard(cardId);
  Com().text_headline->SetText(PPCardCtrl::IsReady(card) ? GetText("Tips_Ready")
                                                         : GetText("Tips_Missing", WriteMoney(card.reward)));
  const auto steps = AppVariant::Current().BuildPpCardTips(card);
  if (steps.empty()) LogUtil::LogWarning("[PpCardTipsPrefab] task is empty");
  steps_.Show(*Com().list_steps, steps);
}

}  // namespace velomir

#include "app/cashout/cards/pp_card_tips_prefab.h"

#include "app/cashout/cards/app_profile.h"
#include "app/cashout/cards/pp_card_ctrl.h"
#include "app/config/text.h"

namespace velomir {

void PpCardTipsItem::Refresh() {
  const PpCardTip& tip = *data.Get<PpCardTip>();
  component->SetPicture(tip.icon);
  component->SetText(tip.Title);
  component->text_description->SetText(tip.Description);
}

void PpCardTipsPrefab::OnOpen(const Payload& cardId) {
  const PpCardVO& card = GetCard(cardId);
  const bool isReady = PPCardCtrl::GetNextCard() == &card && AppProfile::IsReached(card);
  Com().text_headline->SetText(isReady ? GetText("Tips_Ready")
                                       : GetText("Tips_Missing", WriteMoney(card.reward)));
  steps_.Show(*Com().list_steps, AppProfile::BuildPpCardTips(card));
}

}  // namespace velomir

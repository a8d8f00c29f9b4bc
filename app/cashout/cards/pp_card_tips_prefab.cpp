#include "app/cashout/cards/pp_card_tips_prefab.h"

#include "app/cashout/cards/app_profile.h"
#include "app/cashout/cards/pp_card_ctrl.h"

namespace velomir {

void PpCardTipsItem::Refresh() {
  const PpCardTip& tip = *data.Get<PpCardTip>();
  component->SetPicture(tip.icon);
  component->SetText(tip.Title);
  component->text_description->SetText(tip.Description);
}

void PpCardTipsPrefab::OnBind() {
  BaseDialog::OnBind();
  Com().btn_ok->onClick.Add({this, &BaseUI::Close});
}

void PpCardTipsPrefab::OnOpen(const Payload&) {
  if (const PpCardVO* card = PPCardCtrl::GetNextCard())
    steps_.Show(*Com().list_steps, AppProfile::BuildPpCardTips(*card));
}

}  // namespace velomir

#include "app/rewards/offer_wall/off_wall_ui.h"

#include "framework/platform/channel.h"

namespace velomir {

void OffWallUI::OnBind() {
  Dialog::OnBind();
  Com().btn_first->onClick.Add({this, [] { Channel::Current().openFyber(); }});
  Com().btn_second->onClick.Add({this, [] { Channel::Current().openTayjor(); }});
  Com().btn_third->onClick.Add({this, [] { Channel::Current().openIronsource(); }});
}

}  // namespace velomir

#include "app/ads/phone/played_offers.h"

#include <map>
#include <random>

#include "app/config/written.h"
#include "app/protocol/activity.h"
#include "app/session/outbox.h"
#include "engine/host/desktop_host.h"
#include "framework/ui/ui_mgr.h"

namespace velomir {
namespace {

struct Offer {
  const char* text;
  int diamonds;
};
const std::map<std::string, Offer> kOffers = {
    {"Fyber", {"Reach level 5 in a new game", 20000}},
    {"Tapjoy", {"Try a shopping app", 8000}},
    {"ironSource", {"Answer a few questions", 5000}},
};

DesktopHost* PlayedPhone() {
  return dynamic_cast<DesktopHost*>(&Host::Current());
}

// The partner's own server would tell the game's; this one borrows the game's connection.
void Pay(int diamonds) {
  const std::string id = std::to_string(std::random_device()());
  C2S_offer_earned message;
  message.data = {id, diamonds, PlayedPhone()->ProveOffer(id, diamonds)};
  Outbox::Instance()->Send(message);
}

}  // namespace

void PlayedOffersUI::OnBind() {
  Dialog::OnBind();
  Com().btn_do->onClick.Add({this, &PlayedOffersUI::OnDoClick});
}

void PlayedOffersUI::OnOpen(const Payload& partner) {
  const std::string& name = *partner.Get<std::string>();
  const Offer& offer = kOffers.at(name);
  diamonds_ = offer.diamonds;
  Com().text_partner->SetText("Offers by " + name);
  Com().text_offer->SetText(offer.text);
  Com().prize->SetText("+" + WriteNumber(diamonds_));
}

void PlayedOffersUI::OnDoClick() {
  Close();
  UIMgr::Instance()->WhenGone(Callback<>::Detached([diamonds = diamonds_] { Pay(diamonds); }));
}

void PlayedOffersCtrl::AddListener() {
  if (DesktopHost* phone = PlayedPhone()) phone->onShowOffers = {this, &PlayedOffersCtrl::ShowOffers};
}

}  // namespace velomir

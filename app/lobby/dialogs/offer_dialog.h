#pragma once

#include "app/session/channel_mgr.h"
#include "app/session/promises.h"
#include "engine/scene/object.h"
#include "framework/ui/base_ui.h"

namespace velomir {

// An offer that comes by itself: `offer_`, until its dialog is closed.
template<class Component>
class OfferDialog : public Dialog<Component> {
 public:
  // A video may be proved when its dialog has been closed, and the next offer is open.
  bool Shows(const RewardOffer& offer) const { return this->IsOpen() && offer.name == offer_.name; }

 protected:
  void SetUIInfo(UIInfo& info) override {
    Dialog<Component>::SetUIInfo(info);
    info.isDeafAtFirst = true;
  }
  void OnBind() override {
    Dialog<Component>::OnBind();
    this->Com().btn_close->onClick.Add({this, &OfferDialog::TurnDown});
  }

  RewardOffer offer_;

 private:
  void TurnDown() {
    Promises::Drop(offer_);
    ChannelMgr::Instance()->OnRewardTurnedDown();
  }
  void OnOpenBefore(const Payload&) override {
    if (SceneObject* box = SceneObject::FindInWorld("lihe")) box->Destroy();  // the gift box makes room
  }
};

}  // namespace velomir

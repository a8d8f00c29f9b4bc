#pragma once

#include "app/session/channel_mgr.h"
#include "app/session/promises.h"
#include "engine/scene/object.h"
#include "framework/ui/base_ui.h"

namespace velomir {

// An offer that comes by itself: `offer_`, until its dialog is closed. A tap that was meant for the cards
// doesn't take it while it grows.
template<class Component>
class OfferDialog : public Dialog<Component> {
 protected:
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
    this->baseUI->SetTouch(Touch::Deaf);
    if (SceneObject* box = SceneObject::FindInWorld("lihe")) box->Destroy();  // the gift box makes room
  }
  void OnOpenUIAnimEnd() override { this->baseUI->SetTouch(Touch::Normal); }
};

}  // namespace velomir

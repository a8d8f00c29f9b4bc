#pragma once

#include "app/session/channel_mgr.h"
#include "engine/scene/object.h"
#include "framework/ui/base_ui.h"

namespace velomir {

// An offer that comes by itself. A tap that was meant for the cards doesn't take it while it grows.
template<class Component>
class OfferDialog : public Dialog<Component> {
 protected:
  void OnBind() override {
    Dialog<Component>::OnBind();
    this->Com().btn_close->onClick.Add({ChannelMgr::Instance(), &ChannelMgr::OnRewardTurnedDown});
  }

 private:
  void OnOpenBefore(const Payload&) override {
    this->baseUI->SetTouch(Touch::Deaf);
    if (SceneObject* box = SceneObject::FindInWorld("lihe")) box->Destroy();  // the gift box makes room
  }
  void OnOpenUIAnimEnd() override { this->baseUI->SetTouch(Touch::Normal); }
};

}  // namespace velomir

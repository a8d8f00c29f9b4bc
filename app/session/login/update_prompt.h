#pragma once

#include "app/base/events/login.h"
#include "app/protocol/login.h"
#include "engine/base/callback.h"

namespace velomir {

// UpdateUI_ShowNeed: a newer version is there. The login goes on when the player has decided.
struct UpdatePromptRequest {
  Update update;
  Callback<> onContinue;
};

// Brings up the update screen: for a version that can be put off, or for one that must be had.
struct UpdatePrompt {
  static void RequestUpdate(const Update& update, const Callback<>& onContinue) {
    Raise(UICtrlMsg::UpdateUI_ShowNeed, UpdatePromptRequest{update, onContinue});
  }
  static void RequireUpdate(const Update& update) { Raise(UICtrlMsg::UpdateUI_ShowMust, update); }
};

}  // namespace velomir

#pragma once

#include "engine/ui/text.h"
#include "framework/core/module.h"

namespace velomir {

// Keeps a text at the player's code and, once the game has started, the version.
class InviteCodeWatermark : public Module {
 public:
  explicit InviteCodeWatermark(UiText& inviteCodeText);

 private:
  void OnGameStart();

  Ref<UiText> inviteCodeText_;
};

}  // namespace velomir

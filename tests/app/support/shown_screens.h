#pragma once

#include <stdexcept>

#include "engine/frame/engine.h"
#include "framework/ui/ui_mgr.h"
#include "screens/CS603_gameWindows.h"

namespace velomir {

// What tests see of the open screens, and do to them.

inline bool IsOpen(const char* uiName) {
  return UIMgr::Instance()->IsExistUI(uiName);
}

template<class Component>
Component& Shown(const char* uiName) {
  const BaseUI* const ui = UIMgr::Instance()->GetDynamicUI(uiName);
  if (!ui) throw std::runtime_error(std::string(uiName) + " isn't open");
  return dynamic_cast<Component&>(*ui->baseUI);
}

inline void Click(UiObject& part) {
  part.onClick(part);
}

// As impatient players do.
inline void ClickTwice(UiObject& part) {
  const Ref<UiObject> alive = &part;
  Click(part);
  if (alive) Click(part);
}

// To the question that is asked. It has gone when something comes of it.
inline void SayYes() {
  ClickTwice(*Shown<AffirmCom>("AffirmUI").btn_affirm);
  for (int i = 0; i < 8; ++i) Engine::Get().Step(0.05f);
}

inline void SayYesWhenAsked() {
  if (IsOpen("AffirmUI")) SayYes();
}

}  // namespace velomir

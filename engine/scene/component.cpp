#include "engine/scene/component.h"

#include "engine/base/guard.h"
#include "engine/scene/object.h"

namespace velomir {

bool Component::IsLive() const {
  return isLive_;
}

void Component::SetEnabled(bool isEnabled) {
  isEnabled_ = isEnabled;
  BecomeLive(object_ && object_->IsActiveInWorld());
}

void Component::BecomeLive(bool isObjectActive) {
  const bool isLive = isObjectActive && isEnabled_;
  if (isLive == isLive_) return;
  isLive_ = isLive;
  Guarded(isLive ? "Component.OnEnabled" : "Component.OnDisabled",
          [&] { isLive ? OnEnabled() : OnDisabled(); });
}

}  // namespace velomir

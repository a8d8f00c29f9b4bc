#pragma once

#include "engine/scene/component.h"
#include "framework/res/asset_loader.h"

namespace velomir {

// Lets go of what a loader has brought into the cache when its object ends, but not when the game does.
class DynamicAssetLoaderComponent : public Component {
 public:
  void Set(DynamicAssetLoader* loader) { loader_ = loader; }
  void OnQuit() override { loader_ = nullptr; }
  void OnDestroyed() override {
    if (loader_) loader_->ClearCache();
  }

 private:
  Ref<DynamicAssetLoader> loader_;
};

}  // namespace velomir

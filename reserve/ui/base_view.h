#pragma once

#include "framework/core/module.h"
#include "framework/res/asset_loader.h"

namespace velomir {

// The logic of a part of a screen that is no designed component of its own (those have an ItemView). What it
// loads is kept until the next switch of scenes.
//   Make<TableView>([&](Owned<TableView> made) { view = std::move(made); });
class BaseView : public Module {
 public:
  DynamicAssetLoader loader;

  virtual void AddListener() {}
  virtual void RemoveListener() { StopListening(); }
  void OnMade() { AddListener(); }
};

}  // namespace velomir

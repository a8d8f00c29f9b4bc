#pragma once

#include <string>

#include "engine/draw/picture.h"
#include "engine/scene/object.h"

namespace velomir {

// What objects of the scene are made from, such as an effect:
// Prefab::Find("Effect/Prefabs/eff_coinRain").Make().
class Prefab {
 public:
  using Build = void (*)(SceneObject& object);

  // `build` gives a fresh object its components and children.
  static void Register(const std::string& path, Build build);
  // The one of that path, or else one that shows the picture of that path.
  static Prefab Find(const std::string& path);

  Prefab() = default;
  explicit Prefab(Picture picture) : name_(picture.name), picture_(std::move(picture)) {}

  // A new object, named after the last part of the path.
  SceneObject* Make(SceneObject* parent = nullptr) const;

 private:
  std::string name_;
  Build build_ = nullptr;
  Picture picture_;  // what it shows without a `build_`
};

}  // namespace velomir

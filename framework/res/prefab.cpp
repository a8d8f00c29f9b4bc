/*
 * Turns paths into scene objects: one table, reached through Globals, maps a path to its build
 * function, and `Find` copies that function into the Prefab, so a later `Register` for the path
 * changes only what is found after it.
 */
#include "framework/res/prefab.h"

#include <map>

#include "engine/base/global.h"
#include "engine/scene/renderers.h"

namespace velomir {
namespace {

struct Builds {
  std::map<std::string, Prefab::Build> byPath;
};

}  // namespace

void Prefab::Register(const std::string& path, Build build) {
  Globals::Get<Builds>().byPath[path] = build;
}

Prefab Prefab::Find(const std::string& path) {
  const auto& builds = Globals::Get<Builds>().byPath;
  const auto found = builds.find(path);
  if (found == builds.end()) return Prefab(Pictures::Get(path));
  Prefab prefab;
  prefab.name_ = path;
  prefab.build_ = found->second;
  return prefab;
}

SceneObject* Prefab::Make(SceneObject* parent) const {
  // Without a slash `rfind` gives npos, and npos + 1 wraps to 0, so the whole name is kept;
  // "Effect/Prefabs/eff_coinRain" becomes "eff_coinRain".
  SceneObject* object = SceneObject::Create(name_.substr(name_.rfind('/') + 1), parent);
  if (build_) {
    build_(*object);
  } else {
    object->Add<SpriteRenderer>().SetPicture(picture_);
  }
  return object;
}

}  // namespace velomir

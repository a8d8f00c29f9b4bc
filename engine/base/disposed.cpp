#include "engine/base/disposed.h"

#include <vector>

#include "engine/base/global.h"

namespace velomir {
namespace {

struct Objects {
  std::vector<Owned<Tracked>> list;
  // What ends with them is added while they go.
  ~Objects() {
    while (!list.empty()) std::exchange(list, {});
  }
};

}  // namespace

void Disposed::Add(Owned<Tracked> object) {
  if (!object) return;
  object->Retire();
  Globals::Get<Objects>().list.push_back(std::move(object));
}

void Disposed::Free() {
  if (!Globals::Has<Objects>()) return;
  // What ends with them waits for the next time.
  const auto objects = std::exchange(Globals::Get<Objects>().list, {});
}

}  // namespace velomir

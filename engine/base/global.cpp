#include "engine/base/global.h"

#include <vector>

namespace velomir {
namespace {

std::vector<void (*)()>& Destroyers() {
  static std::vector<void (*)()> list;
  return list;
}

}  // namespace

void Globals::Register(void (*destroy)()) {
  Destroyers().push_back(destroy);
}

void Globals::Clear() {
  // A destructor may ask for another global and so make it again: go on until none is left.
  while (!Destroyers().empty()) {
    auto destroy = Destroyers().back();
    Destroyers().pop_back();
    destroy();
  }
}

}  // namespace velomir

#pragma once

#include "engine/base/global.h"
#include "engine/scene/object.h"

namespace velomir {

// The single instance of a component that somebody puts into the scene. It is none before and after.
template<class T>
class SingletonMonoSimple : public Component {
 public:
  static T* Instance() { return Globals::Get<Slot>().instance.Get(); }

  void OnCreated() override { Globals::Get<Slot>().instance = static_cast<T*>(this); }

 private:
  struct Slot {
    Ref<T> instance;
  };
};

}  // namespace velomir

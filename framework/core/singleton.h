#pragma once

#include <string>

#include "engine/base/disposed.h"
#include "engine/base/global.h"
#include "engine/base/log.h"
#include "engine/scene/object.h"

namespace velomir {

// What all managers go through together: every Init before the first StartUp, every DisposeBefore before the
// first Dispose.
class IMgr {
 public:
  virtual ~IMgr() = default;
  virtual void Init() {}
  virtual void StartUp() {}
  virtual void DisposeBefore() {}
  virtual void Dispose() {}
};

// The single instance of a plain class, made on first use.
template<class T>
class Singleton : public Tracked {
 public:
  static T* Instance() {
    auto& instance = Globals::Get<Slot>().instance;
    if (!instance) {
      instance.reset(new T);
      instance->New();
    }
    return instance.get();
  }

  static bool HasInstance() { return Globals::Has<Slot>() && Globals::Get<Slot>().instance; }

  // Once, when `Instance` can be asked for already.
  virtual void New() {}
  // The next use of `Instance` makes a fresh one. This one is called back no more, and freed when the frame
  // is over, so that a derived class may go on tidying up.
  virtual void Dispose();

 private:
  struct Slot {
    Owned<T> instance;
  };
};

template<class T>
void Singleton<T>::Dispose() {
  auto& instance = Globals::Get<Slot>().instance;
  if (instance.get() == this) Disposed::Add(std::move(instance));
}

// A manager: one instance that lives from one start of the application to its end or restart.
template<class T>
class BaseMgr : public Singleton<T>, public IMgr {
 public:
  void Dispose() override { Singleton<T>::Dispose(); }
};

// Puts a singleton's object where it belongs: "[EngineSingleton]/<group>".
void SetSelfParentRoot(SceneObject& object, const std::string& group);

// A single instance that is a component of the scene, on an object named after its class.
template<class T>
class SingletonMono : public Component {
 public:
  // None once the application has begun to quit.
  static T* Instance() {
    Slot& slot = Globals::Get<Slot>();
    if (!slot.instance && !slot.isAppQuit) CreateInstance();
    return slot.instance.Get();
  }

  static bool HasInstance() { return Globals::Has<Slot>() && Globals::Get<Slot>().instance; }

  SingletonMono() = default;
  SingletonMono(const SingletonMono&) = delete;

  // The group that its object is put under.
  virtual std::string ParentRootName() const { return {}; }
  virtual void New() {}

  void OnQuit() override {
    Globals::Get<Slot>().isAppQuit = true;
    GetObject().Destroy();
  }

 private:
  struct Slot {
    Ref<T> instance;
    bool isAppQuit = false;
  };

  static void CreateInstance() {
    std::string name = TypeName(typeid(T));
    name.erase(0, name.rfind(':') + 1);
    SceneObject& object = *SceneObject::Create(name);
    T& instance = object.Add<T>();
    Globals::Get<Slot>().instance = &instance;
    SetSelfParentRoot(object, instance.ParentRootName());
    instance.New();
  }
};

// A manager with a place in the scene, for work in every frame.
template<class T>
class BaseMonoMgr : public SingletonMono<T>, public IMgr {
 public:
  std::string ParentRootName() const override { return "[Manager]"; }
};

}  // namespace velomir

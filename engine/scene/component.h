#pragma once

#include "engine/base/ref.h"
#include "engine/input/pointer.h"

namespace velomir {

class BoxCollider;
class Renderer;
class SceneObject;

// A piece of behaviour on an object of the scene. Override the hooks that you need; the others cost nothing:
// a hook that was not overridden is dropped from the frame's lists after its first call.
class Component : public Tracked {
 public:
  SceneObject& GetObject() const { return *object_; }
  bool IsEnabled() const { return isEnabled_; }
  void SetEnabled(bool isEnabled);
  // Enabled, on an object that is active with all its parents.
  bool IsLive() const;

  virtual void OnCreated() {}  // inside the call that adds it
  virtual void OnEnabled() {}
  virtual void OnStart() {}  // before its first frame
  virtual void OnUpdate() { wants_[Update] = false; }
  virtual void OnLateUpdate() { wants_[LateUpdate] = false; }
  virtual void OnFixedUpdate() { wants_[FixedUpdate] = false; }
  virtual void OnDisabled() {}
  virtual void OnDestroyed() {}
  virtual void OnFocus(bool) {}
  virtual void OnPause(bool) {}
  virtual void OnQuit() {}
  // True when it has dealt with the event.
  virtual bool OnPointer(PointerEvent&) { return false; }
  // What the world looks for in every frame and under every touch, without a cast.
  virtual const Renderer* AsRenderer() const { return nullptr; }
  virtual const BoxCollider* AsCollider() const { return nullptr; }

 protected:
  Component() = default;
  // A copy belongs to the object that it was copied for.
  Component(const Component& other) : Tracked(other), isEnabled_(other.isEnabled_) {}

 private:
  friend class SceneObject;
  friend class World;
  enum Hook { Update, LateUpdate, FixedUpdate, HookCount };

  void BecomeLive(bool isLive);

  SceneObject* object_ = nullptr;
  bool isEnabled_ = true;
  bool isLive_ = false;
  bool hasStarted_ = false;
  bool wants_[HookCount] = {true, true, true};
};

}  // namespace velomir

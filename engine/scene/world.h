#pragma once

#include <vector>

#include "engine/scene/object.h"

namespace velomir {

class Painter;

// All objects of the scene, and what the frame does with them. It runs without a window.
class World : public PointerPicker {
 public:
  static World& Get();
  ~World() override;

  const std::vector<Owned<SceneObject>>& GetRoots() const { return roots_; }
  // Destroys everything that does not survive a change of scenes, at the end of the frame.
  void ClearScene();

  // --- Steps of the frame, in this order.
  void StepFixed();
  void StepStart();
  void StepUpdate();
  void StepLate();
  void DestroyDoomed();
  // What the cameras see, back to front: by sorting order, then in tree order.
  void Draw(Painter& painter);
  // One object with everything below it, on whatever `place` leads to from its own pixels: an effect on a
  // screen.
  static void DrawObject(const SceneObject& object, Painter& painter, const Affine& place);

  void TellFocus(bool hasFocus);
  void TellPause(bool isPaused);
  void TellQuit();

  // Pointer events reach objects with a collider, seen through the main camera.
  void Pick(Vec2 point, std::vector<Ref<PointerTarget>>& hits) override;

 private:
  friend class SceneObject;
  friend class Component;
  struct Visible {
    int order;
    const SceneObject* object;
    const Component* part;
  };
  struct Doomed {
    Ref<SceneObject> object;
    double at;
  };

  void Step(Component::Hook hook, void (Component::*method)());
  std::vector<Ref<Component>> AllComponents() const;
  template<class Choose>
  static void Collect(const SceneObject& object, int order, std::vector<Visible>& visible,
                      const Choose& choose);
  static void CollectRenderers(const SceneObject& object, std::vector<Visible>& visible);
  static void Sort(std::vector<Visible>& visible);

  std::vector<Owned<SceneObject>> roots_;
  std::vector<Ref<Component>> fresh_;  // not started yet
  std::vector<Ref<Component>> lists_[Component::HookCount];
  std::vector<Doomed> doomed_;
  std::vector<Visible> visible_;
};

}  // namespace velomir

#include "engine/scene/world.h"

#include <algorithm>

#include "engine/base/global.h"
#include "engine/base/guard.h"
#include "engine/draw/display.h"
#include "engine/scene/camera.h"
#include "engine/scene/renderers.h"
#include "engine/time/time.h"

namespace velomir {
namespace {

// The world's y points up and counts units, a picture's points down and counts pixels.
constexpr Affine kPixelsToUnits{1 / kPixelsPerUnit, 0, 0, -1 / kPixelsPerUnit, 0, 0};

}  // namespace

World& World::Get() {
  return Globals::Get<World>();
}

World::~World() {
  while (!roots_.empty()) roots_.back()->DestroyNow();
}

void World::ClearScene() {
  for (const auto& root : roots_) {
    if (!root->isPersistent) root->Destroy();
  }
}

std::vector<Ref<Component>> World::AllComponents() const {
  std::vector<Ref<Component>> all;
  for (const auto& root : roots_) {
    root->Walk([&](SceneObject& object) {
      for (const auto& part : object.parts_) all.push_back(part.component.get());
    });
  }
  return all;
}

void World::Step(Component::Hook hook, void (Component::*method)()) {
  auto& list = lists_[hook];
  // Hooks may add components: those begin in the next frame.
  const std::size_t count = list.size();
  for (std::size_t i = 0; i < count; ++i) {
    Component* component = list[i].Get();
    if (!component || !component->isLive_) continue;
    Guarded("Component", [&] { (component->*method)(); });
  }
  std::erase_if(list, [&](const Ref<Component>& c) { return !c || !c->wants_[hook]; });
}

void World::StepFixed() {
  Step(Component::FixedUpdate, &Component::OnFixedUpdate);
}

void World::StepStart() {
  const auto fresh = std::exchange(fresh_, {});
  for (const Ref<Component>& component : fresh) {
    if (!component) continue;
    if (!component->isLive_) {
      fresh_.push_back(component);
      continue;
    }
    component->hasStarted_ = true;
    Guarded("Component.OnStart", [&] { component->OnStart(); });
    for (auto& list : lists_) list.push_back(component);
  }
}

void World::StepUpdate() {
  Step(Component::Update, &Component::OnUpdate);
}
void World::StepLate() {
  Step(Component::LateUpdate, &Component::OnLateUpdate);
}

void World::DestroyDoomed() {
  // Goodbyes may doom others, which go in the same step.
  for (std::size_t i = 0; i < doomed_.size(); ++i) {
    if (doomed_[i].at > Time::Get().now) continue;
    if (SceneObject* object = doomed_[i].object.Get()) object->DestroyNow();
    doomed_[i].object = nullptr;
  }
  std::erase_if(doomed_, [](const Doomed& doomed) { return !doomed.object; });
}

// Lists the chosen parts of an object and of all below it, back to front.
template<class Choose>
void World::Collect(const SceneObject& object, int order, std::vector<Visible>& visible,
                    const Choose& choose) {
  if (!object.isActive_) return;
  for (const auto& part : object.parts_) {
    if (const Renderer* renderer = part.component->AsRenderer()) order = renderer->sortingOrder;
  }
  for (const auto& part : object.parts_) {
    if (part.component->isLive_ && choose(*part.component)) {
      visible.push_back({order, &object, part.component.get()});
    }
  }
  for (const auto& child : object.children_) Collect(*child, order, visible, choose);
}

void World::CollectRenderers(const SceneObject& object, std::vector<Visible>& visible) {
  Collect(object, 0, visible, [](const Component& part) { return part.AsRenderer() != nullptr; });
}

void World::Sort(std::vector<Visible>& visible) {
  const auto isBehind = [](const Visible& a, const Visible& b) { return a.order < b.order; };
  if (!std::is_sorted(visible.begin(), visible.end(), isBehind)) {
    std::stable_sort(visible.begin(), visible.end(), isBehind);
  }
}

void World::Draw(Painter& painter) {
  visible_.clear();
  for (const auto& root : roots_) CollectRenderers(*root, visible_);
  Sort(visible_);
  for (const Camera* camera : Camera::All()) {
    const Affine toDisplay = camera->GetWorldToDisplay();
    if (camera->clearsDisplay) {
      const Vec2 size = Display::GetSize();
      painter.FillRect({0, 0, size.x, size.y}, {}, camera->background);
    }
    for (const Visible& item : visible_) {
      if (!(camera->layers >> item.object->layer & 1)) continue;
      item.part->AsRenderer()->Draw(painter, toDisplay * (item.object->GetWorldPlace() * kPixelsToUnits));
    }
  }
}

void World::DrawObject(const SceneObject& object, Painter& painter, const Affine& place) {
  std::vector<Visible> visible;
  CollectRenderers(object, visible);
  Sort(visible);
  const Vec3 origin = object.GetPosition();
  const Affine fromWorld = place * kPixelsToUnits.Inverse() * Affine{1, 0, 0, 1, -origin.x, -origin.y};
  for (const Visible& item : visible) {
    item.part->AsRenderer()->Draw(painter, fromWorld * (item.object->GetWorldPlace() * kPixelsToUnits));
  }
}

void World::Pick(Vec2 point, std::vector<Ref<PointerTarget>>& hits) {
  const Camera* camera = Camera::Main();
  if (!camera) return;
  const Vec2 place = camera->DisplayToWorld(point).XY();
  std::vector<Visible> touched;
  const auto isHit = [&](const Component& part) {
    const BoxCollider* box = part.AsCollider();
    return box && box->Contains(place);
  };
  for (const auto& root : roots_) Collect(*root, 0, touched, isHit);
  Sort(touched);
  for (auto it = touched.rbegin(); it != touched.rend(); ++it) {
    hits.push_back(const_cast<SceneObject*>(it->object));
  }
}

void World::TellFocus(bool hasFocus) {
  for (const auto& component : AllComponents()) {
    if (component) Guarded("Component.OnFocus", [&] { component->OnFocus(hasFocus); });
  }
}
void World::TellPause(bool isPaused) {
  for (const auto& component : AllComponents()) {
    if (component) Guarded("Component.OnPause", [&] { component->OnPause(isPaused); });
  }
}
void World::TellQuit() {
  for (const auto& component : AllComponents()) {
    if (component) Guarded("Component.OnQuit", [&] { component->OnQuit(); });
  }
}

}  // namespace velomir

#include "engine/scene/object.h"

#include <algorithm>

#include "engine/base/guard.h"
#include "engine/scene/world.h"
#include "engine/time/time.h"

namespace velomir {

SceneObject* SceneObject::Create(std::string name, SceneObject* parent) {
  Owned<SceneObject> object(new SceneObject(std::move(name)));
  SceneObject* created = object.get();
  created->parent_ = parent;
  created->Siblings().push_back(std::move(object));
  return created;
}

SceneObject::~SceneObject() {
  // Children and parts go while the object is still whole.
  while (!parts_.empty()) parts_.pop_back();
  while (!children_.empty()) children_.pop_back();
}

std::vector<Owned<SceneObject>>& SceneObject::Siblings() const {
  return parent_ ? parent_->children_ : World::Get().roots_;
}

void SceneObject::SetParent(SceneObject* parent, bool keepsWorldPlace) {
  for (SceneObject* above = parent; above; above = above->parent_) {
    if (above == this) throw std::logic_error("can't put " + name + " below itself");
  }
  const Affine place = GetWorldPlace();
  const float depth = GetPosition().z;
  auto& siblings = Siblings();
  const auto self = siblings.begin() + GetSiblingIndex();
  Owned<SceneObject> object = std::move(*self);
  siblings.erase(self);
  parent_ = parent;
  Siblings().push_back(std::move(object));
  MarkMoved();
  if (keepsWorldPlace) {
    const Affine above = parent ? parent->GetWorldPlace() : Affine();
    const Affine local = above.Inverse() * place;
    position_ = {local.tx, local.ty, depth - (parent ? parent->GetPosition().z : 0)};
    rotation_.z = std::atan2(local.b, local.a) * 180 / kPi;
    const float flatX = std::cos(rotation_.y * kPi / 180), flatY = std::cos(rotation_.x * kPi / 180);
    const float scaleX = std::hypot(local.a, local.b), scaleY = std::hypot(local.c, local.d);
    const float turned = local.a * local.d - local.b * local.c < 0 ? -1.f : 1.f;
    // Turned edge-on, a thing has no width that could tell its scale.
    if (std::abs(flatX) > 0.001f && scaleX > 0) scale_.x = scaleX / flatX;
    if (std::abs(flatY) > 0.001f && scaleY > 0) scale_.y = turned * scaleY / flatY;
    MarkMoved();
  }
  UpdateLiveness(!parent || parent->IsActiveInWorld());
}

SceneObject* SceneObject::GetChild(int index) const {
  return index >= 0 && index < GetChildCount() ? children_[index].get() : nullptr;
}

int SceneObject::GetSiblingIndex() const {
  const auto& siblings = Siblings();
  const auto self =
      std::find_if(siblings.begin(), siblings.end(), [&](const auto& s) { return s.get() == this; });
  return static_cast<int>(self - siblings.begin());
}

void SceneObject::SetSiblingIndex(int index) {
  auto& siblings = Siblings();
  const int from = GetSiblingIndex();
  const int to = std::clamp(index, 0, static_cast<int>(siblings.size()) - 1);
  const auto begin = siblings.begin();
  if (from < to) std::rotate(begin + from, begin + from + 1, begin + to + 1);
  if (from > to) std::rotate(begin + to, begin + from, begin + from + 1);
}

void SceneObject::SetAsLastSibling() {
  SetSiblingIndex(static_cast<int>(Siblings().size()));
}

SceneObject* SceneObject::Find(std::string_view path) const {
  const std::size_t slash = path.find('/');
  const std::string_view first = path.substr(0, slash);
  for (const auto& child : children_) {
    if (child->name != first) continue;
    if (slash == path.npos) return child.get();
    if (SceneObject* found = child->Find(path.substr(slash + 1))) return found;
  }
  return nullptr;
}

SceneObject* SceneObject::FindInWorld(std::string_view name) {
  const auto search = [&](const auto& self, const std::vector<Owned<SceneObject>>& objects) -> SceneObject* {
    for (const auto& object : objects) {
      if (!object->isActive_) continue;
      if (object->name == name) return object.get();
      if (SceneObject* found = self(self, object->children_)) return found;
    }
    return nullptr;
  };
  return search(search, World::Get().roots_);
}

void SceneObject::Walk(const std::function<void(SceneObject&)>& visit) {
  visit(*this);
  for (std::size_t i = 0; i < children_.size(); ++i) children_[i]->Walk(visit);
}

void SceneObject::MarkMoved() {
  if (!isPlaceKnown_) return;
  isPlaceKnown_ = false;
  for (const auto& child : children_) child->MarkMoved();
}

void SceneObject::SetLocalPosition(Vec3 position) {
  position_ = position;
  MarkMoved();
}
void SceneObject::SetLocalRotation(Vec3 degrees) {
  rotation_ = degrees;
  MarkMoved();
}
void SceneObject::SetLocalScale(Vec3 scale) {
  scale_ = scale;
  MarkMoved();
}

const Affine& SceneObject::GetWorldPlace() const {
  if (isPlaceKnown_) return worldPlace_;
  const float angle = rotation_.z * kPi / 180;
  const float cosine = rotation_.z == 0 ? 1 : std::cos(angle), sine = rotation_.z == 0 ? 0 : std::sin(angle);
  const float width = scale_.x * (rotation_.y == 0 ? 1 : std::cos(rotation_.y * kPi / 180));
  const float height = scale_.y * (rotation_.x == 0 ? 1 : std::cos(rotation_.x * kPi / 180));
  const Affine local{cosine * width, sine * width, -sine * height, cosine * height, position_.x, position_.y};
  worldPlace_ = parent_ ? parent_->GetWorldPlace() * local : local;
  isPlaceKnown_ = true;
  return worldPlace_;
}

Vec3 SceneObject::GetPosition() const {
  const Affine& place = GetWorldPlace();
  float depth = 0;
  for (const SceneObject* object = this; object; object = object->parent_) depth += object->position_.z;
  return {place.tx, place.ty, depth};
}

void SceneObject::SetPosition(Vec3 position) {
  if (!parent_) return SetLocalPosition(position);
  const Vec2 local = parent_->GetWorldPlace().Inverse()(position.XY());
  SetLocalPosition({local, position.z - parent_->GetPosition().z});
}

float SceneObject::GetRotation() const {
  const Affine& place = GetWorldPlace();
  return std::atan2(place.b, place.a) * 180 / kPi;
}

bool SceneObject::IsActiveInWorld() const {
  for (const SceneObject* object = this; object; object = object->parent_) {
    if (!object->isActive_) return false;
  }
  return true;
}

void SceneObject::SetActive(bool isActive) {
  if (isActive_ == isActive) return;
  isActive_ = isActive;
  UpdateLiveness(!parent_ || parent_->IsActiveInWorld());
}

void SceneObject::UpdateLiveness(bool isParentActive) {
  const bool isActive = isParentActive && isActive_;
  // Hooks may add or remove parts and children.
  for (std::size_t i = 0; i < parts_.size(); ++i) parts_[i].component->BecomeLive(isActive);
  for (std::size_t i = 0; i < children_.size(); ++i) children_[i]->UpdateLiveness(isActive);
}

void SceneObject::Adopt(Owned<Component> component, Copier copier) {
  Ref<Component> added = component.get();
  added->object_ = this;
  parts_.push_back({std::move(component), copier});
  added->OnCreated();
  if (!added) return;
  World& world = World::Get();
  world.fresh_.push_back(added);
  added->BecomeLive(IsActiveInWorld());
}

void SceneObject::Remove(Component* component) {
  const auto found = std::find_if(parts_.begin(), parts_.end(),
                                  [&](const Part& p) { return p.component.get() == component; });
  if (found == parts_.end()) return;
  Owned<Component> removed = std::move(found->component);
  parts_.erase(found);
  removed->BecomeLive(false);
  Guarded("Component.OnDestroyed", [&] { removed->OnDestroyed(); });
}

bool SceneObject::OnPointer(PointerEvent& event) {
  bool isHandled = false;
  // A handler may destroy the object.
  const Ref<SceneObject> self = this;
  for (std::size_t i = 0; self && i < parts_.size(); ++i) {
    if (parts_[i].component->IsLive() && parts_[i].component->OnPointer(event)) isHandled = true;
  }
  return isHandled;
}

void SceneObject::Destroy(float delay) {
  if (delay <= 0) isDoomed_ = true;
  World::Get().doomed_.push_back({this, Time::Get().now + delay});
}

void SceneObject::SayGoodbye() {
  if (hasSaidGoodbye_) return;
  hasSaidGoodbye_ = true;
  isDoomed_ = true;
  for (std::size_t i = 0; i < children_.size(); ++i) children_[i]->SayGoodbye();
  for (std::size_t i = 0; i < parts_.size(); ++i) {
    Component& component = *parts_[i].component;
    component.BecomeLive(false);
    Guarded("Component.OnDestroyed", [&] { component.OnDestroyed(); });
  }
}

void SceneObject::RetireTree() {
  for (auto& child : children_) child->RetireTree();
  for (auto& part : parts_) part.component->Retire();
  Retire();
}

void SceneObject::DestroyNow() {
  if (hasSaidGoodbye_) return;
  SayGoodbye();
  auto& siblings = Siblings();
  const auto self = siblings.begin() + GetSiblingIndex();
  Owned<SceneObject> object = std::move(*self);
  siblings.erase(self);
  RetireTree();
}

SceneObject* SceneObject::Clone(SceneObject* parent) const {
  SceneObject* copy = Create(name + "(Clone)", parent);
  CopyInto(*copy);
  return copy;
}

void SceneObject::CopyInto(SceneObject& copy) const {
  copy.tag = tag;
  copy.layer = layer;
  copy.position_ = position_;
  copy.rotation_ = rotation_;
  copy.scale_ = scale_;
  copy.isActive_ = isActive_;
  copy.MarkMoved();
  for (const auto& child : children_) child->CopyInto(*Create(child->name, &copy));
  for (const Part& part : parts_) {
    if (part.copier) copy.Adopt(Owned<Component>(part.copier(*part.component)), part.copier);
  }
}

}  // namespace velomir

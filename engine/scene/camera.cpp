#include "engine/scene/camera.h"

#include <algorithm>

#include "engine/base/global.h"
#include "engine/draw/display.h"
#include "engine/scene/object.h"

namespace velomir {
namespace {

struct Cameras {
  std::vector<Camera*> list;
};

}  // namespace

const std::vector<Camera*>& Camera::All() {
  return Globals::Get<Cameras>().list;
}

Camera* Camera::Main() {
  for (Camera* camera : All()) {
    if (camera->GetObject().tag == "MainCamera") return camera;
  }
  return nullptr;
}

void Camera::OnEnabled() {
  auto& list = Globals::Get<Cameras>().list;
  list.push_back(this);
  std::stable_sort(list.begin(), list.end(),
                   [](const Camera* a, const Camera* b) { return a->depth < b->depth; });
}

void Camera::OnDisabled() {
  if (Globals::Has<Cameras>()) std::erase(Globals::Get<Cameras>().list, this);
}

Camera::~Camera() {
  Camera::OnDisabled();
}

Vec2 Camera::GetHalfSize() const {
  const Vec2 pixels = Display::GetSize();
  return {halfHeight * pixels.x / pixels.y, halfHeight};
}

Affine Camera::GetWorldToDisplay() const {
  const Vec2 pixels = Display::GetSize();
  const float scale = pixels.y / 2 / halfHeight;
  const Affine& eye = GetObject().GetWorldPlace();
  // An eye that is turned sees the world turned the other way.
  const Affine turn{eye.a, eye.c, eye.b, eye.d};
  return Affine{scale, 0, 0, -scale, pixels.x / 2, pixels.y / 2} * turn *
         Affine{1, 0, 0, 1, -eye.tx, -eye.ty};
}

Vec3 Camera::DisplayToWorld(Vec2 point) const {
  return {GetWorldToDisplay().Inverse()(point), 0};
}

}  // namespace velomir

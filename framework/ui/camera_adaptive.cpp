#include "framework/ui/camera_adaptive.h"

#include <algorithm>
#include <cmath>
#include <limits>

#include "engine/scene/object.h"
#include "engine/scene/renderers.h"

namespace velomir {

float CameraAdaptive::GetAdaptedSize() const {
  if (!isOrthographic) {
    constexpr float kNearest = 0.1f;  // from within the world nothing could be seen
    const float distance = std::max(kNearest, std::abs(GetObject().GetPosition().z));
    return distance * std::tan(Get3DFOV() / 2 * kPi / 180);
  }
  const float taller = ScreenConst::CurrAspectRatio() / ScreenConst::StandardAspectRatio;
  return std::max(1.f, taller) * orthographicSize;
}

float CameraAdaptive::Get3DFOV() {
  const float height = std::round(ScreenConst::StandardWidth * ScreenConst::CurrAspectRatio());
  return 60 * std::max(1.f, height / ScreenConst::StandardHeight);
}

void CameraAdaptive::DoAdaptive() {
  fittedTo_ = Display::GetSize();
  if (auto* camera = GetObject().Get<Camera>()) camera->halfHeight = GetAdaptedSize();
}

void CameraAdaptive::OnUpdate() {
  if (fittedTo_ != Display::GetSize()) DoAdaptive();
}

void Camera2DBGAdaptive::OnStart() {
  auto* camera = GetObject().Get<Camera>();
  if (camera)
    camera->halfHeight = std::max(camera->halfHeight, devWidth / 2 * ScreenConst::CurrAspectRatio());
}

void SpriteFullAdaptive::DoAdaptive() {
  const Camera* camera = Camera::Main();
  auto* sprite = GetObject().Get<SpriteRenderer>();
  if (!camera || !sprite) return;
  sprite->sortingOrder = std::numeric_limits<int>::min() + 1;
  const Vec2 seen = camera->GetHalfSize() * (2 * kPixelsPerUnit), size = sprite->GetSize();
  GetObject().SetPosition(camera->GetObject().GetPosition());
  GetObject().SetLocalScale({seen.x / size.x, seen.y / size.y, 1});
}

}  // namespace velomir

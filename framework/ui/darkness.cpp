#include "framework/ui/darkness.h"

#include <algorithm>

#include "engine/ui/stage.h"

namespace velomir {

Tween* UIMask::Fade(float share, float seconds) {
  Tween::KillAll(this);
  return Tween::To(this, share_, share, seconds, [this](float now) { share_ = now; })->SetRealTime();
}

void UIMask::Leave() {
  if (share_ == 0) return Dispose();
  isLeaving_ = true;
  Fade(0)->OnComplete({this, &UiObject::Dispose});
}

UIMask& Darkness::Add(UiComponent& layer, Color color) {
  UIMask& mask = layer.Add(Owned<UIMask>(new UIMask));
  masks_.push_back(&mask);
  mask.name = "UIMask";
  mask.whole_ = color;
  mask.SetColor({0, 0, 0, 0});
  mask.SetShape(UiGraph::Shape::Box);
  mask.SetSize(layer.GetSize());
  mask.SetPins(Pin::Fill, Pin::Fill);
  mask.Fade(1);
  return mask;
}

void Darkness::Receive(const UiObject& newest, bool isPage) {
  for (const Ref<UIMask>& mask : masks_) {
    if (!mask || !mask->isLeaving_ || UiStage::IsOver(*mask, newest) == isPage) continue;
    mask->SetParent(*newest.GetParent(), isPage ? -1 : newest.GetIndex());
  }
}

// From the front to the back, each adds what the ones before have left to it.
void Darkness::Share() {
  std::erase_if(masks_, [](const Ref<UIMask>& mask) { return !mask; });
  std::ranges::sort(masks_, [](const auto& a, const auto& b) { return UiStage::IsOver(*a, *b); });
  light_ = 1;
  for (const Ref<UIMask>& mask : masks_) {
    if (!mask->IsShown()) continue;
    Color color = mask->whole_;
    const float light = std::min(light_, std::max(1 - color.a, light_ - color.a * mask->share_));
    color.a = light < light_ ? 1 - light / light_ : 0;
    mask->SetColor(color);
    light_ = light;
  }
}

}  // namespace velomir

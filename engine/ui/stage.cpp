/*
 * Keeps all layers under one root that is scaled from design units to the display. Layers and
 * screens are pinned to fill it and start at its size. Drawing refits the root first, then goes
 * through the layers from the lowest up; picking asks the root and puts the wall behind its hits.
 */
#include "engine/ui/stage.h"

#include <algorithm>

#include "engine/draw/display.h"

namespace velomir {

class UiStage::Root : public UiGroup {
 public:
  // A display of 1080 × 2400 gives min(1.5, 1.875) = 1.5, and so a size of 720 × 1600.
  void Fit(Vec2 display) {
    if (display == display_) return;
    display_ = display;
    const float scale = std::min(display.x / kDesignSize.x, display.y / kDesignSize.y);
    SetScale(scale);
    SetPivot({});
    SetSize(display * (1 / scale));
  }

  // Runs parallel to the root's parts and stays sorted, so a layer must be added to both at the
  // same index.
  std::vector<int> orders;  // of the layers

 private:
  Vec2 display_;
};

UiStage::UiStage() : root_(new Root) {
  root_->name = "Stage";
  Fit();
}

UiStage::~UiStage() = default;

UiComponent& UiStage::AddLayer(std::string name, int order) {
  const auto place = std::upper_bound(root_->orders.begin(), root_->orders.end(), order);
  // Taken before the insertion, which invalidates the iterator. With orders 0, 10, 10, another 10
  // gets index 3 and a 5 gets index 1.
  const int index = static_cast<int>(place - root_->orders.begin());
  root_->orders.insert(place, order);
  Owned<UiComponent> layer(new UiComponent);
  layer->name = std::move(name);
  layer->SetPins(Pin::Fill, Pin::Fill);
  layer->SetSize(GetSize());
  return root_->Add(std::move(layer), index);
}

UiComponent& UiStage::Show(Owned<UiComponent> screen, UiComponent& layer) {
  screen->SetPins(Pin::Fill, Pin::Fill);
  screen->SetSize(GetSize());
  const Rect clear = Display::GetSafeArea();
  const Vec2 display = Display::GetSize();
  // The safe area is in display pixels: at a scale of 1.5, a notch of 90 keeps 60 units clear.
  const float scale = 1 / GetScale();
  screen->KeepEdgesClear(Vec2{clear.x, clear.y} * scale,
                         (display - Vec2{clear.Right(), clear.Bottom()}) * scale);
  return layer.Add(std::move(screen));
}

// Both must be direct children of a layer, because the parent's index is taken as the layer's.
bool UiStage::IsOver(const UiObject& part, const UiObject& other) {
  const int layer = part.GetParent()->GetIndex(), otherLayer = other.GetParent()->GetIndex();
  return layer == otherLayer ? part.GetIndex() > other.GetIndex() : layer > otherLayer;
}

void UiStage::Fit() {
  root_->Fit(Display::GetSize());
}

Vec2 UiStage::GetSize() const {
  return root_->GetSize();
}
float UiStage::GetScale() const {
  return root_->UiObject::GetScale().x;
}
Vec2 UiStage::ToDisplay(Vec2 point) const {
  return root_->ToDisplay(point);
}
Vec2 UiStage::FromDisplay(Vec2 point) const {
  return root_->FromDisplay(point);
}

void UiStage::Draw(Painter& painter, int first, int end) {
  Fit();
  if (!isEnabled) return;
  for (int i = first; i < std::min(end, root_->GetPartCount()); ++i) root_->GetPart(i).Draw({painter});
}

void UiStage::Pick(Vec2 display, std::vector<Ref<PointerTarget>>& hits) {
  if (isEnabled && root_->Pick(display, hits)) hits.push_back(&wall_);
}

}  // namespace velomir

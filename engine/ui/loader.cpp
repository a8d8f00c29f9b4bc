/*
 * Turns an address into something to see. A new address first drops the item shown so far; then
 * its scheme decides whether an item is built as the only part, a picture is asked for and comes
 * back later through SetPictureOf, or a path goes straight to the image. An item is fitted again
 * on each change of size.
 */
#include "engine/ui/loader.h"

#include <algorithm>

#include "engine/ui/items.h"
#include "engine/ui/services.h"

namespace velomir {

void UiLoader::SetUrl(std::string_view url) {
  if (url == url_) return;
  url_ = url;
  // Asked before the parts go, so that the parent hears only when empty turns to filled or back.
  const bool wasEmpty = IsEmpty();
  parts_.clear();
  if (url_.starts_with("ui://")) {
    SetPicture(Picture{});
    ShowItem();
  } else if (url_.find("://") != url_.npos) {
    SetPicture(Picture{});
    UiServices::Get().loadPicture(*this, url_);
  } else {
    SetPicture(url_);
  }
  if (wasEmpty != IsEmpty()) TellParent();
}

// One that can't be had leaves what is there, and is asked for again when its address is set again.
void UiLoader::SetPictureOf(const std::string& url, const Picture& picture) {
  if (url != url_) return;
  if (!picture) return url_.clear();
  SetPicture(picture);
}

void UiLoader::ShowItem() {
  AdoptPart(UiItems::Create(url_));
  FitItem();
}

UiComponent* UiLoader::GetItem() const {
  return parts_.empty() ? nullptr : static_cast<UiComponent*>(parts_[0].get());
}

void UiLoader::FitItem() {
  UiComponent* const item = GetItem();
  if (!item) return;
  const Vec2 size = GetSize(), own = item->GetSize();
  if (own.x <= 0 || own.y <= 0) return;
  // The smaller ratio keeps the whole item inside: one of 100 x 50 in 200 x 200 gets min(2, 4) =
  // 2. A loader without a size shows it unscaled.
  const float scale = size == Vec2{} ? 1 : std::min(size.x / own.x, size.y / own.y);
  item->SetScale(scale);
  // It is scaled about its middle.
  item->SetPosition((size - own) * 0.5f);
}

void UiLoader::OnResized(Vec2) {
  FitItem();
}

bool UiLoader::Set(Property property, const PropertyValue& value) {
  if (property == Property::Picture) return SetUrl(std::get<std::string>(value)), true;
  return UiImage::Set(property, value);
}

PropertyValue UiLoader::Get(Property property) const {
  return property == Property::Picture ? url_ : UiImage::Get(property);
}

}  // namespace velomir

#pragma once

#include "engine/ui/image.h"

namespace velomir {

class UiComponent;

// Shows whatever an address names, fitted into its size: a designed item ("ui://common/coin"), a picture by
// asset path, or one from the web.
class UiLoader : public UiImage {
 public:
  UiLoader() { mode_ = Mode::Contain; }

  void SetUrl(std::string_view url);
  const std::string& GetUrl() const { return url_; }
  // For pictures that arrive late: dropped when the loader wants another one by now.
  void SetPictureOf(const std::string& url, const Picture& picture);
  // The item that it shows, or none.
  UiComponent* GetItem() const;

  bool Set(Property property, const PropertyValue& value) override;
  PropertyValue Get(Property property) const override;

 protected:
  bool IsEmpty() const override { return UiImage::IsEmpty() && parts_.empty(); }
  void OnResized(Vec2 change) override;

 private:
  void ShowItem();
  void FitItem();

  std::string url_;
};

}  // namespace velomir

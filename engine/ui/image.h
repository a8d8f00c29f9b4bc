#pragma once

#include "engine/draw/picture.h"
#include "engine/ui/object.h"

namespace velomir {

// A picture, stretched to its size; one with a nine-slice keeps its rim. Without a size it has its own.
class UiImage : public UiObject {
 public:
  // Round ones cover the circle that fits into the size, as portraits do.
  enum class Mode : std::uint8_t { Stretch, Contain, Cover, Round };
  enum class FillFrom : std::uint8_t { Left, Right, Top, Bottom, Clock };

  void SetPicture(const Picture& picture);
  // By asset path; an empty one shows nothing.
  void SetPicture(std::string_view path);
  const Picture& GetPicture() const { return picture_; }
  void SetColor(Color color) { color_ = color; }
  // The share of it that is drawn, from 0 to 1.
  void SetFill(float fill) { fill_ = fill; }
  // One without a picture takes no room.
  bool IsShown() const override { return UiObject::IsShown() && !IsEmpty(); }

  bool Set(Property property, const PropertyValue& value) override;
  PropertyValue Get(Property property) const override;

 protected:
  virtual bool IsEmpty() const { return picture_.size == Vec2{}; }
  void DrawSelf(const UiPen& pen) const override;
  bool IsSolid() const override { return true; }

  Mode mode_ = Mode::Stretch;

 private:
  // From the picture's own pixels to those of the part.
  Affine GetFit() const;
  Vertex GetVertex(Vec2 place, Color color) const;
  void DrawClock(const UiPen& pen) const;
  void DrawRound(const UiPen& pen) const;

  Picture picture_;
  std::string path_;
  Color color_;
  float fill_ = 1;
  FillFrom fillFrom_ = FillFrom::Left;
  bool hasOwnSize_ = true;
};

}  // namespace velomir

#pragma once

#include <optional>

#include "engine/ui/object.h"

namespace velomir {

// Parts that belong together. Pages and transitions treat them as one, and it can lay them out in a row, a
// column or a grid; hidden ones take no room then. It can also be as high as the lists and columns in it
// need, up to the height that it has been given.
class UiGroup : public UiObject {
 public:
  template<class T>
  T& Add(Owned<T> part, int index = -1) {
    T& added = *part;
    AdoptPart(std::move(part), index);
    return added;
  }
  Owned<UiObject> Remove(UiObject& part);
  void DisposeParts();

  int GetPartCount() const { return static_cast<int>(parts_.size()); }
  UiObject& GetPart(int index) const { return *parts_.at(index); }
  // The one of that name here or in the groups within, or none.
  UiObject* FindPart(std::string_view name) const;

  bool Set(Property property, const PropertyValue& value) override;
  PropertyValue Get(Property property) const override;

  float GetWantedWidth() const override;
  void SetWidest(float width) override;

 protected:
  friend class UiObject;
  enum class Layout : std::uint8_t { None, Row, Column, Grid, Spread };

  void OnResized(Vec2 change) override;
  void OnPartResized(UiObject& part) override;
  void KeepClear(Vec2 start, Vec2 end) override;
  // Parts inside count as its own when a name is looked up.
  virtual bool IsTransparent() const { return true; }

  // Puts the parts where the layout wants them.
  virtual void Arrange();
  // How much more room the lists and columns that grow with it need than they have; less than 0 where they
  // need less. They can get `spare`.
  virtual std::optional<float> GetMissingHeight(float spare) const;
  // What it holds has changed.
  void TellHolder();

  std::uint8_t columns_ = 1;
  float gap_ = 0;

 private:
  void ArrangeLine(bool isRow);
  void ShareWidth(float room);
  void Hug(bool isRoomNew = false);
  void ArrangeGrid();
  void FollowContent();

  Layout layout_ = Layout::None;
  std::uint8_t align_ = 0, valign_ = 0;  // start, middle, end
  bool isArranging_ = false, isHugging_ = false;
  float margin_ = -1;  // beside the widest content, when its width follows that
  float smallestWidth_ = 0;
  bool isAsHighAsContent_ = false;
  float widest_ = INFINITY;
  float length_ = 0;                  // of a line, with all that is shown
  std::uint8_t hug_ = 0;              // not at all, from its top, about its middle
  double standsFrom_ = 0;             // then it has come up
  float spareHeight_ = 0, lead_ = 0;  // what it needn't have, and how much of it lies above
};

}  // namespace velomir

#include "reserve/ui/ui_package_helper.h"

#include <gtest/gtest.h>

#include "engine/input/pointer_system.h"
#include "engine/ui/stage.h"

namespace velomir {
namespace {

TEST(UiPackageHelper, WhatIsDroppedLearnsWhereItFell) {
  UiStage stage;
  PointerSystem& pointers = PointerSystem::Get();
  pointers.AddPicker(&stage);
  UiComponent& layer = stage.AddLayer("layer", 0);
  const auto add = [&](float x) -> UiComponent& {
    UiComponent& part = layer.Add(Owned<UiComponent>(new UiComponent));
    part.SetPosition({x, 0});
    part.SetSize({100, 100});
    return part;
  };
  UiComponent &left = add(0), &middle = add(200), &right = add(400);
  std::string heard;
  const auto learn = [&](const Payload& target) {
    heard += target.Is<std::string>() ? *target.Get<std::string>() : "itself";
  };
  left.On(PointerEventType::BeginDrag).Add({&left, [] {}});
  const auto dropAt = [&](float x) {
    pointers.Press(0, {50, 50});
    pointers.Move(0, {x, 50});
    pointers.Release(0, {x, 50});
    return std::exchange(heard, "");
  };
  UiPackageHelper::SetDrop(middle, "nothing");
  UiPackageHelper::SetDrop(middle, "a shelf");
  UiPackageHelper::SetDrop(right);
  EXPECT_EQ(dropAt(250), "");  // it carries nothing
  left.data = EventObjWithParam{{&left, learn}};
  EXPECT_EQ(dropAt(250), "a shelf");
  EXPECT_EQ(dropAt(450), "itself");
  EXPECT_EQ(dropAt(650), "");
}

}  // namespace
}  // namespace velomir

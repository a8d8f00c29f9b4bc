/*
 * Checks when a property calls its handler, which gets the old and the new value.
 */
#include "reserve/core/bindable_property.h"

#include <gtest/gtest.h>

#include <optional>

namespace velomir {
namespace {

TEST(BindableProperty, TellsItsHandlerOfChanges) {
  std::vector<std::pair<int, int>> heard;
  using Property = BindableProperty<int>;
  Property property(1, Property::ValueChangedHandler::Detached(
                           [&](int oldValue, int newValue) { heard.emplace_back(oldValue, newValue); }));
  property.Value(1);
  property.Value(2);
  property.SetValue(3);
  property.UpdateCurrValue();
  // Setting 1 over 1 is silent, 2 reports {1, 2}, SetValue stores 3 silently, and UpdateCurrValue
  // then reports 3 as both old and new.
  EXPECT_EQ(heard, (std::vector<std::pair<int, int>>{{1, 2}, {3, 3}}));
  EXPECT_EQ(property.ToString(), "3");
  EXPECT_EQ(BindableProperty<std::optional<int>>().ToString(), "null");
}

}  // namespace
}  // namespace velomir

#pragma once

#include <string>

#include "framework/core/dispatcher.h"

namespace velomir {

template<class T>
struct ChangeValue {
  T oldValue{};
  T newValue{};
};

// Tells who displays a value of the player's record that it has changed: one hub a type, keyed by the value's
// name.
template<class T>
class PreferencesDispatcher : public BaseDispatcher<PreferencesDispatcher<T>, std::string, ChangeValue<T>> {};

}  // namespace velomir

#pragma once

#include "app/config/text.h"
#include "framework/core/app.h"
#include "framework/core/dispatcher.h"

namespace velomir {

// For buttons: raises an event, or says in a tip that its feature comes later while nobody answers to it.
template<class Event>
void OpenFeature(Event event, Payload args = {}) {
  if (HasListener(event)) {
    Raise(event, std::move(args));
  } else {
    App::ShowTipsUI(GetText("Comes_Later"));
  }
}

}  // namespace velomir

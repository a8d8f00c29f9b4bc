#pragma once

#include <string_view>
#include <utility>

namespace velomir {

// Logs the exception that is being handled. Only for use inside a catch block.
void LogFailure(std::string_view where);

// Runs a callback so that its failure costs only itself. Tells whether it ran to its end.
template<class Function>
bool Guarded(std::string_view where, Function&& function) {
  try {
    std::forward<Function>(function)();
    return true;
  } catch (...) {
    LogFailure(where);
    return false;
  }
}

}  // namespace velomir

#pragma once

#include <nlohmann/json.hpp>

#include "engine/base/json.h"

namespace velomir {

// For texts that people read.
template<class T>
std::string ToJsonIndented(const T& record) {
  return ParseJson(ToJsonText(record)).dump(2);
}

}  // namespace velomir

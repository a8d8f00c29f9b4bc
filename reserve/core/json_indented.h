#pragma once

#include <nlohmann/json.hpp>

#include "engine/base/json.h"

namespace velomir {

namespace SerializeUtil {

// For texts that people read.
template<class T>
std::string ToJsonIndented(const T& record) {
  return ParseJson(SerializeUtil::ToJson(record)).dump(2);
}

}  // namespace SerializeUtil

}  // namespace velomir

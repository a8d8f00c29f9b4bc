#pragma once

#include <span>

#include "engine/base/fields.h"

namespace velomir {

struct TableType {
  const char* name;
  const TypeInfo& (*row)();
};

// The configuration tables, in the order in which they are read.
std::span<const TableType> Tables();

}  // namespace velomir

#pragma once

#include <span>

#include "engine/base/fields.h"
#include "framework/core/config_mgr.h"

namespace velomir {

struct TableType {
  const char* name;
  const TypeInfo& (*row)();
  IVOModel* (*model)();
};

// The configuration tables, in the order in which they are read.
std::span<const TableType> Tables();

}  // namespace velomir

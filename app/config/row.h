#pragma once

#include <vector>

#include "engine/base/fields.h"
#include "framework/core/base_vo.h"

// A row class names its table and its columns once:
//   struct PropVO : BaseVO {
//     int type = 0;
//     TABLE(Prop, type)
//   };
// `id` is a column of every table. Columns that no code reads are columns still: documents hold them, and the
// server is told of some by name.

#define TABLE(Name, ...)                       \
  static constexpr const char* voName = #Name; \
  const char* VOName() const override {        \
    return voName;                             \
  }                                            \
  FIELDS(Name##VO, id __VA_OPT__(, ) __VA_ARGS__)

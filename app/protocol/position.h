#pragma once

#include <fmt/format.h>

#include "engine/base/fields.h"
#include "framework/core/base_vo.h"

namespace velomir {

// The cell of a table that allows a change of a balance, as the server is told: `conf_pos` and `from`.
struct ConfigPos {
  ConfigPos() = default;
  ConfigPos(const BaseVO& row, const std::string& column)
      : conf_pos{fmt::format(R"(["{}",{},"{}"])", row.VOName(), row.index, column)},
        from(fmt::format("{}_{}_{}", row.VOName(), row.index, column)) {}

  AnyJson conf_pos;
  std::string from;
  FIELDS(ConfigPos, conf_pos, from)
  bool operator==(const ConfigPos&) const = default;
};

}  // namespace velomir

#pragma once

#include "framework/core/config_mgr.h"

namespace velomir {

// Reads the tables of the build as the game reads them.
void LoadTables();

// What a table says. Designers change it: tests ask instead of quoting it.
template<class Row>
const Row& RowOf(int id) {
  return *BaseVOModel<Row>::Instance()->GetVO(id);
}

}  // namespace velomir

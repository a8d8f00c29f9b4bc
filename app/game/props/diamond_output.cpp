#include "app/game/props/diamond_output.h"

#include <algorithm>

#include "app/config/round_tables.h"
#include "app/session/credit_service.h"
#include "engine/base/random.h"
#include "framework/core/config_mgr.h"

namespace velomir {

const DiamondOutputVO& GetDiamondOutput() {
  const auto& rows = VOModel<DiamondOutputVO>::Instance()->GetList();
  const auto credit = static_cast<float>(CreditService::Instance()->GetCredit());
  const auto row = std::ranges::find_if(rows, [&](const auto& row) { return row.diamondInterval >= credit; });
  return row == rows.end() ? rows.back() : *row;
}

int DrawDiamonds(const std::vector<int>& range) {
  return Random::Range(range.front(), range.back() + 1);
}

}  // namespace velomir

#include "app/session/player_game_data.h"

#include "app/config/round_tables.h"
#include "framework/core/config_mgr.h"

namespace velomir {

std::optional<std::vector<int>> PlayerGameData::NextFixedDeal() {
  const auto& deals = *VOModel<FixedPartyVO>::Instance();
  if (prefs->fixedPartyCount >= deals.GetCount()) return {};
  const FixedPartyVO* deal = deals.GetVO(++prefs->fixedPartyCount);
  if (!deal) return {};
  return deal->cards;
}

}  // namespace velomir

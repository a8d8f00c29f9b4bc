#include "server/rewards.h"

namespace velomir::server {

Rewards Theme(const Claim& claim) {
  bool forSale = claim.row.Whole("themeType") == 2 && claim.change < 0;
  if (!forSale || !claim.Is(claim.row.Number("themePrice"))) return {};
  return {{.source = NameOf("skin", claim.row), .ever = 1}};
}

}  // namespace velomir::server

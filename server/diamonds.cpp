#include <algorithm>

#include "server/rewards.h"

// Diamonds that the table gives during a round.

namespace velomir::server {
namespace {

Offer Diamonds(const char* amount, const char* limit) {
  return {amount, [=](const Tables& tables) {
            return PastTables::Numbers{Largest(tables, "DiamondOutput", amount), tables.Constant(limit)};
          }};
}

}  // namespace

// Each card played pays a little, until the day's total is reached. Every row is for one day, the last one
// for all days from then on.
Rewards CardPlayed(const Claim& claim) {
  const int64_t day = claim.row.Id();
  const bool isLast = claim.row.Index() + 1 == claim.Rules().Rows("EverydayDiamondNew").size();
  Days days = LoginDays(claim.request, day, isLast ? kUnlimited : day);
  if (days.empty()) return {};
  // Without a connection the day before goes on after midnight. Cards are paid in the order in which they
  // were played, so nothing else will need what it has left.
  std::ranges::reverse(days);
  for (const char* column : {"showCoverReward", "pushCoverReward"})
    if (claim.Is(claim.row.Number(column)) || claim.Is(2 * claim.row.Number(column)))
      return {{.source = "round",
               .days = days,
               .dayTotal = claim.row.Whole("everydayLimit"),
               .takes = claim.change}};
  return {};
}

// For gift boxes, combos and covered diamonds. Only their amounts tell them apart.
Rewards DiamondsOffered(const Claim& claim) {
  for (const TableRow* row : RowsInForce(claim, "DiamondOutput", "diamondInterval"))
    for (const char* column : {"rocketReward", "diamondCoverReward", "comboReward"})
      if (claim.IsWithin(row->Range(column)))
        return {{.source = "diamonds",
                 .days = LoginDays(claim.request),
                 .perDay = LimitsOf(claim, {Diamonds("rocketReward", "rocketDiamondMax"),
                                            Diamonds("diamondCoverReward", "diamondCoverLimit"),
                                            Diamonds("comboReward", "comboDiamondMax")}),
                 .byVideo = true}};
  return {};
}

Rewards BigDiamonds(const Claim& claim) {
  auto rows = RowsInForce(claim, "DiamondOutput", "diamondInterval");
  if (!std::count(rows.begin(), rows.end(), &claim.row) || !claim.IsWithin(claim.row.Range("spreeReward")))
    return {};
  return {{.source = "big diamonds",
           .days = LoginDays(claim.request),
           .perDay = LimitsOf(claim, {Diamonds("spreeReward", "diamondSpreedLimit")}),
           .byVideo = true}};
}

}  // namespace velomir::server

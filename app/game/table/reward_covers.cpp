#include "app/game/table/reward_covers.h"

#include <algorithm>
#include <numeric>

#include "app/base/events/props.h"
#include "app/cashout/cash/gp_card_ctrl.h"
#include "app/config/constant_tables.h"
#include "app/game/table/game_play_world.h"
#include "app/game/table/round_offers.h"
#include "app/session/player_game_data.h"
#include "engine/base/random.h"

namespace velomir {
namespace {

constexpr const char* kCashCover = "ka";
constexpr const char* kDiamondCover = "kazuan";
constexpr int kMostCovers = 10;

// How many more pay diamonds today. Covers without a screen that pays them would be a promise that isn't
// kept.
int CountDiamondsLeft() {
  if (!HasListener(UICtrlMsg_Logic::Ctrl_RewardOpen)) return 0;
  const PreferencesMgr& prefs = *PreferencesMgr::Instance();
  const auto waiting = std::ranges::count(prefs.promises, RoundOffer::card, &RewardOffer::source);
  return std::max(0, CommonVOStatic::Get().diamondCoverLimit - prefs.diamondCoverLimit - int(waiting));
}

}  // namespace

void RewardCovers::SetUpCovers() {
  Cards hidden;
  for (const auto& column : world.displays) {
    const Cards cards = column->GetCards();
    hidden.insert(hidden.end(), cards.begin(), cards.end() - 1);
  }
  int& promised = PlayerGameData::Instance()->cashCovers;
  promised = 0;  // those of the last round have gone with its cards
  int cash = CommonVOStatic::Get().paypalCoverCount, diamonds = CommonVOStatic::Get().diamondCoverCount;
  if (cash + diamonds > kMostCovers) cash = diamonds = kMostCovers / 2;
  cash = std::min(cash, GpCardCtrl::CountLeftToday());
  diamonds = std::min(diamonds, CountDiamondsLeft());
  for (const int slot : PickSlots(static_cast<int>(hidden.size()), cash + diamonds)) {
    const bool isCash = cash-- > 0;
    promised += isCash;
    hidden[slot]->cover = isCash ? kCashCover : kDiamondCover;
    hidden[slot]->RefreshSprite();
  }
}

std::vector<int> RewardCovers::PickSlots(int slots, int count) {
  std::vector<int> free(slots), picked;
  std::iota(free.begin(), free.end(), 0);
  while (!free.empty() && static_cast<int>(picked.size()) < count) {
    const int slot = free[Random::Range(0, static_cast<int>(free.size()))];
    picked.push_back(slot);
    std::erase_if(free, [&](int other) { return std::abs(other - slot) <= 1; });
  }
  return picked;
}

void RewardCovers::Open(CardEntity& card) {
  const std::string cover = std::exchange(card.cover, {});
  if (cover == kDiamondCover) RoundOffers::Add(RoundOffer::card);
  if (cover != kCashCover) return;
  int& promised = PlayerGameData::Instance()->cashCovers;
  promised = std::max(0, promised - 1);
  RoundOffers::Add(RoundOffer::promisedCash);
}

}  // namespace velomir

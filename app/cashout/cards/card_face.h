#pragma once

#include "app/config/cashout_tables.h"
#include "app/protocol/redeem.h"
#include "screens/PpCard.h"

namespace velomir {

std::string GetCardPicture(const PpCardVO& card);
// A cash card as it is, or as it was ordered.
void ShowCard(PpCardFaceCom& face, const PpCardVO& card);
void ShowCard(PpCardFaceCom& face, const SpecCoinRecordData& order);

}  // namespace velomir

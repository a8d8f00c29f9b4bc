#include "app/cashout/cards/card_face.h"

#include "app/cashout/redeem_offer.h"
#include "app/config/written.h"

namespace velomir {
namespace {

void ShowFace(PpCardFaceCom& face, bool isPayment, const std::string& provider, double amount) {
  face.SetPicture(GetCashCardPicture(isPayment));
  face.SetText(provider);
  face.text_value->SetText(WriteMoney(amount));
}

}  // namespace

std::string GetCardPicture(const PpCardVO& card) {
  return GetCashCardPicture(card.IsPayment());
}

void ShowCard(PpCardFaceCom& face, const PpCardVO& card) {
  ShowFace(face, card.IsPayment(), card.provider, card.reward);
}

void ShowCard(PpCardFaceCom& face, const SpecCoinRecordData& order) {
  ShowFace(face, order.IsPayment(), order.provider, order.amount);
}

}  // namespace velomir

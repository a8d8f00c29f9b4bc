#pragma once

#include <optional>
#include <string>
#include <vector>

#include "app/config/text.h"
#include "app/session/promises.h"
#include "framework/ui/base_ui.h"
#include "framework/ui/item_rows.h"
#include "screens/G013_settlement.h"

namespace velomir {

// An offer as it is shown: what for, how much, and what it takes.
struct LeftOffer {
  std::string picture, name, amount;
  bool takesVideo = false;
  Callback<> collect;
  std::string button = GetText("Left_Collect");
  bool isAlsoLater = false;  // while others go with the round
};

class LeftOfferItem : public ItemView<LeftOfferCom> {
 public:
  void AddListeners() override;
  void Refresh() override;
};

// What a round has left over, as rows in the dialog that ends it. Collecting one leads back to the dialog,
// which fades away as another grows over it, and comes back when that has gone.
class LeftOffers : public Tracked {
 public:
  // The frame holds the whole dialog. It is as high as the rows need, and keeps its top once it is open.
  void Open(UiObject& frame, LeftOffersCom& com);
  // Whether there would be a row for something that goes with the round.
  static bool HasAny();
  // In every frame.
  void Update(BaseUI& dialog);

 private:
  void Show(float above);  // with so much room above the frame, at least
  void ShowOutlook(const std::vector<RewardOffer*>& left);
  float GetHeight(float above) const;  // of all that the rows add
  LeftOffer Make(RewardOffer& offer);
  LeftOffer MakeDiamonds(RewardOffer& waiting, const char* name);
  LeftOffer MakeCash(const RewardOffer& offer);
  LeftOffer MakeChallenge();
  LeftOffer MakeAge();
  LeftOffer MakeRating();

  void Watch(const RewardOffer& offer);
  // Another screen goes on with it; the row stays until that is done.
  template<class Event>
  Callback<> Lead(Event event);
  void AskForRating();

  Ref<UiObject> frame_;
  Ref<LeftOffersCom> com_;
  Vec2 size_;  // of the frame without rows
  ItemRows<LeftOfferItem> rows_;
  std::optional<std::vector<RewardOffer>> shown_;  // what the rows were made of
  bool isWatching_ = false;
};

}  // namespace velomir

#pragma once

#include <optional>
#include <string>

#include "app/ads/videos/paid_videos.h"
#include "app/config/text.h"
#include "app/game/table/round_offers.h"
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
};

class LeftOfferItem : public ItemView<LeftOfferCom> {
 public:
  void AddListeners() override;
  void Refresh() override;
};

// What a round has left over, as rows in the dialog that ends it. Collecting one leads back to the dialog,
// which hides while another is open: no two are ever seen at once.
class LeftOffers : public Tracked {
 public:
  // The frame holds the whole dialog. It grows with the rows and stays in the middle.
  void Open(UiObject& frame, LeftOffersCom& com);
  // In every frame.
  void Update(BaseUI& dialog);

 private:
  void Show();
  std::optional<LeftOffer> Make(RoundOffer kind, RewardOffer& drawn);
  std::optional<LeftOffer> MakeDiamonds(RoundOffer kind, RewardOffer& drawn);
  std::optional<LeftOffer> MakeCash(RoundOffer kind, RewardOffer& drawn);
  LeftOffer MakeChallenge();
  LeftOffer MakeAge();
  LeftOffer MakeRating();

  void Watch(RoundOffer offer, const RewardOffer& video);
  // Another screen goes on with it.
  template<class Event>
  Callback<> Lead(RoundOffer offer, Event event, Payload args = {});
  void AskForRating();
  void Drop(RoundOffer offer);

  Ref<UiObject> frame_;
  Ref<LeftOffersCom> com_;
  Vec2 place_, size_;  // of the frame without rows
  ItemRows<LeftOfferItem> rows_;
  bool isWatching_ = false;
  bool isChanged_ = false;
  bool isPaid_ = false;  // something of it: cash may take a video now
};

}  // namespace velomir

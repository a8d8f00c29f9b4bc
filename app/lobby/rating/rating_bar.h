#pragma once

#include "engine/ui/list.h"
#include "screens/CS602_rateUs.h"

namespace velomir {

// A row of stars. None is lit before the player lights one.
class RatingBar : public Tracked {
 public:
  static constexpr int kStars = 5;

  void Show(UiList& stars);
  int GetRating() const { return rating_; }
  void SetRating(int rating);

  Event<> onRated;  // by the player

 private:
  void OnStarClick(int index);
  void ShowStar(int index, StarItemCom& star);

  Ref<UiList> stars_;
  int rating_ = 0;
};

}  // namespace velomir

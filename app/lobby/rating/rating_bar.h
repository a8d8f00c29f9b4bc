#pragma once

#include "engine/ui/list.h"
#include "screens/CS602_rateUs.h"

namespace velomir {

// A row with as many stars as its design has. All are lit until the player chooses.
class RatingBar : public Tracked {
 public:
  bool isCanClick = true;

  void Show(UiList& stars);
  int GetRating() const { return rating_; }
  void SetRating(int rating);

  Event<int> onStarClick;  // its position, from 0

 private:
  void OnStarClicked(int position);
  void RefreshStars();

  Ref<UiList> stars_;
  int rating_ = 0;
};

}  // namespace velomir

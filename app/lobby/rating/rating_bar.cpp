#include "app/lobby/rating/rating_bar.h"

#include <algorithm>

#include "engine/base/log.h"

namespace velomir {

void RatingBar::Show(UiList& stars) {
  stars_ = &stars;
  stars.SetRenderer(this, &RatingBar::ShowStar);
  stars.onRowClick.Add({this, &RatingBar::OnStarClick});
  stars.SetCount(kStars);
}

void RatingBar::SetRating(int rating) {
  if (rating > kStars) Log::Info("out of rating...");
  rating_ = std::clamp(rating, 0, kStars);
  if (stars_) stars_->Refresh();
}

void RatingBar::OnStarClick(int index) {
  SetRating(index + 1);
  onRated();
}

void RatingBar::ShowStar(int index, StarItemCom& star) {
  star.cont_starStatus->Select(index < rating_ ? StarItemCom::StarStatus::lit : StarItemCom::StarStatus::off);
}

}  // namespace velomir

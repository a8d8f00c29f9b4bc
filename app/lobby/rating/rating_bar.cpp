#include "app/lobby/rating/rating_bar.h"

#include <algorithm>

#include "engine/base/log.h"

namespace velomir {

void RatingBar::Show(UiList& stars) {
  stars_ = &stars;
  rating_ = stars.GetPartCount();
  if (isCanClick) stars.onRowClick.Add({this, &RatingBar::OnStarClicked});
  RefreshStars();
}

void RatingBar::SetRating(int rating) {
  const int count = stars_->GetPartCount();
  if (rating >= count) LogUtil::Log("out of rating...");
  rating_ = std::min(rating, count);
  RefreshStars();
}

void RatingBar::OnStarClicked(int position) {
  rating_ = position + 1;
  RefreshStars();
  onStarClick(position);
}

void RatingBar::RefreshStars() {
  using Status = StarItemCom::StarStatus;
  for (int i = 0; i < stars_->GetPartCount(); ++i) {
    auto& star = dynamic_cast<StarItemCom&>(stars_->GetPart(i));
    star.cont_starStatus->Select(i < rating_ ? Status::lit : Status::off);
  }
}

}  // namespace velomir

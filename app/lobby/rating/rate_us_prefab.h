#pragma once

#include "app/lobby/pages/base_page.h"
#include "app/lobby/pages/qm_prefab_path_const.h"
#include "app/lobby/rating/rating_bar.h"

namespace velomir {

// The same question and the same choice above the pages of the cash rewards.
class RateUsPrefab : public BaseDialog<RateGiftCom> {
 public:
  static constexpr const char* kPath = QmPrefabPathConst::QmPrefabRateUsRateUsPrefab;

 private:
  void OnBind() override;
  void OnRated() { Com().btn_ok->SetEnabled(true); }
  void OnOkClick();

  RatingBar bar_;
};

class RateUsRateNowPrefab : public BaseDialog<FullRateCom> {
 public:
  static constexpr const char* kPath = QmPrefabPathConst::QmPrefabRateUsRateUsRateNowPrefab;

 private:
  void OnBind() override;
};

class RateUsFeedbackPrefab : public BaseDialog<FeedBackCom> {
 public:
  static constexpr const char* kPath = QmPrefabPathConst::QmPrefabRateUsRateUsFeedbackPrefab;

 private:
  void OnBind() override;
};

}  // namespace velomir

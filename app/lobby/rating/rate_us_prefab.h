#pragma once

#include "app/lobby/pages/base_page.h"
#include "app/lobby/pages/qm_prefab_path_const.h"
#include "app/lobby/rating/rating_bar.h"

namespace velomir {

// The question that follows a day's cash rewards. Here the player confirms the stars.
class RateUsPrefab : public BaseDialog<RateGiftCom> {
 public:
  static constexpr const char* kPath = QmPrefabPathConst::QmPrefabRateUsRateUsPrefab;

 private:
  void OnBind() override;
  void OnOkClick();

  RatingBar bar_;
};

class RateUsRateNowPrefab : public BaseDialog<FullRateBinding> {
 public:
  static constexpr const char* kPath = QmPrefabPathConst::QmPrefabRateUsRateUsRateNowPrefab;

 private:
  void OnBind() override;
  void OnOkClick();
};

class RateUsFeedbackPrefab : public BaseDialog<RateNoteCom> {
 public:
  static constexpr const char* kPath = QmPrefabPathConst::QmPrefabRateUsRateUsFeedbackPrefab;

 private:
  void OnBind() override;
};

}  // namespace velomir

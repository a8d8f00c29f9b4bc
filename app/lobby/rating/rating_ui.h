#pragma once

#include "framework/ui/base_ui.h"
#include "screens/CS602_rateUs.h"

namespace velomir {

// Asks players who like the game to rate it in the store.
class FullRateUI : public Screen<FullRateCom> {
 private:
  void SetUIInfo(UIInfo& info) override;
  void OnOpen(const Payload& args) override;
  void OpenStorePage();
};

class FullRateUICtrl : public ScreenCtrl<FullRateUI> {
 private:
  void AddListener() override;
};

// Asks the others what they miss.
class FeedBackUI : public Screen<FeedBackCom> {
 private:
  void SetUIInfo(UIInfo& info) override;
  void OnOpen(const Payload& args) override;
  void SendFeedback();
};

class FeedBackUICtrl : public ScreenCtrl<FeedBackUI> {
 private:
  void AddListener() override;
};

}  // namespace velomir

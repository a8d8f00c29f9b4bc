#pragma once

#include <memory>
#include <optional>
#include <string>

#include "engine/base/callback.h"
#include "engine/base/math.h"
#include "engine/ui/object.h"
#include "engine/ui/text.h"

// What features ask of the screens that celebrate a reward.

namespace velomir {

enum class RewardAniType { coin = 1, diamond = 2, cash = 3 };

// How rewards fly: what CommonItemUrlMgr knows as their pictures, their sound, and how long figures count up.
struct RewardAniConst {
  static constexpr const char* diamondIconKey = "icon_diamond2";
  static constexpr const char* cashIconKey = "img_paypal";
  static constexpr const char* defaultSoundName = "CoinAudio";
  static constexpr float countUpDuration = 0.5f;  // seconds
};

// Icons fly to a balance, which counts up: C_OpenRewardTrasitionUI.
struct RewardAniData {
  RewardAniType aniType = RewardAniType::diamond;
  double fromValue = 0;
  double toValue = 0;
  Vec2 flyTarget;              // zero for the balance's own place
  Ref<UiText> countText;       // none for the balance's own text
  Ref<UiObject> topObject;     // lifted above everything meanwhile
  std::string soundName;       // as each icon arrives
  Callback<> onDone;           // runs exactly once, whatever happens to the screen
  bool isNews = false;         // nobody has read yet how much it is
  std::shared_ptr<void> held;  // what the top bar doesn't show until it flies
};

// Where the balances are shown, on the stage: SetRewardConst.
struct RewardAnchors {
  Vec2 firstPoint;  // coins
  Ref<UiText> firstText;
  Vec2 secondPoint;  // diamonds
  Ref<UiText> secondText;
  Vec2 thirdPoint;  // cash
  Ref<UiText> thirdText;
};

// The tab that C_OpenRedeemUI opens with.
enum class RedeemKind { gift, paypal, cash };

// What has just arrived, in a pop-up of its own: CongratulationUI_Open.
struct CongratulationInfo {
  std::string iconKey;  // known to CommonItemUrlMgr
  int amount = 0;
  std::string textFormat;  // {0} is the amount
  Callback<> onClose;      // on the first press; it also closes the pop-up
};

enum class CongratulateKind { player, box, rocket, magic, coin };

// A reward is celebrated: Ctrl_CongratulateUI_Open.
struct CongratulateRequest {
  CongratulateKind kind = CongratulateKind::player;
  int number = 0;  // these three belong to the first kind, the amount to the others
  std::string text;
  std::string iconUrl;
  int amount = 0;
  std::optional<RewardAniData> fly;  // starts when the player collects
  Callback<> onClosed;               // when there is nothing to fly
};

}  // namespace velomir

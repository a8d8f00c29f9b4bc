#include "app/lobby/dialogs/celebrations.h"

#include "app/base/events/balances.h"
#include "app/base/events/dialogs.h"
#include "app/config/text.h"
#include "app/session/app_variant.h"
#include "app/session/channel_mgr.h"
#include "app/session/credit_service.h"

namespace velomir {
namespace {

// The top bar doesn't show it until then.
RewardAniData MakeFlight(RewardAniType type, double gain, bool isNews, Callback<> onDone) {
  return {.aniType = type,
          .toValue = gain,
          .flyTarget = type == RewardAniType::cash ? AppVariant::Current().flyTargetPosition : Vec2(),
          .onDone = std::move(onDone),
          .isNews = isNews,
          .held = CreditService::Instance()->HoldBack(type, gain)};
}

void Congratulate(int amount, Callback<> onDone) {
  RewardAniData flight = MakeFlight(RewardAniType::diamond, amount, false, std::move(onDone));
  if (!HasListener(UICtrlMsg_Logic::Ctrl_CongratulateUI_Open))
    return Celebrations::PlayRewardTransition(std::move(flight));
  Raise(UICtrlMsg_Logic::Ctrl_CongratulateUI_Open,
        CongratulateRequest{.kind = CongratulateKind::box, .amount = amount, .fly = std::move(flight)});
}

void ShowCongratulation(int amount, Callback<> onDone) {
  const Callback<> close = Callback<>::Detached([onDone = std::move(onDone)] {
    Raise(UICtrlMsg::CongratulationUI_Close);
    onDone();
  });
  const bool isNews = !HasListener(UICtrlMsg::CongratulationUI_Open);
  // The dialog may keep its callback for longer.
  const auto flight =
      std::make_shared<RewardAniData>(MakeFlight(RewardAniType::diamond, amount, isNews, close));
  const auto collect = [flight] { Celebrations::PlayRewardTransition(std::move(*flight)); };
  if (isNews) return collect();
  ChannelMgr::Instance()->PreloadInterstitial();
  Raise(UICtrlMsg::CongratulationUI_Open, CongratulationInfo{.iconKey = "congratulation_diamond",
                                                             .amount = amount,
                                                             .textFormat = GetText("Congratulation_Diamonds"),
                                                             .onClose = Callback<>::Detached(collect)});
}

void Collect(int amount, bool isNews, const ConfigPos& cell, Callback<> onDone) {
  const auto fly = [=](bool isBooked) {
    isBooked ? Celebrations::Fly(RewardAniType::diamond, amount, isNews, onDone) : onDone();
  };
  CreditService::Instance()->Earn(amount, cell, CreditService::OnAnswer::Detached(fly));
}

}  // namespace

void Celebrations::CollectCredit(int amount, const ConfigPos& cell, Callback<> onDone) {
  Collect(amount, true, cell, std::move(onDone));
}

void Celebrations::CollectOffered(int amount, const ConfigPos& cell, Callback<> onDone) {
  Collect(amount, false, cell, std::move(onDone));
}

void Celebrations::CollectCash(float amount, const ConfigPos& cell) {
  const auto fly = [amount](bool isBooked) {
    if (isBooked) Fly(RewardAniType::cash, amount, true);
  };
  CreditService::Instance()->EarnCash(amount, cell, CreditService::OnAnswer::Detached(fly));
}

void Celebrations::PresentCreditGain(int amount, const ConfigPos& cell) {
  const auto celebrate = [amount](bool isBooked) {
    if (isBooked) Congratulate(amount, {});
  };
  CreditService::Instance()->Earn(amount, cell, CreditService::OnAnswer::Detached(celebrate));
}

void Celebrations::PresentCongratulationReward(int amount, const ConfigPos& cell) {
  const auto celebrate = [amount](bool isBooked) {
    if (isBooked) ShowCongratulation(amount, {});
  };
  CreditService::Instance()->Earn(amount, cell, CreditService::OnAnswer::Detached(celebrate));
}

void Celebrations::Fly(RewardAniType type, double gain, bool isNews, Callback<> onDone) {
  PlayRewardTransition(MakeFlight(type, gain, isNews, std::move(onDone)));
}

void Celebrations::CelebrateDiamonds(int amount, Callback<> onDone) {
  Congratulate(amount, std::move(onDone));
  Raise(ModelMsg::Database_UpdateCredit);  // the balance has been told before
}

// From what the top bar shows, also when more has been booked or spent meanwhile.
void Celebrations::PlayRewardTransition(RewardAniData data) {
  const double gain = data.toValue - data.fromValue;
  data.fromValue = CreditService::Instance()->GetShown(data.aniType);
  data.toValue = data.fromValue + gain;
  data.held.reset();  // the flight shows it now
  if (!HasListener(UICtrlMsg::C_OpenRewardTrasitionUI)) return data.onDone();
  Raise(UICtrlMsg::C_OpenRewardTrasitionUI, std::move(data));
}

void Celebrations::OpenCongratulation(int amount, Callback<> onDone) {
  ShowCongratulation(amount, std::move(onDone));
  Raise(ModelMsg::Database_UpdateCredit);
}

}  // namespace velomir

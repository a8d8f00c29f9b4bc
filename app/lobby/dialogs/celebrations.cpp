#include "app/lobby/dialogs/celebrations.h"

#include "app/base/events/dialogs.h"
#include "app/base/events/start.h"
#include "app/session/credit_service.h"

namespace velomir {
namespace {

int GetBalance() {
  return CreditService::Instance()->GetCredit();
}

}  // namespace

void Celebrations::CollectCredit(int amount, const BaseVO& row, const std::string& column,
                                 Callback<> onDone) {
  const auto fly = [amount, onDone = std::move(onDone)](bool isBooked) {
    if (!isBooked) return onDone();
    PlayRewardTransition(RewardAniType::diamond, GetBalance() - amount, GetBalance(), onDone);
  };
  CreditService::Instance()->Earn(amount, row, column, CreditService::OnAnswer::Detached(fly));
}

void Celebrations::PresentCreditGain(int amount, const BaseVO& row, const std::string& column) {
  const auto celebrate = [amount](bool isBooked) {
    if (isBooked) CelebrateDiamonds(amount, GetBalance() - amount);
  };
  CreditService::Instance()->Earn(amount, row, column, CreditService::OnAnswer::Detached(celebrate));
}

void Celebrations::PlayRewardTransition(RewardAniType type, double from, double to, Callback<> onDone) {
  PlayRewardTransition({.aniType = type, .fromValue = from, .toValue = to, .onDone = std::move(onDone)});
}

void Celebrations::PlayRewardTransition(RewardAniData data) {
  if (!HasListener(UICtrlMsg::C_OpenRewardTrasitionUI)) return data.onDone();
  Raise(UICtrlMsg::C_OpenRewardTrasitionUI, std::move(data));
}

void Celebrations::CelebrateDiamonds(int amount, double before, Callback<> onDone) {
  RewardAniData flight{.fromValue = before, .toValue = before + amount, .onDone = std::move(onDone)};
  if (!HasListener(UICtrlMsg_Logic::Ctrl_CongratulateUI_Open)) return PlayRewardTransition(std::move(flight));
  Raise(UICtrlMsg_Logic::Ctrl_CongratulateUI_Open,
        CongratulateRequest{.kind = CongratulateKind::box, .amount = amount, .fly = std::move(flight)});
}

void Celebrations::PresentCongratulationReward(int amount) {
  CelebrateDiamonds(amount, GetBalance(), Callback<>::Detached([] { Raise(CtrlMsg::NextGameStartProcess); }));
}

}  // namespace velomir

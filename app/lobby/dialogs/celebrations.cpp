#include "app/lobby/dialogs/celebrations.h"

#include "app/base/events/dialogs.h"
#include "app/base/events/start.h"
#include "app/session/credit_service.h"

namespace velomir {
namespace {

int GetBalance() {
  return CreditService::Instance()->GetCredit();
}

void Collect(int amount, bool isNews, const BaseVO& row, const std::string& column, Callback<> onDone) {
  const auto fly = [amount, isNews, onDone = std::move(onDone)](bool isBooked) {
    if (!isBooked) return onDone();
    Celebrations::PlayRewardTransition({.fromValue = double(GetBalance() - amount),
                                        .toValue = double(GetBalance()),
                                        .onDone = onDone,
                                        .isNews = isNews});
  };
  CreditService::Instance()->Earn(amount, row, column, CreditService::OnAnswer::Detached(fly));
}

}  // namespace

void Celebrations::CollectCredit(int amount, const BaseVO& row, const std::string& column,
                                 Callback<> onDone) {
  Collect(amount, true, row, column, std::move(onDone));
}

void Celebrations::CollectOffered(int amount, const BaseVO& row, const std::string& column,
                                  Callback<> onDone) {
  Collect(amount, false, row, column, std::move(onDone));
}

void Celebrations::CollectCash(float amount, const BaseVO& row, const std::string& column) {
  const auto fly = [amount](bool isBooked) {
    const double balance = CreditService::Instance()->GetPP();
    if (!isBooked) return;
    PlayRewardTransition(
        {.aniType = RewardAniType::cash, .fromValue = balance - amount, .toValue = balance, .isNews = true});
  };
  CreditService::Instance()->EarnCash(amount, row, column, CreditService::OnAnswer::Detached(fly));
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

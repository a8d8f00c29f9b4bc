#include "app/lobby/dialogs/celebrations.h"

#include "app/base/events/dialogs.h"
#include "app/config/text.h"
#include "app/session/channel_mgr.h"
#include "app/session/credit_service.h"

namespace velomir {
namespace {

RewardAniData MakeFlight(RewardAniType type, double gain, bool isNews, Callback<> onDone) {
  const CreditService& player = *CreditService::Instance();
  const double balance = type == RewardAniType::cash ? player.GetPP() : player.GetCredit();
  return {.aniType = type,
          .fromValue = balance - gain,
          .toValue = balance,
          .onDone = std::move(onDone),
          .isNews = isNews};
}

void Collect(int amount, bool isNews, const BaseVO& row, const std::string& column, Callback<> onDone) {
  const auto fly = [amount, isNews, onDone = std::move(onDone)](bool isBooked) {
    isBooked ? Celebrations::Fly(RewardAniType::diamond, amount, isNews, onDone) : onDone();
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
    if (isBooked) Fly(RewardAniType::cash, amount, true);
  };
  CreditService::Instance()->EarnCash(amount, row, column, CreditService::OnAnswer::Detached(fly));
}

void Celebrations::PresentCreditGain(int amount, const BaseVO& row, const std::string& column) {
  const auto celebrate = [amount](bool isBooked) {
    if (isBooked) CelebrateDiamonds(amount);
  };
  CreditService::Instance()->Earn(amount, row, column, CreditService::OnAnswer::Detached(celebrate));
}

void Celebrations::PresentCongratulationReward(int amount, const BaseVO& row, const std::string& column) {
  const auto celebrate = [amount](bool isBooked) {
    if (isBooked) OpenCongratulation(amount);
  };
  CreditService::Instance()->Earn(amount, row, column, CreditService::OnAnswer::Detached(celebrate));
}

void Celebrations::Fly(RewardAniType type, double gain, bool isNews, Callback<> onDone) {
  PlayRewardTransition(MakeFlight(type, gain, isNews, std::move(onDone)));
}

void Celebrations::PlayRewardTransition(RewardAniData data) {
  if (!HasListener(UICtrlMsg::C_OpenRewardTrasitionUI)) return data.onDone();
  Raise(UICtrlMsg::C_OpenRewardTrasitionUI, std::move(data));
}

void Celebrations::CelebrateDiamonds(int amount, Callback<> onDone) {
  RewardAniData flight = MakeFlight(RewardAniType::diamond, amount, false, std::move(onDone));
  if (!HasListener(UICtrlMsg_Logic::Ctrl_CongratulateUI_Open)) return PlayRewardTransition(std::move(flight));
  Raise(UICtrlMsg_Logic::Ctrl_CongratulateUI_Open,
        CongratulateRequest{.kind = CongratulateKind::box, .amount = amount, .fly = std::move(flight)});
}

void Celebrations::OpenCongratulation(int amount, Callback<> onDone) {
  const Callback<> close = Callback<>::Detached([onDone = std::move(onDone)] {
    Raise(UICtrlMsg::CongratulationUI_Close);
    onDone();
  });
  if (!HasListener(UICtrlMsg::CongratulationUI_Open)) return Fly(RewardAniType::diamond, amount, true, close);
  ChannelMgr::Instance()->PreloadInterstitial();
  const auto collect = [amount, close] { Fly(RewardAniType::diamond, amount, false, close); };
  Raise(UICtrlMsg::CongratulationUI_Open, CongratulationInfo{.iconKey = "congratulation_diamond",
                                                             .amount = amount,
                                                             .textFormat = GetText("Congratulation_Diamonds"),
                                                             .onClose = Callback<>::Detached(collect)});
}

}  // namespace velomir

#include "app/base/common_const.h"

#include "app/base/events/balances.h"
#include "app/base/events/broadcast.h"
#include "app/base/events/login.h"
#include "engine/base/global.h"
#include "engine/base/log.h"

namespace velomir {
namespace {

struct States {
  bool openBroadcastFunc = true;
  bool updataStatus = false;
  bool rewardAniStatus = false;
  bool rewardUIIsNeedMask = true;
  bool raffleRedPiont = false;
};
States& Get() {
  return Globals::Get<States>();
}

}  // namespace

void CommonConst::Reset() {
  Get() = {};
}

bool CommonConst::OpenBroadcastFunc() {
  return Get().openBroadcastFunc;
}
bool CommonConst::UpdataStatus() {
  return Get().updataStatus;
}
bool CommonConst::RewardAniStatus() {
  return Get().rewardAniStatus;
}
bool& CommonConst::RewardUIIsNeedMask() {
  return Get().rewardUIIsNeedMask;
}
bool& CommonConst::RaffleRedPiont() {
  return Get().raffleRedPiont;
}

void CommonConst::SetOpenBroadcastFunc(bool isOpen) {
  Get().openBroadcastFunc = isOpen;
  if (!isOpen) return;
  LogUtil::Log("我冲洗开启了大喇叭");
  Raise(CtrlMsg::EnableBroadcast);
}

void CommonConst::SetUpdataStatus(bool isUp) {
  Get().updataStatus = isUp;
  if (isUp) return;
  LogUtil::Log("我关闭了更新界面");
  Raise(CtrlMsg::EnableReconect);
}

void CommonConst::SetRewardAniStatus(bool isFlying) {
  Get().rewardAniStatus = isFlying;
  if (isFlying) return;
  LogUtil::Log("我停止了动画界面");
  Raise(CtrlMsg::EnableBasicInfo);
}

}  // namespace velomir

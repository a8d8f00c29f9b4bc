/*
 * Holds the current channel in a global and makes it on first use, also after Dispose. Init takes
 * the kind of build from the channel's debug flag.
 */
#include "framework/platform/channel.h"

#include "framework/platform/app_info.h"

namespace velomir {
namespace {

struct ChannelState {
  Owned<BaseChannel> current;
};
ChannelState& State() {
  return Globals::Get<ChannelState>();
}

}  // namespace

BaseChannel& Channel::Current() {
  if (!State().current) Init();
  return *State().current;
}

ChannelType Channel::CurrType() {
  // The comma runs Current first, so that Init has set the type before it is read.
  return Current(), AppInfoConst::Get().ChannelType;
}

void Channel::Init(Owned<BaseChannel> customChannel) {
  ChannelState& state = State();
  state.current = customChannel ? std::move(customChannel) : Owned<BaseChannel>(new AndroidChannel);
  // Bound before the channel's own Init, so that an answer during it finds its receiver.
  Host::Current().onAnswer = {state.current.get(), &BaseChannel::OnAnswer};
  state.current->Init();
  const bool isDebug = state.current->debug();
  AppInfoConst::Get().ChannelType = isDebug ? ChannelType::LocalDebug : ChannelType::NetRelease;
  AppConst::Get().IsDebugVersion = isDebug;
}

void Channel::Dispose() {
  State().current.reset();
}

}  // namespace velomir

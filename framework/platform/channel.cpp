#include "framework/platform/channel.h"

namespace velomir {
namespace {

struct ChannelState {
  Owned<BaseChannel> current;
  ChannelType type = ChannelType::LocalDebug;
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
  return Current(), State().type;
}

void Channel::Init(Owned<BaseChannel> customChannel) {
  ChannelState& state = State();
  state.current = customChannel ? std::move(customChannel) : Owned<BaseChannel>(new AndroidChannel);
  Host::Current().onAnswer = {state.current.get(), &BaseChannel::OnAnswer};
  const bool isDebug = state.current->debug();
  state.type = isDebug ? ChannelType::LocalDebug : ChannelType::NetRelease;
  AppConst::Get().ChannelType = state.type;
  AppConst::Get().IsDebugVersion = isDebug;
}

void Channel::Dispose() {
  State().current.reset();
}

}  // namespace velomir

#pragma once

#include "framework/platform/base_channel.h"

namespace velomir {

// The game's way to the phone around it: Channel::Current().toast("Saved").
class Channel {
 public:
  static BaseChannel& Current();
  // Whether this is a development or a release build, as the host has it.
  static ChannelType CurrType();
  static int GetChannelId() { return static_cast<int>(CurrType()); }

  // Starts afresh, with the host's channel unless another one is given.
  static void Init(Owned<BaseChannel> customChannel = nullptr);
  static void Dispose();
};

}  // namespace velomir

#pragma once

#include <span>

#include "framework/net/json_proto.h"

namespace velomir {

// Every message of the game.
std::span<const C2SProtoType> MessagesToServer();
std::span<const S2CProtoType> MessagesFromServer();

struct WSNetMgrRegister {
  static void AutoRegisterProtoType();
};

}  // namespace velomir

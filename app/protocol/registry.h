#pragma once

#include <span>

#include "framework/net/json_proto.h"

namespace velomir {

// The messages that go to and fro. A new one is declared beside those of its feature, with the macros of
// message.h, and listed in registry.cpp; the server answers it by its line in server/handlers.cpp.
std::span<const C2SProtoType> MessagesToServer();
std::span<const S2CProtoType> MessagesFromServer();

struct WSNetMgrRegister {
  static void AutoRegisterProtoType();
};

}  // namespace velomir

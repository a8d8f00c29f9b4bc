#pragma once

#include "framework/net/json_proto.h"

// MESSAGE_TO_SERVER(C2S_heartbeat, NoData) declares the class of a message, named as on the wire.
// Games and servers of different age speak to each other: a member keeps its type and its meaning for ever,
// and a new question is a new message. Whoever doesn't know a member ignores it, and a server refuses a
// message that it doesn't know.
#define MESSAGE_TO_SERVER(Name, Data) VELOMIR_MESSAGE(Name, ::velomir::C2SJsonProto<Data>)
#define MESSAGE_FROM_SERVER(Name, Data) VELOMIR_MESSAGE(Name, ::velomir::S2CJsonProto<Data>)

#define VELOMIR_MESSAGE(Name, Base)                \
  struct Name : Base {                             \
    static constexpr const char* wireName = #Name; \
    Name() : Base(wireName) {}                     \
  };

namespace velomir {

// A payload without fields: {}.
struct EmptyData {
  static std::span<const Field> Fields() { return {}; }
};

// A message that has no payload at all: null.
using NoData = std::optional<EmptyData>;

using OptionalText = std::optional<std::string>;

}  // namespace velomir

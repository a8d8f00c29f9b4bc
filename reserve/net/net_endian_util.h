#pragma once

#include <algorithm>
#include <concepts>
#include <cstdint>
#include <span>

#include "framework/net/net_const.h"

namespace velomir {

// Numbers travel with their highest byte first.
struct NetEndianUtil {
  // In place, or of a number of any width; the way back is the same.
  static void HostToNetworkOrder(std::span<std::uint8_t> bytes) {
    if (NetConst::IsLittleEndian) std::reverse(bytes.begin(), bytes.end());
  }
  template<std::integral Number>
  static Number HostToNetworkOrder(Number number) {
    HostToNetworkOrder({reinterpret_cast<std::uint8_t*>(&number), sizeof(number)});
    return number;
  }
  static void NetworkToHostOrder(std::span<std::uint8_t> bytes) { HostToNetworkOrder(bytes); }
  template<std::integral Number>
  static Number NetworkToHostOrder(Number number) {
    return HostToNetworkOrder(number);
  }
};

}  // namespace velomir

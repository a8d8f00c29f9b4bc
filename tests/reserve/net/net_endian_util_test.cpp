#include "reserve/net/net_endian_util.h"

#include <gtest/gtest.h>

#include <array>
#include <cstring>

#include "reserve/net/net_util.h"

namespace velomir {
namespace {

TEST(NetEndianUtil, SendsTheHighestByteFirst) {
  const auto bytesOf = [](auto number) {
    std::array<std::uint8_t, 8> bytes{};
    std::memcpy(bytes.data(), &number, sizeof(number));
    return bytes;
  };
  EXPECT_EQ(bytesOf(NetEndianUtil::HostToNetworkOrder(std::int16_t{0x0102})),
            (std::array<std::uint8_t, 8>{1, 2}));
  EXPECT_EQ(bytesOf(NetEndianUtil::HostToNetworkOrder(0x01020304)),
            (std::array<std::uint8_t, 8>{1, 2, 3, 4}));
  EXPECT_EQ(NetEndianUtil::NetworkToHostOrder(NetEndianUtil::HostToNetworkOrder(std::int64_t{-5})), -5);
}

TEST(NetUtil, KnowsTheDeviceByItsRandomNameAlone) {
  EXPECT_EQ(NetUtil::GetToServerdMac(), DeviceConst::DeviceIdentifier());
}

}  // namespace
}  // namespace velomir

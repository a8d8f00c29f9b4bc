/*
 * Checks byte-level tools: a stream that writes and reads at one shared position, conversions
 * between bytes and their descriptions, and bit masks. What is written must be read in the same
 * order after going back to position 0.
 */
#include "reserve/core/binary.h"

#include <gtest/gtest.h>

namespace velomir {
namespace {

TEST(BinaryMemoryStream, ReadsWhatItWrote) {
  BinaryMemoryStream stream;
  stream.WriteInt(1);
  stream.WriteShort(-2);
  stream.WriteDouble(0.5);
  stream.WriteBool(true);
  stream.WriteUTF8String("玩家");
  // Numbers are stored lowest byte first: four bytes for the int, two for the short.
  EXPECT_EQ(BytesUtil::GetHexDesc(stream.GetBytes().substr(0, 6)), "01 00 00 00 FE FF");
  stream.SetPosition(0);
  EXPECT_EQ(stream.ReadInt(), 1);
  EXPECT_EQ(stream.ReadShort(), -2);
  EXPECT_EQ(stream.ReadDouble(), 0.5);
  EXPECT_TRUE(stream.ReadBool());
  EXPECT_EQ(stream.ReadUTF8String(), "玩家");
  // Everything is used up here, and reading on gives 0 instead of throwing.
  EXPECT_EQ(stream.ReadLong(), 0);
}

TEST(BinaryMemoryStream, StaysWithinItsBytes) {
  BinaryMemoryStream stream(std::string("\x02\x01", 2));
  // Two bytes are there for a four-byte int; the missing high ones count as zero.
  EXPECT_EQ(stream.ReadInt(), 0x0102);
  // A stream made from given bytes does not grow.
  EXPECT_THROW(stream.WriteBool(true), std::length_error);
  stream.SetPosition(0);
  // The first byte is 2, which does not read as true.
  EXPECT_FALSE(stream.ReadBool());
  // The length says 65535 but three bytes follow, and those are returned. The literal is split
  // because "abc" would otherwise continue the hex escape.
  BinaryMemoryStream cut(
      std::string("\xff\xff"
                  "abc"));
  EXPECT_EQ(cut.ReadUTF8String(), "abc");
  // One byte more than a two-byte length can express.
  EXPECT_THROW(BinaryMemoryStream().WriteUTF8String(std::string(65536, 'x')), std::length_error);
}

TEST(BytesUtil, DescribesBytes) {
  // The explicit length keeps the final zero byte, which would otherwise end the text.
  const std::string bytes("\x0a\xff\x00", 3);
  EXPECT_EQ(BytesUtil::GetHexDesc(bytes), "0A FF 00");
  EXPECT_EQ(BytesUtil::GetByteDesc(bytes), "10 255 0");
  EXPECT_EQ(BytesUtil::GetBytesByHexDesc("0A FF 00"), bytes);
  EXPECT_EQ(BytesUtil::GetBytesByByteDesc("10 255 0"), bytes);
  for (const char* text : {"", "0A  FF", "0G", "-1"}) {
    EXPECT_THROW(BytesUtil::GetBytesByHexDesc(text), std::invalid_argument) << text;
  }
}

TEST(BitMask, KnowsItsBits) {
  BitMask mask(8);
  EXPECT_FALSE(mask.HasTrue());
  mask.SetLast(2, true);
  mask.Set(0, true);
  EXPECT_TRUE(mask.HasTrue());
  EXPECT_FALSE(mask.IsAllTrue());
  mask.SetLast(8, true);
  EXPECT_TRUE(mask.IsAllTrue());
  EXPECT_THROW(mask.SetLast(9, true), std::out_of_range);
  // Sharing one bit is enough: 2 & 3 is 2.
  EXPECT_TRUE(BitFieldFlags{2}.HasFlag(3));
}

}  // namespace
}  // namespace velomir

/*
 * Turns numbers, texts and raw bytes into one string of bytes and back, with small helpers for
 * readable byte lists and for flags. The typed number methods of the stream go through one Write
 * and one Read template, which copy a value as it lies in memory. Reading and writing share one
 * position, so what was just written can be read back only after SetPosition has returned to its
 * start. Numbers carry no mark of their type, so they have to be read in the order and with the
 * widths in which they were written.
 */
#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

namespace velomir {

// A row of bytes with one place for reading and writing. Numbers have their own width, the lowest byte first;
// what is missing at the end reads as 0.
class BinaryMemoryStream {
 public:
  BinaryMemoryStream() = default;
  // Of fixed size: writing beyond the end throws.
  explicit BinaryMemoryStream(std::string bytes) : bytes_(std::move(bytes)), isFixed_(true) {}

  template<class T>
  void Write(T value) {
    // T has to be trivially copyable, since its bytes are taken straight from memory.
    WriteByteArray({reinterpret_cast<const char*>(&value), sizeof(T)});
  }
  template<class T>
  T Read() {
    // Starts at zero so that bytes which ReadInto can't fill stay 0.
    T value{};
    ReadInto(&value, sizeof(T));
    return value;
  }
  void WriteShort(std::int16_t value) { Write(value); }
  void WriteUShort(std::uint16_t value) { Write(value); }
  void WriteInt(std::int32_t value) { Write(value); }
  void WriteUInt(std::uint32_t value) { Write(value); }
  void WriteLong(std::int64_t value) { Write(value); }
  void WriteULong(std::uint64_t value) { Write(value); }
  void WriteFloat(float value) { Write(value); }
  void WriteDouble(double value) { Write(value); }
  void WriteBool(bool value) { Write<std::uint8_t>(value); }
  // At most 65535 bytes.
  void WriteUTF8String(std::string_view text);
  void WriteByteArray(std::string_view value);
  void CombineByteArray(std::string_view value1, std::string_view value2) {
    WriteByteArray(value1);
    WriteByteArray(value2);
  }

  std::int16_t ReadShort() { return Read<std::int16_t>(); }
  std::uint16_t ReadUShort() { return Read<std::uint16_t>(); }
  std::int32_t ReadInt() { return Read<std::int32_t>(); }
  std::uint32_t ReadUInt() { return Read<std::uint32_t>(); }
  std::int64_t ReadLong() { return Read<std::int64_t>(); }
  std::uint64_t ReadULong() { return Read<std::uint64_t>(); }
  float ReadFloat() { return Read<float>(); }
  double ReadDouble() { return Read<double>(); }
  // Just the byte 1 counts as true; 0, 2 and a missing byte give false.
  bool ReadBool() { return Read<std::uint8_t>() == 1; }
  std::string ReadUTF8String();

  const std::string& GetBytes() const { return bytes_; }
  std::size_t GetPosition() const { return position_; }
  // A place past the end becomes the end: with 10 bytes, 20 turns into 10.
  void SetPosition(std::size_t position) { position_ = std::min(position, bytes_.size()); }

 private:
  std::size_t ReadInto(void* target, std::size_t size);

  std::string bytes_;
  std::size_t position_ = 0;
  bool isFixed_ = false;
};

// Bytes as readable numbers with a space between them. Reading throws for anything else.
class BytesUtil {
 public:
  static std::string GetHexDesc(std::string_view bytes);  // 0A FF
  static std::string GetBytesByHexDesc(std::string_view desc);
  static std::string GetByteDesc(std::string_view bytes);  // 10 255
  static std::string GetBytesByByteDesc(std::string_view desc);
  static std::string Concat(std::string_view bytes1, std::string_view bytes2) {
    return std::string(bytes1) + std::string(bytes2);
  }
};

class BitMask {
 public:
  explicit BitMask(int length = 32, bool defaultValue = false) : bits_(length, defaultValue) {}
  // at() throws std::out_of_range for an index outside the mask; a negative one turns into a huge
  // number and throws too.
  void Set(int index, bool value) { bits_.at(index) = value; }
  void SetLast(int length, bool value);
  bool IsAllTrue() const;
  bool HasTrue() const;

 private:
  std::vector<bool> bits_;
};

struct BitFieldFlags {
  std::int64_t Value = 0;
  // Changes Value and returns the new one: 5 with AddFlag(2) gives 7, and RemoveFlag(4) then
  // leaves 3.
  std::int64_t AddFlag(std::int64_t flag) { return Value |= flag; }
  std::int64_t RemoveFlag(std::int64_t flag) { return Value &= ~flag; }
  std::int64_t ModifyFlag(bool isRemove, std::int64_t flag) {
    return isRemove ? RemoveFlag(flag) : AddFlag(flag);
  }
  // With Value 6, HasFlag(3) is true because they share bit 2. HasFlag(0) is false for any Value.
  bool HasFlag(std::int64_t flag) const { return (Value & flag) != 0; }  // any of them
};

}  // namespace velomir

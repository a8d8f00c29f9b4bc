#include "reserve/core/binary.h"

#include <fmt/format.h>

#include <algorithm>
#include <bit>
#include <charconv>
#include <cstring>
#include <stdexcept>

#include "framework/core/string_util.h"

namespace velomir {

static_assert(std::endian::native == std::endian::little);

void BinaryMemoryStream::WriteByteArray(std::string_view value) {
  const std::size_t end = position_ + value.size();
  if (end > bytes_.size()) {
    if (isFixed_) throw std::length_error("the stream can't grow");
    bytes_.resize(end);
  }
  std::copy(value.begin(), value.end(), bytes_.begin() + position_);
  position_ = end;
}

void BinaryMemoryStream::WriteUTF8String(std::string_view text) {
  if (text.size() > 65535) throw std::length_error("String out of range");
  WriteUShort(static_cast<std::uint16_t>(text.size()));
  WriteByteArray(text);
}

std::size_t BinaryMemoryStream::ReadInto(void* target, std::size_t size) {
  size = std::min(size, bytes_.size() - position_);
  std::memcpy(target, bytes_.data() + position_, size);
  position_ += size;
  return size;
}

std::string BinaryMemoryStream::ReadUTF8String() {
  std::string text(ReadUShort(), '\0');
  text.resize(ReadInto(text.data(), text.size()));
  return text;
}

static std::string Describe(std::string_view bytes, fmt::string_view format) {
  std::string desc;
  for (const char c : bytes) {
    if (!desc.empty()) desc += ' ';
    desc += fmt::format(fmt::runtime(format), static_cast<unsigned char>(c));
  }
  return desc;
}

static std::string ReadDescription(std::string_view desc, int base) {
  std::string bytes;
  for (const std::string& token : SplitUtil::SplitAt(desc, ' ')) {
    unsigned number = 0;
    const char* end = token.data() + token.size();
    const auto [stop, error] = std::from_chars(token.data(), end, number, base);
    if (error != std::errc() || stop != end) throw std::invalid_argument("not a byte: " + token);
    bytes += static_cast<char>(number);
  }
  return bytes;
}

std::string BytesUtil::GetHexDesc(std::string_view bytes) {
  return Describe(bytes, "{:02X}");
}
std::string BytesUtil::GetByteDesc(std::string_view bytes) {
  return Describe(bytes, "{}");
}
std::string BytesUtil::GetBytesByHexDesc(std::string_view desc) {
  return ReadDescription(desc, 16);
}
std::string BytesUtil::GetBytesByByteDesc(std::string_view desc) {
  return ReadDescription(desc, 10);
}

void BitMask::SetLast(int length, bool value) {
  for (int i = 1; i <= length; ++i) bits_.at(bits_.size() - i) = value;
}
bool BitMask::IsAllTrue() const {
  return std::find(bits_.begin(), bits_.end(), false) == bits_.end();
}
bool BitMask::HasTrue() const {
  return std::find(bits_.begin(), bits_.end(), true) != bits_.end();
}

}  // namespace velomir

#pragma once

#include <string>
#include <string_view>

namespace velomir {

// Takes the first letter off a UTF-8 text that isn't empty. Bytes that are none give U+FFFD, one each.
inline char32_t TakeLetter(std::string_view& text) {
  const auto byte = [&](std::size_t i) { return i < text.size() ? static_cast<unsigned char>(text[i]) : 0u; };
  const unsigned first = byte(0);
  const std::size_t length = first < 0x80 ? 1 : first >= 0xf0 ? 4 : first >= 0xe0 ? 3 : 2;
  char32_t letter = length == 1 ? first : first & (0x7f >> length);
  bool isSound = first < 0x80 || (first >= 0xc2 && first <= 0xf4);
  for (std::size_t i = 1; i < length; ++i) {
    isSound = isSound && (byte(i) & 0xc0) == 0x80;
    letter = letter << 6 | (byte(i) & 0x3f);
  }
  constexpr char32_t kSmallest[] = {0, 0, 0x80, 0x800, 0x10000};
  const bool isHalf = letter >= 0xd800 && letter < 0xe000;
  isSound = isSound && letter >= kSmallest[length] && letter <= 0x10ffff && !isHalf;
  text.remove_prefix(isSound ? length : 1);
  return isSound ? letter : 0xfffd;
}

inline bool IsUtf8(std::string_view text) {
  while (!text.empty()) {
    if (TakeLetter(text) == 0xfffd) return false;
  }
  return true;
}

// Not one that goes on with the letter before it.
inline bool IsFirstByte(char byte) {
  return (byte & 0xc0) != 0x80;
}

inline void AppendLetter(std::string& text, char32_t letter) {
  if (letter < 0x80) {
    text += static_cast<char>(letter);
    return;
  }
  const int more = letter < 0x800 ? 1 : letter < 0x10000 ? 2 : 3;
  text += static_cast<char>((0xff << (7 - more) & 0xff) | letter >> (6 * more));
  for (int i = more - 1; i >= 0; --i) text += static_cast<char>(0x80 | (letter >> (6 * i) & 0x3f));
}

}  // namespace velomir

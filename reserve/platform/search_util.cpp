#include "reserve/platform/search_util.h"

#include <fmt/format.h>

#include "framework/platform/channel.h"

namespace velomir {
namespace {

constexpr const char* kSearches[] = {
    "https://stackoverflow.com/search?q=", "https://duckduckgo.com/?q=",
    "https://discourse.libsdl.org/search?q=", "https://www.startpage.com/do/search?q="};

// As a part of an address, whatever the text holds.
std::string Escaped(std::string_view text) {
  std::string escaped;
  for (const unsigned char c : text) {
    const bool isPlain = c < 128 && std::isalnum(c);
    escaped += isPlain ? std::string(1, static_cast<char>(c)) : fmt::format("%{:02X}", c);
  }
  return escaped;
}

}  // namespace

void SearchUtil::ExceptionSearch(std::string_view error) {
  for (const char* search : kSearches) Channel::Current().openWebPage(search + Escaped(error));
}

}  // namespace velomir

/*
 * Finds properties by the words that designs use and turns their text into values. One table, made
 * from UI_PROPERTIES, gives the name, type and allowed words of each. ParseProperty chooses the
 * reader by type and fills in what was expected before it reads, so the caller has it at hand when
 * no value comes back.
 */
#include "engine/ui/property.h"

#include <charconv>

#include "engine/base/utf8.h"
#include "engine/ui/look.h"

namespace velomir {
namespace {

struct Info {
  const char* name;
  PropertyType type;
  const char* words;
};

// Property values are used as indices here and back, so the rows must stand in the order of the
// enum.
constexpr Info kInfos[] = {
#define P(name, word, type, words) {word, PropertyType::type, words},
    UI_PROPERTIES(P)
#undef P
};

const Info& InfoOf(Property property) {
  return kInfos[static_cast<int>(property)];
}

std::optional<PropertyValue> FromIndex(int index) {
  if (index < 0) return std::nullopt;
  // Kept as a float, since UiObject::Set takes flags and choices as numbers.
  return static_cast<float>(index);
}

std::optional<PropertyValue> ParseNumber(std::string_view text) {
  float number = 0;
  const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
  // The whole text must be a number: "12px" stops at the p and gives none, as does an empty text.
  if (error != std::errc() || end != text.data() + text.size()) return std::nullopt;
  return number;
}

}  // namespace

int FindWord(std::string_view words, std::string_view word) {
  for (int index = 0; !words.empty(); ++index) {
    const std::size_t end = words.find(' ');
    if (words.substr(0, end) == word) return index;
    // The last word has no space after it; npos + 1 would wrap to 0, remove nothing and loop for
    // ever.
    if (end == words.npos) break;
    words.remove_prefix(end + 1);
  }
  return -1;
}

std::optional<Property> FindProperty(std::string_view name) {
  for (std::size_t i = 0; i < std::size(kInfos); ++i) {
    if (name == kInfos[i].name) return static_cast<Property>(i);
  }
  return std::nullopt;
}

const char* NameOf(Property property) {
  return InfoOf(property).name;
}
PropertyType PropertyTypeOf(Property property) {
  return InfoOf(property).type;
}

std::optional<PropertyValue> ParseProperty(Property property, std::string_view text, std::string& expected) {
  const Info& info = InfoOf(property);
  switch (info.type) {
    case PropertyType::Number:
      expected = "a number";
      return ParseNumber(text);
    case PropertyType::Flag:
      expected = "false true";
      // The hint is also the list that is searched, so "false" gives 0 and "true" gives 1.
      return FromIndex(FindWord(expected, text));
    case PropertyType::Word:
      expected = info.words;
      return FromIndex(FindWord(expected, text));
    case PropertyType::Style:
      expected = Look::Get().GetStyleNames();
      return FromIndex(Look::Get().FindStyle(text));
    case PropertyType::Color: {
      expected = "a colour of the palette in look.xml";
      const auto color = Look::Get().FindColor(text);
      if (!color) return std::nullopt;
      return *color;
    }
    case PropertyType::Text:
      expected = "letters in UTF-8: save the file as that";
      if (!IsUtf8(text)) return std::nullopt;
      return std::string(text);
  }
  return std::nullopt;
}

}  // namespace velomir

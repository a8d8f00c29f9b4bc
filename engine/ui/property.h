#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <variant>

#include "engine/base/math.h"

namespace velomir {

// Everything that a design can say about a part, and that pages and transitions can change. They are set in
// this order. Each has its name in the XML, its type and, for a Word, the words it can be.
#define UI_PROPERTIES(P)                                        \
  P(Layout, "layout", Word, "none row column grid spread")      \
  P(Style, "style", Style, "")                                  \
  P(Align, "align", Word, "left centre right")                  \
  P(Valign, "valign", Word, "top middle bottom")                \
  P(Wrap, "wrap", Flag, "")                                     \
  P(Markup, "markup", Flag, "")                                 \
  P(LineSpacing, "line-spacing", Number, "")                    \
  P(Shape, "shape", Word, "none box ring")                      \
  P(Color, "color", Color, "")                                  \
  P(Stroke, "stroke", Number, "")                               \
  P(StrokeColor, "stroke-color", Color, "")                     \
  P(Radius, "radius", Number, "")                               \
  P(From, "from", Number, "")                                   \
  P(To, "to", Number, "")                                       \
  P(Mode, "mode", Word, "stretch contain cover round")          \
  P(Columns, "columns", Number, "")                             \
  P(Gap, "gap", Number, "")                                     \
  P(Fit, "fit", Number, "")                                     \
  P(Clip, "clip", Flag, "")                                     \
  P(Scroll, "scroll", Word, "down across both none")            \
  P(Snap, "snap", Flag, "")                                     \
  P(RowItem, "item", Text, "")                                  \
  P(Anchor, "anchor", Word, "corner centre")                    \
  P(PivotX, "pivot-x", Number, "")                              \
  P(PivotY, "pivot-y", Number, "")                              \
  P(Width, "width", Number, "")                                 \
  P(Height, "height", Number, "")                               \
  P(X, "x", Number, "")                                         \
  P(Y, "y", Number, "")                                         \
  P(Scale, "scale", Number, "")                                 \
  P(ScaleX, "scale-x", Number, "")                              \
  P(ScaleY, "scale-y", Number, "")                              \
  P(Rotation, "rotation", Number, "")                           \
  P(Alpha, "alpha", Number, "")                                 \
  P(Grey, "grey", Flag, "")                                     \
  P(Visible, "visible", Flag, "")                               \
  P(Touch, "touch", Word, "normal none solid through")          \
  P(Sound, "sound", Text, "")                                   \
  P(Toggle, "toggle", Flag, "")                                 \
  P(Hint, "hint", Text, "")                                     \
  P(Limit, "limit", Number, "")                                 \
  P(Password, "password", Flag, "")                             \
  P(Picture, "picture", Text, "")                               \
  P(Fill, "fill", Number, "")                                   \
  P(FillFrom, "fill-from", Word, "left right top bottom clock") \
  P(Checked, "checked", Flag, "")                               \
  P(Enabled, "enabled", Flag, "")                               \
  P(Min, "min", Number, "")                                     \
  P(Max, "max", Number, "")                                     \
  P(Value, "value", Number, "")                                 \
  P(Hug, "hug", Word, "none top middle")                        \
  P(Text, "text", Text, "")

enum class Property : std::uint8_t {
#define P(name, word, type, words) name,
  UI_PROPERTIES(P)
#undef P
};

// A number (also for flags, words and styles, as their index), a colour or a text.
using PropertyValue = std::variant<float, Color, std::string>;

enum class PropertyType : std::uint8_t { Number, Flag, Word, Style, Color, Text };

std::optional<Property> FindProperty(std::string_view name);
const char* NameOf(Property property);
PropertyType PropertyTypeOf(Property property);

// None when the text doesn't fit; `expected` then says what would.
std::optional<PropertyValue> ParseProperty(Property property, std::string_view text, std::string& expected);

// The place of a word in a list of words parted by spaces, or -1.
int FindWord(std::string_view words, std::string_view word);

}  // namespace velomir

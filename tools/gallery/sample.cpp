/*
 * Fills a designed item with sample data, and looks for texts in an item that can't be read.
 * FillWithSample sends a Filler down the tree of parts, which changes texts, pictures, fields and
 * lists in place; the rows of a list get Fillers of their own, with the row's index. FindFaults
 * leaves the item as it is: a FaultFinder walks the shown parts, compares texts with their ground
 * and with each other, and gathers sentences. It judges what stands in the item at that moment, so
 * sample data has to be filled in first.
 */
#include "sample.h"

#include <fmt/format.h>

#include <algorithm>
#include <cctype>

namespace velomir {
namespace {

// The players in the designs' own texts, and who may stand there instead.
constexpr std::string_view kPlayers[] = {"Marta", "Anna", "Alex"};
// Rows take these in turn: with five names, row 7 gets the one at 7 % 5 = 2.
constexpr const char* kNames[] = {"WWWWWWWWWWWWWWWWWWWW", "欧阳震华与慕容复的二十个字长名字玩家甲",
                                  "عبد الرحمن بن خالد المنصوري", "👑Princess💎of🌸the🌈Sea✨",
                                  "김수한무거북이와두루미삼천갑자동방삭"};

// Their figures are those of tables, or shortened by code.
constexpr std::string_view kLimited[] = {"ui://common/balance", "ui://common/day", "ui://common/prize",
                                         "ui://CS609_basicInfo/com_propertyInfo"};

bool IsLimited(const std::string& item) {
  // The whole address has to match. As a part, such an item is not filled at all; as a list's row,
  // or as the item to fill, it gets the short data.
  return std::ranges::find(kLimited, item) != std::end(kLimited);
}

constexpr int kFewRows = 3, kManyRows = 20;

// 1,250 becomes 12,345,678, and $0.64 becomes $1,234.56. What a table limits stays as it is: rewards, ranges,
// counts, times and dates.
std::string LengthenNumbers(const std::string& text) {
  if (text.starts_with('+') || text.find("–") != text.npos) return text;
  std::string longer;
  for (std::size_t i = 0; i < text.size();) {
    // A number at the very end of the text gives npos, which becomes the text's size here.
    const std::size_t end = std::min(text.find_first_not_of("0123456789,.", i), text.size());
    const std::string number = text.substr(i, end - i);
    if (number.empty()) {
      // What is no number is copied byte by byte, so letters of several bytes stay whole.
      longer += text[i++];
      continue;
    }
    const auto digits = std::ranges::count_if(number, [](unsigned char c) { return std::isdigit(c); });
    const bool isDate = end < text.size() && (text[end] == '/' || text[end] == ':');
    const bool hasPoint = number.find('.') != number.npos;
    // The '$' was copied in an earlier turn, so it is looked for at the end of the new text.
    if (longer.ends_with('$') && hasPoint) {
      longer += "1,234.56";
    } else if (digits >= 3 && !isDate && !hasPoint) {
      // The run takes in a comma that follows the number: "1,250, then" gives "1,250,", and that
      // last comma has to be put back.
      longer += number.back() == ',' ? "12,345,678," : "12,345,678";
    } else {
      longer += number;
    }
    i = end;
  }
  return longer;
}

std::string Lengthen(const std::string& text, int row) {
  for (const std::string_view player : kPlayers) {
    const auto at = text.find(player);
    // The first player found is replaced once, and the text returns without a look at its numbers.
    if (at != text.npos) return std::string(text).replace(at, player.size(), kNames[row % std::size(kNames)]);
  }
  return LengthenNumbers(text);
}

class Filler {
 public:
  explicit Filler(bool isLong, int row = 0) : isLong_(isLong), row_(row) {}

  // Its own texts and pictures are those of an item that isn't a screen: these bring theirs.
  void Fill(UiGroup& group, bool isOwn) {
    for (int i = 0; i < group.GetPartCount(); ++i) {
      UiObject& part = group.GetPart(i);
      // The order of these tests matters. A component is a group too, so it is tested before the
      // plain group, or it would be filled with the isOwn of its surroundings. A list without a
      // row item falls through to the tests below.
      if (auto* list = dynamic_cast<UiList*>(&part); list && !list->GetItem().empty()) {
        FillList(*list);
      } else if (auto* component = dynamic_cast<UiComponent*>(&part)) {
        if (isLong_ && component->GetAddress() == "ui://common/field") ShowMistake(*component);
        if (!IsLimited(component->GetAddress())) Fill(*component, false);
      } else if (auto* inner = dynamic_cast<UiGroup*>(&part)) {
        Fill(*inner, isOwn);
      } else if (auto* text = dynamic_cast<UiText*>(&part); text && !dynamic_cast<UiInput*>(text)) {
        FillText(*text, isOwn);
      } else if (auto* loader = dynamic_cast<UiLoader*>(&part); isOwn && loader && !loader->IsShown()) {
        if (loader->Get(Property::Picture) == PropertyValue(std::string())) loader->SetUrl("icon/gem");
      }
    }
  }

 private:
  void FillList(UiList& list) {
    // Rows of a limited item keep their short texts, but the list still gets kManyRows below.
    const bool isLong = isLong_ && !IsLimited(list.GetItem());
    const auto fill = [isLong](int index, UiComponent& row) { Filler(isLong, index).Fill(row, true); };
    list.SetRenderer({&list, fill});
    list.SetCount(isLong_ ? kManyRows : kFewRows);
    if (list.GetWay() != UiScroll::Way::None) return;
    // It has as many rows as it has room for.
    int count = 1;
    // With room for four rows, 2, 3 and 4 fit, 5 outgrows the list, and the count goes back to 4.
    // One row stays even if it alone is too large.
    do list.SetCount(++count);
    while (list.GetContentSize().y <= list.GetSize().y && list.GetContentSize().x <= list.GetSize().x);
    list.SetCount(count - 1);
  }

  static void ShowMistake(UiComponent& field) {
    // The field must have "label" and "mistake" as texts: the cast to a reference throws
    // std::bad_cast on a part of another type.
    const auto text = [&](const char* name) -> UiText& {
      return dynamic_cast<UiText&>(*field.FindPart(name));
    };
    const bool isEmail = text("label").GetText().find("mail") != std::string::npos;
    text("mistake").SetText(
        isEmail ? "Please enter your e-mail address."
                : "You have brought this friend into the game, so you can't enter their code.");
    field.FindController("state")->Select("wrong");
  }

  void FillText(UiText& text, bool isOwn) {
    // The order counts: an empty "value" first gets 1,250, which the last step can lengthen to
    // 12,345,678. Other empty texts show their own name, if the item is filled as its own. Texts
    // without a name are not lengthened.
    if (text.GetText().empty() && text.name == "value") text.SetText("1,250");
    if (isOwn && text.GetText().empty()) text.SetText(text.name);
    if (isLong_ && !text.name.empty()) text.SetText(Lengthen(text.GetText(), row_));
  }

  bool isLong_;
  int row_;
};

// Where its letters are on the display, without the air above and below them.
Rect FindLetters(const UiText& text) {
  const Vec2 size = text.GetSize(), letters = text.GetBlock().GetTextSize();
  // The align's number halved is the share of the free room before the letters: 0 puts them at the
  // start, 1 in the middle, 2 at the end.
  const auto start = [](Align align, float room) { return room * static_cast<float>(align) / 2; };
  // A quarter of the font size goes at the top and at the bottom: letters 48 high in size 40 count
  // as 28, starting 10 lower.
  const float air = text.GetStyle().size * 0.25f;
  return text.GetDisplayRect({start(text.GetStyle().align, size.x - letters.x),
                              start(text.GetStyle().verticalAlign, size.y - letters.y) + air, letters.x,
                              letters.y - 2 * air});
}

bool IsOver(const Rect& a, const Rect& b) {
  constexpr float kTouch = 2;
  // The overlap must be more than 2 both across and down. Rectangles that are apart give a
  // negative one.
  return std::min(a.Right(), b.Right()) - std::max(a.x, b.x) > kTouch &&
         std::min(a.Bottom(), b.Bottom()) - std::max(a.y, b.y) > kTouch;
}

bool IsInside(const Rect& outer, const Rect& inner) {
  constexpr float kTouch = 2;
  return inner.x >= outer.x - kTouch && inner.y >= outer.y - kTouch &&
         inner.Right() <= outer.Right() + kTouch && inner.Bottom() <= outer.Bottom() + kTouch;
}

// An item with its pictures, such as a ribbon that is wider than its panel.
Rect FindGround(const UiComponent& item) {
  Rect ground = item.GetDisplayRect();
  for (int i = 0; i < item.GetPartCount(); ++i) {
    const UiObject& part = item.GetPart(i);
    // Images directly in the item count, not those deeper in its groups.
    if (!part.IsShown() || !dynamic_cast<const UiImage*>(&part)) continue;
    const Rect other = part.GetDisplayRect();
    const float x = std::min(ground.x, other.x), y = std::min(ground.y, other.y);
    // A panel from 50 to 350 with a ribbon from 40 to 360 gives x = 40 and a width of 320.
    ground = {x, y, std::max(ground.Right(), other.Right()) - x,
              std::max(ground.Bottom(), other.Bottom()) - y};
  }
  return ground;
}

// The constructor does the whole search; afterwards `faults` holds the result.
class FaultFinder {
 public:
  explicit FaultFinder(const UiComponent& item) {
    Look(item, FindGround(item));
    // This needs paper_ and end_, which Look has just set.
    if (item.GetSize().x >= kDesignSize.x) JudgePaper();
  }
  std::vector<std::string> faults;

 private:
  struct SeenText {
    Rect letters;
    std::string name;
  };

  void Look(const UiGroup& group, const Rect& ground) {
    for (int i = 0; i < group.GetPartCount(); ++i) {
      const UiObject& part = group.GetPart(i);
      // What is hidden or fully transparent is skipped with all its parts.
      if (!part.IsShown() || part.GetAlpha() <= 0) continue;
      // A row that scrolls may be cut at the edge.
      const bool isRow = dynamic_cast<const UiScroll*>(&group);
      if (isRow && !IsInside(group.GetDisplayRect(), part.GetDisplayRect())) {
        // Rows go on below the edge, so the paper counts as filled down to the end of the scroll.
        end_ = std::max(end_, group.GetDisplayRect().Bottom());
        continue;
      }
      Measure(part);
      // A component brings its own ground, while a plain group passes on the one around it.
      if (const auto* component = dynamic_cast<const UiComponent*>(&part)) {
        // What runs through a window is meant to be cut there.
        if (!component->IsClipping()) Look(*component, FindGround(*component));
      } else if (const auto* inner = dynamic_cast<const UiGroup*>(&part)) {
        Look(*inner, ground);
      } else if (const auto* text = dynamic_cast<const UiText*>(&part); text && !text->GetText().empty()) {
        Judge(*text, ground);
      }
    }
  }

  void Judge(const UiText& text, const Rect& ground) {
    const SeenText seen{FindLetters(text), fmt::format("{} \"{}\"", text.name, text.GetText())};
    const auto isIn = [&](const char* name) { return text.GetText().find(name) != std::string::npos; };
    // A text with one of the sample names may be cut: players' names can be longer than any room
    // for them.
    if (text.GetBlock().GetText() != text.GetText() && std::ranges::none_of(kNames, isIn))
      faults.push_back(seen.name + " is cut");
    // One with a width of its own keeps to it.
    if (text.GetWantedWidth() > 0 && !IsInside(ground, seen.letters))
      faults.push_back(seen.name + " reaches out");
    // Texts are compared with those seen before, across all components, so a pair is reported
    // once. The text joins the list after the loop, or it would lie over itself.
    for (const SeenText& other : texts_) {
      if (IsOver(other.letters, seen.letters)) faults.push_back(seen.name + " lies over " + other.name);
    }
    texts_.push_back(seen);
  }

  // Notes the paper, and how far what lies on it reaches down.
  void Measure(const UiObject& part) {
    constexpr std::string_view kPapers[] = {"ui://common/panel", "ui://common/offer", "ui://common/sheet"};
    const auto* const component = dynamic_cast<const UiComponent*>(&part);
    const Rect place = part.GetDisplayRect();
    if (component && std::ranges::find(kPapers, component->GetAddress()) != std::end(kPapers)) {
      paper_ = place;
    } else if (!dynamic_cast<const UiGroup*>(&part) && place.Bottom() < paper_.Bottom() - 1) {
      // Groups don't count, as their parts are measured themselves. Neither does what reaches the
      // paper's lower edge, such as a picture behind it all.
      end_ = std::max(end_, place.Bottom());
    }
  }

  void JudgePaper() {
    constexpr float kMostBlank = 72;
    // With the paper ending at 1200, content down to 1100 leaves 100 and is a fault; down to 1130
    // it leaves 70 and passes.
    const float blank = paper_.Bottom() - end_;
    if (blank > kMostBlank) faults.push_back(fmt::format("{:.0f} of the paper are blank", blank));
  }

  std::vector<SeenText> texts_;
  Rect paper_;
  float end_ = 0;  // of what lies on it
};

}  // namespace

void FillWithSample(UiComponent& item, bool isLong) {
  // An item narrower than the design is no screen, so its own empty texts and pictures are filled
  // too.
  Filler(isLong && !IsLimited(item.GetAddress())).Fill(item, item.GetSize().x < kDesignSize.x);
}

std::vector<std::string> FindFaults(const UiComponent& item) {
  return item.IsClipping() ? std::vector<std::string>() : FaultFinder(item).faults;
}

}  // namespace velomir

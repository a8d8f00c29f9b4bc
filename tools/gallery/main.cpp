// Draws designed items as pictures, each in every page of its controllers.
//   gallery <folder for the pictures> [package[/item]]… [--small] [--tall] [--paper]
// Small ones stand together, a sheet for each package.

#include <SDL_stdinc.h>

#include <algorithm>
#include <cmath>
#include <filesystem>
#include <optional>

#include "engine/base/log.h"
#include "engine/draw/display.h"
#include "engine/draw/painter.h"
#include "engine/time/time.h"
#include "engine/ui/look.h"
#include "engine/ui/parts.h"
#include "screens/all.h"

using namespace velomir;

namespace {

constexpr Vec2 kSheet = {1480, 1320};
constexpr Vec2 kTall = {720, 1600};
constexpr float kGap = 20;
constexpr Vec2 kSmall = {300, 400};

// Pictures beside and below each other, saved as often as the sheet is full.
class Sheet {
 public:
  Sheet(std::string file, const char* ground) : file_(std::move(file)), ground_(Look::GetColor(ground)) {
    painter_.Begin(ground_);
  }
  ~Sheet() { Save(); }

  void Add(UiComponent& item, const std::string& title, bool isSmall) {
    Vec2 size = item.GetSize();
    const float scale = isSmall ? std::min({1.f, kSmall.x / size.x, kSmall.y / size.y}) : 1;
    size = size * scale;
    item.SetPivot({0, 0});
    item.SetScale(scale);
    const Vec2 sheet = Display::GetSize();
    if (at_.x + size.x > sheet.x && at_.x > kGap) at_ = {kGap, at_.y + lineHeight_ + kGap}, lineHeight_ = 0;
    if (at_.y + size.y > sheet.y && at_.y > kGap) Save();
    UiText label;
    label.SetText(isSmall ? title.substr(title.find('/') + 1) : title);
    label.SetScale(isSmall ? 0.7f : 1);
    label.SetPivot({0, 0.5f});
    label.SetColor(Look::GetColor(ground_.r > 0.5f ? "soft" : "mist"));
    label.SetPosition({at_.x, at_.y + 10});
    label.Draw({painter_});
    item.SetCorner({at_.x, at_.y + 28});
    // The rest of a screen is off the display.
    const bool isScreen = item.GetSize().x == kDesignSize.x && item.GetSize().y >= kDesignSize.y;
    if (isScreen) painter_.PushClip(item.GetDisplayRect());
    item.Draw({painter_});
    if (isScreen) painter_.PopClip();
    lineHeight_ = std::max(lineHeight_, size.y + 40);
    at_.x += std::max(size.x, label.GetSize().x * label.GetScale().x) + kGap;
  }

 private:
  void Save() {
    painter_.End();
    const std::string number = ++count_ > 1 ? "-" + std::to_string(count_) : "";
    Display::SavePng(file_ + number + ".png", {0, 0, Display::GetSize().x,
                                               std::min(Display::GetSize().y, at_.y + lineHeight_ + kGap)});
    Display::Present();
    painter_.Begin(ground_);
    at_ = {kGap, kGap};
    lineHeight_ = 0;
  }

  std::string file_;
  Color ground_;
  Painter painter_;
  Vec2 at_{kGap, kGap};
  float lineHeight_ = 0;
  int count_ = 0;
};

// Data for what only code fills: rows of lists, and an item's own texts and pictures. Screens bring their
// own.
void FillSample(UiGroup& group, bool isOwn) {
  for (int i = 0; i < group.GetPartCount(); ++i) {
    UiObject& part = group.GetPart(i);
    if (auto* list = dynamic_cast<UiList*>(&part); list && !list->GetItem().empty()) {
      list->SetRenderer({list, [](int, UiComponent& row) { FillSample(row, true); }});
      list->SetCount(20);
    } else if (auto* inner = dynamic_cast<UiGroup*>(&part)) {
      FillSample(*inner, isOwn && !dynamic_cast<UiComponent*>(inner));
    } else if (auto* text = dynamic_cast<UiText*>(&part);
               isOwn && text && !dynamic_cast<UiInput*>(text) && text->GetText().empty()) {
      text->SetText(text->name);
    } else if (auto* loader = dynamic_cast<UiLoader*>(&part); isOwn && loader && !loader->IsShown()) {
      if (loader->Get(Property::Picture) == PropertyValue(std::string())) loader->SetUrl("icon/gem");
    }
  }
}

// Bars select their page by their value.
void SelectPage(UiComponent& item, const std::string& controller, int page) {
  item.FindController(controller)->Select(page);
  if (auto* progress = dynamic_cast<UiProgress*>(&item)) progress->SetValue(page * 50);
}

void DrawItem(const std::string& address, Sheet& sheet, bool isSmall, bool isTall) {
  const auto design = UiItems::GetDesign(address);
  if (!design) return;
  const auto add = [&](const std::string& controller, int page, const std::string& title) {
    const Owned<UiComponent> item = UiItems::Create(address);
    const bool isScreen = item->GetSize() == kDesignSize;
    if (isTall && isScreen) item->SetSize(kTall);
    FillSample(*item, !isScreen);
    if (!controller.empty()) SelectPage(*item, controller, page);
    // What moves has arrived.
    for (int i = 0; i < 60; ++i) {
      Time::Get().Advance(1 / 30.f);
      Tween::StepAll(Time::Get().delta, Time::Get().realDelta);
    }
    sheet.Add(*item, title, isSmall);
  };
  add("", 0, address.substr(5));
  for (const auto& controller : design->root.controllers) {
    for (int page = 0; page < static_cast<int>(controller.pages.size()); ++page) {
      if (page != controller.selected)
        add(controller.name, page, controller.name + "." + controller.pages[page]);
    }
  }
}

}  // namespace

int main(int count, char** arguments) {
  if (count < 2 || *arguments[1] == '-')
    return Log::Error(
               "Usage: gallery <folder for the pictures> [package[/item]]… [--small] [--tall] [--paper]"),
           2;
  SDL_setenv("SDL_VIDEODRIVER", "offscreen", 0);
  std::vector<std::string> wanted(arguments + 2, arguments + count);
  const bool isSmall = std::erase(wanted, "--small") > 0, isTall = std::erase(wanted, "--tall") > 0;
  const Vec2 size = {kSheet.x, kSheet.y + (isTall ? kTall.y - kDesignSize.y : 0)};
  if (!Display::Open("Gallery", size)) return Log::Error("{}", Display::GetError()), 1;
  BindAllItems();
  const char* const ground = std::erase(wanted, "--paper") > 0 ? "ivory" : "felt";
  const std::filesystem::path folder = arguments[1];
  for (const std::string& package : UiItems::GetPackages()) {
    std::optional<Sheet> sheet;
    for (const std::string& address : UiItems::GetItems(package)) {
      const std::string item = address.substr(5);
      const auto isWanted = [&](const std::string& name) { return name == package || name == item; };
      if (!wanted.empty() && std::none_of(wanted.begin(), wanted.end(), isWanted)) continue;
      std::filesystem::create_directories(folder / package);
      if (!sheet || !isSmall) sheet.emplace(folder / (isSmall ? package : item), ground);
      DrawItem(address, *sheet, isSmall, isTall);
    }
  }
}

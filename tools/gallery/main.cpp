// Draws designed items as pictures, each in every page of its controllers.
//   gallery <folder for the pictures> [package[/item]]… [1080x2400] [--long] [--small] [--paper]
// Screens are as large as on a display of that size. With long values, every text that a player couldn't read
// is told, and the program fails. Small pictures stand together, a sheet for each package.

#include <SDL_stdinc.h>

#include <algorithm>
#include <cstdio>
#include <filesystem>
#include <optional>

#include "engine/base/log.h"
#include "engine/draw/display.h"
#include "engine/draw/painter.h"
#include "engine/time/time.h"
#include "engine/ui/look.h"
#include "engine/ui/parts.h"
#include "sample.h"
#include "screens/all.h"

using namespace velomir;

namespace {

constexpr Vec2 kSheet = {2980, 1320};
constexpr float kGap = 20;
constexpr Vec2 kSmall = {300, 400};

// Pictures beside and below each other, saved as often as the sheet is full.
class Sheet {
 public:
  Sheet(std::string file, const char* ground) : file_(std::move(file)), ground_(Look::GetColor(ground)) {
    painter_.Begin(ground_);
  }
  ~Sheet() { Save(); }

  void Add(UiComponent& item, const std::string& title, bool isScreen, bool isSmall) {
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

// Bars select their page by their value.
void SelectPage(UiComponent& item, const std::string& controller, int page) {
  item.FindController(controller)->Select(page);
  if (auto* progress = dynamic_cast<UiProgress*>(&item)) progress->SetValue(page * 50);
}

struct Wish {
  Vec2 screen = kDesignSize;
  bool isLong = false;
  bool isSmall = false;
};

// Tells how many texts players couldn't read.
int DrawItem(const std::string& address, Sheet& sheet, const Wish& wish) {
  int faults = 0;
  const auto design = UiItems::GetDesign(address);
  if (!design) return faults;
  const auto add = [&](const std::string& controller, int page, const std::string& title) {
    const Owned<UiComponent> item = UiItems::Create(address);
    const bool isScreen = item->GetSize() == kDesignSize;
    if (isScreen) item->SetSize(wish.screen);
    FillWithSample(*item, wish.isLong);
    if (!controller.empty()) SelectPage(*item, controller, page);
    // What moves has arrived.
    for (int i = 0; i < 60; ++i) {
      Time::Get().Advance(1 / 30.f);
      Tween::StepAll(Time::Get().delta, Time::Get().realDelta);
    }
    for (const std::string& fault : wish.isLong ? FindFaults(*item) : std::vector<std::string>()) {
      LogUtil::LogWarning("{} {}: {}", address.substr(5), title, fault);
      ++faults;
    }
    sheet.Add(*item, title, isScreen, wish.isSmall);
  };
  add("", 0, address.substr(5));
  for (const auto& controller : design->root.controllers) {
    for (int page = 0; page < static_cast<int>(controller.pages.size()); ++page) {
      if (page != controller.selected)
        add(controller.name, page, controller.name + "." + controller.pages[page]);
    }
  }
  return faults;
}

// "1080x2400": as large as the stage is there.
std::optional<Vec2> ReadScreen(const std::string& text) {
  Vec2 display;
  if (std::sscanf(text.c_str(), "%fx%f", &display.x, &display.y) != 2) return std::nullopt;
  return display * (1 / std::min(display.x / kDesignSize.x, display.y / kDesignSize.y));
}

}  // namespace

int main(int count, char** arguments) {
  if (count < 2 || *arguments[1] == '-')
    return LogUtil::LogError(
               "Usage: gallery <folder for the pictures> [package[/item]]… [1080x2400] [--long] [--small] "
               "[--paper]"),
           2;
  SDL_setenv("SDL_VIDEODRIVER", "offscreen", 0);
  std::vector<std::string> wanted(arguments + 2, arguments + count);
  Wish wish{.isLong = std::erase(wanted, "--long") > 0, .isSmall = std::erase(wanted, "--small") > 0};
  std::erase_if(wanted, [&](const std::string& word) {
    const auto screen = ReadScreen(word);
    if (screen) wish.screen = *screen;
    return screen.has_value();
  });
  const Vec2 size = kSheet + Vec2{4 * (wish.screen.x - kDesignSize.x), wish.screen.y - kDesignSize.y};
  if (!Display::Open("Gallery", size)) return LogUtil::LogError("{}", Display::GetError()), 1;
  BindAllItems();
  const char* const ground = std::erase(wanted, "--paper") > 0 ? "ivory" : "felt";
  const std::filesystem::path folder = arguments[1];
  int faults = 0;
  for (const std::string& package : UiItems::GetPackages()) {
    std::optional<Sheet> sheet;
    for (const std::string& address : UiItems::GetItems(package)) {
      const std::string item = address.substr(5);
      const auto isWanted = [&](const std::string& name) { return name == package || name == item; };
      if (!wanted.empty() && std::none_of(wanted.begin(), wanted.end(), isWanted)) continue;
      std::filesystem::create_directories(folder / package);
      if (!sheet || !wish.isSmall) sheet.emplace(folder / (wish.isSmall ? package : item), ground);
      faults += DrawItem(address, *sheet, wish);
    }
  }
  return faults > 0;
}

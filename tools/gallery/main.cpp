// Draws designed items as pictures, each in every page of its controllers.
//   gallery <folder for the pictures> [package[/item]]… [--tall] [--paper]

#include <SDL_stdinc.h>

#include <algorithm>
#include <cmath>
#include <filesystem>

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
constexpr float kGap = 20;

// Pictures beside and below each other, saved as often as the sheet is full.
class Sheet {
 public:
  Sheet(std::string file, const char* ground) : file_(std::move(file)), ground_(Look::GetColor(ground)) {
    painter_.Begin(ground_);
  }
  ~Sheet() { Save(); }

  void Add(UiComponent& item, const std::string& title) {
    const Vec2 size = item.GetSize();
    if (at_.x + size.x > kSheet.x && at_.x > kGap) at_ = {kGap, at_.y + lineHeight_ + kGap}, lineHeight_ = 0;
    if (at_.y + size.y > kSheet.y && at_.y > kGap) Save();
    UiText label;
    label.SetText(title);
    label.SetColor(Look::GetColor(ground_.r > 0.5f ? "soft" : "mist"));
    label.SetPosition({at_.x, at_.y + 10});
    label.Draw({painter_});
    item.SetCorner({at_.x, at_.y + 28});
    item.Draw({painter_});
    lineHeight_ = std::max(lineHeight_, size.y + 40);
    at_.x += std::max(size.x, label.GetSize().x) + kGap;
  }

 private:
  void Save() {
    painter_.End();
    const std::string number = ++count_ > 1 ? "-" + std::to_string(count_) : "";
    Display::SavePng(file_ + number + ".png",
                     {0, 0, kSheet.x, std::min(kSheet.y, at_.y + lineHeight_ + kGap)});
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

// Data for what only code fills: rows of lists, and a widget's own label, picture and value.
void FillLists(const UiGroup& group) {
  for (int i = 0; i < group.GetPartCount(); ++i) {
    auto* const list = dynamic_cast<UiList*>(&group.GetPart(i));
    if (list && list->GetPartCount() == 0 && !list->GetItem().empty()) list->SetCount(20);
    if (auto* inner = dynamic_cast<UiGroup*>(&group.GetPart(i)); inner && !list) FillLists(*inner);
  }
}

void FillSample(UiComponent& item) {
  FillLists(item);
  const auto fill = [&](const char* name, Property property, const char* sample) {
    UiObject* const part = item.FindPart(name);
    if (part && part->Get(property) == PropertyValue(std::string())) part->Set(property, std::string(sample));
  };
  fill("label", Property::Text, "Label");
  fill("value", Property::Text, "12");
  fill("icon", Property::Picture, "icon/gem");
}

// Bars select their page by their value.
void SelectPage(UiComponent& item, const std::string& controller, int page) {
  item.FindController(controller)->Select(page);
  if (auto* progress = dynamic_cast<UiProgress*>(&item)) progress->SetValue(page * 50);
}

void DrawItem(const std::string& address, const std::string& file, const char* ground, bool isTall) {
  const auto design = UiItems::GetDesign(address);
  if (!design) return;
  Sheet sheet(file, ground);
  const auto add = [&](const std::string& controller, int page, const std::string& title) {
    const Owned<UiComponent> item = UiItems::Create(address);
    if (isTall && item->GetSize() == kDesignSize) item->SetSize({720, 1600});
    FillSample(*item);
    if (!controller.empty()) SelectPage(*item, controller, page);
    // What moves has arrived.
    for (int i = 0; i < 60; ++i) {
      Time::Get().Advance(1 / 30.f);
      Tween::StepAll(Time::Get().delta, Time::Get().realDelta);
    }
    sheet.Add(*item, title);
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
    return Log::Error("Usage: gallery <folder for the pictures> [package[/item]]… [--tall] [--paper]"), 2;
  SDL_setenv("SDL_VIDEODRIVER", "offscreen", 0);
  if (!Display::Open("Gallery", kSheet)) return Log::Error("{}", Display::GetError()), 1;
  BindAllItems();
  std::vector<std::string> wanted(arguments + 2, arguments + count);
  const bool isTall = std::erase(wanted, "--tall") > 0;
  const char* const ground = std::erase(wanted, "--paper") > 0 ? "ivory" : "felt";
  const std::filesystem::path folder = arguments[1];
  for (const std::string& package : UiItems::GetPackages()) {
    for (const std::string& address : UiItems::GetItems(package)) {
      const std::string item = address.substr(5);
      const auto isWanted = [&](const std::string& name) { return name == package || name == item; };
      if (!wanted.empty() && std::none_of(wanted.begin(), wanted.end(), isWanted)) continue;
      std::filesystem::create_directories(folder / package);
      DrawItem(address, folder / item, ground, isTall);
    }
  }
}

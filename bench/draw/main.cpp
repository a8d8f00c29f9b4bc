// Draws one scene for a while and prints what a frame costs, in milliseconds: "<whole frame> <handing over>".
// The second is measured with all but one pixel clipped away, so that only the handing over is left: a frame
// with the scene drawn 21 times, less one with the scene drawn once, divided by 20.
// compare runs this in turn with the same scene in LÖVE, which is in love/.
#include <fmt/core.h>

#include <algorithm>
#include <chrono>
#include <cmath>
#include <vector>

#include "engine/base/global.h"
#include "engine/draw/display.h"
#include "engine/draw/painter.h"

namespace velomir {
namespace {

constexpr int kCards = 52, kMoving = 7, kFrames = 300;

// What a player sees around the cards.
constexpr const char* kLabels[] = {
    "03:25",   "1,250", "$12.40", "Best 8,420", "Lv 12", "Score", "1,240",  "Time",   "Moves", "64",
    "31 / 50", "2",     "1",      "0:45",       "3",     "5",     "Games",  "Themes", "Hint",  "Undo",
    "Tasks",   "3",     "Spin",   "Redeem",     "Daily", "2",     "Rocket", "Magic",  "+50",   "x2"};

class Scene {
 public:
  Scene() {
    std::vector<std::uint32_t> pixels(720 * 1280);
    for (int i = 0; i < 720 * 1280; ++i) pixels[i] = 0xff6b6414 + (i / 720 / 20 << 8);
    background_ = Pictures::FromPixels(720, 1280, pixels.data(), "background");
    const char* suits[] = {"clubs", "diamonds", "hearts", "spades"};
    const char* values[] = {"a",     "two",  "three", "four", "five", "six", "seven",
                            "eight", "nine", "ten",   "j",    "q",    "k"};
    for (int i = 0; i < kCards; ++i) {
      cards_.push_back(Pictures::Get(fmt::format("Atlas/Cards1/img_{}_{}1", suits[i / 13], values[i % 13])));
    }
    for (const char* text : kLabels) {
      TextBlock& label = labels_.emplace_back();
      label.SetStyle({.color = Color::Rgb(0xFFF8EA)});
      label.SetText(text);
    }
  }

  void Update(int frame) {
    frame_ = frame;
    labels_[0].SetText(fmt::format("{:02}:{:02}", frame / 60, frame % 60));
  }

  void Draw(Painter& painter) const {
    painter.DrawPicture(background_, {});
    for (int i = 0; i < kCards; ++i) {
      const float shift = i < kCards - kMoving ? 0 : 8 * std::sin(frame_ * 0.05f + i);
      painter.DrawPicture(cards_[i], {1, 0, 0, 1, 10 + i % 7 * 100 + shift, 353 + i / 7 * 45 + shift});
    }
    for (int i = 0; i < static_cast<int>(labels_.size()); ++i) {
      painter.DrawText(labels_[i], {1, 0, 0, 1, 20.f + i % 3 * 230, 20.f + i / 3 * 32});
    }
  }

 private:
  Picture background_;
  std::vector<Picture> cards_;
  std::vector<TextBlock> labels_;
  int frame_ = 0;
};

// Other programs disturb some frames, so the one that a tenth of the frames beat counts.
double MeasureFrame(Painter& painter, Scene& scene, int times, bool isClipped) {
  std::vector<double> took;
  for (int frame = 0; frame < kFrames; ++frame) {
    const auto start = std::chrono::steady_clock::now();
    scene.Update(frame);
    painter.Begin();
    if (isClipped) painter.PushClip({0, 0, 1, 1});
    for (int i = 0; i < times; ++i) scene.Draw(painter);
    if (isClipped) painter.PopClip();
    painter.End();
    Display::Present();
    took.push_back(
        std::chrono::duration<double, std::milli>(std::chrono::steady_clock::now() - start).count());
  }
  std::sort(took.begin(), took.end());
  return took[kFrames / 10];
}

int Run(const char* picture) {
  if (!Display::Open("Bench", {720, 1280})) {
    fmt::print(stderr, "{}\n", Display::GetError());
    return 1;
  }
  Painter painter;
  Scene scene;
  if (picture) {
    painter.Begin();
    scene.Draw(painter);
    painter.End();
    return Display::SavePng(picture) ? 0 : 1;
  }
  MeasureFrame(painter, scene, 1, false);
  const double whole = MeasureFrame(painter, scene, 1, false);
  const double once = MeasureFrame(painter, scene, 1, true), often = MeasureFrame(painter, scene, 21, true);
  fmt::print("{:.4f} {:.4f}\n", whole, (often - once) / 20);
  return 0;
}

}  // namespace
}  // namespace velomir

int main(int count, char** arguments) {
  const int result = velomir::Run(count > 1 ? arguments[1] : nullptr);
  velomir::Globals::Clear();
  return result;
}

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
#include "engine/scene/camera.h"
#include "engine/scene/renderers.h"
#include "engine/scene/world.h"
#include "engine/ui/stage.h"
#include "engine/ui/text.h"

namespace velomir {
namespace {

constexpr int kCards = 52, kMoving = 7, kFrames = 300;

// What a player sees around the cards.
constexpr const char* kLabels[] = {
    "03:25",   "1,250", "$12.40", "Best 8,420", "Lv 12", "Score", "1,240",  "Time",   "Moves", "64",
    "31 / 50", "2",     "1",      "0:45",       "3",     "5",     "Games",  "Themes", "Hint",  "Undo",
    "Tasks",   "3",     "Spin",   "Redeem",     "Daily", "2",     "Rocket", "Magic",  "+50",   "x2"};

// The table as the game has it: objects of the world, and screens above them.
class Scene {
 public:
  Scene() {
    SceneObject* camera = SceneObject::Create("Camera");
    camera->Add<Camera>().clearsDisplay = false;
    SceneObject::Create("Background")->Add<SpriteRenderer>("Sprite/BackGround/bg_game_1");
    const char* suits[] = {"clubs", "diamonds", "hearts", "spades"};
    const char* values[] = {"a",     "two",  "three", "four", "five", "six", "seven",
                            "eight", "nine", "ten",   "j",    "q",    "k"};
    for (int i = 0; i < kCards; ++i) {
      cards_.push_back(SceneObject::Create("Card"));
      cards_[i]->Add<SpriteRenderer>(fmt::format("Atlas/Cards1/img_{}_{}1", suits[i / 13], values[i % 13]));
      Place(i, 0);
    }
    UiComponent& layer = stage_.AddLayer("Normal", 1);
    for (const char* text : kLabels) {
      const int number = static_cast<int>(labels_.size());
      labels_.push_back(&layer.Add(Owned<UiText>(new UiText)));
      labels_.back()->SetStyle({.color = Color::Rgb(0xFFF8EA)});
      labels_.back()->SetText(text);
      labels_.back()->SetPosition({20.f + number % 3 * 230, 35.f + number / 3 * 32});
    }
  }

  void Update(int frame) {
    for (int i = kCards - kMoving; i < kCards; ++i) Place(i, 8 * std::sin(frame * 0.05f + i));
    labels_[0]->SetText(fmt::format("{:02}:{:02}", frame / 60, frame % 60));
  }

  void Draw(Painter& painter) {
    World::Get().Draw(painter);
    stage_.Draw(painter);
  }

 private:
  void Place(int card, float shift) {
    const Vec2 pixels{60 + card % 7 * 100 + shift, 427 + card / 7 * 45 + shift};
    cards_[card]->SetPosition(Vec2{pixels.x - 360, 640 - pixels.y} * (1 / kPixelsPerUnit));
  }

  UiStage stage_;
  std::vector<SceneObject*> cards_;
  std::vector<UiText*> labels_;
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

// Draws the card table in the middle of a round, on an ordinary display and on a tall one: as it was
// designed, and as the game shows it. With a picture of the design, that stands on the left. A sheet shows
// all themes: grounds from left to right, faces from above, and backs in turn.
//   demo <folder for the pictures> [<picture of the design>]

#include <SDL_stdinc.h>

#include "app/game/table/table_player.h"
#include "app/session/preferences_mgr.h"
#include "engine/draw/display.h"
#include "engine/files/files.h"
#include "engine/scene/world.h"
#include "engine/ui/look.h"
#include "engine/ui/stage.h"
#include "framework/ui/camera_mgr.h"
#include "screens/CS609_basicInfo.h"
#include "screens/G003_playInterface.h"
#include "screens/all.h"

using namespace velomir;
namespace fs = std::filesystem;

namespace {

// Cards with a "-" lie face down.
constexpr const char* kRound =
    "foundation0: as 2s 3s; foundation1: ah 2h; foundation2: ac; stockWaster0: 9h jc 3d;"
    "display0: ks qh js td; display1: -2c 9c 8h; display2: -3c -5c 6s 5h;"
    "display3: -7c -tc -kc kd qc jh ts 9d 8c 7d; display4: -ad -2d -4d 8s 7h 6c 5d;"
    "display5: -6d -8d -qd -3h -4h 4c; display6: -6h -th -kh -4s -5s -7s jd";

// The design has more props than the game, and counts the cards of the stock.
void AddWhatIsDesigned(UiStage& stage, UiComponent& layer, PlayInterfaceCom& screen, SceneObject& stock) {
  screen.pp_bar->SetVisible(false);
  screen.com_rocket->SetVisible(false);
  screen.com_magic->SetVisible(false);
  stage.Show(UiItems::Create("ui://developer/com_table"), layer);
  const Vec3 edge = stock.GetPosition() - Vec3(0, 0.6f);
  UiComponent& count = layer.Add(UiItems::Create("ui://common/badge"));
  count.SetText("2");
  count.SetPosition(stage.FromDisplay(CameraMgr::Instance()->mainCamera->WorldToDisplay(edge)));
}

// Levels of the themes on the table.
struct Skins {
  int back = 1, front = 1, ground = 1;
};

void DrawTable(Vec2 display, bool isAsDesigned, const fs::path& file, Skins skins = {}) {
  Display::Open("Demo", display);
  BindAllItems();
  PreferencesMgr& prefs = *PreferencesMgr::Instance();
  prefs.currentSkinBack = skins.back;
  prefs.currentSkinFront = skins.front;
  prefs.currentSkinBg = skins.ground;
  TablePlayer player(display);
  player.Lay(kRound);
  UiStage stage;
  UiComponent& layer = stage.AddLayer("Screens", 0);
  stage.Show(UiItems::Create<BasicInfoBinding>(), layer);
  auto& screen = static_cast<PlayInterfaceCom&>(stage.Show(UiItems::Create<PlayInterfaceCom>(), layer));
  screen.gp_combo->SetVisible(false);
  if (isAsDesigned) AddWhatIsDesigned(stage, layer, screen, player.world->stock->GetObject());

  Painter painter;
  painter.Begin();
  World::Get().Draw(painter);
  stage.Draw(painter);
  painter.End();
  Display::SavePng(file);
}

// Pictures beside each other, as wide as the display. One that is shorter is cut below its cards: the lower
// part stands on the bottom, as the controls do.
void DrawSheet(Vec2 display, const std::vector<fs::path>& files, const fs::path& sheet, int rows = 1) {
  const float sheetWidth = display.x * static_cast<float>(files.size() / rows);
  Display::Open("Demo", {sheetWidth, display.y * static_cast<float>(rows)});
  Painter painter;
  painter.Begin(Look::GetColor("felt"));
  float x = 0, y = 0;
  for (const fs::path& file : files) {
    const Picture picture = Pictures::FromBytes(ReadFile(file).value_or(""), file.string(), 4096);
    const float scale = display.x / picture.size.x;
    const float width = picture.size.x, height = picture.size.y, cut = height * 0.7f;
    painter.DrawPart(picture, {0, 0, width, cut}, {scale, 0, 0, scale, x, y});
    painter.DrawPart(picture, {0, cut, width, height - cut},
                     {scale, 0, 0, scale, x, y + display.y - height * scale});
    x += display.x;
    if (x < sheetWidth) continue;
    x = 0;
    y += display.y;
  }
  painter.End();
  Display::SavePng(sheet);
  Globals::Clear();
}

void DrawThemes(const fs::path& folder) {
  constexpr int kBacks = 9, kFronts = 5, kGrounds = 10;
  constexpr Vec2 kDisplay{360, 640};
  std::vector<fs::path> files;
  for (int front = 0; front < kFronts; ++front) {
    for (int ground = 0; ground < kGrounds; ++ground) {
      const int back = (front + ground) % kBacks;
      files.push_back(folder / fmt::format("theme-{}-{}-{}.png", back + 1, front + 1, ground + 1));
      DrawTable(kDisplay, false, files.back(), {back + 1, front + 1, ground + 1});
    }
  }
  DrawSheet(kDisplay, files, folder / "themes.png", kFronts);
}

}  // namespace

int main(int count, char** arguments) {
  if (count < 2)
    return LogUtil::LogError("Usage: demo <folder for the pictures> [<picture of the design>]"), 2;
  SDL_setenv("SDL_VIDEODRIVER", "offscreen", 0);
  const fs::path folder = arguments[1];
  fs::create_directories(folder);
  for (const Vec2 display : {Vec2{720, 1280}, Vec2{1080, 2400}}) {
    const std::string size = fmt::format("{}x{}.png", display.x, display.y);
    const fs::path designed = folder / ("designed-" + size), real = folder / ("game-" + size);
    DrawTable(display, true, designed);
    DrawTable(display, false, real);
    std::vector<fs::path> files{designed, real};
    if (count > 2) files.insert(files.begin(), arguments[2]);
    DrawSheet(display, files, folder / ("table-" + size));
  }
  DrawThemes(folder);
}

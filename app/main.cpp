#include <cstdio>
#include <cstdlib>
#include <string_view>

#include "app/boot/app_main.h"
#include "app/boot/asset_check.h"
#include "engine/draw/display.h"
#include "engine/frame/engine.h"
#include "engine/scene/camera.h"
#include "engine/sound/speaker.h"

using namespace velomir;

namespace {

// From "1080x2400".
Vec2 ReadSize(const char* text) {
  Vec2 size{720, 1280};
  if (text) std::sscanf(text, "%fx%f", &size.x, &size.y);
  return size;
}

}  // namespace

int main(int argc, char** argv) {
  if (argc > 1 && std::string_view(argv[1]) == "--check") return AssetCheck::Run() ? 0 : 1;
  if (!Display::Open("Velomir", ReadSize(std::getenv("VELOMIR_SIZE")))) {
    std::fprintf(stderr, "velomir: %s\n", Display::GetError().c_str());
    return 1;
  }
  Speaker::Open();
  MainLauncher::Main();
  Engine::Get().Run();
  Globals::Clear();
  Speaker::Close();
  Display::Close();
  return 0;
}

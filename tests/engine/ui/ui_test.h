#pragma once

#include <gtest/gtest.h>

#include <cstdlib>
#include <filesystem>

#include "engine/base/disposed.h"
#include "engine/base/global.h"
#include "engine/draw/display.h"
#include "engine/files/files.h"
#include "engine/input/pointer_system.h"
#include "engine/time/time.h"
#include "engine/time/tween.h"
#include "engine/ui/look.h"
#include "engine/ui/parts.h"
#include "engine/ui/stage.h"
#include "places/places.h"
#include "support/expect_error.h"
#include "support/temporary_folder.h"

namespace velomir {

// A stage of its own and a folder of designs that the test writes.
class UiTest : public testing::Test {
 protected:
  UiTest() {
    setenv("VELOMIR_ASSETS", folder_.path.c_str(), 1);
    std::filesystem::create_directories(folder_.path / "screens");
    std::filesystem::copy(InSource("assets/screens/look.xml"), folder_.path / "screens/look.xml");
    for (const char* shared : {"fonts", "pictures"}) {
      std::filesystem::create_directory_symlink(InAssets(shared), folder_.path / shared);
    }
    stage = std::make_unique<UiStage>();
    layer = &stage->AddLayer("Normal", 1);
    PointerSystem::Get().AddPicker(stage.get());
  }
  ~UiTest() override {
    stage.reset();
    Globals::Clear();
    unsetenv("VELOMIR_ASSETS");
  }

  void Write(const std::string& item, const std::string& xml) {
    WriteFile(folder_.path / "screens" / (item + ".xml"), xml);
  }
  template<class T = UiComponent>
  T& Open(const std::string& item) {
    Owned<UiComponent> made = UiItems::Create("ui://" + item);
    return dynamic_cast<T&>(layer->Add(std::move(made)));
  }
  void Click(Vec2 display) {
    Time::Get().Advance(PointerSystem::kReactionTime);
    PointerSystem::Get().Press(0, display);
    PointerSystem::Get().Release(0, display);
  }
  // Steps as the frame does it.
  void Pass(float seconds) {
    for (float left = seconds; left > 0.001f; left -= 0.05f) {
      Time::Get().Advance(std::min(left, 0.05f));
      Tween::StepAll(Time::Get().delta, Time::Get().realDelta);
    }
    Disposed::Free();
  }

  TemporaryFolder folder_;
  std::unique_ptr<UiStage> stage;
  UiComponent* layer = nullptr;
};

}  // namespace velomir

#include "framework/core/app_const.h"

#include "engine/time/time.h"

namespace velomir {

void AppConst::Init() {
  IsDevelopMode = true;
  IsHotUpdateMode = false;
  IsDebugMode = true;
}

void AppConst::UpdateFrameRate() {
  FrameRateTimestep = 1.f / Time::Get().targetFrameRate;
}

}  // namespace velomir

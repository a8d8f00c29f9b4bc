#pragma once

#include "framework/core/t_application.h"

namespace velomir {

// The game's application: builds up everything, in one fixed order, on the first start and on every restart.
class ProjectApplication : public TApplication {
 public:
  // Made on first use, and none once the program has ended it.
  static ProjectApplication* Instance();

  bool isNewInstall = false;  // the first run after the installation

  void Init() override;
  void Enable() override;

  // Full resolution, or 85 % of it for slow devices; and 60 frames a second, or 30.
  bool IsHDMode() const { return isHDMode_; }
  void SetHDMode(bool isOn);
  void SetHFRMode(bool isOn);

 private:
  void InitEngineSettings();
  void ApplyHDMode(bool isOn);
  void ApplyHFRMode(bool isOn);
  void StartUpGameMain();

  bool isHDMode_ = true;
};

}  // namespace velomir

#pragma once

#include "framework/core/singleton.h"

namespace velomir {

// Tells the rest of the framework which build this is.
class VersionMgr : public BaseMgr<VersionMgr> {
 public:
  void Init() override;
};

}  // namespace velomir

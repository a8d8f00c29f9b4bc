#pragma once

#include "framework/core/singleton.h"

namespace velomir {

// Empties all named dispatchers when the managers end.
class DispatcherMgr : public BaseMgr<DispatcherMgr> {
 public:
  void ClearAllDispatcher();
  void Dispose() override;
};

}  // namespace velomir

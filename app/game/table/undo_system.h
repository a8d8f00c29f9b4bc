#pragma once

#include "app/game/table/base_system.h"

namespace velomir {

// Takes back the player's last step.
class UndoSystem : public BaseSystem {
 public:
  explicit UndoSystem(GamePlayWorld& world) : BaseSystem(world) {}
  // Whether there is something to take back, and the table is ready for it.
  bool CanUndo() const;
  void Undo();

 private:
  void OnReturned();
};

}  // namespace velomir

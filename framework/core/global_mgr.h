#pragma once

#include <vector>

#include "framework/core/singleton.h"

namespace velomir {

// All managers, in the order in which they start and end.
class GlobalMgr : public Singleton<GlobalMgr> {
 public:
  void AddMgr(IMgr* mgr);
  void StartUp();
  void DisposeAllMgr();

 private:
  std::vector<IMgr*> allMgr_;
};

// How the game enters its first scene, starts again and ends.
class GameMgr : public BaseMgr<GameMgr> {
 public:
  void RestartGame();
  void QuitGame();
  void InitialMain();
  void EnterMain();
};

}  // namespace velomir

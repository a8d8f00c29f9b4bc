#pragma once

#include <vector>

#include "engine/base/callback.h"
#include "framework/core/singleton.h"

namespace velomir {

enum class TickUpdateType { Update = 1, LateUpdate = 2, FixedUpdate = 3 };

// Calls actions in every frame for code that is no component. Lower priorities come first; 4 is the last.
class TickUpdateMgr : public BaseMonoMgr<TickUpdateMgr> {
 public:
  static constexpr int maxUpdatesPriority = 5;

  // Before all prioritised ones.
  void AddUpdate(Callback<> action) { generalList_.push_back(std::move(action)); }
  void RemoveUpdate(const Callback<>& action) { Remove(generalList_, action); }
  void Add(Callback<> action, TickUpdateType type, int priority) {
    Slot(type, priority).push_back(std::move(action));
  }
  void Remove(const Callback<>& action, TickUpdateType type, int priority) {
    Remove(Slot(type, priority), action);
  }

  void OnUpdate() override;
  void OnLateUpdate() override { Run(TickUpdateType::LateUpdate); }
  void OnFixedUpdate() override { Run(TickUpdateType::FixedUpdate); }

 private:
  using List = std::vector<Callback<>>;
  static void Remove(List& list, const Callback<>& action);
  static void Run(List& list);
  void Run(TickUpdateType type);
  List& Slot(TickUpdateType type, int priority);

  List generalList_;
  List slots_[3][maxUpdatesPriority];
};

}  // namespace velomir

/*
 * Keeps lists of callbacks and runs them on the engine's ticks, the general list first and then
 * the slots by rising priority. Removal only blanks an entry, and the walk erases blanks at its
 * end.
 */
#include "framework/core/tick_update_mgr.h"

#include <algorithm>
#include <stdexcept>

#include "engine/base/guard.h"

namespace velomir {

TickUpdateMgr::List& TickUpdateMgr::Slot(TickUpdateType type, int priority) {
  if (type < TickUpdateType::Update || type > TickUpdateType::FixedUpdate || priority < 0)
    throw std::invalid_argument("there is no such tick");
  // Type 1 maps to row 0, and a priority of 7 shares slot 4 with the last ones.
  return slots_[static_cast<int>(type) - 1][std::min(priority, maxUpdatesPriority - 1)];
}

void TickUpdateMgr::Remove(List& list, const Callback<>& action) {
  const auto found = std::find(list.begin(), list.end(), action);
  if (found != list.end()) *found = nullptr;  // the list may be walked just now; the walk tidies it
}

void TickUpdateMgr::Run(List& list) {
  for (std::size_t i = 0; i < list.size(); ++i) {
    // A copy, because an action that adds another can make the vector reallocate while this one
    // runs.
    const Callback<> action = list[i];
    Guarded("TickUpdateMgr", [&] { action(); });
  }
  std::erase_if(list, [](const Callback<>& action) { return !action; });
}

void TickUpdateMgr::Run(TickUpdateType type) {
  for (int priority = 0; priority < maxUpdatesPriority; ++priority) Run(Slot(type, priority));
}

void TickUpdateMgr::OnUpdate() {
  Run(generalList_);
  Run(TickUpdateType::Update);
}

}  // namespace velomir

#pragma once

#include <cstdint>
#include <memory>
#include <vector>

#include "framework/core/dispatcher.h"

namespace velomir {

// The badge of one button or tab. It is red by itself or while one below it is: marking a leaf is enough.
class RedDotData {
 public:
  explicit RedDotData(std::uint32_t msgId, bool isRed = false) : msgId(msgId), isRed_(isRed) {}

  const std::uint32_t msgId;
  bool IsRed() const { return isRed_; }

  // Puts it below another badge.
  void SetParentRoot(RedDotData& parent);
  // Tells the listeners of every badge that changes on the way up, and stores the red ones when the way ends
  // at a badge without a parent.
  void Update(bool isRed);

 private:
  friend class RedDotDispatcher;
  bool RecursionRedDotSubResult() const;

  bool isRed_;
  RedDotData* parentRoot_ = nullptr;
  std::vector<RedDotData*> subRoots_;
};

// Owns all badges and remembers the red ones between runs. Listeners hear of the badge with their number. The
// game's own buttons are marked by what waits behind them: app/session/doors.h.
class RedDotDispatcher : public BaseDispatcher<RedDotDispatcher, std::uint32_t, RedDotData> {
 public:
  void New() override { ReadLocalData(); }
  // Made when it doesn't exist.
  RedDotData& GetRedDot(std::uint32_t msgId);
  void WriteLocalData() const;
  void ReadLocalData();

 private:
  std::vector<std::unique_ptr<RedDotData>> redDotDict_;
};

}  // namespace velomir

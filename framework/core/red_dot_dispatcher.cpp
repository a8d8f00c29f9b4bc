#include "framework/core/red_dot_dispatcher.h"

#include <algorithm>

#include "framework/core/prefs_util.h"

namespace velomir {

static constexpr const char* kRecords = "RedDotDispatcher_beforeRedDotRecords";

void RedDotData::SetParentRoot(RedDotData& parent) {
  if (parentRoot_) std::erase(parentRoot_->subRoots_, this);
  parentRoot_ = &parent;
  parent.subRoots_.push_back(this);
}

bool RedDotData::RecursionRedDotSubResult() const {
  return std::any_of(subRoots_.begin(), subRoots_.end(), [](const RedDotData* child) {
    return child->isRed_ || child->RecursionRedDotSubResult();
  });
}

void RedDotData::Update(bool isRed) {
  if (isRed == isRed_ || (!isRed && RecursionRedDotSubResult())) return;
  isRed_ = isRed;
  RedDotDispatcher::Instance()->Dispatch(msgId, *this);
  if (parentRoot_) {
    parentRoot_->Update(isRed);
  } else {
    RedDotDispatcher::Instance()->WriteLocalData();
  }
}

RedDotData& RedDotDispatcher::GetRedDot(std::uint32_t msgId) {
  const auto found = std::find_if(redDotDict_.begin(), redDotDict_.end(),
                                  [&](const auto& dot) { return dot->msgId == msgId; });
  if (found != redDotDict_.end()) return **found;
  return *redDotDict_.emplace_back(std::make_unique<RedDotData>(msgId));
}

void RedDotDispatcher::WriteLocalData() const {
  std::vector<std::uint32_t> red;
  for (const auto& dot : redDotDict_) {
    if (dot->isRed_) red.push_back(dot->msgId);
  }
  PrefsUtil::WriteObject(kRecords, red);
}

void RedDotDispatcher::ReadLocalData() {
  const auto red = PrefsUtil::ReadObject<std::vector<std::uint32_t>>(kRecords);
  if (!red) return;
  for (const std::uint32_t msgId : *red) GetRedDot(msgId).isRed_ = true;
}

}  // namespace velomir

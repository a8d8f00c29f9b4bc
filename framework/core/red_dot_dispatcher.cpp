#include "framework/core/red_dot_dispatcher.h"

#include <algorithm>

#include "framework/core/prefs_util.h"

namespace velomir {

static constexpr const char* kRecords = "RedDotDispatcher_beforeRedDotRecords";

void RedDotData::SetParentRoot(RedDotData& parent) {
  if (parent_) std::erase(parent_->children_, this);
  parent_ = &parent;
  parent.children_.push_back(this);
}

bool RedDotData::HasRedBelow() const {
  return std::any_of(children_.begin(), children_.end(),
                     [](const RedDotData* child) { return child->isRed_ || child->HasRedBelow(); });
}

void RedDotData::Update(bool isRed) {
  if (isRed == isRed_ || (!isRed && HasRedBelow())) return;
  isRed_ = isRed;
  RedDotDispatcher::Instance()->Dispatch(msgId, *this);
  if (parent_) {
    parent_->Update(isRed);
  } else {
    RedDotDispatcher::Instance()->WriteLocalData();
  }
}

RedDotData& RedDotDispatcher::GetRedDot(std::uint32_t msgId) {
  const auto found =
      std::find_if(dots_.begin(), dots_.end(), [&](const auto& dot) { return dot->msgId == msgId; });
  if (found != dots_.end()) return **found;
  return *dots_.emplace_back(std::make_unique<RedDotData>(msgId));
}

void RedDotDispatcher::WriteLocalData() const {
  std::vector<std::uint32_t> red;
  for (const auto& dot : dots_) {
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

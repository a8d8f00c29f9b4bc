/*
 * Switches pages: SelectSilently checks and stores the page, lets the component adapt its parts
 * and then raises onPage, so listeners find the new state in place. Select adds onChange.
 */
#include "engine/ui/controller.h"

#include <algorithm>

#include "engine/base/log.h"
#include "engine/ui/component.h"

namespace velomir {

int UiController::FindPage(std::string_view name) const {
  const auto found = std::find(design_.pages.begin(), design_.pages.end(), name);
  return found == design_.pages.end() ? 0 : static_cast<int>(found - design_.pages.begin());
}

void UiController::SelectSilently(int page) {
  if (page == page_) return;
  if (page < 0 || page >= GetPageCount()) {
    return LogUtil::LogError("{}: '{}' has no page {}", component_.GetAddress(), GetName(), page);
  }
  page_ = page;
  component_.OnPageChanged(index_);
  onPage();
}

void UiController::Select(int page) {
  const int before = page_;
  SelectSilently(page);
  // Comparing covers both early returns, a repeated page and one out of range.
  if (page_ != before) onChange(*this);
}

}  // namespace velomir

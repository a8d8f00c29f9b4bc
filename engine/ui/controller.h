#pragma once

#include <string>
#include <string_view>

#include "engine/base/event.h"
#include "engine/base/ref.h"
#include "engine/ui/design.h"

namespace velomir {

class UiComponent;

// A switch between named pages. What is different on a page is written in the design.
class UiController : public Tracked {
 public:
  UiController(UiComponent& component, const ControllerDesign& design, int index)
      : component_(component), design_(design), index_(index), page_(design.selected) {}

  const std::string& GetName() const { return design_.name; }
  int GetPageCount() const { return static_cast<int>(design_.pages.size()); }
  int GetPage() const { return page_; }
  const std::string& GetPageName() const { return design_.pages[page_]; }

  // Tells the listeners when the page changes; the silent ones don't. An unknown name selects the first page.
  void Select(int page);
  void Select(std::string_view page) { Select(FindPage(page)); }
  void SelectSilently(int page);
  void SelectSilently(std::string_view page) { SelectSilently(FindPage(page)); }
  int FindPage(std::string_view name) const;

  Event<UiController&> onChange;
  // For what shows the page, such as tabs: silent changes count too.
  Event<> onPage;

 private:
  UiComponent& component_;  // owns this
  const ControllerDesign& design_;
  int index_;
  int page_;
};

}  // namespace velomir

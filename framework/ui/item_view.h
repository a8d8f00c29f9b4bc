#pragma once

#include "engine/ui/component.h"
#include "framework/core/module.h"

namespace velomir {

// The logic of one designed component inside a screen: a cell of a list or a fixed widget. The screen makes
// it once and hands it data from then on.
//   auto cell = MakeItemView<SkinItem>(component);   // binds its clicks
//   cell->SetData(skin);                             // draws
// It never owns the component; once that is gone, the view does nothing.
template<class T>
class ItemView : public Module {
 public:
  using Row = T;

  void SetData(Payload newData) {
    data = std::move(newData);
    if (component) Refresh();
  }

  virtual void AddListeners() {}
  // Draws the component from `data`.
  virtual void Refresh() {}

  Ref<T> component;
  Payload data;
};

template<class View, class T>
Owned<View> MakeItemView(T* component) {
  Owned<View> view(new View);
  view->component = component;
  view->AddListeners();
  return view;
}

}  // namespace velomir

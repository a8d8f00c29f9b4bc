#pragma once

#include <functional>
#include <map>
#include <utility>

#include "engine/base/disposed.h"

namespace velomir {

// One value for each object, made when it is first asked for and dropped when the object is gone: the views
// of a list's rows, which are used again for other records.
//   CompatableValues<RankItemCom, RankView> views{[](auto& row) { return MakeItemView<RankView>(&row); }};
//   void ShowRow(int index, RankItemCom& row) { views.Get(row).SetData(ranking[index]); }
template<class Key, class Value>
class CompatableValues : public Tracked {
 public:
  using Factory = std::function<Owned<Value>(Key&)>;

  explicit CompatableValues(Factory onNewValueObjFunc) : onNewValueObjFunc_(std::move(onNewValueObjFunc)) {}
  CompatableValues(const CompatableValues&) = delete;
  ~CompatableValues() override { Dispose(); }

  Value& Get(Key& keyObj) {
    const auto found = dict_.find(&keyObj);
    if (found != dict_.end()) return *found->second;
    Value& value = *(dict_[&keyObj] = onNewValueObjFunc_(keyObj));
    keyObj.WhenRetired([self = Ref(this), key = &keyObj] {
      if (self) self->Drop(key);
    });
    return value;
  }
  const std::map<Key*, Owned<Value>>& GetCompatable() const { return dict_; }
  void Dispose() {
    while (!dict_.empty()) Drop(dict_.begin()->first);
  }

 private:
  // It may be the value itself that ends its row.
  void Drop(Key* key) {
    if (auto entry = dict_.extract(key)) Disposed::Add(std::move(entry.mapped()));
  }

  Factory onNewValueObjFunc_;
  std::map<Key*, Owned<Value>> dict_;
};

}  // namespace velomir

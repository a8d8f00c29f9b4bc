#pragma once

#include <algorithm>
#include <memory>
#include <unordered_map>
#include <vector>

#include "engine/base/callback.h"
#include "engine/base/guard.h"

namespace velomir {

// Who listens to what: the table behind every dispatcher. A dispatch calls the priority listeners of its key,
// then the ordinary ones, then those that wanted to hear it once, each group in the order of registration.
// Listeners may add, remove and dispatch meanwhile: a group that has begun is called as it was then. One that
// fails is logged and costs only itself; one whose object is gone is forgotten.
template<class Key, class... Args>
class Listeners {
 public:
  using Listener = Callback<Args...>;
  enum Kind { Priority, Ordinary, Once };

  void Add(Kind kind, const Key& key, Listener listener) {
    Own(tables_[kind][key]).push_back(std::move(listener));
  }

  // The first that is equal, such as one made again from the same object and method.
  void Remove(Kind kind, const Key& key, const Listener& listener) {
    const auto entry = tables_[kind].find(key);
    if (entry == tables_[kind].end()) return;
    auto& list = Own(entry->second);
    const auto found = std::find(list.begin(), list.end(), listener);
    if (found != list.end()) list.erase(found);
    if (list.empty()) tables_[kind].erase(entry);
  }

  void Dispatch(const Key& key, Args... args) {
    for (Kind kind : {Priority, Ordinary, Once}) Call(kind, key, args...);
    tables_[Once].erase(key);
  }

  bool Has(const Key& key) const {
    return std::any_of(std::begin(tables_), std::end(tables_), [&](const Table& table) {
      const auto entry = table.find(key);
      return entry != table.end() &&
             std::any_of(entry->second->begin(), entry->second->end(), [](const auto& l) { return bool(l); });
    });
  }

  void Clear() {
    for (Table& table : tables_) table.clear();
  }

 private:
  using List = std::shared_ptr<std::vector<Listener>>;
  using Table = std::unordered_map<Key, List>;

  // A list that is being called is left as it is; the change goes into a copy.
  static std::vector<Listener>& Own(List& list) {
    if (!list) {
      list = std::make_shared<std::vector<Listener>>();
    } else if (list.use_count() > 1) {
      list = std::make_shared<std::vector<Listener>>(*list);
    }
    return *list;
  }

  void Call(Kind kind, const Key& key, Args... args) {
    const auto entry = tables_[kind].find(key);
    if (entry == tables_[kind].end()) return;
    bool hasDead = false;
    {
      const List called = entry->second;
      for (const Listener& listener : *called) {
        if (listener) {
          Guarded("Dispatcher", [&] { listener(args...); });
        } else {
          hasDead = true;
        }
      }
    }
    if (hasDead) Prune(kind, key);
  }

  void Prune(Kind kind, const Key& key) {
    const auto entry = tables_[kind].find(key);
    if (entry == tables_[kind].end()) return;
    auto& list = Own(entry->second);
    std::erase_if(list, [](const Listener& listener) { return !listener; });
    if (list.empty()) tables_[kind].erase(entry);
  }

  Table tables_[3];
};

}  // namespace velomir

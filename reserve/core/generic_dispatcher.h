#pragma once

#include <memory>
#include <typeindex>
#include <unordered_map>

#include "framework/core/listeners.h"
#include "framework/core/singleton.h"

namespace velomir {

// A hub whose events carry any number of typed arguments. A listener hears what is dispatched with just its
// types.
template<class T>
class BaseGenericDispatcher : public Singleton<T> {
 public:
  template<class... Args>
  void AddListener(int msgId, Callback<Args...> callback) {
    Table<Args...>().Add(Listeners<int, Args...>::Ordinary, msgId, std::move(callback));
  }
  template<class... Args>
  void RemoveListener(int msgId, const Callback<Args...>& callback) {
    Table<Args...>().Remove(Listeners<int, Args...>::Ordinary, msgId, callback);
  }
  template<class... Args>
  void Dispatch(int msgId, Args... args) {
    Table<Args...>().Dispatch(msgId, args...);
  }

 private:
  template<class... Args>
  Listeners<int, Args...>& Table() {
    auto& table = tables_[typeid(void (*)(Args...))];
    if (!table) table = std::make_shared<Listeners<int, Args...>>();
    return *static_cast<Listeners<int, Args...>*>(table.get());
  }

  std::unordered_map<std::type_index, std::shared_ptr<void>> tables_;
};

}  // namespace velomir

#pragma once

#include <functional>
#include <map>
#include <memory>
#include <typeindex>

#include "framework/core/dispatcher.h"
#include "framework/core/singleton.h"

namespace velomir {

// A hub whose events carry any number of typed arguments. A listener hears what is dispatched with just its
// types; what is dispatched with others is an error in the log.
template<class T>
class BaseGenericDispatcher : public Singleton<T> {
 public:
  template<class... Args>
  void AddListener(int msgId, Callback<Args...> callback) {
    Table<Args...>().AddListener(msgId, std::move(callback));
  }
  template<class... Args>
  void RemoveListener(int msgId, const Callback<Args...>& callback) {
    Table<Args...>().RemoveListener(msgId, callback);
  }
  template<class... Args>
  void Dispatch(int msgId, Args... args) {
    Table<Args...>().Dispatch(msgId, args...);
    for (const auto& [type, table] : tables_) {
      if (type == typeid(void (*)(Args...)) || !table.has(msgId)) continue;
      LogUtil::LogError("[GenericDispatcher]{} was dispatched with other types than a listener's", msgId);
    }
  }

 private:
  struct AnyTable {
    std::shared_ptr<void> listeners;
    std::function<bool(int msgId)> has;
  };

  template<class... Args>
  Dispatcher<int, Args...>& Table() {
    AnyTable& table = tables_[typeid(void (*)(Args...))];
    if (!table.listeners) {
      const auto made = std::make_shared<Dispatcher<int, Args...>>();
      table = {made, [made](int msgId) { return made->HasListener(msgId); }};
    }
    return *static_cast<Dispatcher<int, Args...>*>(table.listeners.get());
  }

  std::map<std::type_index, AnyTable> tables_;
};

}  // namespace velomir

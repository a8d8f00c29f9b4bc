#pragma once

#include <algorithm>
#include <cstdint>
#include <memory>
#include <mutex>
#include <queue>
#include <type_traits>
#include <unordered_map>
#include <vector>

#include "engine/base/callback.h"
#include "engine/base/guard.h"
#include "engine/base/payload.h"
#include "framework/core/app_msg.h"
#include "framework/core/singleton.h"

namespace velomir {

// A hub where things are announced to whoever listens, under a key. A dispatch calls the priority listeners
// of its key, then the ordinary ones, then those that wanted to hear it once, each group in the order of
// registration. Listeners may add, remove and dispatch meanwhile: a group that has begun is called as it was
// then. One that fails is logged and costs only itself; one whose object is gone is forgotten. Other threads
// may look up and change who listens; nothing is locked while a listener runs.
template<class Key, class... Args>
class Dispatcher {
 public:
  using OnEvent = Callback<Args...>;

  void AddPriorityListener(const Key& msgId, OnEvent listener) { Add(Priority, msgId, std::move(listener)); }
  void AddListener(const Key& msgId, OnEvent listener) { Add(Ordinary, msgId, std::move(listener)); }
  void AddOnceListener(const Key& msgId, OnEvent listener) { Add(Once, msgId, std::move(listener)); }
  // These remove the first that is equal, such as one made again from the same object and method.
  void RemovePriorityListener(const Key& msgId, const OnEvent& listener) {
    Remove(Priority, msgId, listener);
  }
  void RemoveListener(const Key& msgId, const OnEvent& listener) { Remove(Ordinary, msgId, listener); }
  void RemoveOnceListener(const Key& msgId, const OnEvent& listener) { Remove(Once, msgId, listener); }

  bool HasListener(const Key& msgId) const {
    std::lock_guard lock(mutex_);
    return std::any_of(std::begin(tables_), std::end(tables_), [&](const Table& table) {
      const auto entry = table.find(msgId);
      return entry != table.end() &&
             std::any_of(entry->second->begin(), entry->second->end(), [](const auto& l) { return bool(l); });
    });
  }

  void Dispatch(const Key& msgId, Args... args) {
    for (Kind kind : {Priority, Ordinary, Once}) InvokeMethods(kind, msgId, args...);
    std::lock_guard lock(mutex_);
    tables_[Once].erase(msgId);
  }

  void Clear() {
    std::lock_guard lock(mutex_);
    for (Table& table : tables_) table.clear();
  }

 private:
  enum Kind { Priority, Ordinary, Once };
  using List = std::shared_ptr<std::vector<OnEvent>>;
  using Table = std::unordered_map<Key, List>;

  // A list that is being called is left as it is; the change goes into a copy.
  static std::vector<OnEvent>& Own(List& list) {
    if (!list) {
      list = std::make_shared<std::vector<OnEvent>>();
    } else if (list.use_count() > 1) {
      list = std::make_shared<std::vector<OnEvent>>(*list);
    }
    return *list;
  }

  void Add(Kind kind, const Key& msgId, OnEvent listener) {
    std::lock_guard lock(mutex_);
    Own(tables_[kind][msgId]).push_back(std::move(listener));
  }

  void Remove(Kind kind, const Key& msgId, const OnEvent& listener) {
    std::lock_guard lock(mutex_);
    const auto entry = tables_[kind].find(msgId);
    if (entry == tables_[kind].end()) return;
    auto& list = Own(entry->second);
    const auto found = std::find(list.begin(), list.end(), listener);
    if (found != list.end()) list.erase(found);
    if (list.empty()) tables_[kind].erase(entry);
  }

  List Find(Kind kind, const Key& msgId) const {
    std::lock_guard lock(mutex_);
    const auto entry = tables_[kind].find(msgId);
    return entry == tables_[kind].end() ? nullptr : entry->second;
  }

  void InvokeMethods(Kind kind, const Key& msgId, Args... args) {
    List called = Find(kind, msgId);
    if (!called) return;
    bool hasDead = false;
    for (const OnEvent& listener : *called) {
      if (listener) {
        Guarded("Dispatcher", [&] { listener(args...); });
      } else {
        hasDead = true;
      }
    }
    called.reset();
    if (hasDead) Prune(kind, msgId);
  }

  void Prune(Kind kind, const Key& msgId) {
    std::lock_guard lock(mutex_);
    const auto entry = tables_[kind].find(msgId);
    if (entry == tables_[kind].end()) return;
    auto& list = Own(entry->second);
    std::erase_if(list, [](const OnEvent& listener) { return !listener; });
    if (list.empty()) tables_[kind].erase(entry);
  }

  mutable std::mutex mutex_;
  Table tables_[3];
};

// The one dispatcher of its class, where modules announce things with one argument. Modules listen with
// `Listen` (module.h), which also stops for them; anybody raises an event with `Raise`, below.
template<class T, class Msg, class Param>
class BaseDispatcher : public Singleton<T>, public Dispatcher<Msg, const Param&> {
 public:
  void Dispose() override {
    Singleton<T>::Dispose();
    this->Clear();
  }
};

// The hubs keyed by event numbers.
template<class T>
class EventDispatcher : public BaseDispatcher<T, std::uint32_t, Payload> {
 public:
  void Dispatch(std::uint32_t msgId, Payload param = {}) {
    param.event = msgId;
    BaseDispatcher<T, std::uint32_t, Payload>::Dispatch(msgId, param);
  }
};
class AppDispatcher : public EventDispatcher<AppDispatcher> {};
class CtrlDispatcher : public EventDispatcher<CtrlDispatcher> {};
class UICtrlDispatcher : public EventDispatcher<UICtrlDispatcher> {};
class ModelDispatcher : public EventDispatcher<ModelDispatcher> {};
class GamePlayDispatcher : public EventDispatcher<GamePlayDispatcher> {};

// Takes events from any thread and hands them to its listeners on the main thread, with the next frame and in
// the order in which they were raised.
template<class T>
class BaseMainThreadDispatcher : public SingletonMono<T>, public Dispatcher<std::uint32_t, const Payload&> {
 public:
  // Dropped at once when nobody listens.
  void Dispatch(std::uint32_t msgId, Payload param = {}) {
    if (!HasListener(msgId)) return;
    std::lock_guard lock(mutex_);
    param.event = msgId;
    msgQueue_.push(std::move(param));
  }
  // Calls the listeners now. Main thread only.
  void AutoDispatch(std::uint32_t msgId, Payload param = {}) {
    param.event = msgId;
    Dispatcher::Dispatch(msgId, param);
  }
  void Clear() {
    Dispatcher::Clear();
    std::lock_guard lock(mutex_);
    msgQueue_ = {};
  }

  std::string ParentRootName() const override { return "[Dispatcher]"; }
  void OnUpdate() override {
    while (std::optional<Payload> next = TakeNext()) Dispatcher::Dispatch(next->event, *next);
  }

 private:
  std::optional<Payload> TakeNext() {
    std::lock_guard lock(mutex_);
    if (msgQueue_.empty()) return {};
    Payload next = std::move(msgQueue_.front());
    msgQueue_.pop();
    return next;
  }

  std::mutex mutex_;  // of the queue
  std::queue<Payload> msgQueue_;
};
class MainThreadDispatcher : public BaseMainThreadDispatcher<MainThreadDispatcher> {};
class ChannelDispatcher : public BaseMainThreadDispatcher<ChannelDispatcher> {};

// Which hub carries the events of an enumeration. Each belongs to exactly one, so that nobody can raise an
// event where its listeners don't hear it. One such line stands beside each enumeration; nobody calls them.
AppDispatcher* HubOf(AppMsg);
MainThreadDispatcher* HubOf(MainThreadMsg);
ChannelDispatcher* HubOf(ChannelRawMsg);

// The game's events are constants, so that each feature names its own in a small header:
//   namespace UICtrlMsg { constexpr UICtrlEvent C_OpenTipsUI{10051}; }
// Any number will do that no other event of the hub has: tests/app/base/events_test.cpp tells one that is
// taken.
template<class Hub>
struct EventOf {
  std::uint32_t number = 0;
  constexpr explicit operator std::uint32_t() const { return number; }
};
using CtrlEvent = EventOf<CtrlDispatcher>;
using UICtrlEvent = EventOf<UICtrlDispatcher>;
using ModelEvent = EventOf<ModelDispatcher>;
using GamePlayEvent = EventOf<GamePlayDispatcher>;
using ChannelEvent = EventOf<ChannelDispatcher>;
template<class Hub>
Hub* HubOf(EventOf<Hub>);

template<class Event>
using DispatcherOf = std::remove_pointer_t<decltype(HubOf(Event()))>;

// Raise(AppMsg::UI_ShowTipsUI, "Saved");
template<class Event>
void Raise(Event event, Payload param = {}) {
  if (auto* hub = DispatcherOf<Event>::Instance()) {
    hub->Dispatch(static_cast<std::uint32_t>(event), std::move(param));
  }
}

// Whether anybody answers to an event: a button can tell whether its feature is there.
template<class Event>
bool HasListener(Event event) {
  auto* hub = DispatcherOf<Event>::Instance();
  return hub && hub->HasListener(static_cast<std::uint32_t>(event));
}

}  // namespace velomir

#pragma once

#include <deque>
#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "framework/core/dispatcher.h"
#include "framework/core/singleton.h"
#include "framework/net/json_proto.h"

namespace velomir {

// Hands the server's messages to the modules that listen for them by name, a few a frame and in their order.
class WSNetDispatcher : public SingletonMono<WSNetDispatcher> {
 public:
  using Table = Dispatcher<std::string, const BaseS2CJsonProto&>;
  using OnProtoMsgEvent = Table::Listener;

  // `logIgnoreList` belongs to the network manager, which may add to it later.
  void Init(int maxHandleCount, const std::vector<std::string>* logIgnoreList);

  void AddPriorityListener(const std::string& msgId, OnProtoMsgEvent listener) {
    table_.Add(Table::Priority, msgId, std::move(listener));
  }
  void AddListener(const std::string& msgId, OnProtoMsgEvent listener) {
    table_.Add(Table::Ordinary, msgId, std::move(listener));
  }
  void AddOnceListener(const std::string& msgId, OnProtoMsgEvent listener) {
    table_.Add(Table::Once, msgId, std::move(listener));
  }
  void RemovePriorityListener(const std::string& msgId, const OnProtoMsgEvent& listener) {
    table_.Remove(Table::Priority, msgId, listener);
  }
  void RemoveListener(const std::string& msgId, const OnProtoMsgEvent& listener) {
    table_.Remove(Table::Ordinary, msgId, listener);
  }
  void RemoveOnceListener(const std::string& msgId, const OnProtoMsgEvent& listener) {
    table_.Remove(Table::Once, msgId, listener);
  }
  bool HasListener(const std::string& msgId) const { return table_.Has(msgId); }

  // Queues a message for the next frames. Main thread only: the connection hands its bytes over first.
  void Dispatch(std::shared_ptr<BaseS2CJsonProto> protoMsg) { queue_.push_back(std::move(protoMsg)); }
  // Delivers one now.
  void AutoDispatch(const BaseS2CJsonProto& protoMsg);
  // All that has come so far, now: the connection has ended.
  void DeliverRest();
  // Asked before an answer to a named operation is delivered. False keeps it from all who listen.
  std::function<bool(const BaseS2CJsonProto&)> admitAnswer;
  void ClearProtoMsg();
  void Clear();

  std::string ParentRootName() const override { return "[Dispatcher]"; }
  void OnUpdate() override;

 private:
  void Deliver(int most);

  int maxHandleCount_ = 10;
  const std::vector<std::string>* logIgnoreList_ = nullptr;
  std::deque<std::shared_ptr<BaseS2CJsonProto>> queue_;
  Table table_;
};

}  // namespace velomir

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
class WSNetDispatcher : public SingletonMono<WSNetDispatcher>,
                        public Dispatcher<std::string, const BaseS2CJsonProto&> {
 public:
  using OnProtoMsgEvent = OnEvent;

  // `logIgnoreList` belongs to the network manager, which may add to it later.
  void Init(int maxHandleCount, const std::vector<std::string>* logIgnoreList);

  // Queues a message for the next frames. Main thread only: the connection hands its bytes over first.
  void Dispatch(std::shared_ptr<BaseS2CJsonProto> protoMsg) { protoMsgQueue_.push_back(std::move(protoMsg)); }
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
  void WriteLog(const BaseS2CJsonProto& protoMsg) const;

  int maxHandleCount_ = 10;
  const std::vector<std::string>* logIgnoreList_ = nullptr;
  std::deque<std::shared_ptr<BaseS2CJsonProto>> protoMsgQueue_;
};

}  // namespace velomir

/*
 * Queues server messages and passes them to listeners by message type, up to a set number per
 * frame update. Delivery logs the message, lets admitAnswer refuse it and then dispatches it. When
 * the connection ends, the same path empties the queue without the frame limit.
 */
#include "framework/core/ws_net_dispatcher.h"

#include <algorithm>
#include <limits>

#include "engine/base/log.h"
#include "framework/net/ws_net_mgr.h"

namespace velomir {

void WSNetDispatcher::Init(int maxHandleCount, const std::vector<std::string>* logIgnoreList) {
  maxHandleCount_ = maxHandleCount;
  logIgnoreList_ = logIgnoreList;
}

void WSNetDispatcher::OnUpdate() {
  Deliver(maxHandleCount_);
}

void WSNetDispatcher::DeliverRest() {
  Deliver(std::numeric_limits<int>::max());
}

// What a listener queues waits for the next frame.
void WSNetDispatcher::Deliver(int most) {
  const int count = std::min<int>(most, static_cast<int>(protoMsgQueue_.size()));
  // The count is fixed beforehand, but a listener may clear the queue during delivery, so
  // emptiness is checked each round too.
  for (int i = 0; i < count && !protoMsgQueue_.empty(); ++i) {
    // Taken out before delivery, so the message outlives a listener that clears the queue.
    const auto message = std::move(protoMsgQueue_.front());
    protoMsgQueue_.pop_front();
    AutoDispatch(*message);
  }
}

void WSNetDispatcher::AutoDispatch(const BaseS2CJsonProto& protoMsg) {
  if (WSNetMgr::IsDispLayLog()) WriteLog(protoMsg);
  // Messages with an empty op are never put to admitAnswer. A refused answer has already been
  // logged by now.
  if (!protoMsg.op.empty() && admitAnswer && !admitAnswer(protoMsg)) return;
  Dispatcher::Dispatch(protoMsg.type, protoMsg);
}

// Names and the server's own reason only: contents may be anybody's business.
void WSNetDispatcher::WriteLog(const BaseS2CJsonProto& protoMsg) const {
  if (!protoMsg.err.empty()) {
    LogUtil::LogError("[WSNetDispatcher]DispatchResponse: {} Error: {} ({} bytes)", protoMsg.type,
                      protoMsg.err, protoMsg.size);
  } else if (!logIgnoreList_ || std::ranges::count(*logIgnoreList_, protoMsg.type) == 0) {
    LogUtil::Log("[WSNetDispatcher]DispatchResponse: {} ({} bytes)", protoMsg.type, protoMsg.size);
  }
}

void WSNetDispatcher::ClearProtoMsg() {
  protoMsgQueue_.clear();
  LogUtil::Log("[WSNetDispatcher]ClearProtoMsg");
}

void WSNetDispatcher::Clear() {
  protoMsgQueue_.clear();
  Dispatcher::Clear();
}

}  // namespace velomir

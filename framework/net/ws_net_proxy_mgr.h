#pragma once

#include "framework/core/singleton.h"
#include "framework/net/connection_behavior.h"

namespace velomir {

// Picks the server's address for each new connection, from what earlier ones taught.
class WSNetProxyMgr : public BaseMgr<WSNetProxyMgr> {
 public:
  // Ends an attempt that is still under way. The callback gets the connection that opened, or none; it is not
  // called before this returns.
  void Connection(const std::vector<std::string>& urls, ConnectionBehavior::Done connectionSuccess);
  void Stop() { connectionBehavior_.reset(); }

  const ConnectionScores& Scores() const { return scores_; }

 private:
  bool IsTimeForAll() const;
  void OnConnected(Owned<WebSocketProxy> socket);
  void OnDropped(WebSocket& socket, WebSocketCloseCode code, std::string message);

  ConnectionScores scores_;
  ConnectionBehavior::Done connectionSuccess_;
  Owned<ConnectionBehavior> connectionBehavior_;
  bool isFirst_ = true;
  bool isDropped_ = false;  // the last connection broke off by itself
  double lastSimultaneouslyTime_ = 0;
};

}  // namespace velomir

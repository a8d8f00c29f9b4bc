#pragma once

#include <map>
#include <string>
#include <vector>

#include "engine/time/routine.h"
#include "framework/net/connection_scores.h"
#include "framework/net/web_socket_proxy.h"

namespace velomir {

// One attempt to reach the server at one of its addresses. It reports once: the connection that opened first,
// or none when all have failed. Destroying it drops what is still under way.
class ConnectionBehavior : public Tracked {
 public:
  using Socket = Owned<WebSocketProxy>;
  using Done = Callback<Socket>;

  ConnectionBehavior(ConnectionScores& scores, Done done) : scores_(scores), done_(std::move(done)) {}

  virtual void Connection(const std::vector<std::string>& urls) = 0;

 protected:
  // An address that can't be used counts as one that failed.
  void Open(const std::string& url, int idx);
  bool IsConnecting() const { return !sockets_.empty(); }
  void DropOthers() { sockets_.clear(); }
  // The listener may end this attempt, so nothing can follow.
  void Report(Socket socket);
  Routine ReportFailure();

  virtual void OnSocketSuccess(Socket socket) = 0;
  virtual void OnClose() {}

  ConnectionScores& scores_;

 private:
  Socket Take(const WebSocket& socket);
  void OnOpened(WebSocket& socket) { OnSocketSuccess(Take(socket)); }
  void OnClosed(WebSocket& socket, WebSocketCloseCode, std::string);

  const Done done_;
  std::vector<Socket> sockets_;
};

// All addresses at once; the first to open wins. It teaches most about them and costs most.
class SimultaneouslyConnection : public ConnectionBehavior {
 public:
  using ConnectionBehavior::ConnectionBehavior;
  void Connection(const std::vector<std::string>& urls) override;

 private:
  void OnSocketSuccess(Socket socket) override;
  void OnClose() override;

  std::vector<int> positions_;  // of each candidate's score
  std::string firstUrl_;
  int firstPosition_ = 0;
};

// One address after the other, the best first, without waiting for one that takes long.
class RotationConnection : public ConnectionBehavior {
 public:
  using ConnectionBehavior::ConnectionBehavior;
  void Connection(const std::vector<std::string>& urls) override;

 private:
  Routine TryAll(std::vector<std::string> urls);
  void OnSocketSuccess(Socket socket) override;

  bool isSuccess_ = false;
};

}  // namespace velomir

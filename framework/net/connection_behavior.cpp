/*
 * Tries the server's addresses and hands over the first connection that opens, or none. Open puts
 * each socket into sockets_, and its open or close event takes it out again, so an empty list
 * means that nothing is under way. One strategy starts all addresses together, the other starts
 * them at intervals in the order of their scores. Both write what they learn back to the scores.
 */
#include "framework/net/connection_behavior.h"

#include <algorithm>

#include "engine/base/log.h"

namespace velomir {
namespace {

constexpr float kNextCandidate = 2;  // seconds until the next address is tried too
constexpr float kNextLook = 1;

}  // namespace

void ConnectionBehavior::Open(const std::string& url, int idx) {
  try {
    Socket socket(new WebSocketProxy(url, idx));
    socket->OnOpenEvent.Add({this, &ConnectionBehavior::OnOpened});
    socket->OnCloseEvent.Add({this, &ConnectionBehavior::OnClosed});
    socket->Connect();
    // An address that throws never gets this far, so IsConnecting doesn't count it.
    sockets_.push_back(std::move(socket));
  } catch (const std::invalid_argument& error) {
    LogUtil::LogWarning("[WSNetProxyMgr]{}", error.what());
  }
}

ConnectionBehavior::Socket ConnectionBehavior::Take(const WebSocket& socket) {
  const auto found =
      std::find_if(sockets_.begin(), sockets_.end(), [&](const Socket& s) { return s.get() == &socket; });
  Socket taken = std::move(*found);
  sockets_.erase(found);
  // The socket may outlive this attempt, so its events must no longer lead here. The caller must
  // pass a socket that is still in the list.
  taken->OnOpenEvent.Clear();
  taken->OnCloseEvent.Clear();
  return taken;
}

void ConnectionBehavior::OnClosed(WebSocket& socket, WebSocketCloseCode, std::string) {
  LogUtil::Log("连接失败:{}", Take(socket)->url);
  OnClose();
}

void ConnectionBehavior::Report(Socket socket) {
  // A copy, because the listener may destroy this attempt and done_ with it while the call is
  // running.
  const Done done = done_;
  done(std::move(socket));
}

Routine ConnectionBehavior::ReportFailure() {
  // The listener is not called while Connection is still running.
  co_await WaitForNextFrame();
  Report(nullptr);
}

void SimultaneouslyConnection::Connection(const std::vector<std::string>& urls) {
  for (const std::string& url : urls) {
    // The 0 stands until the address opens. The socket's idx is the index into positions_.
    positions_.push_back(scores_.AddData(url, 0));
    Open(url, static_cast<int>(positions_.size()) - 1);
  }
  if (!IsConnecting()) Routine::Start(this, ReportFailure());
}

// The first scores 3. When a second one opens too, they get 2 and 1 and the others are given up.
void SimultaneouslyConnection::OnSocketSuccess(Socket socket) {
  const int position = positions_[socket->idx];
  if (firstUrl_.empty()) {
    firstUrl_ = socket->url;
    firstPosition_ = position;
    scores_.SetWeight(position, socket->url, 3);
    return Report(std::move(socket));
  }
  scores_.SetWeight(position, socket->url, 1);
  scores_.SetWeight(firstPosition_, firstUrl_, 2);
  DropOthers();
}

void SimultaneouslyConnection::OnClose() {
  // Once one has opened, later failures are no longer reported.
  if (!IsConnecting() && firstUrl_.empty()) Report(nullptr);
}

void RotationConnection::Connection(const std::vector<std::string>& urls) {
  Routine::Start(this, TryAll(scores_.Order(urls)));
}

Routine RotationConnection::TryAll(std::vector<std::string> urls) {
  for (int idx = 0; idx < static_cast<int>(urls.size()) && !isSuccess_; ++idx) {
    Open(urls[idx], idx);
    // The wait is the same after a quick failure. Three addresses start at 0, 2 and 4 seconds, and
    // the first look at whether all have failed comes at 7.
    co_await RealSeconds(kNextCandidate);
  }
  do {
    co_await RealSeconds(kNextLook);
  } while (IsConnecting());
  if (!isSuccess_) Report(nullptr);
}

// An address that was not the first choice but answered has earned a better place.
void RotationConnection::OnSocketSuccess(Socket socket) {
  isSuccess_ = true;
  DropOthers();
  // Index 1 earns 2 and index 2 earns 5; the first choice gets no new score.
  if (socket->idx != 0) scores_.SetWeight(-1, socket->url, 3 * socket->idx - 1);
  Report(std::move(socket));
}

}  // namespace velomir

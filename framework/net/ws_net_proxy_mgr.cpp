#include "framework/net/ws_net_proxy_mgr.h"

#include "engine/base/log.h"
#include "engine/time/time.h"

namespace velomir {
namespace {

constexpr double kIntervalSimultaneouslyTime = 300;  // seconds between two attempts with all addresses

}  // namespace

void WSNetProxyMgr::Connection(const std::vector<std::string>& urls,
                               ConnectionBehavior::Done connectionSuccess) {
  connectionSuccess_ = std::move(connectionSuccess);
  const ConnectionBehavior::Done done(this, &WSNetProxyMgr::OnConnected);
  if (IsTimeForAll()) {
    lastSimultaneouslyTime_ = Time::Get().realNow;
    connectionBehavior_.reset(new SimultaneouslyConnection(scores_, done));
  } else {
    connectionBehavior_.reset(new RotationConnection(scores_, done));
  }
  if (isFirst_) scores_.Load();
  isFirst_ = false;
  connectionBehavior_->Connection(urls);
}

bool WSNetProxyMgr::IsTimeForAll() const {
  const double elapsed = Time::Get().realNow - lastSimultaneouslyTime_;
  return isFirst_ || (isDropped_ && elapsed > kIntervalSimultaneouslyTime);
}

void WSNetProxyMgr::OnConnected(Owned<WebSocketProxy> socket) {
  if (socket) {
    LogUtil::Log("触发连接成功的事件!{}", socket->url);
    isDropped_ = false;
    // Before whoever gets the connection listens, so that a drop is scored before anybody acts on it.
    socket->OnCloseEvent.Add({this, &WSNetProxyMgr::OnDropped});
  } else {
    LogUtil::Log("触发连接失败的事件!");
  }
  connectionSuccess_(std::move(socket));
}

// A connection that we close ourselves tells nothing, so this one broke off.
void WSNetProxyMgr::OnDropped(WebSocket& socket, WebSocketCloseCode, std::string message) {
  const std::string& url = static_cast<WebSocketProxy&>(socket).url;
  LogUtil::Log("连接被关闭:True");
  LogUtil::Log("掉线降权重!{},{}", url, message);
  isDropped_ = true;
  scores_.SetWeight(-1, url, -3);
}

}  // namespace velomir

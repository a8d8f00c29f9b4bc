#pragma once

#include <map>
#include <span>

#include "framework/core/singleton.h"
#include "framework/net/json_proto.h"
#include "framework/net/web_socket_proxy.h"

namespace velomir {

// How the connection and the login on it stand. From Logining on the login sets it.
enum class WSNetState {
  None,
  NoNetwork,
  Connecting,
  Connected,
  Closed,
  Exception,
  Logining,
  LoginSuccess,
  LoginFailed_MustDelay,
  SendLoginError,
  PreferencesParseError,
  ConfigParseError,
  NeedUpdate,
  MustUpdate,
  RequestConfiging,
  PlayedElsewhere,  // and nothing connects again before the player has chosen
};
const char* NameOf(WSNetState state);

// The one connection to the game's server. Messages from it reach their listeners through the
// WSNetDispatcher.
class WSNetMgr : public BaseMgr<WSNetMgr> {
 public:
  WSNetState state = WSNetState::None;

  // Only messages that the game has named are sent and understood. The first of a name counts.
  void RegisterC2SProtoType(std::span<const C2SProtoType> types);
  void RegisterS2CProtoType(std::span<const S2CProtoType> types);
  // For messages that would fill the log.
  void RegisterC2SProtoLogIgnore(const std::string& msgType) { c2sProtoLogIgnoreList_.push_back(msgType); }
  void RegisterS2CProtoLogIgnore(const std::string& msgType) { s2cProtoLogIgnoreList_.push_back(msgType); }

  void Init() override;
  void Dispose() override;

  // False without a network and while an attempt is under way; an open connection is closed first. The
  // callback is called when the connection is open; a failure raises WebSocketServer_ConnectFailed. Nobody
  // connects again but the caller.
  bool Connect(Callback<> connectSucceedFunc = {});
  void Close();
  // The server is silent: as if the connection had failed, so that another address is tried first.
  void BreakOff();
  // All who hear of it find the reason in `state`, also when the connection was lost before.
  void CloseAs(WSNetState reason);
  bool IsConnected() const { return webSocket_ != nullptr; }
  bool IsConnecting() const { return isConnecting_; }

  // False when the message can't go out now; it is not kept.
  bool Send(const BaseC2SJsonProto& protoMsg);
  // Before the login too.
  bool ImmediateSend(const BaseC2SJsonProto& protoMsg);
  // Delivers a message as if the server had sent it.
  void ClientSimulationSendServerMsg(std::shared_ptr<BaseS2CJsonProto> protoMsg);

  // The address that is connected, or nothing.
  std::string GetCurrUrl() const { return webSocket_ ? webSocket_->url : ""; }
  static bool IsWssUrl(const std::string& url) { return url.starts_with("wss://"); }
  // A release tells nothing of what goes to and fro.
  static bool IsDispLayLog();

 private:
  void OnConnected(Owned<WebSocketProxy> socket);
  void OnWebSocketClosed(WebSocket& socket, WebSocketCloseCode code, std::string message);
  void OnBinary(WebSocket& socket, std::string bytes);
  void OnText(WebSocket&, std::string text) { ReceiveProtoMsg(text); }
  void ReceiveProtoMsg(const std::string& jsonMsg);
  void OnUnreadable(const std::string& name, const char* reason, std::size_t size);
  bool CanSend() const;
  bool Transmit(const char* request, const BaseC2SJsonProto& protoMsg);
  bool IsLogged(const BaseC2SJsonProto& protoMsg) const;

  std::map<std::string, C2SProtoType, std::less<>> protoC2STypeDict_;
  std::map<std::string, S2CProtoType, std::less<>> protoS2CTypeDict_;
  std::vector<std::string> fullUrls_;  // where the server may be
  std::vector<std::string> c2sProtoLogIgnoreList_, s2cProtoLogIgnoreList_;
  Owned<WebSocketProxy> webSocket_;
  Callback<> connectSucceedFunc_;
  bool isConnecting_ = false;
  double connectingSince_ = 0;
};

}  // namespace velomir

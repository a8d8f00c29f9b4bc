/*
 * Holds the game's one connection to the server, from the attempt to open it until it closes.
 * Connect leaves the choice of address to WSNetProxyMgr and gets a socket or nothing back in
 * OnConnected. Outgoing messages are checked, written as JSON and, where the address is not wss,
 * enciphered; incoming ones are deciphered, built by the type registered under their name and
 * passed to WSNetDispatcher. The state field and the raised AppMsg events tell the rest of the
 * game what happened, so message types must be registered before traffic starts.
 */
#include "framework/net/ws_net_mgr.h"

#include <algorithm>
#include <nlohmann/json.hpp>

#include "engine/time/time.h"
#include "framework/core/app_const.h"
#include "framework/core/cipher.h"
#include "framework/core/dispatcher.h"
#include "framework/core/ws_net_dispatcher.h"
#include "framework/net/app_global.h"
#include "framework/net/net_const.h"
#include "framework/net/patience.h"
#include "framework/net/ws_net_proxy_mgr.h"
#include "framework/platform/channel.h"

namespace velomir {
namespace {

constexpr int kMaxProtoHandleCount = 10;  // messages that are delivered in one frame

const char* Write(bool value) {
  return value ? "True" : "False";
}

template<class... Args>
void LogStep(fmt::format_string<const Args&...> line, const Args&... args) {
  if (WSNetMgr::IsDispLayLog()) LogUtil::Log(line, args...);
}

}  // namespace

// The state's number is the index, so a new state needs its name at the same place in this list.
const char* NameOf(WSNetState state) {
  static constexpr const char* kNames[] = {"None",
                                           "NoNetwork",
                                           "Connecting",
                                           "Connected",
                                           "Closed",
                                           "Exception",
                                           "Logining",
                                           "LoginSuccess",
                                           "LoginFailed_MustDelay",
                                           "SendLoginError",
                                           "PreferencesParseError",
                                           "ConfigParseError",
                                           "NeedUpdate",
                                           "MustUpdate",
                                           "RequestConfiging",
                                           "PlayedElsewhere"};
  return kNames[static_cast<int>(state)];
}

void WSNetMgr::RegisterC2SProtoType(std::span<const C2SProtoType> types) {
  // With emplace the first registration of a name stays; a second one is ignored.
  for (const auto& type : types) protoC2STypeDict_.emplace(type.name, type);
}

void WSNetMgr::RegisterS2CProtoType(std::span<const S2CProtoType> types) {
  for (const auto& type : types) protoS2CTypeDict_.emplace(type.name, type);
}

void WSNetMgr::Init() {
  // Losing the network closes the connection at once, without waiting for the socket to notice.
  ChannelDispatcher::Instance()->AddPriorityListener(
      static_cast<std::uint32_t>(ChannelRawMsg::NetworkStatusChanged_False), {this, &WSNetMgr::Close});
  WSNetDispatcher::Instance()->Init(kMaxProtoHandleCount, &s2cProtoLogIgnoreList_);
}

void WSNetMgr::Dispose() {
  // Goes past CloseAs on purpose of order: no state changes and no disconnect event is raised
  // here.
  webSocket_.reset();
  AppGlobal::Get().IsLoginSucceed = false;
  BaseMgr::Dispose();
}

bool WSNetMgr::IsDispLayLog() {
  return Channel::CurrType() != ChannelType::NetRelease;
}

// True means that an attempt has begun, not that it succeeded. While one is running, a further
// call returns false and its callback is not kept.
bool WSNetMgr::Connect(Callback<> connectSucceedFunc) {
  LogStep("[WSNetMgr]ConnectBefore IsNetAvailable:{} isConnecting:{} isConnected:{}",
          Write(NetConst::IsNetAvailable()), Write(isConnecting_), Write(IsConnected()));
  if (!NetConst::IsNetAvailable()) {
    state = WSNetState::NoNetwork;
    return false;
  }
  if (isConnecting_) return false;
  // Must come before the state is set below, since closing an old connection sets it to Closed and
  // raises the disconnect event.
  Close();
  if (fullUrls_.empty()) fullUrls_ = NetConst::FullUrls();
  LogStep("[WSNetMgr]Start Connection");
  connectSucceedFunc_ = std::move(connectSucceedFunc);
  state = WSNetState::Connecting;
  // Set before the attempt starts, because OnConnected clears the flag and reads the time.
  isConnecting_ = true;
  connectingSince_ = Time::Get().now;
  WSNetProxyMgr::Instance()->Connection(fullUrls_, {this, &WSNetMgr::OnConnected});
  Raise(AppMsg::WebSocketServer_ConnectStart);
  return true;
}

void WSNetMgr::OnConnected(Owned<WebSocketProxy> socket) {
  isConnecting_ = false;
  // Time spent connecting counts as silence, whether it worked or not: 10 seconds raise the
  // patience from 12 to 20.
  Patience::NoteSilence(Time::Get().now - connectingSince_);
  if (!socket) {
    LogStep("[WSNetMgr]Connection Fail");
    state = WSNetState::Exception;
    return Raise(AppMsg::WebSocketServer_ConnectFailed);
  }
  if (IsDispLayLog()) {
    LogUtil::Log("[WSNetMgr]Connection Complete: {}", socket->url);
    WSNetProxyMgr::Instance()->Scores().LogDatas();
  }
  webSocket_ = std::move(socket);
  // The listeners are in place before the callback and the event below can make anyone send.
  webSocket_->OnBinaryEvent.Add({this, &WSNetMgr::OnBinary});
  webSocket_->OnMessageEvent.Add({this, &WSNetMgr::OnText});
  webSocket_->OnCloseEvent.Add({this, &WSNetMgr::OnWebSocketClosed});
  LogUtil::Log("[WSNetMgr]OnWebSocketOpen");
  state = WSNetState::Connected;
  // The member is emptied first, so the callback runs once and a Connect inside it can store a new
  // one.
  std::exchange(connectSucceedFunc_, {})();
  Raise(AppMsg::WebSocketServer_ConnectSucceed);
}

// The server's last words come first: they may say why.
void WSNetMgr::OnWebSocketClosed(WebSocket&, WebSocketCloseCode code, std::string message) {
  LogUtil::Log("[WSNetMgr]OnWebSocketClosed code:{} message:{}", NameOf(code), message);
  // This has to run before the socket is dropped, as closing also ends the login and tells the
  // listeners.
  WSNetDispatcher::Instance()->DeliverRest();
  const bool hasFailed = code == WebSocketCloseCode::Abnormal || code == WebSocketCloseCode::TooBig;
  // A message just delivered may have closed the connection already; then Close does nothing and
  // the state set there remains.
  if (!hasFailed || !webSocket_) return Close();
  LogUtil::Log("[WSNetMgr]OnWebSocketError\n{}", message);
  // Listeners hear of the disconnect first, from CloseAs, and of the exception after it.
  CloseAs(WSNetState::Exception);
  Raise(AppMsg::WebSocketServer_Exception);
}

void WSNetMgr::Close() {
  // Without a socket the state stays, so an earlier reason such as NoNetwork is not overwritten.
  if (webSocket_) CloseAs(WSNetState::Closed);
}

void WSNetMgr::BreakOff() {
  // Silence for the full patience doubles it up to the limit: 12, 24, 48, then 60 seconds.
  Patience::NoteSilence(Patience::Get());
  if (webSocket_) webSocket_->CancelConnection();
}

void WSNetMgr::CloseAs(WSNetState reason) {
  state = reason;
  if (!webSocket_) return;
  LogStep("[WSNetMgr]Close");
  LogUtil::Log("连接正常关闭:True");
  // Socket and login are cleared before the event, so a listener sees the connection as gone and
  // can call Connect right away.
  webSocket_.reset();
  AppGlobal::Get().IsLoginSucceed = false;
  Raise(AppMsg::WebSocketServer_Disconnect);
}

bool WSNetMgr::CanSend() const {
  return webSocket_ && NetConst::IsNetAvailable();
}

bool WSNetMgr::IsLogged(const BaseC2SJsonProto& protoMsg) const {
  return IsDispLayLog() && std::ranges::count(c2sProtoLogIgnoreList_, protoMsg.type) == 0;
}

bool WSNetMgr::Send(const BaseC2SJsonProto& protoMsg) {
  // Needs a finished login, unlike ImmediateSend, which also works before it.
  if (CanSend() && AppGlobal::Get().IsLoginSucceed) return Transmit("SendRequest", protoMsg);
  if (IsLogged(protoMsg)) LogUtil::Log("[WSNetMgr]Can't Send Request: {} ", protoMsg.type);
  return false;
}

bool WSNetMgr::ImmediateSend(const BaseC2SJsonProto& protoMsg) {
  if (CanSend()) return Transmit("ImmediateSendRequest", protoMsg);
  if (IsLogged(protoMsg)) {
    LogUtil::Log(
        "[WSNetMgr]Can't ImmediateSendRequest: {} | Param: webSocket != null:{} isConnected:{} "
        "NetConst.IsNetAvailable:{}",
        protoMsg.type, Write(webSocket_ != nullptr), Write(IsConnected()), Write(NetConst::IsNetAvailable()));
  }
  return false;
}

// Both callers have checked CanSend, so webSocket_ is set here. True means that the socket took
// the message, not that the server has it.
bool WSNetMgr::Transmit(const char* request, const BaseC2SJsonProto& protoMsg) {
  if (!protoC2STypeDict_.contains(protoMsg.type)) {
    LogUtil::LogError("[WSNetMgr]{}: {} No Registered Message", request, protoMsg.type);
    return false;
  }
  const std::string json = protoMsg.ToJson();
  if (IsLogged(protoMsg)) LogUtil::Log("[WSNetMgr]{}: {} ({} bytes)", request, protoMsg.type, json.size());
  try {
    // The lengths of the type and the package name go into the cipher: 5 and 15 characters give
    // 20.
    const std::size_t namesLength = protoMsg.type.size() + AppConst::Get().PackageName.size();
    // TLS already encrypts a wss connection, so the JSON goes as text there. Other addresses get
    // it enciphered in a binary frame.
    IsWssUrl(webSocket_->url) ? webSocket_->SendText(json)
                              : webSocket_->SendBinary(JsonEncryptUtil::Encrypt(namesLength, json));
    return true;
  } catch (const std::exception& error) {
    LogUtil::LogError("[WSNetMgr]{}: {} Exception: {}", request, protoMsg.type, error.what());
    return false;
  }
}

void WSNetMgr::ClientSimulationSendServerMsg(std::shared_ptr<BaseS2CJsonProto> protoMsg) {
  // Skips the parsing and the registered types; from here on the message is treated like one that
  // was received.
  WSNetDispatcher::Instance()->Dispatch(std::move(protoMsg));
}

// A frame that doesn't decipher means that the two sides no longer understand each other. Another address may
// do better.
void WSNetMgr::OnBinary(WebSocket& socket, std::string bytes) {
  std::string text;
  // When deciphering throws, the text is not used and the connection is cancelled.
  if (Guarded("WSNetMgr", [&] { text = JsonEncryptUtil::Decrypt(bytes); })) return ReceiveProtoMsg(text);
  socket.CancelConnection();
}

void WSNetMgr::ReceiveProtoMsg(const std::string& jsonMsg) {
  auto json = std::make_shared<const Json>(ParseJson(jsonMsg));
  std::string name;
  // The name is read ahead of the rest, because it decides which struct is made. If it is missing
  // or empty, the message counts as unreadable.
  if (json->is_object() && json->contains("type")) FromJson(json->at("type"), name);
  if (name.empty()) return OnUnreadable(name, "no message", jsonMsg.size());
  const auto type = protoS2CTypeDict_.find(name);
  if (type == protoS2CTypeDict_.end()) {
    // An unknown type is only logged: neither the state nor the connection changes.
    return LogUtil::LogWarning("[WSNetMgr]OnReceiveResponse: {} No Registered Message, Json:\n{} bytes", name,
                               jsonMsg.size());
  }
  const std::shared_ptr<BaseS2CJsonProto> message = type->second.make();
  // The parsed JSON is handed on and not parsed again. If this fails, the partly filled message is
  // dropped here and not dispatched.
  if (!message->FromJson(std::move(json))) {
    return OnUnreadable(name, "a value doesn't fit its field", jsonMsg.size());
  }
  message->size = jsonMsg.size();
  WSNetDispatcher::Instance()->Dispatch(message);
}

// An amount that can't be read is no 0, so nobody hears of any part of it.
void WSNetMgr::OnUnreadable(const std::string& name, const char* reason, std::size_t size) {
  LogUtil::LogError("[WSNetMgr]OnReceiveResponse: {} Exception: {} Json:\n{} bytes", name, reason, size);
  // Once the main scene has been shown, a bad message is merely logged and skipped. Before that it
  // also sets the state and raises an event, though the connection stays open.
  if (AppGlobal::Get().IsGameStart) return;
  state = WSNetState::PreferencesParseError;
  Raise(AppMsg::WebSocket_PreferencesParseError);
}

}  // namespace velomir

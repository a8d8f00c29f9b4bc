#include "framework/net/ws_net_mgr.h"

#include <algorithm>
#include <nlohmann/json.hpp>

#include "framework/core/app_const.h"
#include "framework/core/cipher.h"
#include "framework/core/dispatcher.h"
#include "framework/core/ws_net_dispatcher.h"
#include "framework/net/app_global.h"
#include "framework/net/net_const.h"
#include "framework/net/ws_net_proxy_mgr.h"

namespace velomir {
namespace {

constexpr int kMaxProtoHandleCount = 10;  // messages that are delivered in one frame

}  // namespace

const char* NameOf(WSNetState state) {
  static constexpr const char* names[] = {"None",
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
                                          "RequestConfiging"};
  return names[static_cast<int>(state)];
}

void WSNetMgr::RegisterC2SProtoType(std::span<const C2SProtoType> types) {
  for (const auto& type : types) protoC2STypeDict_.emplace(type.name, type);
}

void WSNetMgr::RegisterS2CProtoType(std::span<const S2CProtoType> types) {
  for (const auto& type : types) protoS2CTypeDict_.emplace(type.name, type);
}

void WSNetMgr::Init() {
  ChannelDispatcher::Instance()->AddPriorityListener(
      static_cast<std::uint32_t>(ChannelRawMsg::NetworkStatusChanged_False), {this, &WSNetMgr::Close});
  WSNetDispatcher::Instance()->Init(kMaxProtoHandleCount, &s2cProtoLogIgnoreList_);
}

void WSNetMgr::Dispose() {
  webSocket_.reset();
  AppGlobal::Get().IsLoginSucceed = false;
  BaseMgr::Dispose();
}

bool WSNetMgr::Connect(Callback<> connectSucceedFunc) {
  if (!NetConst::IsNetAvailable()) {
    state = WSNetState::NoNetwork;
    return false;
  }
  if (isConnecting_) return false;
  Close();
  Log::Info("[WSNetMgr]Start Connection");
  connectSucceedFunc_ = std::move(connectSucceedFunc);
  state = WSNetState::Connecting;
  isConnecting_ = true;
  WSNetProxyMgr::Instance()->Connection(NetConst::FullUrls(), {this, &WSNetMgr::OnConnected});
  Raise(AppMsg::WebSocketServer_ConnectStart);
  return true;
}

void WSNetMgr::OnConnected(Owned<WebSocketProxy> socket) {
  isConnecting_ = false;
  if (!socket) {
    Log::Info("[WSNetMgr]Connection Fail");
    state = WSNetState::Exception;
    return Raise(AppMsg::WebSocketServer_ConnectFailed);
  }
  Log::Info("[WSNetMgr]Connection Complete: {}", socket->url);
  webSocket_ = std::move(socket);
  webSocket_->onBinary.Add({this, &WSNetMgr::OnBinary});
  webSocket_->onMessage.Add({this, &WSNetMgr::OnText});
  webSocket_->onClose.Add({this, &WSNetMgr::OnWebSocketClosed});
  state = WSNetState::Connected;
  std::exchange(connectSucceedFunc_, {})();
  Raise(AppMsg::WebSocketServer_ConnectSucceed);
}

// The server's last words come first: they may say why.
void WSNetMgr::OnWebSocketClosed(WebSocket&, WebSocketCloseCode code, std::string message) {
  Log::Info("[WSNetMgr]OnWebSocketClosed code:{} message:{}", static_cast<int>(code), message);
  WSNetDispatcher::Instance()->DeliverRest();
  Close();
}

void WSNetMgr::Close() {
  CloseAs(WSNetState::Closed);
}

void WSNetMgr::CloseAs(WSNetState reason) {
  if (!webSocket_) return;
  Log::Info("[WSNetMgr]Close");
  webSocket_.reset();
  state = reason;
  AppGlobal::Get().IsLoginSucceed = false;
  Raise(AppMsg::WebSocketServer_Disconnect);
}

bool WSNetMgr::Send(const BaseC2SJsonProto& protoMsg) {
  if (AppGlobal::Get().IsLoginSucceed) return ImmediateSend(protoMsg);
  Log::Info("[WSNetMgr]Can't Send Request: {} ", protoMsg.type);
  return false;
}

bool WSNetMgr::ImmediateSend(const BaseC2SJsonProto& protoMsg) {
  if (!protoC2STypeDict_.contains(protoMsg.type)) {
    Log::Error("[WSNetMgr]SendRequest: {} No Registered Message", protoMsg.type);
    return false;
  }
  if (!webSocket_ || !NetConst::IsNetAvailable()) {
    Log::Info("[WSNetMgr]Can't Send Request: {} ", protoMsg.type);
    return false;
  }
  const std::string json = protoMsg.ToJson();
  if (AppConst::Get().IsDebugVersion && std::ranges::count(c2sProtoLogIgnoreList_, protoMsg.type) == 0) {
    Log::Info("[WSNetMgr]SendRequest: {} ({} bytes)", protoMsg.type, json.size());
  }
  if (IsWssUrl(webSocket_->url)) {
    webSocket_->SendText(json);
  } else {
    const std::size_t namesLength = protoMsg.type.size() + AppConst::Get().PackageName.size();
    webSocket_->SendBinary(JsonEncryptUtil::Encrypt(namesLength, json));
  }
  return true;
}

void WSNetMgr::ClientSimulationSendServerMsg(std::shared_ptr<BaseS2CJsonProto> protoMsg) {
  WSNetDispatcher::Instance()->Dispatch(std::move(protoMsg));
}

// A frame that doesn't decipher means that the two sides no longer understand each other.
void WSNetMgr::OnBinary(WebSocket&, std::string bytes) {
  std::string text;
  if (Guarded("WSNetMgr", [&] { text = JsonEncryptUtil::Decrypt(bytes); })) return ReceiveProtoMsg(text);
  Close();
}

void WSNetMgr::ReceiveProtoMsg(const std::string& jsonMsg) {
  auto json = std::make_shared<const Json>(ParseJson(jsonMsg));
  std::string name;
  if (json->is_object() && json->contains("type")) FromJson(json->at("type"), name);
  if (name.empty()) {
    Log::Error("[WSNetMgr]OnReceiveResponse: {} bytes that are no message", jsonMsg.size());
    if (AppGlobal::Get().IsGameStart) return;
    state = WSNetState::PreferencesParseError;
    return Raise(AppMsg::WebSocket_PreferencesParseError);
  }
  const auto type = protoS2CTypeDict_.find(name);
  if (type == protoS2CTypeDict_.end()) {
    return Log::Warning("[WSNetMgr]OnReceiveResponse: {} No Registered Message, {} bytes", name,
                        jsonMsg.size());
  }
  const std::shared_ptr<BaseS2CJsonProto> message = type->second.make();
  message->FromJson(std::move(json));
  message->size = jsonMsg.size();
  WSNetDispatcher::Instance()->Dispatch(message);
}

}  // namespace velomir

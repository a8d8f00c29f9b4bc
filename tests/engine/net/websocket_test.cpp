#include "engine/net/websocket.h"

#include <gmock/gmock.h>

#include <future>

#include "engine/net/tls.h"
#include "support/run_until.h"
#include "support/test_server.h"

namespace velomir {
namespace {

using testing::ElementsAre;
using testing::HasSubstr;

// Writes down what a socket tells.
struct Listener : Tracked {
  std::vector<std::string> messages;
  std::vector<WebSocketCloseCode> closes;
  std::string reason;
  int opened = 0;

  explicit Listener(WebSocket& socket) {
    socket.OnOpenEvent.Add({this, &Listener::OnOpen});
    socket.OnMessageEvent.Add({this, &Listener::OnMessage});
    socket.OnBinaryEvent.Add({this, &Listener::OnMessage});
    socket.OnCloseEvent.Add({this, &Listener::OnClose});
  }
  void OnOpen() { ++opened; }
  void OnMessage(WebSocket&, std::string text) { messages.push_back(text); }
  void OnClose(WebSocket&, WebSocketCloseCode code, std::string why) {
    closes.push_back(code);
    reason = why;
  }
};

void Echo(TestPeer& peer) {
  peer.AcceptWebSocket();
  while (true) peer.Write(peer.Read());
}

TEST(WebSocket, CarriesMessagesOfBothKindsInOrder) {
  std::promise<std::string> request;
  TestServer server([&](TestPeer& peer) {
    request.set_value(peer.AcceptWebSocket());
    while (true) peer.Write(peer.Read());
  });
  WebSocket socket(server.Url("ws", "/8006/?a=1"), {{"X-Build", "7"}});
  Listener listener(socket);
  const std::string large(300'000, 'x'), binary("\0\xff", 2);
  socket.Connect();
  socket.SendText(large);
  socket.SendBinary(binary);
  socket.SendText("");
  socket.SendText("last");
  ASSERT_TRUE(RunUntil([&] { return listener.messages.size() == 3; }));
  EXPECT_THAT(listener.messages, ElementsAre(large, binary, "last"));
  EXPECT_THAT(request.get_future().get(), AllOf(HasSubstr("GET /8006/?a=1 "), HasSubstr("X-Build: 7")));
  EXPECT_EQ(socket.State(), WebSocketState::Open);
}

TEST(WebSocket, EndsInOneCloseWhateverTheServerDoes) {
  using enum WebSocketCloseCode;
  struct Case {
    std::string name;
    TestServer::Serve serve;
    WebSocketCloseCode code;
    int opened = 1;
  };
  const std::string frameOf2GB("\x82\x7f\0\0\0\0\x80\0\0\0", 10), notUtf8("\x81\x02\xff\xfe", 4);
  const auto raw = [](const std::string& bytes) {
    return [bytes](TestPeer& peer) {
      peer.AcceptWebSocket();
      peer.WriteRaw(bytes);
      peer.WaitForEnd();
    };
  };
  const auto close = [](int code) {
    return [code](TestPeer& peer) {
      peer.AcceptWebSocket();
      peer.Close(code);
    };
  };
  for (const Case& c : std::vector<Case>{
           {"says goodbye", close(1001), Away},
           {"closes with a code of its own", close(4000), Undefined},
           {"cuts the line", [](TestPeer& peer) { peer.AcceptWebSocket(); }, Abnormal},
           {"sends a frame of 2 GB", raw(frameOf2GB), TooBig},
           {"sends broken text", raw(notUtf8), Abnormal},
           {"sends garbage", raw(std::string(500, '\x7f')), Abnormal},
           {"is no websocket", [](TestPeer& peer) { peer.WriteRaw("HTTP/1.1 200 OK\r\n\r\n"); }, Abnormal, 0},
           {"never answers", [](TestPeer& peer) { peer.WaitForEnd(); }, Abnormal, 0},
       }) {
    TestServer server(c.serve);
    WebSocket socket(server.Url("ws"), {}, {.answerTime = std::chrono::milliseconds(c.opened ? 10'000 : 50)});
    Listener listener(socket);
    socket.Connect();
    ASSERT_TRUE(RunUntil([&] { return !listener.closes.empty(); })) << c.name;
    EXPECT_THAT(listener.closes, ElementsAre(c.code)) << c.name;
    EXPECT_EQ(listener.opened, c.opened) << c.name;
    EXPECT_NE(listener.reason, "") << c.name;
    EXPECT_EQ(socket.State(), WebSocketState::Closed);
  }
}

TEST(WebSocket, SendsWhatWasAskedForBeforeItCloses) {
  std::promise<std::vector<std::string>> received;
  TestServer server([&](TestPeer& peer) {
    peer.AcceptWebSocket();
    std::vector<std::string> messages;
    try {
      while (true) {
        messages.push_back(peer.Read().bytes);
        peer.Write({"answer"});
      }
    } catch (const std::exception& error) {
      messages.emplace_back(error.what());
    }
    received.set_value(messages);
  });
  WebSocket socket(server.Url("ws"));
  Listener listener(socket);
  socket.Connect();
  ASSERT_TRUE(RunUntil([&] { return listener.opened == 1; }));
  socket.SendText("one");
  socket.SendText("two");
  socket.Close();
  EXPECT_THAT(received.get_future().get(), ElementsAre("one", "two", HasSubstr("closed")));
  EXPECT_THAT(listener.messages, ElementsAre());
  EXPECT_THAT(listener.closes, ElementsAre());
}

TEST(WebSocket, TrustsOnlyACertificateForTheHostItAskedFor) {
  const auto connect = [](const TestServer& server) {
    WebSocket socket(server.Url("wss"));
    Listener listener(socket);
    socket.Connect();
    EXPECT_TRUE(RunUntil([&] { return listener.opened || !listener.closes.empty(); }));
    return listener.opened == 1;
  };
  TestServer right(Echo, "localhost"), wrong(Echo, "other.example");
  EXPECT_FALSE(connect(right));
  TrustAuthority(right.Certificate());
  TrustAuthority(wrong.Certificate());
  EXPECT_TRUE(connect(right));
  EXPECT_FALSE(connect(wrong));
}

TEST(WebSocket, RefusesPlainConnectionsToOtherMachines) {
  for (const char* url :
       {"http://localhost", "ws://example.com/", "ws://127.example.com", "wss://", "wss://a b/"}) {
    EXPECT_THROW(WebSocket{url}, std::invalid_argument) << url;
  }
  EXPECT_NO_THROW(WebSocket("wss://example.com/8006/"));
}

}  // namespace
}  // namespace velomir

/*
 * Drives the WebSocket manager against local servers, from connecting and choosing an address to
 * sending, receiving and recovering from errors. The fixture registers one message type for each
 * direction, and listeners collect received numbers and connection events in order. Most tests
 * connect through the fixture's Connect and then run engine frames until a condition holds, since
 * results arrive during those frames. Server handlers share state with the test through atomics
 * and promises.
 */
#include "framework/net/ws_net_mgr.h"

#include <gmock/gmock.h>

#include <atomic>
#include <future>

#include "engine/frame/engine.h"
#include "engine/host/desktop_host.h"
#include "engine/net/tls.h"
#include "framework/core/app.h"
#include "framework/core/app_const.h"
#include "framework/core/cipher.h"
#include "framework/core/dispatcher.h"
#include "framework/core/ws_net_dispatcher.h"
#include "framework/net/app_global.h"
#include "framework/net/ws_net_proxy_mgr.h"
#include "support/bad_network.h"
#include "support/expect_error.h"
#include "support/run_until.h"
#include "support/test_server.h"

namespace velomir {
namespace {

using testing::ElementsAre;
using testing::HasSubstr;

struct Number {
  int number = 0;
  FIELDS(Number, number)
};
struct C2S_count : C2SJsonProto<Number> {
  explicit C2S_count(int number = 0) : C2SJsonProto("C2S_count") { data.number = number; }
};
struct S2C_count : S2CJsonProto<Number> {
  S2C_count() : S2CJsonProto("S2C_count") {}
};
// Left out of the registered types on purpose, to see a send refused.
struct C2S_unknown : C2SJsonProto<Number> {
  C2S_unknown() : C2SJsonProto("C2S_unknown") {}
};

// The servers encipher with the same pair that the fixture puts into EncryptConst. The vector has
// 16 characters, the block size of AES.
const std::string key = "0123456789abcdef", vector = "fedcba9876543210";

// A message on a plain connection: a count, as many letters, the enciphered text.
std::string Encipher(const std::string& text) {
  // The first byte counts the letters that follow it, here one, and the enciphered text starts
  // after them.
  return "\x01x" + AESEncryptUtil::Encrypt(text, key, vector);
}
std::string Decipher(const std::string& frame) {
  // The cast keeps a count above 127 from turning negative.
  return AESEncryptUtil::Decrypt(frame.substr(1 + static_cast<unsigned char>(frame[0])), key, vector);
}

// The same number back, in the form that it came in.
TestPeer::Message Answer(const TestPeer::Message& message) {
  std::string text = message.isText ? message.bytes : Decipher(message.bytes);
  // The text must contain "C2S", since replace throws when find has no position to give.
  text.replace(text.find("C2S"), 3, "S2C");
  return {message.isText ? text : Encipher(text), message.isText};
}
// The loop has no exit of its own and ends when one of its calls throws.
void Count(TestPeer& peer) {
  peer.AcceptWebSocket();
  while (true) peer.Write(Answer(peer.Read()));
}

struct WSNetMgrTest : testing::Test, Tracked {
  WSNetMgr& net = *WSNetMgr::Instance();
  std::vector<int> numbers;
  std::vector<AppMsg> events;

  WSNetMgrTest() {
    // The tables are static, so they remain valid after the fixture of a single test is gone.
    static const C2SProtoType toServer[] = {
        {"C2S_count", []() -> std::shared_ptr<BaseC2SJsonProto> { return std::make_shared<C2S_count>(); }}};
    static const S2CProtoType fromServer[] = {
        {"S2C_count", []() -> std::shared_ptr<BaseS2CJsonProto> { return std::make_shared<S2C_count>(); }}};
    net.RegisterC2SProtoType(toServer);
    net.RegisterS2CProtoType(fromServer);
    net.Init();
    EncryptConst::Get() = {key, vector};
    AppProjectInfo_Frame::Get().SDKApiPrefix = "velomir";
    AppProjectInfo_Frame::Get().WebSocketUrl = "/8006/";
    AppProjectInfo_Frame::Get().WebSocketTestUrl = "/8056/";
    WSNetDispatcher::Instance()->AddListener("S2C_count", {this, &WSNetMgrTest::OnCount});
    for (const AppMsg event : {AppMsg::WebSocketServer_ConnectStart, AppMsg::WebSocketServer_ConnectSucceed,
                               AppMsg::WebSocketServer_Disconnect, AppMsg::WebSocketServer_Exception,
                               AppMsg::WebSocket_PreferencesParseError}) {
      AppDispatcher::Instance()->AddListener(
          static_cast<std::uint32_t>(event),
          {this, [this, event](const Payload&) { events.push_back(event); }});
    }
  }
  void OnCount(const BaseS2CJsonProto& message) {
    numbers.push_back(dynamic_cast<const S2C_count&>(message).data->number);
  }

  static bool RunFrames(const std::function<bool()>& condition) {
    // Each check comes after an engine step, so the condition sees what that frame delivered.
    return RunUntil([&] {
      Engine::Get().Step(0.05f);
      return condition();
    });
  }
  void SpeakOn(const char* scheme, const char* certifiedHost, int expectedFirstByte);
  // True only if an attempt starts, finishes and leaves a connection. When the manager refuses to
  // start one, no frames are run.
  bool Connect(const std::vector<std::string>& urls) {
    AppProjectInfo_Frame::Get().WebSocketUrls = urls;
    return net.Connect() && RunFrames([this] { return !net.IsConnecting(); }) && net.IsConnected();
  }
};

void WSNetMgrTest::SpeakOn(const char* scheme, const char* certifiedHost, int expectedFirstByte) {
  AppConst::Get().PackageName = std::string(30, 'p');
  std::atomic<int> firstByte = 0;
  std::promise<std::string> request;
  TestServer server(
      [&](TestPeer& peer) {
        // A promise can be set only once, so this server is meant for a single connection.
        request.set_value(peer.AcceptWebSocket());
        const auto message = peer.Read();
        // Stored before the answer is written, so the value is there once the test has received
        // its number.
        firstByte = static_cast<unsigned char>(message.bytes[0]);
        peer.Write(Answer(message));
        peer.WaitForEnd();
      },
      certifiedHost);
  // The certificate has to be trusted before the connection is tried.
  if (*certifiedHost) TrustAuthority(server.Certificate());
  ASSERT_TRUE(Connect({server.Url(scheme, "")}));
  // The path from WebSocketTestUrl is appended to the configured address, not the one from
  // WebSocketUrl.
  EXPECT_EQ(net.GetCurrUrl(), server.Url(scheme, "/8056/"));
  EXPECT_THAT(request.get_future().get(), HasSubstr("GET /8056/ "));
  EXPECT_TRUE(net.ImmediateSend(C2S_count(7)));
  EXPECT_TRUE(RunFrames([this] { return !numbers.empty(); }));
  EXPECT_THAT(numbers, ElementsAre(7));
  // On a plain connection this is the count of leading letters, 39 here; on a secure one it is the
  // opening brace of the JSON text.
  EXPECT_EQ(firstByte, expectedFirstByte);
}

TEST_F(WSNetMgrTest, SpeaksEncipheredOnPlainConnections) {
  SpeakOn("ws", "", 39);
}

TEST_F(WSNetMgrTest, SpeaksTextOnSecureConnections) {
  SpeakOn("wss", "localhost", '{');
}

TEST_F(WSNetMgrTest, LeavesAnAddressThatItCannotUnderstand) {
  // The game's clock may run minutes while real sockets connect: then both are tried at once again.
  std::atomic<bool> isOver = false;
  TestServer strange([&](TestPeer& peer) {
    // After the first connection this server hangs up at once, so it can't win a second time.
    if (isOver.exchange(true)) return;
    peer.AcceptWebSocket();
    peer.Read();
    // The first byte claims 32 letters but only 26 bytes follow, so no enciphered text is left.
    peer.Write({"\x20 this deciphers to nothing", false});
    peer.WaitForEnd();
  });
  std::atomic<bool> isSlow = true;  // the first time
  std::promise<void> isChosen;
  TestServer good([&](TestPeer& peer) {
    // Holds back the first handshake until the other address has been chosen, for at most 30
    // seconds. Later connections are served at once.
    if (isSlow.exchange(false)) isChosen.get_future().wait_for(std::chrono::seconds(30));
    Count(peer);
  });
  ASSERT_TRUE(Connect({strange.Url("ws", ""), good.Url("ws", "")}));
  isChosen.set_value();
  EXPECT_EQ(net.GetCurrUrl(), strange.Url("ws", "/8056/"));
  const ConnectionScores& scores = WSNetProxyMgr::Instance()->Scores();
  // The address that opened too late still earns a weight of 1, so it is known to work when the
  // next attempt chooses.
  EXPECT_TRUE(RunFrames([&] { return scores.GetWeight(good.Url("ws", "/8056/")) == 1; }));
  ExpectError("[WSNetMgr]");
  // The strange server reads before it writes, so this message is what provokes its unreadable
  // reply.
  net.ImmediateSend(C2S_count(1));
  EXPECT_TRUE(RunFrames([this] { return !net.IsConnected(); }));
  EXPECT_EQ(net.state, WSNetState::Exception);
  EXPECT_EQ(events.back(), AppMsg::WebSocketServer_Exception);
  ASSERT_TRUE(net.Connect() && RunFrames([this] { return net.IsConnected(); }));
  EXPECT_EQ(net.GetCurrUrl(), good.Url("ws", "/8056/"));
}

TEST_F(WSNetMgrTest, SendsWhatItKnowsWhenItCan) {
  TestServer server(Count);
  EXPECT_FALSE(net.ImmediateSend(C2S_count(1)));
  ASSERT_TRUE(Connect({server.Url("ws", "")}));
  // Send needs a successful login besides the connection, while ImmediateSend needs only the
  // connection. Of the numbers sent, 3 and 4 alone get through.
  EXPECT_FALSE(net.Send(C2S_count(2)));
  EXPECT_TRUE(net.ImmediateSend(C2S_count(3)));
  AppGlobal::Get().IsLoginSucceed = true;
  EXPECT_TRUE(net.Send(C2S_count(4)));
  ExpectError("C2S_unknown No Registered Message");
  EXPECT_FALSE(net.Send(C2S_unknown()));
  EXPECT_TRUE(RunFrames([this] { return numbers.size() == 2; }));
  EXPECT_THAT(numbers, ElementsAre(3, 4));
}

TEST_F(WSNetMgrTest, ClosesWhenTheNetworkGoesAndWaitsUntilItIsBack) {
  TestServer server(Count);
  auto& host = dynamic_cast<DesktopHost&>(Host::Current());
  ASSERT_TRUE(Connect({server.Url("ws", "")}));
  AppGlobal::Get().IsLoginSucceed = true;
  host.Play("network=off");
  EXPECT_TRUE(RunFrames([this] { return !net.IsConnected(); }));
  EXPECT_EQ(net.state, WSNetState::Closed);
  // Losing the connection also clears the login, so Send is refused until the game has logged in
  // again.
  EXPECT_FALSE(AppGlobal::Get().IsLoginSucceed);
  EXPECT_FALSE(net.Connect());
  EXPECT_EQ(net.state, WSNetState::NoNetwork);
  host.Play("network=on");
  EXPECT_TRUE(Connect({server.Url("ws", "")}));
  // The first call gives up the present connection and starts a new attempt; the second is refused
  // while that one runs.
  EXPECT_FALSE(net.Connect() && net.Connect());  // one attempt at a time
  using enum AppMsg;
  // The attempt without a network left no event. The last two come from the first of the two calls
  // above.
  EXPECT_THAT(events, ElementsAre(WebSocketServer_ConnectStart, WebSocketServer_ConnectSucceed,
                                  WebSocketServer_Disconnect, WebSocketServer_ConnectStart,
                                  WebSocketServer_ConnectSucceed, WebSocketServer_Disconnect,
                                  WebSocketServer_ConnectStart));
}

TEST_F(WSNetMgrTest, OutlivesMessagesThatItCannotRead) {
  TestServer server([](TestPeer& peer) {
    peer.AcceptWebSocket();
    // An unknown type, a text cut short and a list instead of an object. Reading has to go on
    // after each of them.
    for (const char* text : {"{\"type\":\"S2C_new\"}", "{\"type\":", "[1]"}) peer.Write({text});
    peer.Write({R"({"type":"S2C_count","data":{"number":"x"}})"});
    peer.Write({R"({"type":"S2C_count","data":{"number":5}})"});
    peer.Read();
    peer.Write({"\x20 this deciphers to nothing", false});
    peer.WaitForEnd();
  });
  // The errors name the length of the text: {"type": has 8 bytes and [1] has 3. The unknown type
  // is not expected to report one.
  for (const char* error : {"\n8 bytes", "\n3 bytes", "S2C_count Exception"}) ExpectError(error);
  ASSERT_TRUE(Connect({server.Url("ws", "")}));
  EXPECT_TRUE(RunFrames([this] { return !numbers.empty(); }));
  EXPECT_THAT(numbers, ElementsAre(5));
  // The bad messages change the state but leave the connection open, which is why the 5 still
  // arrived.
  EXPECT_EQ(net.state, WSNetState::PreferencesParseError);
  EXPECT_EQ(events.back(), AppMsg::WebSocket_PreferencesParseError);

  // The two sides don't understand each other any more.
  ExpectError("[WSNetMgr]");
  net.ImmediateSend(C2S_count(1));
  EXPECT_TRUE(RunFrames([this] { return !net.IsConnected(); }));
}

// What the game does too: connect again whenever there is no connection, send again what has no answer.
TEST_F(WSNetMgrTest, ComesBackOverABadNetwork) {
  using enum BadNetwork::Trouble;
  TestServer server(Count);
  // Both addresses lead to the same server, each through its own series of troubles.
  BadNetwork one(server.Port(), {Cut, Garbage, Late, Cut}), two(server.Port(), {Swapped, Cut, Silent, Cut});
  AppProjectInfo_Frame::Get().WebSocketUrls = {"ws://localhost:" + one.Port(),
                                               "ws://localhost:" + two.Port()};
  constexpr int kLast = 60;
  int sent = 0;
  // One number is under way at a time. If the connection breaks with 6 answered and 7 sent, sent
  // goes back to 6 and 7 is sent again. Connect may be called on every frame because a running
  // attempt refuses another.
  EXPECT_TRUE(RunFrames([&] {
    const int answered = numbers.empty() ? 0 : numbers.back();
    if (!net.IsConnected()) {
      net.Connect();
      sent = answered;
    } else if (sent == answered) {
      net.ImmediateSend(C2S_count(++sent));
    }
    return answered == kLast;
  }));
  // Sixty sorted numbers ending in 60 show that repeating a send didn't produce extra answers.
  EXPECT_THAT(numbers, testing::SizeIs(kLast));
  EXPECT_TRUE(std::is_sorted(numbers.begin(), numbers.end()));
  // Makes sure that the troubles really struck.
  EXPECT_GT(std::count(events.begin(), events.end(), AppMsg::WebSocketServer_Disconnect), 1);
}

}  // namespace
}  // namespace velomir

/*
 * Tests how the proxy manager picks one of several addresses and scores them afterwards. The
 * fixture starts an attempt with Connect, then Connected runs simulated frames until the callback
 * has handed over a socket or none. Server handlers that wait on a promise let a test decide when
 * an address opens or drops.
 */
#include "framework/net/ws_net_proxy_mgr.h"

#include <gmock/gmock.h>

#include <future>

#include "engine/time/time.h"
#include "support/run_until.h"
#include "support/test_server.h"

namespace velomir {
namespace {

void Serve(TestPeer& peer) {
  peer.AcceptWebSocket();
  peer.WaitForEnd();
}
// Returns without a handshake, so the connection never opens.
void Refuse(TestPeer&) {}

struct ProxyTest : testing::Test, Tracked {
  WSNetProxyMgr proxy;
  Owned<WebSocketProxy> socket;
  int answers = 0;

  // Frames of a tenth of a second, without waiting for them.
  static bool RunFrames(const std::function<bool()>& condition) {
    return RunUntil([&] {
      Time::Get().Advance(0.1f);
      Routine::StepAll(false);
      return condition();
    });
  }
  void Connect(const std::vector<std::string>& urls) {
    answers = 0;
    // Lets go of the socket from an earlier attempt before a new one starts.
    socket = nullptr;
    proxy.Connection(urls, {this, &ProxyTest::OnDone});
  }
  // Takes over the opened socket, which is empty when no address could be reached. Counting the
  // calls shows that an attempt reports once.
  void OnDone(Owned<WebSocketProxy> opened) {
    socket = std::move(opened);
    ++answers;
  }
  std::string Connected() {
    EXPECT_TRUE(RunFrames([this] { return answers > 0; }));
    return socket ? socket->url : "";
  }
  int Weight(const std::string& url) { return proxy.Scores().GetWeight(url); }
};

TEST_F(ProxyTest, TakesTheFirstOfAllAndRemembersHowTheyDid) {
  std::promise<void> isFirstOpen;
  auto mayAnswer = isFirstOpen.get_future().share();
  TestServer fast(Serve), silent([](TestPeer&peer) { peer.WaitForEnd(); }), refusing(Refuse);
  TestServer slow([&](TestPeer& peer) {
    mayAnswer.wait();
    Serve(peer);
  });
  const std::string a = slow.Url("ws"), b = fast.Url("ws"), c = silent.Url("ws"), d = refusing.Url("ws");
  Connect({a, b, c, d, "ws://not.this.machine"});
  EXPECT_EQ(Connected(), b);
  EXPECT_EQ(Weight(b), 3);
  isFirstOpen.set_value();
  // The slow server opens only after the choice is made and gets 1, by which time the winner's 3
  // has become 2.
  EXPECT_TRUE(RunFrames([&] { return Weight(a) == 1; }));
  EXPECT_EQ(Weight(b), 2);
  EXPECT_EQ(Weight(c) + Weight(d), 0);
  // A late opening changes the scores but is not reported as a second result.
  EXPECT_EQ(answers, 1);
}

TEST_F(ProxyTest, GoesOnToTheNextWhenTheBestFailsAndPrefersItLater) {
  TestServer good(Serve), bad(Refuse);
  Connect({bad.Url("ws")});
  EXPECT_EQ(Connected(), "");
  Connect({bad.Url("ws"), good.Url("ws")});
  EXPECT_EQ(Connected(), good.Url("ws"));
  EXPECT_EQ(Weight(good.Url("ws")), 0);  // it had no history to add to
}

TEST_F(ProxyTest, ScoresADropButNotAnIntendedClose) {
  std::promise<void> drop;
  auto isTimeToDrop = drop.get_future().share();
  TestServer server([&](TestPeer& peer) {
    peer.AcceptWebSocket();
    // The connection drops when this handler returns.
    isTimeToDrop.wait();
  });
  Connect({server.Url("ws")});
  Connected();
  drop.set_value();
  EXPECT_TRUE(RunFrames([&] { return Weight(server.Url("ws")) == 0; }));  // 3 for opening, -3 for the drop
  EXPECT_EQ(socket->State(), WebSocketState::Closed);
}

TEST_F(ProxyTest, ReportsFailureWithoutAnyAddress) {
  // The second round shows that a failed attempt doesn't block the next.
  for (int attempt = 0; attempt < 2; ++attempt) {
    Connect({});
    EXPECT_EQ(Connected(), "");
    EXPECT_EQ(answers, 1);
  }
}

}  // namespace
}  // namespace velomir

/*
 * Runs the HTTP manager against a local server whose answer depends on the requested path. Get and
 * Load start a request, wait until the callback has filled an optional, and return whether it
 * succeeded. The server counts requests, which shows whether a picture came from the cache or the
 * network.
 */
#include "framework/net/http_mgr.h"

#include <gmock/gmock.h>

#include <atomic>

#include "framework/core/base64.h"
#include "support/expect_error.h"
#include "support/run_until.h"
#include "support/test_server.h"

namespace velomir {
namespace {

// A black PNG of 1024 x 368 pixels. Kept are 44 of these, half as wide and high.
const char* const widePicture =
    "iVBORw0KGgoAAAANSUhEUgAABAAAAAFwAQAAAAAOfDRIAAAARElEQVR42u3BAQEAAACCIP+vbkhAAQAAAAAAAAAAAAAAAAAAAAAA"
    "AAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAO8GuXAAAWaOxXQAAAAASUVORK5CYII=";

// A path without a case of its own gets the picture, so tests can invent as many picture addresses
// as they need.
void Answer(TestPeer& peer, const std::string& request) {
  const auto is = [&](const char* target) { return request.find(target) != std::string::npos; };
  if (is("/none")) return peer.WriteRaw("HTTP/1.1 204 No Content\r\n\r\n");
  if (is("/nonsense")) return peer.WriteRaw("nonsense");
  const std::string head = "HTTP/1.1 200 OK\r\n\r\n";
  if (is("/error")) return peer.WriteRaw(head + "error");
  if (is("/text")) return peer.WriteRaw(head + "text");
  peer.WriteRaw(head + Base64EncodeUtil::Base64Decode(widePicture));
}

struct HttpMgrTest : testing::Test, Tracked {
  HttpMgr http;
  // Declared before the server, whose handler uses it, so it is built earlier and destroyed later.
  std::atomic<int> requests = 0;
  TestServer server{[this](TestPeer& peer) {
    const std::string request = peer.ReadRequest();
    ++requests;
    Answer(peer, request);
  }};
  std::optional<bool> hasFailed;
  std::optional<Picture> picture;

  bool Get(const char* target) {
    hasFailed.reset();
    http.GetUrl(server.Url("http", target), {this, &HttpMgrTest::OnText});
    // The callback must not run inside GetUrl itself, only later while RunUntil is waiting.
    EXPECT_FALSE(hasFailed);
    EXPECT_TRUE(RunUntil([this] { return hasFailed.has_value(); }));
    return !*hasFailed;
  }
  void OnText(bool failed, const std::string&) { hasFailed = failed; }
  bool Load(const char* target, bool isCache) {
    picture.reset();
    http.DownTexture(server.Url("http", target), {this, &HttpMgrTest::OnPicture}, isCache);
    EXPECT_TRUE(RunUntil([this] { return picture.has_value(); }));
    return bool(*picture);
  }
  void OnPicture(const Picture& loaded) { picture = loaded; }
};

TEST_F(HttpMgrTest, CountsOnlyAWholeAnswerAsSuccess) {
  EXPECT_TRUE(Get("/text"));
  // An empty 204, a body that says "error" with status 200, and bytes that are not HTTP count as
  // failures alike.
  for (const char* target : {"/none", "/error", "/nonsense"}) {
    ExpectError("[HttpMgr]");
    EXPECT_FALSE(Get(target)) << target;
  }
}

TEST_F(HttpMgrTest, KeepsPicturesSmallAndUpToALimit) {
  constexpr int kKept = 44;
  EXPECT_TRUE(Load("/0", false));
  // The 1024 x 368 picture is halved on loading.
  EXPECT_EQ(picture->size, (Vec2{512, 184}));
  for (int i = 0; i < kKept; ++i) EXPECT_TRUE(Load(("/" + std::to_string(i)).c_str(), true));
  EXPECT_TRUE(Load("/0", true));
  // The first load was not cached, so /0 is fetched again in the loop: 1 + 44 requests. The load
  // after the loop adds none.
  EXPECT_EQ(requests, 1 + kKept);
  EXPECT_TRUE(Load("/more", true));
  EXPECT_TRUE(Load("/0", true));
  // Storing /more pushes out /0 although it was used just before, so both loads reach the server:
  // 45 + 2 = 47.
  EXPECT_EQ(requests, 3 + kKept);
}

TEST_F(HttpMgrTest, GivesNoneForWhatIsNoPicture) {
  ExpectError("can't decode");
  // The download itself succeeds here. Decoding fails, and the callback still comes, with an empty
  // picture.
  EXPECT_FALSE(Load("/text", true));
}

}  // namespace
}  // namespace velomir

#include "app/session/web_sprite_cache.h"

#include <gtest/gtest.h>

#include <atomic>
#include <string>

#include "support/expect_error.h"
#include "support/run_until.h"
#include "support/test_server.h"

namespace velomir {
namespace {

struct WebSpriteCacheTest : testing::Test, Tracked {
  void SetUp() override { WebSpriteCache::Instance()->Init(); }
  void Load(const std::string& url) {
    WebSpriteCache::Instance()->LoadSprite(url, {this, &WebSpriteCacheTest::OnSprite});
  }
  void OnSprite(const Picture& picture) { answers += picture ? "picture " : "none "; }
  std::string answers;
};

TEST_F(WebSpriteCacheTest, AsksOnceForAllAndTellsFailures) {
  std::atomic<int> requests = 0;
  TestServer server([&](TestPeer& peer) {
    peer.ReadRequest();
    ++requests;
    peer.WriteRaw("HTTP/1.1 404 Not Found\r\n\r\n");
  });
  ExpectError("[HttpMgr]");
  const std::string url = server.Url("http", "/head.png");
  Load(url);
  Load(url);
  EXPECT_TRUE(RunUntil([this] { return answers == "none none "; }));
  EXPECT_EQ(requests, 1);
}

// Another player's portrait must not lead anywhere else.
TEST_F(WebSpriteCacheTest, AsksOnlyTheHostsOfTheSettings) {
  for (const char* url :
       {"https://example.com/googleusercontent.com", "https://notgoogleusercontent.com/a.png"}) {
    ExpectError("not an allowed host");
    Load(url);
  }
  EXPECT_TRUE(RunUntil([this] { return answers == "none none "; }));
}

}  // namespace
}  // namespace velomir

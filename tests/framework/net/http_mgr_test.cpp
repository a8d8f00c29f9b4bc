#include "framework/net/http_mgr.h"

#include <gmock/gmock.h>

#include <atomic>

#include "framework/core/base64.h"
#include "support/expect_error.h"
#include "support/run_until.h"
#include "support/test_server.h"

namespace velomir {
namespace {

// A black PNG of 2048 x 2048 pixels: as many as are kept.
const char* const largePicture =
    "iVBORw0KGgoAAAANSUhEUgAACAAAAAgAAQAAAACa3O6dAAACFUlEQVR42u3BMQEAAADCoPVP7W0HoAAAAAAAAAAAAAAAAAAAAAAA"
    "AAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAA"
    "AAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAA"
    "AAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAA"
    "AAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAA"
    "AAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAA"
    "AAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAA"
    "AAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAN4ACHgAAfotprsAAAAASUVORK5CYII=";

struct HttpMgrTest : testing::Test, Tracked {
  HttpMgr http;
  std::atomic<int> requests = 0;
  std::string answer;
  TestServer server{[this](TestPeer& peer) {
    peer.ReadRequest();
    ++requests;
    peer.WriteRaw(answer);
  }};
  std::optional<bool> hasFailed;
  std::optional<Picture> picture;

  bool Get() {
    hasFailed.reset();
    http.GetUrl(server.Url("http"), {this, [this](bool failed, const std::string&) { hasFailed = failed; }});
    EXPECT_FALSE(hasFailed);
    EXPECT_TRUE(RunUntil([this] { return hasFailed.has_value(); }));
    return !*hasFailed;
  }
  bool Load(const char* target, bool isCache) {
    picture.reset();
    http.DownTexture(server.Url("http", target), {this, [this](const Picture& loaded) { picture = loaded; }},
                     isCache);
    EXPECT_TRUE(RunUntil([this] { return picture.has_value(); }));
    return bool(*picture);
  }
};

TEST_F(HttpMgrTest, CountsOnlyAWholeAnswerAsSuccess) {
  answer = "HTTP/1.1 200 OK\r\n\r\nfine";
  EXPECT_TRUE(Get());
  for (const char* text : {"HTTP/1.1 204 No Content\r\n\r\n", "HTTP/1.1 200 OK\r\n\r\nerror", "nonsense"}) {
    answer = text;
    ExpectError("[HttpMgr]");
    EXPECT_FALSE(Get());
  }
}

TEST_F(HttpMgrTest, KeepsPicturesUpToALimit) {
  answer = "HTTP/1.1 200 OK\r\n\r\n" + Base64EncodeUtil::Base64Decode(largePicture);
  EXPECT_TRUE(Load("/a", false));
  EXPECT_TRUE(Load("/a", true));
  EXPECT_EQ(requests, 2);
  EXPECT_TRUE(Load("/a", true));
  EXPECT_EQ(requests, 2);
  EXPECT_TRUE(Load("/b", true));
  EXPECT_TRUE(Load("/a", true));
  EXPECT_EQ(requests, 4);
}

TEST_F(HttpMgrTest, GivesNoneForWhatIsNoPicture) {
  answer = "HTTP/1.1 200 OK\r\n\r\n<html>";
  ExpectError("can't decode");
  EXPECT_FALSE(Load("/a", true));
}

}  // namespace
}  // namespace velomir

#include "engine/net/http.h"

#include <gmock/gmock.h>

#include <fstream>
#include <future>

#include "engine/files/files.h"
#include "support/run_until.h"
#include "support/temporary_folder.h"
#include "support/test_server.h"

namespace velomir {
namespace {

using testing::HasSubstr;

struct Client : Tracked {
  std::optional<HttpResponse> response;
  void OnResponse(const HttpResponse& answer) { response = answer; }

  HttpResponse Wait() {
    EXPECT_TRUE(RunUntil([this] { return response.has_value(); }));
    return *std::exchange(response, std::nullopt);
  }
  HttpResponse Get(const std::string& url, HttpLimits limits = {}) {
    Http::Get(url, {this, &Client::OnResponse}, limits);
    return Wait();
  }
};

void Answer(TestPeer& peer) {
  const std::string request = peer.ReadRequest();
  const auto is = [&](const char* target) { return request.find(target) != std::string::npos; };
  if (is("/moved"))
    return peer.WriteRaw("HTTP/1.1 302 Found\r\nLocation: /text\r\nContent-Length: 0\r\n\r\n");
  if (is("/round"))
    return peer.WriteRaw("HTTP/1.1 302 Found\r\nLocation: /round\r\nContent-Length: 0\r\n\r\n");
  if (is("/out")) return peer.WriteRaw("HTTP/1.1 302 Found\r\nLocation: http://a.example/\r\n\r\n");
  if (is("/none")) return peer.WriteRaw("HTTP/1.1 404 Not Found\r\nContent-Length: 4\r\n\r\ngone");
  if (is("/cut")) return peer.WriteRaw("HTTP/1.1 200 OK\r\nContent-Length: 40\r\n\r\nshort");
  if (is("/silent")) return peer.WaitForEnd();
  if (is("POST ")) return peer.WriteRaw("HTTP/1.1 200 OK\r\n\r\n" + request);
  peer.WriteRaw("HTTP/1.1 200 OK\r\nTransfer-Encoding: chunked\r\n\r\n4\r\nsome\r\n5\r\n text\r\n0\r\n\r\n");
}

TEST(Http, GetsTextsAndTellsWhatWentWrong) {
  TestServer server(Answer);
  Client client;
  for (const char* target : {"/text", "/moved"}) {
    const HttpResponse response = client.Get(server.Url("http", target));
    EXPECT_TRUE(response.IsOk()) << response.error;
    EXPECT_EQ(response.body, "some text");
  }
  const HttpResponse none = client.Get(server.Url("http", "/none"));
  EXPECT_EQ(none.status, 404);
  EXPECT_EQ(none.body, "gone");

  using std::chrono::milliseconds;
  EXPECT_THAT(client.Get(server.Url("http", "/cut")).error, HasSubstr("partial"));
  EXPECT_THAT(client.Get(server.Url("http", "/round")).error, HasSubstr("too many redirections"));
  EXPECT_THAT(client.Get(server.Url("http", "/out")).error, HasSubstr("not a secure address"));
  EXPECT_THAT(client.Get(server.Url("http", "/text"), {.bytes = 8}).error, HasSubstr("limit"));
  EXPECT_THAT(client.Get(server.Url("http", "/silent"), {.time = milliseconds(50)}).error,
              HasSubstr("in time"));
  EXPECT_THAT(client.Get("file:///etc/passwd").error, HasSubstr("not a web address"));
}

TEST(Http, AsksOnlyListedHostsAlsoWhenRedirected) {
  TestServer server([](TestPeer& peer) {
    peer.ReadRequest();
    peer.WriteRaw("HTTP/1.1 302 Found\r\nLocation: https://notlocalhost/\r\n\r\n");
  });
  Client client;
  const HttpLimits limits{.hosts = {{"localhost"}}};
  const std::string url = server.Url("http", "/");
  EXPECT_THAT(client.Get(url, limits).error, HasSubstr("not an allowed host"));
}

TEST(Http, PostsFormsAsBrowsersDo) {
  TestServer server(Answer);
  Client client;
  Http::Post(server.Url("http"), FormField("", R"({"a b":"é&"})"), {&client, &Client::OnResponse});
  EXPECT_THAT(client.Wait().body, AllOf(HasSubstr("application/x-www-form-urlencoded"),
                                        HasSubstr("\r\n\r\n=%7B%22a+b%22%3A%22%C3%A9%26%22%7D")));
}

TEST(Http, DownloadsLeaveAWholeFileOrTheOldOne) {
  TestServer server(Answer);
  TemporaryFolder folder;
  const auto file = folder.path / "picture";
  Client client;
  const auto download = [&](const char* target) {
    Http::Download(server.Url("http", target), file, {&client, &Client::OnResponse});
    return client.Wait().IsOk();
  };
  EXPECT_TRUE(download("/text"));
  for (const char* target : {"/cut", "/none"}) EXPECT_FALSE(download(target));
  EXPECT_EQ(ReadFile(file), "some text");
  EXPECT_EQ(std::distance(std::filesystem::directory_iterator(folder.path), {}), 1);
}

TEST(Http, ForgetsAnAnswerWhoseOwnerIsGone) {
  TestServer server(Answer);
  int calls = 0;
  {
    Client gone;
    Http::Get(server.Url("http", "/text"), {&gone, [&](const HttpResponse&) { ++calls; }});
  }
  Client client;
  client.Get(server.Url("http", "/moved"));
  EXPECT_EQ(calls, 0);
}

}  // namespace
}  // namespace velomir

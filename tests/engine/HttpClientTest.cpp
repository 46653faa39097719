/*
 * Sends real requests to two local servers and checks what the HTTP client reports. The fixture
 * sets up a route for each behaviour: an echo, redirects, a broken answer and a slow one. Post
 * sends one request and waits for its reply, so a test reads as a plain call; where requests must
 * overlap, a test uses Post and Take of a client directly.
 */
#include "engine/net/HttpClient.h"

#include <gtest/gtest.h>

#include "engine/base/Text.h"
#include "tests/engine/LocalHost.h"

namespace engine {
namespace {

struct HttpClientTest : testing::Test {
  HttpClientTest() {
    host.server.Post("/echo", [](const httplib::Request& request, httplib::Response& response) {
      response.set_header("X-Kv-Token", request.get_header_value("token"));
      response.set_content(request.body, "text/plain");
    });
    host.server.Post("/away", [&](const httplib::Request&, httplib::Response& response) {
      response.set_redirect(other.Url("echo"), 302);
    });
    host.server.Post("/here", [&](const httplib::Request&, httplib::Response& response) {
      response.set_redirect("/echo", 307);
    });
    host.server.Post("/loop", [&](const httplib::Request&, httplib::Response& response) {
      response.set_redirect("/loop", 302);
    });
    host.server.Post("/broken", [](const httplib::Request&, httplib::Response& response) {
      // Promises 1000 bytes but ends after 4, so the status arrives and the body stays incomplete.
      response.set_content_provider(1000, "text/plain", [](size_t, size_t, httplib::DataSink& sink) {
        sink.write("half", 4);
        return false;
      });
    });
    host.server.Post("/slow", [](const httplib::Request&, httplib::Response&) {
      std::this_thread::sleep_for(std::chrono::milliseconds(300));
    });
    other.server.Post("/echo", [](const httplib::Request& request, httplib::Response& response) {
      // The two flags show which headers crossed over to the second server.
      response.set_content(Concat(request.body, request.has_header("token"), request.has_header("ts")),
                           "text/plain");
    });
  }
  HttpReply Post(const std::string& url, double seconds = 20) {
    uint32_t id = client.Post({.url = url,
                               .body = "&data=a+b=",
                               .headers = {"ts: 5"},
                               .hostHeaders = {"token: secret"},
                               .seconds = seconds});
    // With one request under way at a time, the next reply must carry its id. Without a reply, an
    // empty one is returned and the test goes on.
    auto reply = client.Take(20);
    EXPECT_TRUE(reply && reply->id == id);
    return reply.value_or(HttpReply());
  }

  fixture::LocalHost host, other;
  // Declared last and so destroyed first, while both hosts still exist.
  HttpClient client;
};

TEST_F(HttpClientTest, RepliesComeWhole) {
  HttpReply reply = Post(host.Url("echo"));
  EXPECT_EQ(reply.status, 200);
  EXPECT_TRUE(reply.isWhole);
  EXPECT_EQ(reply.body, "&data=a+b=");
  EXPECT_EQ(reply.headers["x-kv-token"], "secret");
  EXPECT_FALSE(client.Take());
}

// "falsetrue" means that the token stayed behind and the plain header went along. The body
// survives the 302 too, and /echo takes only POST. A redirect within the host keeps the token, and
// an endless one ends with the redirect's own status.
TEST_F(HttpClientTest, OtherHostsDoNotLearnTheToken) {
  EXPECT_EQ(Post(host.Url("away")).body, "&data=a+b=falsetrue");
  EXPECT_EQ(Post(host.Url("here")).headers["x-kv-token"], "secret");
  EXPECT_EQ(Post(host.Url("loop")).status, 302);
}

// Status 0 stands for no answer at all: too slow, a scheme that is refused, or nobody listening.
// An answer that breaks off keeps its 200 and is known by isWhole.
TEST_F(HttpClientTest, FailuresAreToldApart) {
  EXPECT_EQ(Post(host.Url("nothing")).status, 404);
  HttpReply broken = Post(host.Url("broken"));
  EXPECT_EQ(broken.status, 200);
  EXPECT_FALSE(broken.isWhole);
  EXPECT_EQ(Post(host.Url("slow"), 0.05).status, 0);
  EXPECT_EQ(Post("file:///etc/passwd").status, 0);
  other.Stop();
  EXPECT_EQ(Post(other.Url("echo")).status, 0);
}

TEST_F(HttpClientTest, ManyGoAtOnceAndTheRestEndsWithTheClient) {
  auto begin = std::chrono::steady_clock::now();
  HttpClient own;
  for (int i = 0; i < 6; ++i) own.Post({.url = host.Url("slow")});
  for (int i = 0; i < 6; ++i) EXPECT_TRUE(own.Take(20));
  // One after another, six waits of 300 ms would take 1800 ms, so the limit is met only if they
  // overlap.
  EXPECT_LT(std::chrono::steady_clock::now() - begin, std::chrono::milliseconds(1500));
  // Nobody takes this reply: the client is destroyed with the request still running and has to end
  // cleanly.
  own.Post({.url = host.Url("slow")});
}

}  // namespace
}  // namespace engine

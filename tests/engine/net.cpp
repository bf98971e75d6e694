/*
 * Runs the sockets and the HTTP client against partners on the same machine. Listeners ask for
 * port 0 and let the system choose, so that tests do not get into each other's way. Calls that
 * should block run on a thread of their own: the test first sees them still waiting, then ends
 * them with shutDown and looks at the error they return. The HTTP tests talk to a small server
 * with prepared answers.
 */
#include <gtest/gtest.h>
#include <netinet/in.h>
#include <unistd.h>

#include <algorithm>
#include <future>
#include <ranges>
#include <system_error>
#include <thread>

#include "engine/net/HttpRequest.h"
#include "engine/net/TcpSocket.h"
#include "engine/net/UdpSocket.h"

using namespace engine;
using namespace std::chrono_literals;

namespace {

// One thread is enough for both ends, because the system completes a connection to a listening
// port before anybody accepts it. The listener comes first, as the constructor needs its port.
struct Pair {
  TcpListener listener{0};
  TcpSocket client;
  std::unique_ptr<TcpSocket> served;
  Pair() {
    client.connect("localhost", listener.port());
    served = listener.accept();
  }
};

// Its error, or a success that the test did not want.
template <class F>
std::error_code errorOf(F call) {
  try {
    call();
  } catch (const std::system_error& error) {
    return error.code();
  }
  // An empty error code counts as false, so EXPECT_TRUE(errorOf(...)) asks for any error at all.
  // Exceptions of other types pass through.
  return {};
}

TEST(TcpSocket, carriesMoreThanItsBuffersBothWays) {
  Pair pair;
  pair.client.setBuffers(128'000, 256'000);
  Bytes sent(5'000'000);
  for (size_t i = 0; i < sent.size(); ++i) sent[i] = uint8_t(i * 31 >> 3);
  // Five million bytes fit into no buffer here, so write returns only if somebody reads meanwhile.
  // The echo takes everything before it answers; if both sides wrote at once without reading, they
  // would wait for each other forever.
  std::thread echo([&] {
    Bytes got(sent.size());
    pair.served->readAll(got);
    pair.served->write(got);
  });
  pair.client.write(sent);
  Bytes back(sent.size());
  pair.client.readAll(back);
  echo.join();
  EXPECT_EQ(back, sent);
  EXPECT_EQ(pair.client.available(), 0u);
}

TEST(TcpSocket, tellsAClosedFromABrokenConnection) {
  Pair pair;
  pair.served->write(bytesOf("ab"));
  pair.served.reset();
  Bytes three(3);
  // read returns what is there, even if it is less than asked for, and 0 after an orderly end.
  // readAll cannot fill its buffer then and reports that as an error.
  EXPECT_EQ(pair.client.read(three), 2u);
  EXPECT_EQ(pair.client.read(three), 0u);
  EXPECT_EQ(errorOf([&] { pair.client.readAll(three); }), std::errc::connection_reset);
  // Writing on fails some time after the close, and does not end the program.
  EXPECT_TRUE(errorOf([&] {
    for (int i = 0; i < 100; ++i) pair.client.write(Bytes(100'000));
  }));
}

TEST(TcpSocket, shutDownWakesWhoeverWaits) {
  Pair pair;
  auto reading = std::async(std::launch::async, [&] {
    Bytes one(1);
    return errorOf([&] { pair.client.read(one); });
  });
  // Nobody reads at the served end, so the buffers fill up and write blocks. It shares its socket
  // with the reading thread, and one shutDown must wake both.
  auto writing = std::async(std::launch::async, [&] {
    return errorOf([&] {
      while (true) pair.client.write(Bytes(100'000));
    });
  });
  auto accepting = std::async(std::launch::async, [&] { return errorOf([&] { pair.listener.accept(); }); });
  // These 50 ms give all three time to get stuck, so the next two lines need no further wait.
  EXPECT_EQ(reading.wait_for(50ms), std::future_status::timeout);
  EXPECT_EQ(writing.wait_for(0ms), std::future_status::timeout);
  EXPECT_EQ(accepting.wait_for(0ms), std::future_status::timeout);
  pair.client.shutDown();
  pair.listener.shutDown();
  // The cancelled error tells a shutdown on this side from a partner that left, which gives 0
  // bytes or a reset.
  EXPECT_EQ(reading.get(), std::errc::operation_canceled);
  EXPECT_EQ(writing.get(), std::errc::operation_canceled);
  EXPECT_EQ(accepting.get(), std::errc::operation_canceled);
}

// Its queue is full, so that newcomers get no answer.
struct DeafListener {
  int file = ::socket(AF_INET, SOCK_STREAM, 0);
  uint16_t port = 0;
  std::vector<std::unique_ptr<TcpSocket>> waiting;

  DeafListener() {
    // The port stays 0, so bind picks one and getsockname fetches it afterwards.
    sockaddr_in address{};
    socklen_t length = sizeof address;
    address.sin_family = AF_INET;
    address.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
    auto* raw = reinterpret_cast<sockaddr*>(&address);
    EXPECT_EQ(::bind(file, raw, length), 0);
    EXPECT_EQ(::listen(file, 0), 0);
    ::getsockname(file, raw, &length);
    port = ntohs(address.sin_port);
    // Each attempt that succeeds takes a place in the queue, which nobody empties. The first that
    // fails within its 50 ms shows that the queue is full.
    while (!errorOf([&] {
      waiting.push_back(std::make_unique<TcpSocket>());
      waiting.back()->connect("127.0.0.1", port, 50ms);
    })) {
    }
  }
  ~DeafListener() { ::close(file); }
};

TEST(TcpSocket, connectingFailsInTime) {
  // The listener is gone at the end of this line, so its port is one where nobody listens.
  uint16_t free = TcpListener(0).port();
  EXPECT_EQ(errorOf([&] { TcpSocket().connect("127.0.0.1", free); }), std::errc::connection_refused);
  EXPECT_TRUE(errorOf([&] { TcpSocket().connect("no such host", free); }));
  DeafListener deaf;
  TcpSocket late, given;
  try {
    late.connect("127.0.0.1", deaf.port, 100ms);
    ADD_FAILURE() << "it connected";
  } catch (const std::system_error& error) {
    EXPECT_STREQ(error.what(), "Connection timed out");
  }
  auto connecting =
      std::async(std::launch::async, [&] { return errorOf([&] { given.connect("127.0.0.1", deaf.port); }); });
  EXPECT_EQ(connecting.wait_for(50ms), std::future_status::timeout);
  given.shutDown();
  EXPECT_EQ(connecting.get(), std::errc::operation_canceled);
}

TEST(UdpSocket, carriesDatagramsBothWays) {
  // This socket lives only long enough to learn a free port. The client sends there, and the
  // server takes that port as its own later.
  uint16_t free = UdpSocket("127.0.0.1", 9).ownPort();
  UdpSocket client("127.0.0.1", free);
  client.send(bytesOf("lost"));  // nobody is there yet
  UdpSocket server("127.0.0.1", client.ownPort(), free);
  // An empty datagram is still a datagram: receive must return an empty one, unlike the nothing it
  // returns after shutDown.
  client.send({});
  client.send(bytesOf("car"));
  EXPECT_TRUE(server.receive()->empty());
  server.send(bytesOf("moved"));
  EXPECT_EQ(textOf(*server.receive()), "car");
  EXPECT_EQ(textOf(*client.receive()), "moved");
  auto waiting = std::async(std::launch::async, [&] { return client.receive(); });
  EXPECT_EQ(waiting.wait_for(50ms), std::future_status::timeout);
  client.shutDown();
  EXPECT_FALSE(waiting.get());
}

// Answers one request after the other with prepared text, and keeps what it was asked.
struct WebServer {
  // The thread uses the listener and the text, so the destructor joins it before they go. The text
  // has no lock: read it after the request has finished and while no further answer is due.
  TcpListener listener{0};
  std::string asked;
  std::thread thread;

  explicit WebServer(std::vector<std::string> answers) {
    // Keeps a proxy named in the environment out of the way. It is set before the thread starts,
    // as setenv must not run beside other users of the environment.
    setenv("no_proxy", "127.0.0.1", 1);
    thread = std::thread([this, answers] {
      for (auto& answer : answers) {
        auto socket = listener.accept();
        asked.clear();
        // A form ends with the second appearance of its boundary and two dashes.
        auto whole = [&] {
          return asked.starts_with("GET") ? asked.ends_with("\r\n\r\n") : asked.ends_with("--\r\n");
        };
        Bytes part(4096);
        while (!whole()) asked += textOf(BytesView(part).first(socket->read(part)));
        socket->write(bytesOf(answer));
      }
    });
  }
  // Waits until each answer was fetched, so a test must make as many requests as it gave answers.
  ~WebServer() { thread.join(); }
  std::string url() const { return "http://127.0.0.1:" + std::to_string(listener.port()) + "/a"; }
};

void waitFor(HttpRequest& request) {
  while (!request.finished()) std::this_thread::sleep_for(1ms);
}

TEST(HttpRequest, answersOrTellsWhatWentWrong) {
  struct Case {
    std::string answer, bytes, error;
  } cases[] = {
      {"HTTP/1.1 200 OK\r\nContent-Length: 3\r\n\r\nabc", "abc", ""},
      {"HTTP/1.1 200 OK\r\nContent-Length: 0\r\n\r\n", "", ""},
      {"HTTP/1.1 404 Not Found\r\nContent-Length: 3\r\n\r\nabc", "", "HTTP response code said error"},
      {"HTTP/1.1 200 OK\r\nContent-Length: 9\r\n\r\nabc", "", "Transferred a partial file"},
      {"HTTP/1.1 200 OK\r\nConnection: close\r\n\r\n" + std::string(1001, 'a'), "", "the answer is too long"},
      {"HTTP/1.1 302 Found\r\nLocation: file:///etc/passwd\r\nContent-Length: 0\r\n\r\n", "",
       "Unsupported protocol"},
  };
  for (auto& each : cases) {
    WebServer server({each.answer});
    // At most 1000 bytes are accepted, and the case with 1001 goes over by one. It declares no
    // length, so the excess shows only while the data arrives.
    HttpRequest request(server.url(), 1000);
    waitFor(request);
    EXPECT_EQ(request.text(), each.bytes) << each.answer;
    EXPECT_EQ(request.error(), each.error) << each.answer;
  }
  for (std::string url : {"file:///etc/passwd", "ftp://127.0.0.1/a", "", "http://"}) {
    HttpRequest request(url);
    waitFor(request);
    EXPECT_NE(request.error(), "") << url;
    EXPECT_TRUE(request.bytes().empty()) << url;
  }
}

TEST(HttpRequest, postsFormFieldsInOrder) {
  WebServer server({"HTTP/1.1 200 OK\r\nContent-Length: 1\r\n\r\n1"});
  HttpRequest request(server.url(), {{"user", "Ngọc & Co"}, {"token", "a=b\r\nc"}});
  waitFor(request);
  EXPECT_EQ(request.text(), "1");
  size_t user = server.asked.find("name=\"user\"\r\n\r\nNgọc & Co\r\n");
  size_t token = server.asked.find("name=\"token\"\r\n\r\na=b\r\nc\r\n");
  EXPECT_NE(token, std::string::npos) << server.asked;
  // If the user is missing, its position is npos, the largest size_t, and this fails too.
  EXPECT_LT(user, token);
}

TEST(HttpRequest, canBeGivenUpAtOnce) {
  TcpListener silent(0);
  const auto isQuick = [&](int) {
    const auto begun = std::chrono::steady_clock::now();
    {
      HttpRequest request("http://127.0.0.1:" + std::to_string(silent.port()));
      // Returns only when the request has connected, so it is given up midway and not before it
      // began. Nobody ever answers it.
      const auto connection = silent.accept();
      EXPECT_FALSE(request.finished());
    }
    return std::chrono::steady_clock::now() - begun < 900ms;
  };
  // A busy machine may be slow now and then. What looks once a second is slow each time.
  EXPECT_TRUE(std::ranges::any_of(std::views::iota(0, 20), isQuick));
}

}  // namespace

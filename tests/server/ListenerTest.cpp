#include "server/Listener.h"
#include <arpa/inet.h>
#include <gtest/gtest.h>
#include <memory>
#include <poll.h>
#include <sys/resource.h>
#include <sys/socket.h>
#include <unistd.h>

using server::Listener;

namespace {

std::string greet(const std::string&) { return server::reply("200 OK", "hello"); }

void ask(int socket, int port) {
    sockaddr_in address = {};
    address.sin_family = AF_INET;
    address.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
    address.sin_port = htons(static_cast<std::uint16_t>(port));
    ASSERT_EQ(connect(socket, reinterpret_cast<sockaddr*>(&address), sizeof address), 0);
    const std::string request = "GET / HTTP/1.1\r\n\r\n";
    ASSERT_EQ(write(socket, request.data(), request.size()), std::ssize(request));
}

bool isAnswered(int socket, int milliseconds) {
    pollfd answer = {socket, POLLIN, 0};
    return poll(&answer, 1, milliseconds) == 1;
}

}  // namespace

TEST(ListenerTest, WhoeverStartsAtTheSameTimeHasAPortOfItsOwn) {
    const int wanted = Listener(greet).port();
    for (int round = 0; round < 50; ++round) {
        std::unique_ptr<Listener> listeners[4];
        std::vector<std::thread> starts;
        for (auto& listener : listeners)
            starts.emplace_back([&] { listener = std::make_unique<Listener>(greet, "", wanted); });
        for (std::thread& start : starts) start.join();
        std::set<int> ports;
        for (auto& listener : listeners) ports.insert(listener->port());
        ASSERT_EQ(ports.size(), std::size(listeners)) << "in round " << round;
        ASSERT_FALSE(ports.contains(0));
    }
}

TEST(ListenerTest, DoesNotStartWithoutItsCertificate) {
    EXPECT_THROW(Listener(greet, "missing.pem"), std::runtime_error);
}

TEST(ListenerTest, AnswersAgainAfterAllFilesWereOpen) {
    Listener listener(greet);
    auto newSocket = [] { return ::socket(AF_INET, SOCK_STREAM, 0); };
    const int early = newSocket(), first = newSocket(), second = newSocket();
    ask(early, listener.port());  // the sanitizers open files too, when a connection's thread is first seen
    ASSERT_TRUE(isAnswered(early, 10'000));
    rlimit before;
    getrlimit(RLIMIT_NOFILE, &before);
    const rlimit noMore = {1, before.rlim_max};
    setrlimit(RLIMIT_NOFILE, &noMore);
    ask(first, listener.port());  // a listener that waits already has a file for the next connection
    ask(second, listener.port());
    EXPECT_FALSE(isAnswered(second, 50));
    setrlimit(RLIMIT_NOFILE, &before);
    EXPECT_TRUE(isAnswered(first, 10'000));
    EXPECT_TRUE(isAnswered(second, 10'000));
    close(early);
    close(first);
    close(second);
}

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

std::string greet(const std::string&) { return server::makeReply("200 OK", "hello"); }

void sendRequest(int socket, int port) {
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

TEST(ListenerTest, ListenersThatStartTogetherGetDifferentPorts) {
    const int wantedPort = Listener(greet).port();
    for (int round = 0; round < 50; ++round) {
        std::unique_ptr<Listener> listeners[4];
        std::vector<std::thread> starts;
        for (auto& listener : listeners)
            starts.emplace_back([&] { listener = std::make_unique<Listener>(greet, "", wantedPort); });
        for (std::thread& start : starts) start.join();
        std::set<int> ports;
        for (auto& listener : listeners) ports.insert(listener->port());
        ASSERT_EQ(ports.size(), std::size(listeners)) << "in round " << round;
        ASSERT_FALSE(ports.contains(0));
    }
}

TEST(ListenerTest, AListenerDoesNotStartWithoutItsCertificate) {
    EXPECT_THROW(Listener(greet, "missing.pem"), std::runtime_error);
}

TEST(ListenerTest, RequestsBeyondTheLimitOfOpenFilesAreAnsweredLater) {
    Listener listener(greet);
    auto newSocket = [] { return ::socket(AF_INET, SOCK_STREAM, 0); };
    const int early = newSocket(), first = newSocket(), second = newSocket();
    // This request comes before the limit is set, as the sanitizers open files of their own for the first connection.
    sendRequest(early, listener.port());
    ASSERT_TRUE(isAnswered(early, 10'000));
    rlimit limitBefore;
    getrlimit(RLIMIT_NOFILE, &limitBefore);
    const rlimit noMoreFiles = {1, limitBefore.rlim_max};
    setrlimit(RLIMIT_NOFILE, &noMoreFiles);
    sendRequest(first, listener.port());  // still accepted, as accept() had reserved a file descriptor already
    sendRequest(second, listener.port());
    EXPECT_FALSE(isAnswered(second, 50));
    setrlimit(RLIMIT_NOFILE, &limitBefore);
    EXPECT_TRUE(isAnswered(first, 10'000));
    EXPECT_TRUE(isAnswered(second, 10'000));
    for (int socket : {early, first, second}) close(socket);
}

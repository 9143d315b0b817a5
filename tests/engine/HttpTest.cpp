#include "engine/engine.h"
#include "server/Files.h"
#include "server/Lines.h"
#include "server/Listener.h"
#include "tests/engine/Bytes.h"
#include <atomic>
#include <condition_variable>
#include <csignal>
#include <dlfcn.h>
#include <gmock/gmock.h>
#include <mutex>
#include <netdb.h>
#include <sys/resource.h>
#include <sys/socket.h>
#include <unistd.h>

using namespace engine;
using server::Listener;
using server::makeReply;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::Not;
using testing::StartsWith;

namespace {

HttpResponse fetch(HttpRequest* request) {
    std::vector<HttpResponse> answers;
    request->onAnswer = [&](HttpRequest&, const HttpResponse& response) { answers.push_back(response); };
    send(request);
    EXPECT_TRUE(answers.empty());
    step(0);
    step(0);
    EXPECT_EQ(answers.size(), 1);
    return answers.empty() ? HttpResponse() : answers.front();
}

HttpResponse fetch(const std::string& url) { return fetch(make<HttpRequest>(url)); }

std::string pathOf(const std::string& request) {
    std::size_t begin = request.find(' ') + 1;
    return request.substr(begin, request.find(' ', begin) - begin);
}

// An address whose queue is full: connections are neither accepted nor refused, and a client waits in vain.
class DeadAddress {
public:
    DeadAddress(const char* host, const std::string& port) {
        addrinfo* address = nullptr;
        getaddrinfo(host, port.c_str(), nullptr, &address);
        for (int* end : {&_server, &_client, &_secondClient})
            *end = socket(AF_INET, SOCK_STREAM | SOCK_NONBLOCK | SOCK_CLOEXEC, 0);
        EXPECT_EQ(bind(_server, address->ai_addr, address->ai_addrlen), 0);
        listen(_server, 0);
        for (int client : {_client, _secondClient}) connect(client, address->ai_addr, address->ai_addrlen);
        freeaddrinfo(address);
    }
    ~DeadAddress() {
        for (int end : {_server, _client, _secondClient}) close(end);
    }

private:
    int _server, _client, _secondClient;
};

const std::string certificate = server::buildFolder() + "server/certificate.pem";
const std::string authority = server::buildFolder() + "assets/server/authority.pem";

// The URL of an HTTP/2 server that answers only the first request on each connection. So it looks to a phone that has
// changed networks: old connections stay open, but silent. `closes`: the second request closes the connection, as when
// a server restarts. It runs until the process ends.
std::string startServerThatFallsSilent(bool closes = false) {
    SSL_CTX* tls = SSL_CTX_new(TLS_server_method());
    SSL_CTX_use_certificate_file(tls, certificate.c_str(), SSL_FILETYPE_PEM);
    SSL_CTX_use_PrivateKey_file(tls, certificate.c_str(), SSL_FILETYPE_PEM);
    auto chooseHttp2 = [](SSL*, const unsigned char** chosen, unsigned char* size, const unsigned char*, unsigned,
                          void*) {
        *chosen = reinterpret_cast<const unsigned char*>("h2");
        *size = 2;
        return SSL_TLSEXT_ERR_OK;
    };
    SSL_CTX_set_alpn_select_cb(tls, chooseHttp2, nullptr);
    BIO* listening = BIO_new_accept("127.0.0.1:0");
    BIO_set_accept_bios(listening, BIO_new_ssl(tls, 0));
    BIO_do_accept(listening);  // the first call only opens the port
    const std::string url = std::string("https://127.0.0.1:") + BIO_get_accept_port(listening);

    auto serve = [closes](BIO* connection) {
        auto read = [connection](std::size_t size) {
            std::string bytes(size, 0);
            std::size_t count = 0;
            for (std::size_t more = 0; count < size; count += more)
                if (BIO_read_ex(connection, &bytes[count], size - count, &more) != 1) return std::string();
            return bytes;
        };
        // A frame begins with its length (three bytes), type, flags and stream (four bytes).
        const std::string settings("\0\0\0\4\0\0\0\0\0", 9), answer("\0\0\1\1\5", 5), status200 = "\x88";
        constexpr char isRequest = 1;
        read(std::string("PRI * HTTP/2.0\r\n\r\nSM\r\n\r\n").size());
        BIO_write(connection, settings.data(), 9);
        bool hasAnswered = false;
        for (std::string frame = read(9); !frame.empty(); frame = read(9)) {
            read(static_cast<unsigned char>(frame[1]) * 256u + static_cast<unsigned char>(frame[2]));
            if (frame[3] == isRequest && hasAnswered && closes) return;
            if (frame[3] != isRequest || hasAnswered) continue;
            hasAnswered = true;
            const std::string reply = answer + frame.substr(5) + status200;
            BIO_write(connection, reply.data(), static_cast<int>(reply.size()));
        }
    };
    std::thread([=] {
        while (BIO_do_accept(listening) == 1) {
            BIO* connection = BIO_pop(listening);
            serve(connection);
            BIO_free_all(connection);
        }
    }).detach();
    return url;
}

}  // namespace

// Replaces the C library's look-up of hosts. The host "two-addresses" has two addresses. "other-network" gets another
// address after the first look-up, as when a phone changes from Wi-Fi to mobile data.
extern "C" int getaddrinfo(const char* host, const char* port, const addrinfo* hints, addrinfo** found) {
    static auto* const system = reinterpret_cast<decltype(&getaddrinfo)>(dlsym(RTLD_NEXT, "getaddrinfo"));
    static std::atomic<int> lookUps = 0;
    if (host && host == std::string("other-network"))
        return system(lookUps++ == 0 ? "127.0.0.2" : "127.0.0.1", port, hints, found);
    if (!host || host != std::string("two-addresses")) return system(host, port, hints, found);
    const int error = system("127.0.0.2", port, hints, found);
    return error ? error : system("127.0.0.1", port, hints, &(*found)->ai_next);
}

// Replaces the C library's clock: `yearsAhead` makes a server's certificate expired, or not valid yet.
static std::atomic<int> yearsAhead = 0;
extern "C" std::time_t time(std::time_t* result) noexcept {
    timespec now;
    clock_gettime(CLOCK_REALTIME, &now);
    now.tv_sec += yearsAhead * std::time_t{365 * 24 * 3600};
    if (result) *result = now.tv_sec;
    return now.tv_sec;
}

TEST(HttpTest, OnlyACompleteAnswerWithAGoodStatusSucceeds) {
    std::string outside = writablePath() + "secret.txt";
    writeFile(outside, "secret");
    Listener server([&](const std::string& request) {
        std::string path = pathOf(request);
        if (path == "/good") return makeReply("200 OK", "body");
        if (path == "/empty") return makeReply("204 No Content");
        if (path == "/missing") return makeReply("404 Not Found", "sorry");
        if (path == "/broken") return makeReply("500 Internal Server Error");
        if (path == "/moved") return makeReply("302 Found", "", "Location: /good\r\n");
        if (path == "/circle") return makeReply("302 Found", "", "Location: /circle\r\n");
        if (path == "/file") return makeReply("302 Found", "", "Location: file://" + outside + "\r\n");
        if (path == "/cut") return std::string("HTTP/1.1 200 OK\r\nContent-Length: 10\r\n\r\nbody");
        if (path == "/huge") return std::string("HTTP/1.1 200 OK\r\nContent-Length: 99999999999\r\n\r\nbody");
        return std::string("no HTTP");
    });
    const std::string closedPort = Listener(nullptr).url();  // opened last: otherwise the server could get this port
    struct {
        std::string url;
        bool succeeds;
        int status;
        std::string body;
    } cases[] = {{server.url() + "/good", true, 200, "body"},
                 {server.url() + "/empty", true, 204, ""},
                 {server.url() + "/missing", false, 404, "sorry"},
                 {server.url() + "/broken", false, 500, ""},
                 {server.url() + "/moved", true, 200, "body"},
                 {server.url() + "/circle", false, 302, ""},
                 {server.url() + "/file", false, 302, ""},
                 {server.url() + "/cut", false, 200, "body"},
                 {server.url() + "/huge", false, 200, ""},
                 {server.url() + "/nonsense", false, 0, ""},
                 {closedPort, false, 0, ""},
                 {"file://" + outside, false, 0, ""},
                 {"", false, 0, ""}};
    for (auto& [url, succeeds, status, body] : cases) {
        HttpResponse response = fetch(url);
        EXPECT_EQ(response.succeeded, succeeds) << url;
        EXPECT_EQ(response.status, status) << url;
        EXPECT_EQ(response.text(), body) << url;
        EXPECT_EQ(response.error.empty(), status / 100 == 2 ? succeeds : status >= 400) << url << response.error;
    }
}

TEST(HttpTest, ADownloadToAFileIsContinuedWhereItBrokeOff) {
    const std::string file = writablePath() + "film";
    struct {
        std::string range, answer;
        bool succeeds;
        std::string content;
    } tries[] = {{"", "HTTP/1.1 200 OK\r\nContent-Length: 9\r\n\r\nabc", false, "abc"},
                 {"bytes=3-", makeReply("503 Busy", "sorry"), false, "abc"},
                 {"bytes=3-", makeReply("206 Partial Content", "def"), true, "abcdef"},
                 {"bytes=6-", makeReply("200 OK", "new"), true, "new"},
                 {"bytes=3-", makeReply("416 Range Not Satisfiable"), false, "new"}};
    for (auto& [range, answer, succeeds, content] : tries) {
        Listener server([&](const std::string& request) {
            EXPECT_EQ(server::findHeader(request, "Range"), range);
            return answer;
        });
        RefPtr<HttpRequest> download = make<HttpRequest>(server.url());
        download->file = file;
        EXPECT_EQ(fetch(download).succeeded, succeeds) << answer;
        EXPECT_EQ(readText(file), content) << answer;
    }
}

TEST(HttpTest, ADownloadThatTheDiskHasNoRoomForLeavesNoFile) {
    Listener server([](const std::string&) { return makeReply("200 OK", std::string(100'000, 'x')); });
    RefPtr<HttpRequest> download = make<HttpRequest>(server.url());
    download->file = writablePath() + "too large";
    rlimit usual;
    getrlimit(RLIMIT_FSIZE, &usual);
    const rlimit small{50'000, usual.rlim_max};  // bytes for each file
    const auto usualHandler = std::signal(SIGXFSZ, SIG_IGN);
    setrlimit(RLIMIT_FSIZE, &small);
    EXPECT_FALSE(fetch(download).succeeded);
    setrlimit(RLIMIT_FSIZE, &usual);
    std::signal(SIGXFSZ, usualHandler);
    EXPECT_FALSE(fileExists(download->file));
}

TEST(HttpTest, AHostWhoseFirstAddressIsDeadIsReached) {
    Listener server([](const std::string&) { return makeReply("200 OK"); });
    const std::string port = server.url().substr(server.url().rfind(':') + 1);
    DeadAddress first("127.0.0.2", port);
    setConnectTimeout(3);
    EXPECT_TRUE(fetch("http://two-addresses:" + port).succeeded);
    setConnectTimeout(15);
}

TEST(HttpTest, AHostIsLookedUpAgainAfterAChangeOfNetworks) {
    Listener server([](auto&) { return makeReply("200 OK", "here"); });
    const std::string url = "http://other-network:" + std::to_string(server.port());
    EXPECT_FALSE(fetch(url).succeeded);
    EXPECT_EQ(fetch(url).text(), "here");
}

TEST(HttpTest, TheLogTellsWhyAServerFailsOnceAndWithoutTheParameters) {
    std::vector<std::string> log;
    setLogListener([&](LogLevel, const std::string& line) { log.push_back(line); });
    Listener server([](const std::string& request) { return makeReply(pathOf(request).substr(1, 3)); });
    const std::string closedPort = Listener(nullptr).url();  // opened last: otherwise the server could get this port
    for (const char* status : {"503", "503", "404", "200", "404"}) fetch(server.url() + "/" + status + "?td=secret");
    for (int times = 0; times < 2; ++times) fetch(closedPort + "/api?td=secret");
    setLogListener(nullptr);
    const std::string host = server.url();
    EXPECT_THAT(log, ElementsAre(host + ": status 503", host + ": status 404", host + ": status 404",
                                 AllOf(StartsWith(closedPort + ": "), HasSubstr("connect"), Not(HasSubstr("secret")))));
}

TEST(HttpTest, APostSendsItsBodyAndEachHeaderOnce) {
    Listener server([](const std::string& request) { return makeReply("200 OK", request); });
    RefPtr<HttpRequest> post = make<HttpRequest>(server.url(), HttpRequest::Method::Post);
    EXPECT_THAT(fetch(post).text(),
                AllOf(HasSubstr("POST / "), HasSubstr("Content-Length: 0"), Not(HasSubstr("Type"))));

    post->body = bytes(std::string("a=1\0", 4));
    post->headers = {"Content-Type: application/x-www-form-urlencoded", "X-Token: 5"};
    std::string sent = fetch(post).text();
    EXPECT_THAT(sent, AllOf(HasSubstr("\r\nContent-Type: application/x-www-form-urlencoded\r\n"),
                            HasSubstr("\r\nX-Token: 5\r\n"), HasSubstr(std::string("\r\n\r\na=1\0", 8))));
    EXPECT_EQ(sent.find("Content-Type"), sent.rfind("Content-Type"));
}

TEST(HttpTest, APostIsNeverRepeatedAlsoAfterARedirection) {
    std::atomic<int> payments = 0;
    Listener server([&](const std::string& request) {
        const std::string path = pathOf(request);
        if (path == "/") return makeReply("200 OK");
        if (path != "/pay") return makeReply(path.substr(1), "", "Location: /pay\r\n");
        payments += request.ends_with("\r\n\r\n5 coins");
        return std::string();  // no answer: a client might try again
    });
    for (const char* way : {"/pay", "/301", "/308"}) {
        // Leaves a connection open. If a payment used it and got no answer, the HTTP library would send it again.
        EXPECT_TRUE(fetch(server.url() + "/").succeeded);
        RefPtr<HttpRequest> payment = make<HttpRequest>(server.url() + way, HttpRequest::Method::Post);
        payment->body = bytes("5 coins");
        EXPECT_FALSE(fetch(payment).succeeded);
        EXPECT_EQ(payments.exchange(0), 1) << way;
    }
}

TEST(HttpTest, SeveralRequestsAreSentAtOnce) {
    std::mutex mutex;
    std::condition_variable changed;
    int arrived = 0, answered = 0;
    Listener server([&](const std::string&) {
        std::unique_lock lock(mutex);
        ++arrived;
        changed.notify_all();
        changed.wait(lock, [&] { return arrived >= 5; });
        return makeReply("200 OK");
    });
    for (int i = 0; i < 20; ++i) {
        auto request = make<HttpRequest>(server.url());
        request->onAnswer = [&](HttpRequest&, const HttpResponse& response) { answered += response.succeeded; };
        send(request);
    }
    step(0);
    EXPECT_EQ(answered, 20);
}

TEST(HttpTest, DownloadsDoNotDelayOtherRequests) {
    std::mutex mutex;
    std::condition_variable changed;
    bool isClockAsked = false;
    Listener server([&](const std::string& request) {
        std::unique_lock lock(mutex);
        if (pathOf(request) == "/clock") isClockAsked = true;
        changed.notify_all();
        changed.wait(lock, [&] { return isClockAsked; });
        return makeReply("200 OK");
    });
    for (int pack = 0; pack < 24; ++pack) {
        auto* request = make<HttpRequest>(server.url() + "/pack");
        request->isDownload = true;
        send(request);
    }
    EXPECT_TRUE(fetch(server.url() + "/clock").succeeded);
}

TEST(HttpTest, TheCallbackMayChangeUntilTheAnswerComes) {
    setHttpTransport([](const HttpRequest& request) { return HttpResponse{true, 200, bytes(request.url), ""}; });
    std::string heard;
    auto hear = [&](std::string name) {
        return [&heard, name](HttpRequest&, const HttpResponse& response) { heard += name + response.text() + " "; };
    };
    RefPtr<HttpRequest> first = make<HttpRequest>("1"), second = make<HttpRequest>("2");
    first->onAnswer = second->onAnswer = hear("old ");
    send(first);
    send(second);
    first->onAnswer = nullptr;
    second->onAnswer = hear("new ");
    first = second = nullptr;
    step(0);
    EXPECT_EQ(heard, "new 2 ");
    setHttpTransport(nullptr);
}

TEST(HttpTest, OnlyTheGamesOwnCertificateAuthorityIsTrusted) {
    Listener unencrypted([](const std::string&) { return makeReply("200 OK", "open"); });
    const std::string redirection = "Location: " + unencrypted.url() + "\r\n";
    Listener server(
        [&](auto& request) {
            return pathOf(request) == "/" ? makeReply("200 OK", "safe") : makeReply("301", "", redirection);
        },
        certificate);
    HttpResponse untrusted = fetch(server.url());
    EXPECT_FALSE(untrusted.succeeded);
    EXPECT_EQ(untrusted.status, 0);
    EXPECT_THAT(untrusted.error, HasSubstr("certificate"));
    setCertificateAuthority(authority);
    EXPECT_EQ(fetch(server.url()).text(), "safe");
    for (auto method : {HttpRequest::Method::Get, HttpRequest::Method::Post})
        EXPECT_FALSE(fetch(make<HttpRequest>(server.url() + "/moved", method)).succeeded) << "that would be readable";

    EXPECT_FALSE(untrusted.isCertificateOutOfDate);
    for (int years : {-50, 0, 200}) {  // -50 rather than -1, as the build folder's certificate may be years old
        Listener today([](auto&) { return makeReply("200 OK"); }, certificate);
        yearsAhead = years;
        EXPECT_EQ(fetch(today.url()).isCertificateOutOfDate, years != 0) << years;
    }
    yearsAhead = 0;
}

// Takes half a minute: so long the game waits for a silent server.
TEST(HttpTest, AConnectionThatHasFallenSilentIsNotUsedAgain) {
    setCertificateAuthority(authority);
    const std::string server = startServerThatFallsSilent();
    EXPECT_TRUE(fetch(server).succeeded);
    EXPECT_FALSE(fetch(server).succeeded);
    EXPECT_TRUE(fetch(server).succeeded);
}

TEST(HttpTest, AGetThatMeetsAClosingConnectionIsRepeated) {
    setCertificateAuthority(authority);
    const std::string server = startServerThatFallsSilent(/*closes=*/true);
    for (int request = 0; request < 4; ++request) EXPECT_TRUE(fetch(server).succeeded);
}

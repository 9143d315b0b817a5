// server STATE [SEED [DAY]]: STATE is the folder of the server's state, SEED makes the random codes the same in each
// run, and DAY, such as "wed", moves the clock forward to that day. The server listens on port 8443 or, if that is
// taken, on an unused one, and prints the port. It exits when its input closes, and so with the process that started
// it.
#include "server/Files.h"
#include "server/Lines.h"
#include "server/Listener.h"
#include "server/Server.h"
#include <cstdio>
#include <sys/stat.h>

using namespace server;

// The time of a request, from its header "Date". This is the game's own clock, which may stand still in a scripted run.
// Browsers send no such header: for them, the real time counts. nullopt: the header is unreadable.
static std::optional<std::time_t> readDate(const std::string& date) {
    if (date.empty()) return std::time(nullptr);
    std::tm time = {};
    if (!strptime(date.c_str(), "%a, %d %b %Y %T GMT", &time)) return {};
    return timegm(&time);
}

// Requests whose Host header names another machine are refused, against DNS rebinding: a web page could make its own
// domain lead here, and read the server through the browser.
static bool isLocal(const std::string& host) {
    const std::string name = host.substr(0, host.find(':'));
    return name == "localhost" || name == "127.0.0.1";
}

// `range`: with "bytes=1000-", the game continues an interrupted download, of which it has the first 1000 bytes.
static void skipReceivedBytes(Response& response, const std::string& range) {
    constexpr int ok = 200, partialContent = 206, rangeNotSatisfiable = 416;
    std::size_t received = 0;
    std::sscanf(range.c_str(), "bytes=%zu-", &received);
    if (response.status != ok || received == 0) return;
    response.status = received < response.body.size() ? partialContent : rangeNotSatisfiable;
    response.body.erase(0, received);
}

// `text`: a whole HTTP request.
static std::string answer(Server& server, const std::string& text) {
    const std::string host = findHeader(text, "Host"), date = findHeader(text, "Date");
    if (!isLocal(host)) return makeReply("403 .", "This server is only for this machine.");
    const std::optional<std::time_t> time = readDate(date);
    if (!time) return makeReply("400 .", "This date cannot be read: " + date);

    const std::size_t pathStart = text.find(' ') + 1, pathEnd = text.find(' ', pathStart);
    Request request;
    request.method = text.substr(0, pathStart - 1);
    request.host = host;
    request.path = text.substr(pathStart, pathEnd - pathStart);
    request.body = text.substr(text.find("\r\n\r\n") + 4);
    request.time = *time;
    Response response = server.answer(request);
    const bool endsWithoutAnswer = response.status == 0;
    if (endsWithoutAnswer) return "";
    skipReceivedBytes(response, findHeader(text, "Range"));
    return makeReply(std::to_string(response.status) + " .", response.body);
}

int main(int count, char** arguments) try {
    if (count < 2) throw std::runtime_error("usage: server STATE [SEED [DAY]]");
    const std::string state = std::string(arguments[1]) + "/";
    const std::string seed = count > 2 ? arguments[2] : "", day = count > 3 ? arguments[3] : "";
    umask(077);  // only the owner may read the players' tokens
    Server server({buildFolder() + "assets/", buildFolder() + "content/master/", state}, seed);
    if (!day.empty()) Control(state).moveClockToDay(day);
    Listener listener([&](const std::string& request) { return answer(server, request); },
                      buildFolder() + "server/certificate.pem", 8443);
    std::printf("%d\n", listener.port());
    std::fflush(stdout);
    while (std::getchar() != EOF) {}  // the process that started this server has ended
} catch (const std::exception& error) {
    std::fprintf(stderr, "The server cannot start: %s\n", error.what());
    return 1;
}

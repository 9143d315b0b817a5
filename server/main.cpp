// The server as a program: server STATE [SEED [DAY]]. It listens on port 8443, or on another when that is taken, and
// prints the port. It exits when its input closes, so it never outlives the process that started it.
#include "server/Files.h"
#include "server/Lines.h"
#include "server/Listener.h"
#include "server/Server.h"
#include <cstdio>
#include <sys/stat.h>

using namespace server;

// The game sends its own clock as the date, which a script may hold; a browser sends none. Nullopt for a broken date.
static std::optional<std::time_t> readDate(const std::string& date) {
    if (date.empty()) return std::time(nullptr);
    std::tm time = {};
    if (!strptime(date.c_str(), "%a, %d %b %Y %T GMT", &time)) return {};
    return timegm(&time);
}

// Refuses other host names: a web page could point one to this machine, and read the server through the browser.
static bool isLocal(const std::string& host) {
    const std::string name = host.substr(0, host.find(':'));
    return name == "localhost" || name == "127.0.0.1";
}

static std::string answer(Server& server, const std::string& text) {
    std::size_t afterMethod = text.find(' ') + 1;
    Request request;
    request.method = text.substr(0, afterMethod - 1);
    request.path = text.substr(afterMethod, text.find(' ', afterMethod) - afterMethod);
    request.host = header(text, "Host");
    if (!isLocal(request.host)) return reply("403 .", "This server is only for this machine.");
    std::optional<std::time_t> time = readDate(header(text, "Date"));
    if (!time) return reply("400 .", "This date cannot be read: " + header(text, "Date"));
    request.time = *time;
    request.body = text.substr(text.find("\r\n\r\n") + 4);
    Response response = server.answer(request);
    if (response.status == 0) return "";
    // A download that broke off goes on from there.
    std::size_t begun = 0;
    std::sscanf(header(text, "Range").c_str(), "bytes=%zu-", &begun);
    if (response.status == 200 && begun > 0) {
        response.status = begun < response.body.size() ? 206 : 416;
        response.body.erase(0, begun);
    }
    return reply(std::to_string(response.status) + " .", response.body);
}

int main(int count, char** arguments) try {
    if (count < 2) throw std::runtime_error("usage: server STATE [SEED [DAY]]");
    umask(077);  // players' tokens are nobody else's business
    Server server({buildFolder() + "assets/", buildFolder() + "content/master/", std::string(arguments[1]) + "/"},
                  count > 2 ? arguments[2] : "");
    if (count > 3 && *arguments[3]) Control(std::string(arguments[1]) + "/").askForDay(arguments[3]);
    Listener listener([&](const std::string& request) { return answer(server, request); },
                      buildFolder() + "server/certificate.pem", 8443);
    std::printf("%d\n", listener.port());
    std::fflush(stdout);
    while (std::getchar() != EOF) {}
} catch (const std::exception& error) {
    std::fprintf(stderr, "The server cannot start: %s\n", error.what());
    return 1;
}

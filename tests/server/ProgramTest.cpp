#include "engine/engine.h"
#include "engine/platform/LocalServer.h"
#include "server/Files.h"
#include "server/Lines.h"
#include <csignal>
#include <gtest/gtest.h>
#include <sys/wait.h>
#include <unistd.h>

using namespace engine;

// On a computer, the script ./play starts the game, which starts a program that takes the place of the game's servers.
// This test starts the same program, with an unused port, the game's clock and a certificate.
TEST(ServerProgramTest, TheServerAnswersGamesAndBrowsersUntilItIsStopped) {
    const std::string state = writablePath() + "servers/", build = server::buildFolder();
    setHttpTransport(nullptr);
    ASSERT_TRUE(startLocalServer(build + "server/server", {state, "1"}));
    setCertificateAuthority(build + "assets/server/authority.pem");
    holdDeviceTime(1'600'000'000);
    const auto sendRequest = [](const std::string& url = "https://localhost:8443/api/nst",
                                const std::string& header = "A: b") {
        HttpResponse answer;
        auto* request = make<HttpRequest>(url);
        request->headers = {header};
        request->onAnswer = [&](HttpRequest&, const HttpResponse& response) { answer = response; };
        send(request);
        step(0);
        step(0);
        return answer;
    };
    EXPECT_TRUE(sendRequest().succeeded);
    EXPECT_EQ(readText(state + "log.txt"), "2020-09-13 12:26:40 GET /api/nst\n");

    // From here on, the requests are like a browser's. They use plain HTTP, as a browser would refuse the certificate,
    // and have no header "Date", with which the game tells its own time.
    setLocalServer(0);
    const std::string page = addressForBrowser("https://localhost:8443/page/help");
    EXPECT_EQ(page.substr(0, 17), "http://localhost:");
    EXPECT_NE(sendRequest(page).text().find("ヘルプ"), std::string::npos);
    EXPECT_EQ(sendRequest(page, "Host: localhost.example:8443").status, 403)
        << "a web page on another host must not reach this server";
    EXPECT_EQ(sendRequest(page, "Date: 土, 26 12月 2026 00:00:00 GMT").status, 400);
    EXPECT_EQ(addressForBrowser("https://localhost.example/"), "https://localhost.example/");

    setLocalServer(std::stoi(page.substr(17)));
    // SDL opens message boxes in a fork, which must not keep the server running.
    const pid_t messageBox = fork();
    if (messageBox == 0) {
        pause();
        _exit(0);
    }
    stopLocalServer();
    const auto log = readText(state + "log.txt");
    // Another game's server may already answer on this port, so only the log shows that ours has stopped.
    sendRequest();
    EXPECT_EQ(readText(state + "log.txt"), log);
    kill(messageBox, SIGKILL);
    waitpid(messageBox, nullptr, 0);
}

#include "engine/engine.h"
#include "engine/platform/LocalServer.h"
#include "server/Lines.h"
#include <gtest/gtest.h>

using namespace engine;

// As ./play does it: over the network, with a certificate that is checked, on any port, in the game's own time.
TEST(ServerProgramTest, AnswersUntilItIsStopped) {
    const std::string state = writablePath() + "servers/", build = server::buildFolder();
    setHttpTransport(nullptr);
    ASSERT_TRUE(startLocalServer(build + "server/server", {state, "1"}));
    setCertificateAuthority(build + "assets/server/authority.pem");
    holdDeviceTime(1'600'000'000);
    const auto ask = [] {
        HttpResponse answer;
        auto* request = make<HttpRequest>("https://localhost:8443/api/nst");
        request->onAnswer = [&](HttpRequest&, const HttpResponse& response) { answer = response; };
        send(request);
        step(0);
        step(0);
        return answer;
    };
    EXPECT_TRUE(ask().succeeded);
    EXPECT_EQ(readText(state + "log.txt"), "2020-09-13 12:26:40 GET /api/nst\n");
    stopLocalServer();
    EXPECT_FALSE(ask().succeeded);
}

#pragma once
#include "engine/engine.h"
#include "server/Files.h"
#include "server/Lines.h"
#include "server/Server.h"
#include <atomic>
#include <condition_variable>
#include <mutex>
#include <sstream>
#include <thread>

// The sample server inside a test. It answers the game's requests without a socket, by the game's own clock, and keeps
// its state in the test's writable folder.
class SampleServer {
public:
    // The assets are those of the game, or a test's own with at least a "settings.txt".
    explicit SampleServer(const std::string& assets = server::buildFolder() + "assets/")
        : _server({assets, server::buildFolder() + "content/master/", state}, "test") {
        engine::setHttpTransport([this](const engine::HttpRequest& request) { return answer(request); });
    }
    // Later requests must not reach a real server on this machine.
    ~SampleServer() {
        engine::setHttpTransport([](const engine::HttpRequest&) { return engine::HttpResponse(); });
    }

    // As a person would in "control.txt": control("/api/sp = refuse 1"). Replaces what was there; "" for a good server.
    void control(const std::string& lines) { engine::writeFile(state + "control.txt", lines + "\n"); }

    // What was asked for since the last call, such as "GET /api/nst".
    std::vector<std::string> requests() {
        std::istringstream log(engine::readText(state + "log.txt").value_or(""));
        std::vector<std::string> lines;
        constexpr std::size_t afterTime = 20;
        for (std::string line; std::getline(log, line);) lines.push_back(line.substr(afterTime));
        engine::removeFile(state + "log.txt");
        return lines;
    }

    // Holds back requests to this path, until another is held, or none: "". Call setStepped(false) first, so that the
    // game runs on without the answer.
    void hold(const std::string& path) {
        std::lock_guard lock(_mutex);
        _held = path;
        _isHolding = false;
        _changed.notify_all();
    }
    // Lets the game run until it asks for what is held.
    void awaitHeld() const {
        for (int frame = 0; frame < 10'000 && !_isHolding; ++frame) {
            engine::step(1 / 60.f);
            std::this_thread::sleep_for(std::chrono::milliseconds(1));  // a busy machine's network takes its time
        }
    }

    const std::string state = engine::writablePath() + "server/";

private:
    engine::HttpResponse answer(const engine::HttpRequest& request) {
        std::unique_lock lock(_mutex);
        auto mayGoOn = [&] { return _held.empty() || request.url.find(_held) == std::string::npos; };
        if (!mayGoOn()) _isHolding = true;
        _changed.wait(lock, mayGoOn);
        std::size_t host = request.url.find("//") + 2, path = std::min(request.url.find('/', host), request.url.size());
        server::Response response = _server.answer(
            {request.method == engine::HttpRequest::Method::Post ? "POST" : "GET",
             request.url.substr(host, path - host), request.url.substr(path),
             std::string(request.body.begin(), request.body.end()), static_cast<std::time_t>(engine::deviceTime())});
        return {response.status / 100 == 2,
                response.status,
                {response.body.begin(), response.body.end()},
                response.status == 0 ? "The server does not answer" : ""};
    }

    server::Server _server;
    std::mutex _mutex;
    std::condition_variable _changed;
    std::string _held;
    std::atomic<bool> _isHolding = false;
};

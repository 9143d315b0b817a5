#pragma once
#include "engine/engine.h"
#include "server/Files.h"
#include "server/Lines.h"
#include "server/Server.h"
#include <atomic>
#include <condition_variable>
#include <filesystem>
#include <mutex>
#include <sstream>
#include <thread>

// Runs the server of the folder server/ inside a test: without a network, by the game's clock, and with its state in
// the test's writable folder.
class SampleServer {
public:
    // `assets`: the game's, or a folder with at least a "settings.txt".
    explicit SampleServer(const std::string& assets = server::buildFolder() + "assets/")
        : _server({assets, server::buildFolder() + "content/master/", state}, "test") {
        engine::setHttpTransport([this](const engine::HttpRequest& request) { return answer(request); });
    }
    // Later requests must not reach a server that runs on this machine.
    ~SampleServer() {
        engine::setHttpTransport([](const engine::HttpRequest&) { return engine::HttpResponse(); });
    }

    // Makes the server misbehave: "/api/sp = refuse 1" lets the next payment fail, and "" ends all faults.
    void writeControlFile(const std::string& lines) { engine::writeFile(state + "control.txt", lines + "\n"); }

    // The requests since the last call, such as "GET /api/nst".
    std::vector<std::string> takeRequests() {
        std::istringstream log(engine::readText(state + "log.txt").value_or(""));
        std::vector<std::string> lines;
        constexpr std::size_t afterTime = 20;
        for (std::string line; std::getline(log, line);) lines.push_back(line.substr(afterTime));
        engine::removeFile(state + "log.txt");
        return lines;
    }

    // Delays the answers to URLs that contain `path`, until a call with another path or "". Before it, call
    // engine::setStepped(false): else the next frame would wait for the answer.
    void holdRequests(const std::string& path) {
        std::lock_guard lock(_mutex);
        _heldPath = path;
        _isHolding = false;
        _changed.notify_all();
    }
    void waitForHeldRequest() const {
        for (int frame = 0; frame < 10'000 && !_isHolding; ++frame) {
            engine::step(1 / 60.f);
            std::this_thread::sleep_for(std::chrono::milliseconds(1));  // time for the thread that sends the request
        }
    }

    // The server answers nothing meanwhile: it would replace files, and when one vanishes, std::filesystem::copy()
    // leaves out all that follow.
    void copyBetweenRequests(const std::filesystem::path& folder, const std::filesystem::path& copy) {
        std::lock_guard lock(_mutex);
        std::filesystem::create_directories(copy);
        std::filesystem::copy(folder, copy, std::filesystem::copy_options::recursive);
    }

    const std::string state = engine::writablePath() + "server/";

private:
    engine::HttpResponse answer(const engine::HttpRequest& request) {
        std::unique_lock lock(_mutex);
        auto mayAnswer = [&] { return _heldPath.empty() || request.url.find(_heldPath) == std::string::npos; };
        if (!mayAnswer()) _isHolding = true;
        _changed.wait(lock, mayAnswer);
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
    std::string _heldPath;
    std::atomic<bool> _isHolding = false;
};

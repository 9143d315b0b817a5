#pragma once
#include "engine/engine.h"
#include "server/Cipher.h"
#include <map>

// While it exists, requests to other servers get no answer.
class PackServer {
public:
    PackServer() {
        engine::setHttpTransport([this](const engine::HttpRequest& request) { return answer(request); });
    }

    std::string version = "1";            // of all packs; their files contain nothing else
    std::map<std::string, int> files;     // for each pack: how many it has, named "0", "1" and so on
    std::map<std::string, int> failures;  // for each pack: how many of the next requests for files fail
    bool isDown = false;
    int requestsWhileDown = 0, fileRequests = 0;

private:
    engine::HttpResponse answer(const engine::HttpRequest& request) {
        std::size_t start = request.url.find("/packs/");
        requestsWhileDown += isDown;
        if (isDown || start == std::string::npos) return {};
        std::string path = request.url.substr(start + 7);
        if (path.ends_with(".manifest")) return found(manifest(path.substr(0, path.rfind('.'))));
        ++fileRequests;
        std::string pack = path.substr(0, path.rfind('/'));
        return failures[pack]-- > 0 ? engine::HttpResponse{} : found(version);
    }

    static engine::HttpResponse found(const std::string& text) { return {true, 200, {text.begin(), text.end()}, ""}; }

    std::string manifest(const std::string& name) {
        std::string list;
        for (int i = 0; i < files[name]; ++i)
            list += (i ? ",\"" : "\"") + std::to_string(i) + R"(":{"size":1,"sha256":")" + server::sha256(version) +
                    R"("})";
        return R"({"version":")" + (files[name] ? version : "0") + R"(","package":"https://host/packs/)" + name +
               R"(/","manifest":"https://host/packs/)" + name + R"(.manifest","files":{)" + list + "}}";
    }
};

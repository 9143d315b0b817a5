#pragma once
#include "engine/base/Ref.h"
#include "engine/io/Files.h"

namespace engine {

struct HttpResponse {
    bool succeeded = false;  // the transport was fine and the status is 2xx
    int status = 0;          // 0: no answer
    Bytes body;              // 64 MB at most
    std::string error;       // why the transport failed
    std::string text() const { return {body.begin(), body.end()}; }
};

// A request to a server. The answer always comes, once, on the main thread; until then `onAnswer` may be replaced or
// emptied, and the rest is left alone.
class HttpRequest : public Ref {
public:
    enum class Method { Get, Post };
    explicit HttpRequest(std::string url, Method method = Method::Get) : url(std::move(url)), method(method) {}

    std::string url;  // http and https only
    Method method;
    std::vector<std::string> headers;  // whole lines, "Name: value"
    Bytes body;                        // empty: neither data nor a content type is sent
    std::function<void(HttpRequest&, const HttpResponse&)> onAnswer;
};

// Several are on their way at once, and their answers come in any order.
void send(HttpRequest* request);

// For all later requests, until it is changed; 0 changes nothing.
void setConnectTimeout(int seconds);
// Certificates are always checked; this adds an authority of our own to the system's.
void setCertificateAuthority(const std::string& pemFile);
// For a run that brings its servers along: what is asked of "localhost", whatever the port, goes to this one, and the
// server there is told our clock, which may stand still.
void setLocalServer(int port);
// Answers in place of the network, on the network's thread and in order. An empty function brings the network back; the
// old one has then given its last answer.
void setHttpTransport(std::function<HttpResponse(const HttpRequest&)> transport);

}  // namespace engine

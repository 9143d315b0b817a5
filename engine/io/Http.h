#pragma once
#include "engine/base/Ref.h"
#include "engine/io/Files.h"

namespace engine {

// The outcome of an HttpRequest.
struct HttpResponse {
    bool succeeded = false;               // the transport was fine and the status is 2xx
    int status = 0;                       // 0: no answer
    Bytes body;                           // 64 MB at most
    std::string error;                    // why the transport failed
    bool isCertificateOutOfDate = false;  // the server's is expired or not yet valid, by the device's clock
    std::string text() const { return {body.begin(), body.end()}; }
};

// A request to a server. `onAnswer` is always called exactly once, on the main thread. After send() it may still be
// replaced or cleared, but the other fields must not change.
class HttpRequest : public Ref {
public:
    enum class Method { Get, Post };
    explicit HttpRequest(std::string url, Method method = Method::Get) : url(std::move(url)), method(method) {}

    std::string url;  // http and https only
    Method method;
    std::vector<std::string> headers;  // whole lines, "Name: value"
    Bytes body;                        // empty: neither data nor a content type is sent
    bool isDownload = false;           // downloads have a longer timeout, and a queue of their own
    // The path of a file that receives the download, in place of the response's body. If the file exists, only the rest
    // is downloaded and appended. The caller has to check the whole file: the server's may have changed meanwhile.
    std::string file;
    std::function<void(HttpRequest&, const HttpResponse&)> onAnswer;
};

// Sends the request; a POST is never repeated. Several can be in flight at once, and their answers arrive in any order.
// When a server does not answer, the reason is logged.
void send(HttpRequest* request);

// Applies to all later requests except downloads; 0 keeps the current timeout.
void setConnectTimeout(int seconds);
// Certificates are always checked; this adds an authority of our own to the system's.
void setCertificateAuthority(const std::string& pemFile);
// For a run that starts its own server: from now on, each request to "localhost" goes to `port`, whatever port its URL
// names. Each request then also has a Date header with deviceTime(), so that a test's server knows the test's time.
void setLocalServer(int port);
// Replaces the network with `transport`, which is called on the network thread, in request order. An empty function
// restores the network. Once this returns, the previous transport is not called again.
void setHttpTransport(std::function<HttpResponse(const HttpRequest&)> transport);

}  // namespace engine

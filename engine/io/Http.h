#pragma once
#include "engine/base/Ref.h"
#include "engine/io/Files.h"

namespace engine {

// The server's answer, or the reason why there is none.
struct HttpResponse {
    bool succeeded = false;               // the whole answer has arrived, and its status is 2xx
    int status = 0;                       // 0 if the server has not answered
    Bytes body;                           // at most 64 MB
    std::string error;                    // why there is no complete answer
    bool isCertificateOutOfDate = false;  // the server's certificate is not valid at the time of the device's clock
    std::string text() const { return {body.begin(), body.end()}; }
};

// A request to a server. `onAnswer` is always called exactly once, on the main thread. After send(), `onAnswer` may
// still be replaced or cleared, but the other fields must not change.
class HttpRequest : public Ref {
public:
    enum class Method { Get, Post };
    explicit HttpRequest(std::string url, Method method = Method::Get) : url(std::move(url)), method(method) {}

    std::string url;  // has to begin with "http:" or "https:"
    Method method;
    std::vector<std::string> headers;  // each is a whole line, such as "Accept: text/html"
    Bytes body;                        // if it is empty, no Content-Type header is sent either
    bool isDownload = false;           // downloads have a longer timeout, and do not delay other requests
    // The path of a file that gets the data in place of the response's body. If the file exists already, only the rest
    // is downloaded and appended. Check the finished file: between the two downloads, the server may have replaced its
    // file by another version.
    std::string file;
    std::function<void(HttpRequest&, const HttpResponse&)> onAnswer;
};

// If the connection breaks, a GET may be sent again, but never a POST. Several requests can be in flight at once, and
// their answers arrive in any order. When a server does not answer, the reason is logged.
void send(HttpRequest* request);

// How long later requests wait for a connection to the server. Downloads have their own limit. With 0, the earlier
// setting stays.
void setConnectTimeout(int seconds);
// Lets requests trust servers whose certificates come from the authority in this file.
void setCertificateAuthority(const std::string& pemFile);
// Called when the game has started a server of its own on this machine. From now on, each request to "localhost" goes
// to `port`, whatever port its URL names. Each request then also has a Date header with deviceTime(), so that the
// server has the same time as a scripted run.
void setLocalServer(int port);
// For tests: from now on, the function `transport` answers all requests in place of the network. It is called on the
// network thread. An empty function restores the network. When setHttpTransport() returns, the previous function is not
// called any more.
void setHttpTransport(std::function<HttpResponse(const HttpRequest&)> transport);

}  // namespace engine

#pragma once
#include "engine/base/Ref.h"
#include "engine/io/Files.h"

namespace engine {

struct HttpResponse {
    bool succeeded = false;               // the answer is complete, and its status is 2xx
    int status = 0;                       // 0 if the server has not answered
    Bytes body;                           // at most 64 MB
    std::string error;                    // why there is no complete answer
    bool isCertificateOutOfDate = false;  // by the device's clock
    std::string text() const { return {body.begin(), body.end()}; }
};

// `onAnswer` is always called exactly once, on the main thread. After send(), only `onAnswer` may still be changed.
class HttpRequest : public Ref {
public:
    enum class Method { Get, Post };
    explicit HttpRequest(std::string url, Method method = Method::Get) : url(std::move(url)), method(method) {}

    std::string url;  // has to begin with "http:" or "https:"
    Method method;
    std::vector<std::string> headers;  // such as "Accept: text/html"
    Bytes body;                        // if empty, no Content-Type header is sent either
    bool isDownload = false;           // longer timeout; does not delay other requests
    // A path for the data, in place of the response's body. If the file exists, only the rest is downloaded and
    // appended. Check the finished file: the server may have replaced its own one meanwhile.
    std::string file;
    std::function<void(HttpRequest&, const HttpResponse&)> onAnswer;
};

// If the connection breaks, a GET may be sent again, but never a POST. Answers arrive in any order.
void send(HttpRequest* request);

// For the connection to a server; 0 keeps the earlier setting. Downloads have their own limit.
void setConnectTimeout(int seconds);
// The file lists the authorities whose certificates are trusted. On a phone, curl may know no others, and without the
// file, every request to "https:" would fail.
void setCertificateAuthority(const std::string& pemFile);
// From now on, each request to "localhost" goes to `port`, whatever port its URL names. It has a Date header with
// deviceTime(), so that the server's time is that of a scripted run.
void setLocalServer(int port);
// For tests: `transport` answers all requests, on the network thread; an empty function restores the network.
// Afterwards, the previous function is not called any more.
void setHttpTransport(std::function<HttpResponse(const HttpRequest&)> transport);

}  // namespace engine

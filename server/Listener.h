#pragma once
#include <condition_variable>
#include <functional>
#include <memory>
#include <mutex>
#include <openssl/ssl.h>
#include <set>
#include <string>
#include <thread>

namespace server {

// Listens on a port of this machine only, and answers each request with the bytes that the handler returns. The
// connection stays open only if the answer has "Connection: keep-alive", which makeReply() adds.
class Listener {
public:
    using Handler = std::function<std::string(const std::string& request)>;

    // `certificate` is a PEM file that also has the key. With it, clients can connect by TLS as well as by plain HTTP.
    // If `port` is taken, the system chooses another.
    explicit Listener(Handler handler, const std::string& certificate = "", int port = 0);
    ~Listener();  // closes all connections, and waits for their threads

    int port() const { return _port; }
    std::string url() const;  // such as "https://127.0.0.1:8443"

private:
    void acceptConnections();
    void answerRequests(int connection);

    Handler _handler;
    std::unique_ptr<SSL_CTX, decltype(&SSL_CTX_free)> _tls{nullptr, SSL_CTX_free};
    int _socket, _port = 0;
    std::thread _accepting;

    std::mutex _mutex;
    std::condition_variable _connectionClosed;
    std::set<int> _connections;  // each has a thread of its own
};

// For raw HTTP messages.
std::string findHeader(const std::string& message, const std::string& name);  // "" if there is none
std::string makeReply(const std::string& status, const std::string& body = "", const std::string& headers = "");

}  // namespace server

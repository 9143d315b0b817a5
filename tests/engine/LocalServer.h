#pragma once
#include <atomic>
#include <functional>
#include <openssl/ssl.h>
#include <string>
#include <thread>
#include <vector>

// A server on a port of its own, which answers each connection with the bytes that the test makes of its request.
class LocalServer {
public:
    using Handler = std::function<std::string(const std::string& request)>;

    // With a folder it speaks TLS, and leaves the certificate there as "authority.pem".
    explicit LocalServer(Handler handler, const std::string& certificateFolder = "");
    ~LocalServer();

    std::string url() const;  // without a path

private:
    void accept();
    void serve(int connection);

    Handler _handler;
    SSL_CTX* _tls = nullptr;
    int _socket, _port;
    std::vector<std::thread> _connections;
    std::thread _accepting;
};

std::string reply(const std::string& status, const std::string& body = "", const std::string& headers = "");

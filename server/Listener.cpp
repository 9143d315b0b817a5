#include "server/Listener.h"
#include <arpa/inet.h>
#include <cerrno>
#include <chrono>
#include <csignal>
#include <cstdlib>
#include <sstream>
#include <stdexcept>
#include <strings.h>
#include <sys/socket.h>
#include <unistd.h>

namespace server {

namespace {

// Reads a request with its whole body. "": the client has closed the connection.
std::string readRequest(BIO* connection) {
    const std::string endOfHeaders = "\r\n\r\n";
    std::string request;
    std::size_t fullSize = std::string::npos;  // known once the headers are there
    char buffer[16384];
    while (request.size() < fullSize) {
        const int count = BIO_read(connection, buffer, sizeof buffer);
        if (count <= 0) return "";
        request.append(buffer, static_cast<std::size_t>(count));
        const std::size_t headersEnd = request.find(endOfHeaders);
        if (fullSize == std::string::npos && headersEnd != std::string::npos) {
            const std::size_t bodySize = std::strtoul(findHeader(request, "Content-Length").c_str(), nullptr, 10);
            fullSize = headersEnd + endOfHeaders.size() + bodySize;
        }
    }
    return request;
}

// false: the client has closed the connection.
bool write(BIO* connection, const std::string& answer) {
    for (std::size_t sent = 0; sent < answer.size();) {
        int count = BIO_write(connection, answer.data() + sent, static_cast<int>(answer.size() - sent));
        if (count <= 0) return false;
        sent += static_cast<std::size_t>(count);
    }
    return true;
}

// For this machine only. Port 0: the system chooses one. -1: the port is taken. If two servers start at once, both can
// bind the port, but only one can listen on it.
int listenOn(int port) {
    const int listening = socket(AF_INET, SOCK_STREAM | SOCK_CLOEXEC, 0), yes = 1;
    setsockopt(listening, SOL_SOCKET, SO_REUSEADDR, &yes, sizeof yes);
    sockaddr_in address = {};
    address.sin_family = AF_INET;
    address.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
    address.sin_port = htons(static_cast<std::uint16_t>(port));
    if (bind(listening, reinterpret_cast<sockaddr*>(&address), sizeof address) == 0 && listen(listening, 64) == 0)
        return listening;
    close(listening);
    return -1;
}

int portOf(int socket) {
    sockaddr_in address = {};
    socklen_t size = sizeof address;
    getsockname(socket, reinterpret_cast<sockaddr*>(&address), &size);
    return ntohs(address.sin_port);
}

}  // namespace

Listener::Listener(Handler handler, const std::string& certificate, int port) : _handler(std::move(handler)) {
    if (!certificate.empty()) {
        _tls.reset(SSL_CTX_new(TLS_server_method()));
        if (SSL_CTX_use_certificate_file(_tls.get(), certificate.c_str(), SSL_FILETYPE_PEM) != 1 ||
            SSL_CTX_use_PrivateKey_file(_tls.get(), certificate.c_str(), SSL_FILETYPE_PEM) != 1)
            throw std::runtime_error("There is no certificate in " + certificate);
    }
    _socket = listenOn(port);
    if (_socket < 0) _socket = listenOn(0);
    if (_socket < 0) throw std::runtime_error("There is no port to listen on");
    _port = portOf(_socket);
    _accepting = std::thread(&Listener::acceptConnections, this);
}

Listener::~Listener() {
    shutdown(_socket, SHUT_RDWR);
    _accepting.join();
    close(_socket);
    std::unique_lock lock(_mutex);
    for (int connection : _connections) shutdown(connection, SHUT_RDWR);
    _connectionClosed.wait(lock, [this] { return _connections.empty(); });
}

std::string Listener::url() const {
    return (_tls ? "https://127.0.0.1:" : "http://127.0.0.1:") + std::to_string(_port);
}

// Runs in a thread of its own until the listener is destroyed.
void Listener::acceptConnections() {
    // Blocks the signal SIGPIPE, also in the threads started below: otherwise, writing to a connection that the client
    // has closed would end the process.
    sigset_t brokenPipe;
    sigemptyset(&brokenPipe);
    sigaddset(&brokenPipe, SIGPIPE);
    pthread_sigmask(SIG_BLOCK, &brokenPipe, nullptr);
    while (true) {
        const int connection = ::accept4(_socket, nullptr, nullptr, SOCK_CLOEXEC);
        if (connection < 0) {
            const bool isShutDown = errno == EINVAL;  // by the destructor
            if (isShutDown) return;
            // Other errors, such as too many open files, may go away.
            std::this_thread::sleep_for(std::chrono::milliseconds(10));
            continue;
        }
        std::lock_guard lock(_mutex);
        _connections.insert(connection);
        std::thread(&Listener::answerRequests, this, connection).detach();
    }
}

// Runs in a thread of its own until the connection is closed.
void Listener::answerRequests(int socket) {
    // The game connects by TLS. A browser does not know our certificate, and connects without.
    constexpr char firstByteOfTls = 22;
    char firstByte = 0;
    const bool isSecure = _tls && recv(socket, &firstByte, 1, MSG_PEEK) == 1 && firstByte == firstByteOfTls;
    BIO* connection = BIO_new_socket(socket, BIO_NOCLOSE);
    if (isSecure) connection = BIO_push(BIO_new_ssl(_tls.get(), 0), connection);
    while (true) {
        const std::string request = readRequest(connection);
        if (request.empty()) break;
        const std::string answer = _handler(request);
        const bool isSent = write(connection, answer);
        if (!isSent || findHeader(answer, "Connection") != "keep-alive") break;
    }
    if (isSecure) BIO_ssl_shutdown(connection);
    BIO_free_all(connection);
    // Frees OpenSSL's memory of this thread before the connection is erased: after that, the process may exit, which
    // would free the same memory again.
    OPENSSL_thread_stop();

    std::lock_guard lock(_mutex);
    _connections.erase(socket);
    close(socket);
    _connectionClosed.notify_all();
}

std::string findHeader(const std::string& message, const std::string& name) {
    const std::string start = name + ": ";
    std::istringstream lines(message);
    for (std::string line; std::getline(lines, line) && line != "\r";)
        if (strncasecmp(line.c_str(), start.c_str(), start.size()) == 0)
            return line.substr(start.size(), line.find('\r') - start.size());
    return "";
}

std::string makeReply(const std::string& status, const std::string& body, const std::string& headers) {
    return "HTTP/1.1 " + status + "\r\nConnection: keep-alive\r\nContent-Length: " + std::to_string(body.size()) +
           "\r\n" + headers + "\r\n" + body;
}

}  // namespace server

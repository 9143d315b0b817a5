#include "LocalServer.h"
#include <arpa/inet.h>
#include <cstdlib>
#include <memory>
#include <openssl/pem.h>
#include <openssl/x509v3.h>
#include <sys/socket.h>
#include <unistd.h>

namespace {

// A key and a certificate that vouches for itself.
SSL_CTX* makeTls(const std::string& folder) {
    EVP_PKEY* key = EVP_EC_gen("P-256");
    X509* certificate = X509_new();
    X509_set_version(certificate, X509_VERSION_3);
    ASN1_INTEGER_set(X509_get_serialNumber(certificate), 1);
    X509_gmtime_adj(X509_getm_notBefore(certificate), -3600);
    X509_gmtime_adj(X509_getm_notAfter(certificate), 3600);
    X509_set_pubkey(certificate, key);
    X509_NAME* name = X509_get_subject_name(certificate);
    X509_NAME_add_entry_by_txt(name, "CN", MBSTRING_ASC, reinterpret_cast<const unsigned char*>("test"), -1, -1, 0);
    X509_set_issuer_name(certificate, name);
    X509_EXTENSION* address = X509V3_EXT_conf_nid(nullptr, nullptr, NID_subject_alt_name, "IP:127.0.0.1");
    X509_add_ext(certificate, address, -1);
    X509_sign(certificate, key, EVP_sha256());

    SSL_CTX* tls = SSL_CTX_new(TLS_server_method());
    SSL_CTX_use_certificate(tls, certificate);
    SSL_CTX_use_PrivateKey(tls, key);
    BIO* file = BIO_new_file((folder + "authority.pem").c_str(), "w");
    PEM_write_bio_X509(file, certificate);
    BIO_free(file);
    X509_EXTENSION_free(address);
    X509_free(certificate);
    EVP_PKEY_free(key);
    return tls;
}

std::string readRequest(BIO* connection) {
    std::string request;
    std::size_t whole = std::string::npos;
    char piece[4096];
    while (request.size() < whole) {
        int count = BIO_read(connection, piece, sizeof piece);
        if (count <= 0) return "";
        request.append(piece, static_cast<std::size_t>(count));
        std::size_t end = request.find("\r\n\r\n"), length = request.find("Content-Length: ");
        if (end == std::string::npos) continue;
        whole = end + 4 + (length < end ? std::strtoul(request.c_str() + length + 16, nullptr, 10) : 0);
    }
    return request;
}

}  // namespace

LocalServer::LocalServer(Handler handler, const std::string& certificateFolder) : _handler(std::move(handler)) {
    if (!certificateFolder.empty()) _tls = makeTls(certificateFolder);
    sockaddr_in address = {};
    address.sin_family = AF_INET;
    address.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
    socklen_t size = sizeof address;
    _socket = socket(AF_INET, SOCK_STREAM | SOCK_CLOEXEC, 0);
    bind(_socket, reinterpret_cast<sockaddr*>(&address), size);
    getsockname(_socket, reinterpret_cast<sockaddr*>(&address), &size);
    listen(_socket, 64);
    _port = ntohs(address.sin_port);
    _accepting = std::thread(&LocalServer::accept, this);
}

LocalServer::~LocalServer() {
    shutdown(_socket, SHUT_RDWR);
    _accepting.join();
    for (auto& connection : _connections) connection.join();
    close(_socket);
    SSL_CTX_free(_tls);
}

std::string LocalServer::url() const {
    return (_tls ? "https://127.0.0.1:" : "http://127.0.0.1:") + std::to_string(_port);
}

void LocalServer::accept() {
    for (int connection; (connection = ::accept(_socket, nullptr, nullptr)) >= 0;)
        _connections.emplace_back(&LocalServer::serve, this, connection);
}

void LocalServer::serve(int socket) {
    BIO* connection = BIO_new_socket(socket, BIO_CLOSE);
    if (_tls) connection = BIO_push(BIO_new_ssl(_tls, 0), connection);
    std::string request = readRequest(connection);
    std::string answer = request.empty() ? "" : _handler(request);
    for (std::size_t sent = 0; sent < answer.size();) {
        int count = BIO_write(connection, answer.data() + sent, static_cast<int>(answer.size() - sent));
        if (count <= 0) break;
        sent += static_cast<std::size_t>(count);
    }
    if (_tls) BIO_ssl_shutdown(connection);
    BIO_free_all(connection);
}

std::string reply(const std::string& status, const std::string& body, const std::string& headers) {
    return "HTTP/1.1 " + status + "\r\nConnection: close\r\nContent-Length: " + std::to_string(body.size()) + "\r\n" +
           headers + "\r\n" + body;
}

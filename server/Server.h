#pragma once
#include "server/Cipher.h"
#include "server/Control.h"
#include "server/Players.h"
#include <ctime>

namespace server {

struct Request {
    std::string method = "GET";
    std::string host;  // such as "localhost:8443"
    std::string path;  // with the query
    std::string body = {};
    // The server has no clock of its own, so that a script always plays in the same way.
    std::time_t time = 0;
};

struct Response {
    int status = 200;  // 0 closes the connection without an answer
    std::string body = {};
};

// All servers that the game talks to: the clock, the master data, coins, resource packs, cloud storage, ads and web
// pages. It needs no socket: tests call answer(). Its state is a folder of small text files, which may be edited at any
// time.
class Server {
public:
    struct Folders {
        std::string assets, masterData, state;  // each ends in "/"
    };
    explicit Server(Folders folders, const std::string& seed = "");  // the same seed gives the same random codes

    Response answer(const Request& request);  // callable from any thread

private:
    // nullopt: nothing is at this path.
    std::optional<std::string> handleRequest(const Request& request, const std::string& path,
                                             const Fields& fields) const;
    std::string answerTime(std::time_t time) const;
    std::optional<std::string> readMasterData(const std::string& file) const;
    // The server carries out the request 40 seconds later, to test slow servers.
    void storeRequestForLater(std::time_t now, const std::string& path, const std::string& form) const;
    void handlePostponedRequests(const Request& currentRequest) const;
    void logRequest(const Request& request) const;

    Folders _folders;
    Cipher _cipher;
    Players _players;
    Control _control;
};

}  // namespace server

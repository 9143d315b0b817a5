#pragma once
#include "engine/io/Http.h"
#include "server/FieldNames.h"
#include <picojson.h>
#include <stdexcept>

// A parsed reply of the game's server. The constructor throws a Failure when the server has refused the request, or
// when the reply cannot be read. The functions that read a field throw a Failure when the field is missing. So read all
// fields before you use any of them. Otherwise only a part of the reply might take effect.
class ServerReply {
public:
    struct Failure : std::runtime_error {
        explicit Failure(const std::string& why, bool isRefused = false)
            : std::runtime_error(why), isRefused(isRefused) {}
        // If true, the server has certainly not carried out the request. Otherwise it may have.
        bool isRefused;
    };

    explicit ServerReply(const engine::HttpResponse& response);  // parses the response, or throws a Failure
    // Call this before decryptedNumber(), which needs the player's token. If the reply itself has a new token,
    // decryptedNumber() uses the new one.
    void setCurrentToken(std::string token) { _token = std::move(token); }

    bool has(const char* name) const { return _fields.contains(name); }
    void require(const char* name) const { field(name); }  // throws a Failure if the field is missing
    std::string text(const char* name) const;
    std::string id(const char* name) const;  // reads a text that must not be empty
    int number(const char* name) const;
    bool truth(const char* name) const;                     // reads a flag: true unless the field is false, 0 or empty
    std::string decrypted(const char* name) const;          // reads a text that the server has encrypted
    int decryptedNumber(const char* name) const;            // reads a number that is encrypted with the player's token
    std::vector<ServerReply> list(const char* name) const;  // reads the entries of a list

private:
    ServerReply(picojson::object fields, std::string token) : _fields(std::move(fields)), _token(std::move(token)) {}
    std::string token() const { return has(field::token) ? decrypted(field::token) : _token; }
    const picojson::value& field(const char* name) const;       // finds a field; throws a Failure if it is missing
    template <class T> const T& field(const char* name) const;  // finds a field of this type, or throws a Failure

    picojson::object _fields;
    std::string _token;
};

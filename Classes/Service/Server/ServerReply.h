#pragma once
#include "engine/io/Http.h"
#include "server/FieldNames.h"
#include <picojson.h>
#include <stdexcept>

// A parsed reply of the game's server. It throws a Failure when the reply is a refusal, is malformed, or lacks a field
// that is read; so a handler should read all fields before it acts.
class ServerReply {
public:
    struct Failure : std::runtime_error {
        using std::runtime_error::runtime_error;
    };
    // The server has said that it did not do what was asked.
    struct Refusal : Failure {
        using Failure::Failure;
    };

    explicit ServerReply(const engine::HttpResponse& response);
    // The token for the reply's obfuscated numbers, unless the reply brings its own in "tn".
    void setCurrentToken(std::string token) { _token = std::move(token); }

    bool has(const char* name) const { return _fields.contains(name); }
    std::string text(const char* name) const;
    std::string id(const char* name) const;  // a text that is not empty
    int number(const char* name) const;
    bool truth(const char* name) const;
    std::string decrypted(const char* name) const;
    int obfuscated(const char* name) const;
    std::vector<ServerReply> list(const char* name) const;

private:
    ServerReply(picojson::object fields, std::string token) : _fields(std::move(fields)), _token(std::move(token)) {}
    std::string token() const { return has(field::token) ? decrypted(field::token) : _token; }
    const picojson::value& field(const char* name) const;
    template <class T> const T& field(const char* name) const;

    picojson::object _fields;
    std::string _token;
};

#pragma once
#include "engine/io/Http.h"
#include "server/FieldNames.h"
#include <picojson.h>
#include <stdexcept>

// A reply of the game's server. The constructor throws a Failure if the server has refused the request, or if the reply
// is unreadable; the functions do so if their field is missing. So read all fields before you use any: else only a part
// of the reply might take effect.
class ServerReply {
public:
    struct Failure : std::runtime_error {
        explicit Failure(const std::string& why, bool isRefused = false)
            : std::runtime_error(why), isRefused(isRefused) {}
        // true: the server has certainly not carried out the request; false: it may have done so.
        bool isRefused;
    };

    explicit ServerReply(const engine::HttpResponse& response);
    // For decryptedNumber(), unless the reply itself has a new token.
    void setCurrentToken(std::string token) { _token = std::move(token); }

    bool has(const char* name) const { return _fields.contains(name); }
    void require(const char* name) const { field(name); }
    std::string text(const char* name) const;
    std::string id(const char* name) const;  // must not be empty
    int number(const char* name) const;
    bool truth(const char* name) const;  // true unless the field is false, 0 or empty
    std::string decrypted(const char* name) const;
    int decryptedNumber(const char* name) const;  // encrypted with the player's token
    std::vector<ServerReply> list(const char* name) const;

private:
    ServerReply(picojson::object fields, std::string token) : _fields(std::move(fields)), _token(std::move(token)) {}
    std::string token() const { return has(field::token) ? decrypted(field::token) : _token; }
    const picojson::value& field(const char* name) const;
    template <class T> const T& field(const char* name) const;  // also throws if the field has another type

    picojson::object _fields;
    std::string _token;
};

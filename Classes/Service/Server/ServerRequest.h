#pragma once
#include "DataModel/Shop/PlayerPurchaseEntity.h"
#include "Service/Server/ServerItem.h"
#include "server/FieldNames.h"
#include <string>

// A request to the game's server. Its fields are sent in the order in which they were added:
//
//     ServerRequest(ServerRequest::Method::Post, "/api/fc", credentials).user().token().obfuscated("ac", 30)
class ServerRequest {
public:
    enum class Method { Get, Post };
    ServerRequest(Method method, std::string path, PlayerPurchaseEntity credentials)
        : method(method), path(std::move(path)), _credentials(std::move(credentials)) {}

    ServerRequest& user() { return encoded(field::user, _credentials.user_id); }
    ServerRequest& token() { return raw(field::token, _credentials.token); }
    ServerRequest& sid() { return raw(field::sid, _credentials.sid); }  // the player's id for the support team
    ServerRequest& platform() { return raw(field::platform, 2); }       // Android

    // The server expects a certain encoding for each field.
    ServerRequest& raw(const char* name, const std::string& value);
    ServerRequest& raw(const char* name, long long value) { return raw(name, std::to_string(value)); }
    ServerRequest& encoded(const char* name, const std::string& value);
    ServerRequest& encrypted(const char* name, const std::string& value);
    ServerRequest& obfuscated(const char* name, long long value);  // encrypted with the player's token
    ServerRequest& obfuscated(const char* name, const std::vector<int>& values);
    ServerRequest& items(const char* name, const ServerItems& items);  // adds no field if the list is empty

    const Method method;
    const std::string path;
    const std::string& fields() const { return _fields; }  // the query, or the body of a form

private:
    std::string encryptNumber(long long value) const;

    PlayerPurchaseEntity _credentials;
    std::string _fields = "gad=1";  // begins each request, and means nothing
};

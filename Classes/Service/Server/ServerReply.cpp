#include "Service/Server/ServerReply.h"
#include "Service/Server/Obfuscation.h"
#include "Utils/StringUtil.h"
#include "engine/io/Json.h"
#include "server/FieldNames.h"
#include <cmath>
#include <limits>

ServerReply::ServerReply(const engine::HttpResponse& response) {
    if (!response.succeeded) throw Failure("レスポンスエラー: レスポンスに失敗");
    if (response.body.empty()) throw Failure("レスポンスエラー: レスポンスデータが空");
    picojson::value reply = engine::parseJson(response.text());
    if (!reply.is<picojson::object>()) throw Failure("レスポンスエラー: レスポンスデータのパース失敗");
    _fields = std::move(reply.get<picojson::object>());
    const int status = number(field::status);
    const bool isAccepted = status == 0 || status == 2;  // the server uses both for a success
    if (!isAccepted) throw Failure("レスポンスエラー: StatusCodeでエラー", /*isRefused=*/true);
}

const picojson::value& ServerReply::field(const char* name) const {
    auto field = _fields.find(name);
    if (field == _fields.end()) throw Failure(std::string("no ") + name);
    return field->second;
}

template <class T> const T& ServerReply::field(const char* name) const {
    const picojson::value& value = field(name);
    if (!value.is<T>()) throw Failure(std::string("unreadable ") + name);
    return value.get<T>();
}

std::string ServerReply::text(const char* name) const { return field<std::string>(name); }

std::string ServerReply::id(const char* name) const {
    const std::string id = text(name);
    if (id.empty()) throw Failure(std::string("empty ") + name);
    return id;
}

int ServerReply::number(const char* name) const {
    double number = field<double>(name);
    if (std::fabs(number) > std::numeric_limits<int>::max()) throw Failure(std::string("unreadable ") + name);
    return static_cast<int>(number);
}

bool ServerReply::truth(const char* name) const { return field(name).evaluate_as_boolean(); }

std::string ServerReply::decrypted(const char* name) const {
    const std::string plain = PWUtils::StringUtil::decryptText(text(name));
    if (plain.empty()) throw Failure(std::string("unreadable ") + name);
    return plain;
}

int ServerReply::decryptedNumber(const char* name) const {
    const std::optional<int> value = parseObfuscatedString(text(name), token());
    if (!value) throw Failure(std::string("unreadable ") + name);
    return *value;
}

// Each entry of the list can be read like a reply of its own. Its numbers, too, are encrypted with the player's token.
std::vector<ServerReply> ServerReply::list(const char* name) const {
    std::vector<ServerReply> list;
    for (const picojson::value& element : field<picojson::array>(name)) {
        if (!element.is<picojson::object>()) throw Failure(std::string("unreadable ") + name);
        list.push_back({element.get<picojson::object>(), token()});
    }
    return list;
}

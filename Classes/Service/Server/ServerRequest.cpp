#include "Service/Server/ServerRequest.h"
#include "Service/Server/Obfuscation.h"
#include "Utils/StringUtil.h"
#include "server/FieldNames.h"
#include <picojson.h>

using namespace PWUtils::StringUtil;

ServerRequest& ServerRequest::raw(const char* name, const std::string& value) {
    _fields += std::string("&") + name + "=" + value;
    return *this;
}

ServerRequest& ServerRequest::encoded(const char* name, const std::string& value) {
    return raw(name, getUrlEncodedText(value));
}

ServerRequest& ServerRequest::encrypted(const char* name, const std::string& value) {
    return encoded(name, encryptText(value));
}

std::string ServerRequest::encryptNumber(long long value) const {
    return getUrlEncodedText(makeObfuscatedString(value, _credentials.token));
}

ServerRequest& ServerRequest::obfuscated(const char* name, long long value) { return raw(name, encryptNumber(value)); }

ServerRequest& ServerRequest::obfuscated(const char* name, const std::vector<int>& values) {
    std::string list;
    for (int value : values) list += (list.empty() ? "" : ",") + encryptNumber(value);
    return raw(name, list);
}

// Adds JSON, such as {"data":[{"am":"1","itd":"100005"}]}: one copy of the item 100005.
ServerRequest& ServerRequest::items(const char* name, const ServerItems& items) {
    if (items.empty()) return *this;
    using picojson::value;
    picojson::array data;
    for (const ServerItem& item : items) {
        picojson::object entry{{field::amount, value(std::to_string(item.count))},
                               {field::item, value(std::to_string(item.code))}};
        if (item.coins) entry[field::coinValue] = value(encryptNumber(*item.coins));
        data.emplace_back(std::move(entry));
    }
    return raw(name, value(picojson::object{{"data", value(std::move(data))}}).serialize());
}

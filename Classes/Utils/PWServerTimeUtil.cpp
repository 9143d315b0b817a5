#include "Utils/PWServerTimeUtil.h"
#include "ApiCenter.h"
#include "Settings.h"
#include "Utils/StringUtil.h"
#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "engine/io/Json.h"
#include "server/FieldNames.h"
#include <charconv>
#include <cmath>

using namespace engine;
using Status = PWServerTimeUtil::Status;

PWServerTimeUtil* PWServerTimeUtil::getInstance() {
    static PWServerTimeUtil util;
    return &util;
}

// In seconds since 1970; nullopt when the decrypted text is no number.
static std::optional<std::int64_t> readTime(const picojson::value& encrypted) {
    if (!encrypted.is<std::string>()) return {};
    std::string text = PWUtils::StringUtil::decryptText(encrypted.get<std::string>());
    text.erase(0, text.find_first_not_of(" \t\r\n"));  // from_chars() does not skip spaces
    std::int64_t time = 0;
    const auto result = std::from_chars(text.data(), text.data() + text.size(), time);
    const bool isNumber = result.ec == std::errc();
    return isNumber ? std::optional(time) : std::nullopt;
}

// The status, and the server's time minus the device's, in seconds: 0 unless the status is Success.
static std::pair<Status, std::int64_t> readAnswer(const HttpResponse& response) {
    const picojson::value answer = engine::parseJson(response.text());
    if (!response.succeeded || !answer.is<picojson::object>()) return {Status::Failure, 0};
    const picojson::value& maintenance = answer.get(field::isMaintenance);
    if (!maintenance.is<double>()) return {Status::Failure, 0};
    if (maintenance.get<double>() != 0) return {Status::Maintenance, 0};
    const std::optional<std::int64_t> serverTime = readTime(answer.get(field::time));
    if (!serverTime) return {Status::Failure, 0};
    return {Status::Success, *serverTime - static_cast<std::int64_t>(std::floor(deviceTime()))};
}

// Asks the server for its time, by which the game corrects its own: the player may have changed the phone's clock.
void PWServerTimeUtil::getDiffFromServerTime(Callback callback, int connectTimeout) {
    if (!callback) logFailedCheck();  // a fault of the caller, but harmless: notify() skips an empty callback
    _callbacks.push_back(std::move(callback));
    // If a request is still running, the new one replaces it, as its answer may be out of date. All callers in
    // _callbacks get the new answer.
    if (_pending) _pending->onAnswer = nullptr;
    _pending = ApiCenter::getData(
        "https://" + settings().statisticsHost + "/api/nst",
        [this](HttpRequest&, const HttpResponse& response) { onAnswer(response); }, connectTimeout);
}

void PWServerTimeUtil::onAnswer(const HttpResponse& response) {
    _pending = nullptr;
    _isDeviceDateDoubtful = response.isCertificateOutOfDate;
    const auto [status, difference] = readAnswer(response);
    const std::vector<Callback> callbacks = std::exchange(_callbacks, {});  // a callback may send the next request
    for (const Callback& callback : callbacks) notify(callback, status, difference);
}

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

static std::pair<Status, std::int64_t> read(const HttpResponse& response) {
    constexpr std::pair<Status, std::int64_t> failed{Status::Failure, 0};
    picojson::value answer = engine::parseJson(response.text());
    if (!response.succeeded || !answer.is<picojson::object>()) return failed;
    const picojson::value &maintenance = answer.get(field::isMaintenance), &encrypted = answer.get(field::time);
    if (!maintenance.is<double>()) return failed;
    if (maintenance.get<double>() != 0) return {Status::Maintenance, 0};
    if (!encrypted.is<std::string>()) return failed;
    std::string text = PWUtils::StringUtil::decryptText(encrypted.get<std::string>());
    text.erase(0, text.find_first_not_of(" \t\r\n"));
    std::int64_t time = 0;
    if (std::from_chars(text.data(), text.data() + text.size(), time).ec != std::errc()) return failed;
    return {Status::Success, time - static_cast<std::int64_t>(std::floor(deviceTime()))};
}

void PWServerTimeUtil::getDiffFromServerTime(Answer answer, int connectTimeout) {
    if (!answer) logAssert();
    _waiting.push_back(std::move(answer));
    if (_pending) _pending->onAnswer = nullptr;
    auto answered = [this](HttpRequest&, const HttpResponse& response) {
        _pending = nullptr;
        _isDeviceDateDoubtful = response.isCertificateOutOfDate;
        auto [status, difference] = read(response);
        for (const Answer& answer : std::exchange(_waiting, {})) notify(answer, status, difference);
    };
    _pending = ApiCenter::getData("https://" + settings().statisticsHost + "/api/nst", answered, connectTimeout);
}

#pragma once
#include "engine/base/Ref.h"
#include "engine/io/Http.h"

// Asks the game's server for its time, and whether it is in maintenance. A new request replaces a running one, whose
// answer could be out of date after the app was in the background; all waiting callers get the new answer.
class PWServerTimeUtil {
public:
    enum class Status { Success = 0, Failure = 1, Maintenance = 2 };
    // `difference` is the server's time minus the device's, in seconds.
    using Callback = std::function<void(Status, std::int64_t difference)>;

    static PWServerTimeUtil* getInstance();
    void getDiffFromServerTime(Callback callback, int connectTimeout);
    // The last request failed because the server's certificate is not valid on the device's date.
    bool isDeviceDateDoubtful() const { return _isDeviceDateDoubtful; }

private:
    void onAnswer(const engine::HttpResponse& response);
    engine::RefPtr<engine::HttpRequest> _pending;
    std::vector<Callback> _callbacks;
    bool _isDeviceDateDoubtful = false;
};

#pragma once
#include "engine/base/Ref.h"
#include "engine/io/Http.h"

// Asks the game's server for its time, and whether it is in maintenance. A new request cancels an older request that is
// still running. If the app was in the background in the meantime, the older answer would tell the wrong time. All
// callers receive the answer to the new request.
class PWServerTimeUtil {
public:
    enum class Status { Success = 0, Failure = 1, Maintenance = 2 };
    // `difference` is the server's time minus the device's, in seconds.
    using Callback = std::function<void(Status, std::int64_t difference)>;

    static PWServerTimeUtil* getInstance();
    void getDiffFromServerTime(Callback callback, int connectTimeout);  // asks the server for its time
    // Returns whether the last request failed because the server's certificate is not valid on the device's date.
    bool isDeviceDateDoubtful() const { return _isDeviceDateDoubtful; }

private:
    void onAnswer(const engine::HttpResponse& response);  // passes the answer to all waiting callbacks
    engine::RefPtr<engine::HttpRequest> _pending;
    std::vector<Callback> _callbacks;
    bool _isDeviceDateDoubtful = false;
};

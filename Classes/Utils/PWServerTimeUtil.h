#pragma once
#include "engine/base/Ref.h"
#include "engine/io/Http.h"

// Asks the game's server for its time, and whether it is under maintenance. A new request replaces a pending one, which
// may date from before the app was in the background, and its answer goes to all callers.
class PWServerTimeUtil {
public:
    enum class Status { Success = 0, Failure = 1, Maintenance = 2 };
    using Answer = std::function<void(Status, std::int64_t difference)>;  // server time minus device time, in seconds

    static PWServerTimeUtil* getInstance();
    void getDiffFromServerTime(Answer answer, int connectTimeout);
    // Whether the last request failed because of the device's date: the server's certificate is not valid then.
    bool isDeviceDateDoubtful() const { return _isDeviceDateDoubtful; }

private:
    engine::RefPtr<engine::HttpRequest> _pending;
    std::vector<Answer> _waiting;
    bool _isDeviceDateDoubtful = false;
};

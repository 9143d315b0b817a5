#pragma once
#include "engine/base/Ref.h"
#include "engine/io/Http.h"

// Asks the game's server for its time, and whether it is under maintenance. The app may have been away since the last
// request, so each takes the place of the one before it, and its answer goes to all who wait for one.
class PWServerTimeUtil {
public:
    enum class Status { Success = 0, Failure = 1, Maintenance = 2 };
    using Answer = std::function<void(Status, std::int64_t difference)>;  // server time minus device time, in seconds

    static PWServerTimeUtil* getInstance();
    void getDiffFromServerTime(Answer answer, int connectTimeout);

private:
    engine::RefPtr<engine::HttpRequest> _pending;
    std::vector<Answer> _waiting;
};

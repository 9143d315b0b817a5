#pragma once
#include "engine/base/Ref.h"
#include "engine/io/Http.h"

// Asks the game's server what time it is, and whether it is being looked after. Only the latest question is answered.
class PWServerTimeUtil {
public:
    enum class Status { Success = 0, Failure = 1, Maintenance = 2 };
    using Answer = std::function<void(Status, long difference)>;  // server time minus device time, in seconds

    static PWServerTimeUtil* getInstance();
    void getDiffFromServerTime(Answer answer, int connectTimeout);

private:
    engine::RefPtr<engine::HttpRequest> _pending;
};

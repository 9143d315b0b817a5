#include "DataModel/DAO/Saving.h"
#include "engine/base/Events.h"
#include "engine/base/Frame.h"
#include "engine/base/Value.h"
#include <atomic>

namespace db {

static std::atomic<bool> isStopped = false;

bool isSaving() { return !isStopped; }

void stopSaving() {
    if (isStopped.exchange(true)) return;
    engine::post([] {
        if (isStopped) engine::dispatchEvent("EVENT_CUSTOM_SHOW_ERROR_POPUP", engine::Value(errorCode));
    });
}

void resumeSaving() { isStopped = false; }

}  // namespace db

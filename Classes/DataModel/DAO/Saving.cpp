#include "DataModel/DAO/Saving.h"
#include "GameEvents.h"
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
        if (isStopped) engine::dispatchEvent(GameEvent::showErrorPopup, errorCode);
    });
}

void resumeSaving() { isStopped = false; }

}  // namespace db

#include "DataModel/DAO/Saving.h"
#include "GameEvents.h"
#include "engine/base/Events.h"
#include "engine/base/Frame.h"
#include "engine/base/Value.h"
#include <atomic>

namespace db {

static std::atomic<int> reason = 0;
static std::atomic<bool> hasMetFullDisk = false;

bool hasSavingStopped() { return reason != 0; }
int whyStopped() { return reason; }

void stopSaving(int code) {
    int none = 0;
    if (!reason.compare_exchange_strong(none, code)) return;
    engine::post([] {
        if (hasSavingStopped()) engine::dispatchEvent(GameEvent::showErrorPopup, whyStopped());
    });
}

void resumeSaving() {
    // If saving has stopped, storeFrame() stores nothing, but undoes what was written in this frame, as this may be
    // half of a change. Once `reason` is 0, it would store that.
    storeFrame();
    reason = 0;
    hasMetFullDisk = false;
}

bool wasDiskFull() { return hasMetFullDisk; }
void noteDiskFull() { hasMetFullDisk = true; }

}  // namespace db

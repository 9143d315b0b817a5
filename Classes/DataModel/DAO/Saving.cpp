#include "DataModel/DAO/Saving.h"
#include "GameEvents.h"
#include "engine/base/Events.h"
#include "engine/base/Frame.h"
#include "engine/base/Value.h"
#include <atomic>

namespace db {

static std::atomic<int> reason = 0;  // why saving has stopped; 0: it has not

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
    storeFrame();  // ends the frame's transaction, which is rolled back after a failure
    reason = 0;
}

}  // namespace db

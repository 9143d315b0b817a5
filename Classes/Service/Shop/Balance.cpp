#include "Service/Shop/Balance.h"
#include "GameEvents.h"
#include "engine/base/Frame.h"
#include <utility>

static bool isEventDue = false;
static int frozenCounts = 0;

static void sendDueEvent() {
    if (!isEventDue || frozenCounts > 0) return;
    isEventDue = false;
    engine::dispatchEvent(GameEvent::ownedChanged);
}

void notifyBalanceChanged() {
    isEventDue = true;
    engine::post(sendDueEvent);
}

FrozenCounts::FrozenCounts() { ++frozenCounts; }

FrozenCounts::~FrozenCounts() {
    --frozenCounts;
    if (frozenCounts == 0) engine::post(sendDueEvent);
}

#include "Service/Shop/Balance.h"
#include "GameEvents.h"
#include "engine/base/Frame.h"
#include <utility>

static bool isEventDue = false;
static int heldCounts = 0;  // how many objects of the class HeldCounts exist

static void sendDueEvent() {
    if (!isEventDue || heldCounts > 0) return;
    isEventDue = false;
    engine::dispatchEvent(GameEvent::ownedChanged);
}

void notifyBalanceChanged() {
    isEventDue = true;
    engine::post(sendDueEvent);
}

HeldCounts::HeldCounts() { ++heldCounts; }

HeldCounts::~HeldCounts() {
    --heldCounts;
    if (heldCounts == 0) engine::post(sendDueEvent);
}

#include "Service/Shop/Balance.h"
#include "GameEvents.h"
#include "engine/base/Frame.h"
#include <utility>

static bool isChanged = false;
static int holds = 0;

static void tellScreens() {
    if (holds == 0 && std::exchange(isChanged, false)) engine::dispatchEvent(GameEvent::ownedChanged);
}

void tellOwnedChanged() {
    isChanged = true;
    engine::post(tellScreens);
}

HeldCounts::HeldCounts() { ++holds; }

HeldCounts::~HeldCounts() {
    if (--holds == 0) engine::post(tellScreens);
}

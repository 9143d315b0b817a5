#include "AppEntry.h"
#include "engine/engine.h"

using namespace engine;

static AppEntry app;

bool AppEntry::launched() {
    replaceScene(make<Scene>());
    return true;
}

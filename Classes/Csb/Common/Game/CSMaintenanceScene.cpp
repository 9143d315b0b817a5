#include "Csb/Common/Game/CSMaintenanceScene.h"
#include "Settings.h"
#include "engine/platform/System.h"

using namespace engine;

// Covers the whole game while the server is in maintenance. The only button opens the official news page in the
// browser.
bool CSMaintenanceScene::init() {
    BaseCsb::init();
    addButton("//btn_twitter", [] { openUrl(settings().officialPageUrl); });
    // The background keeps touches from the screen below.
    auto* background = need<Widget>(getCsb(), "BG");
    background->setTouchEnabled(true);
    background->setSwallowingTouches(true);
    return true;
}

#include "Csb/Common/Game/CSMaintenanceScene.h"
#include "Settings.h"
#include "engine/platform/System.h"

using namespace engine;

bool CSMaintenanceScene::init() {
    BaseCsb::init();
    addButton("//btn_twitter", [] { openUrl(settings().officialPageUrl); });
    auto* background = need<Widget>(getCsb(), "BG");
    background->setTouchEnabled(true);
    background->setSwallowingTouches(true);
    return true;
}

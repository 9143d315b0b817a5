#include "Scene/Event/EventMaintenanceScene.h"
#include "Csb/EventScene/CSEventMaintenanceScene.h"
#include "SceneManager.h"

using namespace engine;

static const SceneManager::Builder maintenance(SceneType::EventMaintenance, {},
                                               [](const SceneStackInfo&) { return make<EventMaintenanceScene>(); });

// Tells the player that events are under maintenance. The button leads to the main board.
void EventMaintenanceScene::initUI() {
    SceneWick::initUI();
    auto* notice = make<CSEventMaintenanceScene>();
    notice->onTapBackBtn = [this] {
        moveToNextSceneWithSceneStackInfo(SceneStackInfo(SceneType::Sugoroku, TransitionPW::Type::Cut));
    };
    addChild(notice);
}

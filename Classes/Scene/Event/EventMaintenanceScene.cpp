#include "Scene/Event/EventMaintenanceScene.h"
#include "Csb/EventScene/CSEventMaintenanceScene.h"
#include "SceneManager.h"

using namespace engine;

static const SceneManager::Builder maintenance(SceneType::EventMaintenance, {},
                                               [](const SceneStackInfo&) { return make<EventMaintenanceScene>(); });

void EventMaintenanceScene::initUI() {
    SceneWick::initUI();
    auto* notice = make<CSEventMaintenanceScene>();
    notice->onTapBackBtn = [this] {
        moveToNextSceneWithSceneStackInfo(SceneStackInfo(SceneType::Sugoroku, TransitionPW::Type::Cut));
    };
    addChild(notice);
}

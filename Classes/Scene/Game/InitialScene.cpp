#include "Scene/Game/InitialScene.h"
#include "Csb/Title/CSInitialScene.h"
#include "SceneManager.h"

using namespace engine;

static const SceneManager::Builder initial(SceneType::Initial, {},
                                           [](const SceneStackInfo&) { return make<InitialScene>(); });

void InitialScene::initUI() {
    SceneWick::initUI();
    auto* popup = make<CSInitialScene>();
    popup->onTapStart = [this] { moveToNextSceneWithSceneStackInfo(SceneStackInfo(SceneType::TutorialTitle)); };
    addChild(popup);
    popup->show();
}

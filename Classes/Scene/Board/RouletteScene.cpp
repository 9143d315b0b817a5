#include "Scene/Board/RouletteScene.h"
#include "Scene/Party/CharaSelectScene.h"
#include "SceneManager.h"

using namespace engine;

static const SceneManager::Builder roulette(SceneType::Roulette, {},
                                            [](const SceneStackInfo&) { return make<RouletteScene>(); });

// The roulette chooses the next town. Then the player gets the party ready for the trip.
void RouletteScene::initUI() {
    SceneWick::initUI();
    _screen = make<CSRouletteScene>();
    _screen->gotoFrameAndPause(0);  // shows the resting roulette until onEnterTransitionDidFinish()
    _screen->getBtnNext()->onTap = [this] {
        moveToNextSceneWithSceneStackInfo(SceneStackInfo(SceneType::CharaSelect, TransitionPW::Type::White,
                                                         CharaSelectScene::Trigger::AfterRoulette));
    };
    addChild(_screen);
}

void RouletteScene::onEnterTransitionDidFinish() {
    SceneWick::onEnterTransitionDidFinish();
    _screen->startWaiting();
}

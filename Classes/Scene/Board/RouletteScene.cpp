#include "Scene/Board/RouletteScene.h"
#include "SceneManager.h"

using namespace engine;

static const SceneManager::Builder roulette(SceneType::Roulette, 0,
                                            [](const SceneStackInfo&) { return make<RouletteScene>(); });

void RouletteScene::initUI() {
    SceneWick::initUI();
    _screen = make<CSRouletteScene>();
    _screen->gotoFrameAndPause(0);
    _screen->getBtnNext()->onTap = [this] {
        constexpr int fromRoulette = 3;
        moveToNextSceneWithSceneStackInfo(
            SceneStackInfo(SceneType::CharaSelect, TransitionPW::Type::White, fromRoulette));
    };
    addChild(_screen);
}

void RouletteScene::onEnterTransitionDidFinish() {
    SceneWick::onEnterTransitionDidFinish();
    _screen->startWaiting();
}

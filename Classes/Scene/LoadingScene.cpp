#include "Scene/LoadingScene.h"
#include "Csb/Common/Game/CSLoadingCircle.h"
#include "Module/UI/SimpleCsb.h"
#include "SceneManager.h"
#include "Service/Game/CommonService.h"
#include "engine/base/Frame.h"
#include <algorithm>

using namespace engine;

LoadingScene::LoadingScene(SceneStackInfo target, bool startsOver)
    : _target(std::move(target)), _startsOver(startsOver), _showsLoading(SceneManager::traitsOf(_target.type).isLarge) {
}

void LoadingScene::moveTo(const SceneStackInfo& target, bool startsOver) {
    auto* loading = make<LoadingScene>(target, startsOver);
    auto* transition = make<TransitionPW>(target.transition, loading, true);
    if (!loading->_showsLoading) transition->setOutAnimation("");  // stay covered until the target is built
    replaceScene(transition);
}

void LoadingScene::afterSceneChange(std::function<void()> function) {
    Scene* shown = runningScene();
    const bool isChanging = dynamic_cast<TransitionScene*>(shown) || dynamic_cast<LoadingScene*>(shown);
    if (isChanging)
        post([function] { afterSceneChange(function); });  // looks again in the next frame
    else
        function();
}

void LoadingScene::initUI() {
    SceneWick::initUI();
    if (_showsLoading) return addChild(make<CSLoading>());
    auto* cutIn = make<SimpleCsb>(TransitionPW::layoutOf(_target.transition));
    cutIn->gotoEndFrameAndPause("in");
    addChild(cutIn);
}

void LoadingScene::onEnterTransitionDidFinish() {
    Scene::onEnterTransitionDidFinish();  // not SceneWick's, whose alerts and listeners are for real screens
    if (_startsOver)
        startOverIfOnline();
    else
        post([self = RefPtr<LoadingScene>(this)] { self->showTarget(); });
}

// Asks the server first: offline, the game could not start again.
void LoadingScene::startOverIfOnline() {
    constexpr float shortest = 2, longest = 30;
    const float timeout = std::clamp(2 * common()->getAnswerTime(), shortest, longest);
    if (!_showsLoading) CSLoadingCircle::create(this);
    scheduleOnce(this, "patience", timeout, [this] { showTarget(); });
    common()->checkMaintainanceStatus(whileAlive(this, [this] {
        if (common()->isOnline()) _target.type = SceneType::Logo;  // which starts the game
        showTarget();
    }));
}

void LoadingScene::showTarget() {
    if (_isTargetShown) return;  // the server has answered after the timeout
    _isTargetShown = true;
    auto* transition = make<TransitionPW>(_target.transition, scenes()->getScene(_target));
    if (!_showsLoading) transition->setInAnimation("");
    replaceScene(transition);
}

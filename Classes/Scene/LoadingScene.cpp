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

bool LoadingScene::isChangingScene() {
    Scene* shown = runningScene();
    return dynamic_cast<TransitionScene*>(shown) || dynamic_cast<LoadingScene*>(shown);
}

void LoadingScene::afterSceneChange(std::function<void()> tell) {
    isChangingScene() ? post([tell] { afterSceneChange(tell); }) : tell();
}

void LoadingScene::initUI() {
    SceneWick::initUI();
    if (_showsLoading) return addChild(make<CSLoading>());
    auto* cutIn = make<SimpleCsb>(TransitionPW::layoutOf(_target.transition));
    cutIn->gotoEndFrameAndPause("in");
    addChild(cutIn);
}

// What a screen does on entering waits for the target: nobody would see it here.
void LoadingScene::onEnterTransitionDidFinish() {
    Scene::onEnterTransitionDidFinish();
    if (!_startsOver) return post([self = RefPtr<LoadingScene>(this)] { self->showTarget(); });
    // Restarts only if the server answers now: offline, the game could not start again, and an earlier answer may be
    // outdated. The timeout depends on how long the last answer took.
    constexpr float usual = 2, longest = 30;
    const float patience = std::clamp(2 * common()->getAnswerTime(), usual, longest);
    if (!_showsLoading) CSLoadingCircle::create(this);
    scheduleOnce(this, "patience", patience, [this] { showTarget(); });
    common()->checkMaintainanceStatus(whileAlive(this, [this] {
        if (common()->isOnline()) _target.type = SceneType::Logo;
        showTarget();
    }));
}

void LoadingScene::showTarget() {
    if (std::exchange(_isDone, true)) return;
    auto* transition = make<TransitionPW>(_target.transition, scenes()->getScene(_target));
    if (!_showsLoading) transition->setInAnimation("");
    replaceScene(transition);
}

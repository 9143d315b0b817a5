#include "Scene/LoadingScene.h"
#include "Csb/Common/Game/CSLoadingCircle.h"
#include "Module/UI/SimpleCsb.h"
#include "SceneManager.h"
#include "Service/Game/CommonService.h"
#include "engine/base/Frame.h"
#include <algorithm>

using namespace engine;

LoadingScene::LoadingScene(SceneStackInfo target, bool restartsGame)
    : _target(std::move(target)), _restartsGame(restartsGame),
      _showsLoading(SceneManager::traitsOf(_target.type).isLarge) {}

// A cut-in, an animated picture, covers the old screen. What the player sees then depends on the next one:
//
//     a large screen:  the cut-in opens, and a loading picture is behind it
//     any other:       the cut-in stays closed until the screen is ready
void LoadingScene::moveTo(const SceneStackInfo& target, bool restartsGame) {
    auto* loading = make<LoadingScene>(target, restartsGame);
    auto* transition = make<TransitionPW>(target.transition, loading, /*withSound=*/true);
    // The transition covers the old screen with a picture, which its out animation would take away again. But without a
    // loading picture, there is nothing to see behind it yet. So it stays, and `loading` then shows the same picture.
    if (!loading->_showsLoading) transition->setOutAnimation("");
    replaceScene(transition);
}

void LoadingScene::callAfterSceneChange(std::function<void()> function) {
    Scene* shown = runningScene();
    const bool isChanging = dynamic_cast<TransitionScene*>(shown) || dynamic_cast<LoadingScene*>(shown);
    if (isChanging)
        post([function] { callAfterSceneChange(function); });  // in the next frame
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
    Scene::onEnterTransitionDidFinish();  // skips SceneWick, which would show alerts on this short-lived scene
    if (_restartsGame)
        restartGameIfOnline();
    else
        post([self = RefPtr<LoadingScene>(this)] { self->openNextScreen(); });
}

// In seconds.
static float timeoutForAnswer() {
    constexpr float min = 2, max = 30;
    return std::clamp(2 * common()->getAnswerTime(), min, max);
}

// When the game has run for long, or when there is new data, it restarts between two screens. Offline, it could not
// start again, so the player then just comes to the next screen.
void LoadingScene::restartGameIfOnline() {
    if (!_showsLoading) CSLoadingCircle::create(this);
    static const std::string answerTimer = "answer_timer";
    scheduleOnce(this, answerTimer, timeoutForAnswer(), [this] { openNextScreen(); });
    auto onAnswer = [this] {
        const bool isTooLate = !isScheduled(this, answerTimer);
        if (isTooLate) return;  // the timer has opened the next screen already
        unschedule(this, answerTimer);
        if (common()->isOnline()) _target.type = SceneType::Logo;  // restarts the game
        openNextScreen();
    };
    // Any request would do: it only finds out whether the server can be reached.
    common()->checkMaintainanceStatus(whileAlive(this, onAnswer));
}

void LoadingScene::openNextScreen() {
    auto* transition = make<TransitionPW>(_target.transition, scenes()->getScene(_target));
    // A transition first covers the screen with a picture, by its in animation. Without a loading picture, this scene
    // already shows that covering picture, so the animation is left out.
    if (!_showsLoading) transition->setInAnimation("");
    replaceScene(transition);
}

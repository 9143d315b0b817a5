#include "Csb/SugorokuScene/Goal/CSGoalScene.h"
#include "Csb/Common/Album/CSPopupShare.h"
#include "Csb/Common/Game/CSBtnCamera.h"
#include "Csb/Common/Party/CharaLooks.h"
#include "GameManager.h"
#include "Service/Board/SugorokuService.h"
#include "SoundManager.h"
#include "Sounds.h"
#include "Utils/StringUtil.h"

using namespace engine;

static constexpr const char* confetti[] = {"Particle_star", "Particle_paper01", "Particle_paper02", "Particle_paper03"};

static int leaderId() { return idOf(sugoroku()->getLeadCharaType()); }
static std::string cheerVoiceOf(int charaId) { return PWUtils::StringUtil::padded(charaId, /*digits=*/2) + "_07"; }

// The screen for the arrival at a trip's destination, where the party's leader cheers.
bool CSGoalScene::init() {
    BaseCsb::init();
    // The confetti flies later, in show().
    for (const char* particles : confetti) need(getCsb(), particles)->setVisible(false);
    getCollision()->setTouchEnabled(false);  // GoalEffect enables taps when the arrival begins
    _tapHint = addPart<CSIconTap>(this, need(getCsb(), "node_icon_tap"));
    auto* camera = addPart<CSBtnCamera>(this, need(getCsb(), "node_btn_camera"));
    camera->onTap = [this] { openPopup(this, make<CSPopupShare>()); };

    _leader = make<SimpleCsb>(charaLayout("Goal_chara", leaderId()));
    need(getCsb(), "node_Goal_chara")->addChild(_leader);
    return true;
}

// ---- The arrival. The frames are those of the layout's animation ----

static constexpr int confettiFrame = 29, cheerFrame = 56, lastFrame = 75;

void CSGoalScene::show(std::function<void()> onShown) {
    _leader->playAnimation("in", [this] { _leader->loopAnimation("wait"); });
    gotoFrameAndPlay(0, cheerFrame, [this, onShown = std::move(onShown)] { playCheerAnimation(onShown); });
    fireAfterFrameCount(confettiFrame, [this] { startConfetti(); });
}

void CSGoalScene::startConfetti() {
    for (const char* particles : confetti) need(getCsb(), particles)->setVisible(true);
}

void CSGoalScene::playCheerAnimation(std::function<void()> onShown) {
    sounds()->playVoice(cheerVoiceOf(leaderId()));
    gotoFrameAndPlay(cheerFrame, lastFrame, [this, onShown = std::move(onShown)] {
        loopAnimation("wait");
        showTapHint(onShown);
    });
}

void CSGoalScene::showTapHint(const std::function<void()>& onShown) {
    _tapHint->show();
    if (onShown) onShown();
}

// Announces a special story. `onShown` is called when the hint to tap appears, not after the tap.
void CSGoalScene::showSPEffect(std::function<void()> onShown) {
    _tapHint->hide();
    auto* effect = make<SimpleCsb>("Goal_SPeve.csb");
    need(getCsb(), "node_Goal_SPeve")->addChild(effect);
    sounds()->playEffect(Sound::bigReward);
    effect->playAnimation("in", [this, effect, onShown = std::move(onShown)] {
        effect->loopAnimation("wait");
        showTapHint(onShown);
    });
}

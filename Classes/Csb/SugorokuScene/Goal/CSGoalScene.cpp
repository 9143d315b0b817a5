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

// Frames of the layout's animation
static constexpr int confettiRains = 29, leaderCheers = 56, lastFrame = 75;

static int leaderId() { return idOf(sugoroku()->getLeadCharaType()); }
static std::string cheerOf(int charaId) { return PWUtils::StringUtil::padded(charaId, 2) + "_07"; }

bool CSGoalScene::init() {
    BaseCsb::init();
    for (const char* particles : confetti) need(getCsb(), particles)->setVisible(false);
    getCollision()->setTouchEnabled(false);
    _tapHint = addPart<CSIconTap>(this, need(getCsb(), "node_icon_tap"));
    auto* camera = addPart<CSBtnCamera>(this, need(getCsb(), "node_btn_camera"));
    camera->onTap = [this] { openPopup(this, make<CSPopupShare>()); };

    _chara = make<SimpleCsb>(charaLayout("Goal_chara", leaderId()));
    need(getCsb(), "node_Goal_chara")->addChild(_chara);
    return true;
}

void CSGoalScene::show(Ended shown) {
    _chara->playAnimation("in", false, [this] { _chara->playAnimation("wait", true); });
    gotoFrameAndPlay(0, leaderCheers, [this, shown = std::move(shown)] { cheer(shown); });
    fireAfterFrameCount(confettiRains, [this] {
        for (const char* particles : confetti) need(getCsb(), particles)->setVisible(true);
    });
}

void CSGoalScene::cheer(Ended shown) {
    sounds()->playVoice(cheerOf(leaderId()));
    gotoFrameAndPlay(leaderCheers, lastFrame, [this, shown = std::move(shown)] {
        playAnimation("wait", true);
        waitForTap(shown);
    });
}

void CSGoalScene::waitForTap(const Ended& shown) {
    _tapHint->show();
    if (shown) shown();
}

void CSGoalScene::showSPEffect(Ended shown) {
    _tapHint->hide();
    auto* effect = make<SimpleCsb>("Goal_SPeve.csb");
    need(getCsb(), "node_Goal_SPeve")->addChild(effect);
    sounds()->playEffect(Sound::bigReward);
    effect->playAnimation("in", false, [this, effect, shown = std::move(shown)] {
        effect->playAnimation("wait", true);
        waitForTap(shown);
    });
}

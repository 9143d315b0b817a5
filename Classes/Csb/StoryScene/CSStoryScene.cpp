#include "Csb/StoryScene/CSStoryScene.h"
#include "Csb/Common/Board/BgEffect.h"
#include "GameManager.h"
#include "Service/Story/StoryService.h"
#include "Utils/StringUtil.h"
#include "engine/draw/Sprite.h"

using namespace engine;

bool CSStoryScene::init() {
    BaseStoryCsb::init();
    _background = make<SimpleCsb>("story_BG.csb");
    need(getCsb(), "BG_node")->addChild(_background);
    _effect = make<BgEffect>();
    need(getCsb(), "effect")->addChild(_effect);
    return true;
}

void CSStoryScene::updateBg(const CommonStoryEntity& line) {
    need<Sprite>(_background->getCsb(), "BG_story_01")
        ->setPicture(PWUtils::StringUtil::format("bg_story_%03d.jpg", line.bg_id));
    _effect->showGroup(line.bg_effect_group);
}

// ---- Speakers ----

static void perform(RealChara* figure, bool talks, int anim, int pose, int face) {
    figure->setAnim(anim, talks);
    figure->setPose(pose);
    figure->setFace(face);
    figure->setTalkingState(talks);
    figure->setZ(talks ? 1 : 0);
}

// Replaces `figure` when the speaker is another character. The same character in other clothes is kept.
OutlineRealChara* CSStoryScene::seat(OutlineRealChara* figure, int charaId, int clothesId) {
    if (figure && figure->isSameChara(charaId)) return figure;
    if (figure) figure->removeFromParent();
    return addChara(StoryCharaSeqDTO(charaId, clothesId));
}

void CSStoryScene::updateCharaState(const CommonStoryEntity& line) {
    constexpr int nobody = -1;
    constexpr float leftX = 160, rightX = 470;
    const bool isAlone = line.right_chara_id == nobody, bothTalk = line.talking_chara == StoryLine::Both;

    _left = seat(_left, line.left_chara_id, line.left_clothes);
    _left->setPosition({isAlone ? centreX : leftX, charaY});
    perform(_left, bothTalk || line.talking_chara == StoryLine::Left, line.left_anim, line.left_pose, line.left_face);

    if (isAlone) {
        if (_right) std::exchange(_right, nullptr)->removeFromParent();
        return;
    }
    _right = seat(_right, line.right_chara_id, line.right_clothes);
    _right->setPosition({rightX, charaY});
    perform(_right, bothTalk || line.talking_chara == StoryLine::Right, line.right_anim, line.right_pose,
            line.right_face);
}

// ---- The speaker's name ----

void CSStoryScene::changeWinByChara(const CommonStoryEntity& line) {
    window()->playAnimation("change", false, [this] { window()->playAnimation("wait", true); });
    window()->updateCharaName(StoryLine::speakerOf(line));
}

// ---- The cut-in picture ----

void CSStoryScene::updateCutinImg(const std::string& picture) {
    if (!_cutin && !picture.empty()) {
        _cutin = make<SimpleCsb>("eve_cutin_img.csb");
        need<Sprite>(_cutin->getCsb(), "comBG/IMG")->setPicture(picture);
        addChild(_cutin);
        _cutin->playAnimation("in");
    } else if (_cutin && picture.empty()) {
        std::exchange(_cutin, nullptr)->leave("out");
    }
}

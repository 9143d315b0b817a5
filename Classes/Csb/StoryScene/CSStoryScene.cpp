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
    _weather = make<BgEffect>();
    need(getCsb(), "effect")->addChild(_weather);
    return true;
}

void CSStoryScene::updateBg(const CommonStoryEntity& line) {
    need<Sprite>(_background->getCsb(), "BG_story_01")
        ->setPicture(PWUtils::StringUtil::format("bg_story_%03d.jpg", line.bg_id));
    _weather->showWeather(line.bg_effect_group);
}

// ---- Speakers ----

static void animate(RealChara* speaker, bool isTalking, int anim, int pose, int face) {
    constexpr int front = 1, back = 0;
    speaker->setAnim(anim, /*play=*/isTalking);
    speaker->setPose(pose);
    speaker->setFace(face);
    speaker->setTalkingState(isTalking);  // a listener is darker and smaller
    speaker->setZ(isTalking ? front : back);
}

// The same character keeps the figure, even if the clothes have changed.
OutlineRealChara* CSStoryScene::replaceSpeakerIfNeeded(OutlineRealChara* speaker, int charaId, int clothesId) {
    if (speaker && speaker->isSameChara(charaId)) return speaker;
    if (speaker) speaker->removeFromParent();
    return addChara(StoryCharaSeqDTO(charaId, clothesId));
}

// For each line of a story, shows one character in the middle, or two at the sides, of whom one may only listen.
void CSStoryScene::updateCharaState(const CommonStoryEntity& line) {
    constexpr int nobody = -1;
    constexpr float leftX = 160, rightX = 470;
    const bool isAlone = line.right_chara_id == nobody;
    const bool isLeftTalking = line.talking_chara == StoryLine::Left || line.talking_chara == StoryLine::Both;
    const bool isRightTalking = line.talking_chara == StoryLine::Right || line.talking_chara == StoryLine::Both;

    _left = replaceSpeakerIfNeeded(_left, line.left_chara_id, line.left_clothes);
    _left->setPosition({isAlone ? centreX : leftX, charaY});
    animate(_left, isLeftTalking, line.left_anim, line.left_pose, line.left_face);

    if (!isAlone) {
        _right = replaceSpeakerIfNeeded(_right, line.right_chara_id, line.right_clothes);
        _right->setPosition({rightX, charaY});
        animate(_right, isRightTalking, line.right_anim, line.right_pose, line.right_face);
    } else if (_right) {  // the second speaker of the previous line
        _right->removeFromParent();
        _right = nullptr;
    }
}

// ---- The speaker's name ----

void CSStoryScene::changeWinByChara(const CommonStoryEntity& line) {
    window()->playAnimation("change", [this] { window()->loopAnimation("wait"); });
    window()->updateCharaName(StoryLine::speakerOf(line));
}

// ---- The cut-in picture ----

// Called for each line of the story. If the line has a picture, this covers the scene until a line has none. If a line
// in between has another picture, that one is ignored.
void CSStoryScene::updateCutinImg(const std::string& picture) {
    if (!_cutin && !picture.empty()) {
        _cutin = make<SimpleCsb>("eve_cutin_img.csb");
        need<Sprite>(_cutin->getCsb(), "comBG/IMG")->setPicture(picture);
        addChild(_cutin);
        _cutin->playAnimation("in");
    } else if (_cutin && picture.empty()) {
        _cutin->leave("out");
        _cutin = nullptr;
    }
}

#include "Csb/Common/Story/RealChara.h"
#include "Csb/Common/Party/BaseChara.h"
#include "Csb/Common/Party/CMCharaBlink.h"
#include "Module/UI/SimpleCsb.h"
#include "Utils/StringUtil.h"
#include <algorithm>
#include <cstring>

using namespace engine;

static constexpr float talkingScale = 0.9f, listeningScale = 0.882f;

static std::string twoDigits(int number) { return PWUtils::StringUtil::padded(number, 2); }

static void showOnly(const std::vector<Node*>& nodes, int index) {
    for (int i = 0; i < static_cast<int>(nodes.size()); ++i) nodes[i]->setVisible(i == index);
}

// The facial effects in this character's layout. Stories choose them by number: 2 is the first in this list, as 1
// stands for a face without an effect.
static std::vector<const char*> faceNames(int charaId) {
    const bool isInParty = charaId <= StoryCharaSeqDTO::lastOfParty;
    if (isInParty || charaId == 8) return {"face_red", "sweat", "face_dark"};
    if (charaId <= 14) return {"sweat", "face_dark"};
    if (charaId == 15) return {"face_red", "sweat"};
    return {};
}

RealChara::RealChara(const StoryCharaSeqDTO& chara) : BaseCsb(chara.csbName), _chara(chara) {}

bool RealChara::init() {
    initCsb();
    return true;
}

static bool carriesLantern(const StoryCharaSeqDTO& chara) { return chara.charaId == 5 && chara.clothesId == 14; }

// The lantern has a layout of its own, as it is animated.
static void addLantern(RealChara* figure) {
    const std::string layout = figure->getCsbName();
    const std::string figureName = layout.substr(0, layout.rfind('.'));
    auto* lantern = make<SimpleCsb>(figureName + "_item.csb");
    lantern->loopAnimation("loop");
    need(figure->getCsb(), "position")->addChild(lantern);
}

// Loads the whole figure. Each costume has a layout of its own, so this is also called when the character changes
// clothes.
void RealChara::initCsb() {
    if (_blinkingEyes) _blinkingEyes->removeFromParent();
    _blinkingEyes = nullptr;
    _poses.clear();
    _facialEffects.clear();
    const bool isNobody = _chara.csbName.empty();  // also a character without a layout
    if (isNobody) {
        clearFigure();
        return;
    }
    changeLayout(_chara.csbName);
    getCsb()->setScale(talkingScale);
    Node* base = find(getCsb(), "base");
    if (!base) return;
    findParts(base);
    const bool isInParty = _chara.charaId <= StoryCharaSeqDTO::lastOfParty;
    if (isInParty) addEyes(base);  // no other character blinks
    if (carriesLantern(_chara)) addLantern(this);
}

void RealChara::clearFigure() {
    if (getCsb()) getCsb()->removeFromParent();
    setCsb(make<Node>());
    addChild(getCsb());
}

static int numberOfPose(const Node* pose) { return std::stoi(pose->name().substr(std::strlen("pose_"))); }

void RealChara::findParts(Node* base) {
    _poses = findMatching(base, "pose_[0-9].");  // "." matches the second digit
    std::ranges::stable_sort(_poses, {}, numberOfPose);
    for (const char* name : faceNames(_chara.charaId))
        if (Node* face = find(base, std::string("head/") + name)) _facialEffects.push_back(face);
}

void RealChara::addEyes(Node* base) {
    const std::string layout = "real_" + twoDigits(_chara.charaId) + ".csb";
    _blinkingEyes = addPart<CMCharaBlink>(this, need(base, "head/eye"), layout);
}

void RealChara::changeClothes(const StoryCharaSeqDTO& chara) {
    _chara = chara;
    initCsb();
}

static bool isAsleep(const StoryCharaSeqDTO& chara, int anim) { return chara.charaId == 4 && anim == 9; }
static bool holdsLetter(const StoryCharaSeqDTO& chara, int anim) { return chara.charaId == 6 && anim == 10; }

static void showLetterInHands(const std::vector<Node*>& poses) {
    constexpr int hands = 4, letter = 5;
    for (int i = 0; i < static_cast<int>(poses.size()); ++i) poses[i]->setVisible(i == hands || i == letter);
}

// Each line of a story gives the characters an animation, where 0 keeps the present one. For a listener, `play` is
// false: the figure does not move, and looks as at the animation's end.
void RealChara::setAnim(int anim, bool play) {
    const bool isNobody = _chara.csbName.empty();
    const bool keepsAnimation = anim == 0;
    if (isNobody || keepsAnimation) return;
    const std::string animation = twoDigits(anim);
    if (_blinkingEyes) _blinkingEyes->stopBlink();
    if (!play) {
        gotoEndFrameAndPause(animation);
        resumeBlinking();
    } else if (isAsleep(_chara, anim)) {
        loopAnimation(animation);  // the eyes do not blink
    } else {
        playAnimation(animation, [this] { resumeBlinking(); });
        if (holdsLetter(_chara, anim)) showLetterInHands(_poses);
    }
}

void RealChara::resumeBlinking() {
    if (!_blinkingEyes) return;
    const bool areEyesOpen = need(_blinkingEyes->getCsb(), "eyes")->isVisible();
    if (areEyesOpen) _blinkingEyes->startBlink();
}

void RealChara::setPose(int pose) {
    if (pose != 0) showOnly(_poses, pose - 1);
}

void RealChara::setFace(int face) {
    constexpr int firstEffect = 2;  // face 1 is neutral, and shows no effect
    if (face != 0) showOnly(_facialEffects, face - firstEffect);
}

void RealChara::setTalkingState(bool talking) {
    constexpr Color shade{220, 209, 226};
    getCsb()->setColor(talking ? Color() : shade);
    getCsb()->setScale(talking ? talkingScale : listeningScale);
}

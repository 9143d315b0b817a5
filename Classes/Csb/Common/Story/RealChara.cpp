#include "Csb/Common/Story/RealChara.h"
#include "Csb/Common/Party/BaseChara.h"
#include "Csb/Common/Party/CMCharaBlink.h"
#include "Module/UI/SimpleCsb.h"
#include "Utils/StringUtil.h"
#include <algorithm>

using namespace engine;

static constexpr float talkingScale = 0.9f, listeningScale = 0.882f;

static std::string twoDigits(int number) { return PWUtils::StringUtil::padded(number, 2); }

static void showOnly(const std::vector<Node*>& nodes, int index) {
    for (int i = 0; i < static_cast<int>(nodes.size()); ++i) nodes[i]->setVisible(i == index);
}

// The node names of a character's facial effects, in the order of their numbers.
static std::vector<const char*> faceNames(int charaId) {
    if (charaId <= 6 || charaId == 8) return {"face_red", "sweat", "face_dark"};
    if (charaId <= 14) return {"sweat", "face_dark"};
    if (charaId == 15) return {"face_red", "sweat"};
    return {};
}

RealChara::RealChara(const StoryCharaSeqDTO& chara) : BaseCsb(chara.csbName), _chara(chara) {}

bool RealChara::init() {
    initCsb();
    return true;
}

void RealChara::initCsb() {
    if (_blink) std::exchange(_blink, nullptr)->removeFromParent();
    _poses.clear();
    _faces.clear();
    if (_chara.csbName.empty()) {
        if (getCsb()) getCsb()->removeFromParent();
        setCsb(make<Node>());
        return addChild(getCsb());
    }
    changeCsb(_chara.csbName);
    getCsb()->setScale(talkingScale);
    if (Node* base = find(getCsb(), "base")) findParts(base);
}

void RealChara::findParts(Node* base) {
    constexpr std::size_t numberAt = 5;  // the index of the number in "pose_01"
    _poses = findMatching(base, "pose_[0-9].");
    std::stable_sort(_poses.begin(), _poses.end(), [](Node* one, Node* other) {
        return std::atoi(one->name().c_str() + numberAt) < std::atoi(other->name().c_str() + numberAt);
    });
    for (const char* name : faceNames(_chara.charaId))
        if (Node* face = find(base, std::string("head/") + name)) _faces.push_back(face);

    if (_chara.charaId <= StoryCharaSeqDTO::lastOfParty)
        _blink = addPart<CMCharaBlink>(this, need(base, "head/eye"), "real_" + twoDigits(_chara.charaId) + ".csb");
    const bool hasLantern = _chara.charaId == 5 && _chara.clothesId == 14;
    if (hasLantern) {
        auto* carried = make<SimpleCsb>(getCsbName().substr(0, getCsbName().rfind('.')) + "_item" + ".csb");
        carried->playAnimation("loop", true);
        need(getCsb(), "position")->addChild(carried);
    }
}

void RealChara::changeClothes(const StoryCharaSeqDTO& chara) {
    _chara = chara;
    initCsb();
}

void RealChara::setAnim(int anim, bool play) {
    if (anim == 0 || _chara.csbName.empty()) return;
    if (_blink) _blink->stopBlink();
    auto blinkAgain = [this] {
        if (_blink && need(_blink->getCsb(), "eyes")->isVisible()) _blink->startBlink();
    };
    if (!play) {
        gotoEndFrameAndPause(twoDigits(anim));
        return blinkAgain();
    }
    const bool isAsleep = _chara.charaId == 4 && anim == 9;
    playAnimation(twoDigits(anim), isAsleep, isAsleep ? Ended() : blinkAgain);
    // This character holds out a letter with both hands, which takes two pose nodes at once.
    if (_chara.charaId == 6 && anim == 10)
        for (int i = 0; i < static_cast<int>(_poses.size()); ++i) _poses[i]->setVisible(i == 4 || i == 5);
}

void RealChara::setPose(int pose) {
    if (pose != 0) showOnly(_poses, pose - 1);
}

void RealChara::setFace(int face) {
    if (face != 0) showOnly(_faces, face - 2);
}

void RealChara::setTalkingState(bool talking) {
    constexpr Color shade{220, 209, 226};
    getCsb()->setColor(talking ? Color() : shade);
    getCsb()->setScale(talking ? talkingScale : listeningScale);
}

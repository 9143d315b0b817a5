#include "Csb/Common/Party/BaseChara.h"
#include "DataModel/Party/OutfitDTO.h"
#include "GameManager.h"
#include "Utils/StringUtil.h"
#include "engine/draw/Sprite.h"

using namespace engine;

static Node* shadowOf(const BaseChara* figure) { return need(figure->getCsb(), "chara/all/shadow"); }

bool BaseChara::init() {
    BaseCsb::init();
    initParts();
    return true;
}

// Called for each new layout.
void BaseChara::initParts() {
    _leftParts.clear();
    _rightParts.clear();
    if (_blink) _blink->removeFromParent();
    _blink = addPart<CMCharaBlink>(this, need(getCsb(), "chara/all/node_head/node_eye"), getCsbName());
    getCollision()->setSwallowingTouches(false);
    getCollision()->setTouchEnabled(true);
    setShy(false);
}

void BaseChara::changeClothes(int clothesId) {
    const OutfitDTO clothes(clothesId);
    if (clothes.id == 0 || !game()->isUnlockedAppVer(clothes)) return;
    const bool hasShadow = shadowOf(this)->isVisible();
    changeCsb(clothes.special_csb.empty() ? _ownLayout : clothes.special_csb + ".csb");
    initParts();
    if (!hasShadow) hideShadow();
    loadSpriteSheet(clothes.plist_name + ".plist");
    const std::string charaId = PWUtils::StringUtil::padded(clothes.chara_id, 2);
    const std::string picturePrefix = "map_chara/" + clothes.plist_name + "/chara_" + charaId + "_";
    setPictures(need(getCsb(), "chara/all/node_body"), picturePrefix);
    setPictures(need(getCsb(), "chara/all/node_head"), picturePrefix);
    const bool isMirrored = scaleX() < 0;
    showSide(isMirrored);
}

// Gives each sprite below `part` the picture of the clothes that has the sprite's name.
void BaseChara::setPictures(Node* part, const std::string& picturePrefix) {
    for (auto& child : part->children()) {
        if (!child->children().empty()) {
            setPictures(child, picturePrefix);
            continue;
        }
        auto* sprite = dynamic_cast<Sprite*>(child.get());
        if (!sprite) continue;
        const std::string& name = child->name();
        if (name.find("left") != std::string::npos) _leftParts.push_back(child);
        if (name.find("right") != std::string::npos) _rightParts.push_back(child);
        if (SpriteFrame frame = findFrame(picturePrefix + name + ".png"))
            sprite->setFrame(frame);
        else
            sprite->setOpacity(0);  // these clothes lack this part
    }
}

void BaseChara::showSide(bool mirrored) {
    for (auto& part : _leftParts) part->setVisible(mirrored);
    for (auto& part : _rightParts) part->setVisible(!mirrored);
}

void BaseChara::setFace(FaceType face, bool loop, Ended ended) {
    constexpr const char* animations[] = {"wait", "wark", "stroke", "expel"};
    _face = face;
    if (face == FaceType::Wait) {
        getActionTimeline()->setSpeed(
            0.5f);  // the next faces keep this speed, until changeClothes() loads a new layout
        _blink->startBlink();
    } else {
        _blink->stopBlink();
    }
    playAnimation(animations[static_cast<int>(face)], loop, std::move(ended));
}

void BaseChara::setShy(bool shy) {
    if (Node* blush = find(getCsb(), "chara/all/node_head/skin_2")) blush->setVisible(shy);
}

void BaseChara::hideShadow() { shadowOf(this)->setVisible(false); }

void BaseChara::adjustInEffect() {
    constexpr float scale = 0.6f;
    setAnchor({0.5f, 0.5f});
    setScale(scale);
    setY(position().y - getSize().height * scale / 2);
}

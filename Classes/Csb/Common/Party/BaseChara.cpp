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

// Called whenever a layout has been loaded, since the parts of the previous one are gone.
void BaseChara::initParts() {
    _leftParts.clear();
    _rightParts.clear();
    if (_blink) _blink->removeFromParent();
    _blink = addPart<CMCharaBlink>(this, need(getCsb(), "chara/all/node_head/node_eye"), getCsbName());
    getCollision()->setSwallowingTouches(false);
    getCollision()->setTouchEnabled(true);
    setShy(false);
}

// Some clothes come with a layout of their own. So this loads the layout anew, and then fills in the clothes' pictures.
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
    setClothesPictures(need(getCsb(), "chara/all/node_body"), picturePrefix);
    setClothesPictures(need(getCsb(), "chara/all/node_head"), picturePrefix);
    const bool isMirrored = scaleX() < 0;
    switchMirroredParts(isMirrored);
}

// Each sprite below `part` shows one piece of the clothes. The picture of the piece has the sprite's name.
void BaseChara::setClothesPictures(Node* part, const std::string& picturePrefix) {
    for (auto& child : part->children()) {
        const bool isGroup = !child->children().empty();
        if (isGroup) {
            setClothesPictures(child, picturePrefix);
            continue;
        }
        auto* sprite = dynamic_cast<Sprite*>(child.get());
        if (!sprite) continue;
        const std::string& name = child->name();
        const bool isLeft = name.find("left") != std::string::npos;
        const bool isRight = name.find("right") != std::string::npos;
        if (isLeft) _leftParts.push_back(child);
        if (isRight) _rightParts.push_back(child);
        if (SpriteFrame frame = findFrame(picturePrefix + name + ".png"))
            sprite->setFrame(frame);
        else
            sprite->setOpacity(0);  // these clothes lack this part
    }
}

void BaseChara::switchMirroredParts(bool isMirrored) {
    for (auto& part : _leftParts) part->setVisible(isMirrored);
    for (auto& part : _rightParts) part->setVisible(!isMirrored);
}

// Plays the animation of an expression. The eyes only blink while the figure waits.
void BaseChara::setFace(FaceType face, bool loop, Ended ended) {
    constexpr const char* animations[] = {"wait", "wark", "stroke", "expel"};  // the layouts spell "walk" like this
    _face = face;
    if (face == FaceType::Wait) {
        // Later expressions are as slow, until changeClothes() loads a new layout.
        constexpr float halfSpeed = 0.5f;
        getActionTimeline()->setSpeed(halfSpeed);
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

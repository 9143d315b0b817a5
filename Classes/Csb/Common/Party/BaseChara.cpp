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

// Called whenever the figure has loaded a layout, which replaces all of its nodes. Adds the blinking eyes, and lets
// touches through to what is behind the figure.
void BaseChara::initParts() {
    _leftParts.clear();  // setClothesPicture() will collect the new parts
    _rightParts.clear();
    if (_blinkingEyes) _blinkingEyes->removeFromParent();
    _blinkingEyes = addPart<CMCharaBlink>(this, need(getCsb(), "chara/all/node_head/node_eye"), getCsbName());
    getCollision()->setSwallowingTouches(false);  // what is behind the figure reacts to the touch, too
    getCollision()->setTouchEnabled(true);
    setShy(false);  // the figure does not blush
}

// Returns how the names of all pictures of these clothes begin.
static std::string picturePrefixOf(const OutfitDTO& clothes) {
    const std::string charaId = PWUtils::StringUtil::padded(clothes.chara_id, 2);
    return "map_chara/" + clothes.plist_name + "/chara_" + charaId + "_";
}

// Dresses the figure in these clothes. Does nothing for clothes that this version of the app does not know.
void BaseChara::changeClothes(int clothesId) {
    const OutfitDTO clothes(clothesId);
    const bool areKnown = clothes.id != 0 && game()->isUnlockedAppVer(clothes);
    if (!areKnown) return;
    const bool hasShadow = shadowOf(this)->isVisible();
    // Some clothes have a layout of their own.
    changeCsb(clothes.special_csb.empty() ? _ownLayout : clothes.special_csb + ".csb");
    initParts();
    if (!hasShadow) hideShadow();  // the new layout shows the shadow again
    loadSpriteSheet(clothes.plist_name + ".plist");
    setClothesPictures(need(getCsb(), "chara/all/node_body"), picturePrefixOf(clothes));
    setClothesPictures(need(getCsb(), "chara/all/node_head"), picturePrefixOf(clothes));
    const bool isMirrored = scaleX() < 0;
    switchMirroredParts(isMirrored);
}

// Finds all sprites in this part of the figure. Each of them shows one piece of the clothes.
void BaseChara::setClothesPictures(Node* part, const std::string& picturePrefix) {
    for (auto& child : part->children()) {
        const bool isGroup = !child->children().empty();
        if (isGroup)
            setClothesPictures(child, picturePrefix);
        else if (auto* piece = dynamic_cast<Sprite*>(child.get()))
            setClothesPicture(piece, picturePrefix);
    }
}

// Shows the picture that has the sprite's name.
void BaseChara::setClothesPicture(Sprite* piece, const std::string& picturePrefix) {
    const std::string& name = piece->name();
    // Some pieces exist twice: a "right" one for the usual figure, and a "left" one for the mirrored figure. Later,
    // switchMirroredParts() hides one of the two.
    const bool isLeft = name.find("left") != std::string::npos;
    const bool isRight = name.find("right") != std::string::npos;
    if (isLeft) _leftParts.push_back(piece);
    if (isRight) _rightParts.push_back(piece);
    if (SpriteFrame frame = findFrame(picturePrefix + name + ".png"))
        piece->setFrame(frame);
    else
        piece->setOpacity(0);  // these clothes lack this piece
}

void BaseChara::switchMirroredParts(bool isMirrored) {
    for (auto& part : _leftParts) part->setVisible(isMirrored);
    for (auto& part : _rightParts) part->setVisible(!isMirrored);
}

// Plays the animation for what the figure does or feels: it waits, walks, enjoys being stroked or is sent away. The
// eyes only blink while the figure waits.
void BaseChara::setFace(FaceType face, bool loop, Ended ended) {
    constexpr const char* animations[] = {"wait", "wark", "stroke", "expel"};  // the layouts spell "walk" like this
    _face = face;
    if (face == FaceType::Wait) {
        constexpr float halfSpeed = 0.5f;  // stays for later animations, until changeClothes()
        getActionTimeline()->setSpeed(halfSpeed);
        _blinkingEyes->startBlink();
    } else {
        _blinkingEyes->stopBlink();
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

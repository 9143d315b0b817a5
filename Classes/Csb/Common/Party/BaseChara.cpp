#include "Csb/Common/Party/BaseChara.h"
#include "DataModel/Party/OutfitDTO.h"
#include "GameManager.h"
#include "Utils/StringUtil.h"
#include "engine/draw/Sprite.h"

using namespace engine;

static Node* shadowOf(const BaseChara* figure) { return need(figure->getCsb(), "chara/all/shadow"); }

bool BaseChara::init() {
    BaseCsb::init();
    prepareLoadedLayout();
    return true;
}

// To be called after each change of the layout, which replaces all nodes of the figure.
void BaseChara::prepareLoadedLayout() {
    if (_blinkingEyes) _blinkingEyes->removeFromParent();
    _blinkingEyes = addPart<CMCharaBlink>(this, need(getCsb(), "chara/all/node_head/node_eye"), getCsbName());
    getCollision()->setSwallowingTouches(false);
    getCollision()->setTouchEnabled(true);
    setShy(false);
}

// Each piece is a sprite that gets another picture when the figure changes clothes.
static void collectPieces(const Node* partOfFigure, std::vector<Sprite*>& pieces) {
    for (auto& child : partOfFigure->children()) {
        const bool isGroup = !child->children().empty();
        if (isGroup)
            collectPieces(child, pieces);
        else if (auto* piece = dynamic_cast<Sprite*>(child.get()))
            pieces.push_back(piece);
    }
}

static std::string picturePrefixOf(const OutfitDTO& clothes) {
    const std::string charaId = PWUtils::StringUtil::padded(clothes.chara_id, 2);
    return "map_chara/" + clothes.plist_name + "/chara_" + charaId + "_";
}

static void showClothes(Sprite* piece, const std::string& picturePrefix) {
    if (SpriteFrame frame = findFrame(picturePrefix + piece->name() + ".png"))
        piece->setFrame(frame);
    else
        piece->setOpacity(0);
}

void BaseChara::replaceLayout(const std::string& layoutFile) {
    const bool hasShadow = shadowOf(this)->isVisible();
    changeLayout(layoutFile);
    prepareLoadedLayout();
    if (!hasShadow) hideShadow();
}

// Dresses the figure: each of its pieces gets the picture for these clothes. Only some clothes need another layout.
void BaseChara::changeClothes(int clothesId) {
    const OutfitDTO clothes(clothesId);
    const bool areKnown = clothes.id != 0 && game()->isUnlockedAppVer(clothes);
    if (!areKnown) return;

    const bool haveSpecialLayout = !clothes.special_csb.empty();
    replaceLayout(haveSpecialLayout ? clothes.special_csb + ".csb" : _ownLayout);

    loadSpriteSheet(clothes.plist_name + ".plist");
    std::vector<Sprite*> pieces;
    collectPieces(need(getCsb(), "chara/all/node_body"), pieces);
    collectPieces(need(getCsb(), "chara/all/node_head"), pieces);
    const std::string picturePrefix = picturePrefixOf(clothes);
    for (Sprite* piece : pieces) showClothes(piece, picturePrefix);

    // Some pieces exist twice, for a figure that looks to the right or to the left. findPairedPieces() remembers them,
    // and setClothesMirrored() shows one of the two.
    findPairedPieces(pieces);
    const bool isMirrored = scaleX() < 0;
    setClothesMirrored(isMirrored);
}

// Some pieces of clothes exist twice: the "right" one is for the usual figure, and the "left" one for the mirrored one.
// setClothesMirrored() shows one of the two.
void BaseChara::findPairedPieces(const std::vector<Sprite*>& pieces) {
    _mirroredPieces.clear();
    _usualPieces.clear();
    for (Sprite* piece : pieces) {
        const bool isLeft = piece->name().find("left") != std::string::npos;
        const bool isRight = piece->name().find("right") != std::string::npos;
        if (isLeft) _mirroredPieces.push_back(piece);
        if (isRight) _usualPieces.push_back(piece);
    }
}

void BaseChara::setClothesMirrored(bool isMirrored) {
    for (auto& piece : _mirroredPieces) piece->setVisible(isMirrored);
    for (auto& piece : _usualPieces) piece->setVisible(!isMirrored);
}

static const char* animationOf(BaseChara::FaceType face) {
    switch (face) {
    case BaseChara::FaceType::Wait: return "wait";
    case BaseChara::FaceType::Walk: return "wark";  // the layouts spell "walk" like this
    case BaseChara::FaceType::Stroke: return "stroke";
    case BaseChara::FaceType::Expel: return "expel";
    }
    return "";
}

// A "face" is all that the figure does at a time: it waits, walks, smiles or is surprised.
void BaseChara::setFace(FaceType face, bool loop, Ended ended) {
    _face = face;
    if (face == FaceType::Wait) {
        constexpr float halfSpeed = 0.5f;
        // Also slows down what the figure does next, until it changes clothes. That is on purpose: all figures on a
        // board wait before they walk, and would move their legs too fast otherwise.
        getActionTimeline()->setSpeed(halfSpeed);
        _blinkingEyes->startBlink();
    } else {
        _blinkingEyes->stopBlink();
    }
    playAnimation(animationOf(face), loop, std::move(ended));
}

void BaseChara::setShy(bool shy) {
    if (Node* blush = find(getCsb(), "chara/all/node_head/skin_2")) blush->setVisible(shy);
}

void BaseChara::hideShadow() { shadowOf(this)->setVisible(false); }

void BaseChara::adjustInEffect(float scale) {
    setAnchor({0.5f, 0.5f});
    setScale(scale);
    setY(position().y - getSize().height * scale / 2);
}

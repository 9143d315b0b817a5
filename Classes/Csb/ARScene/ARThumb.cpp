#include "Csb/ARScene/ARThumb.h"
#include "Csb/Common/Party/SubChara.h"
#include "Element/Sugoroku/SGChara.h"
#include "Utils/CharaUtil.h"
#include "engine/draw/Sprite.h"

using namespace engine;
using Type = ARImageDTO::Type;

static const std::string pictureName = "picture";

// Null for a character of the stories, and for an empty card.
static BaseChara* createFigure(const ARImageDTO& chara) {
    if (chara.type == Type::Chara) return make<SGChara>(chara.charaType, chara.clothesId);
    if (chara.type == Type::SubChara) return make<SubChara>(chara.subCharaType);
    return nullptr;
}

// Puts a character on the card by which the player chooses who appears in an AR photo, and in which clothes.
void ARThumb::show(Node* card, const ARImageDTO& chara) const {
    Node* figurePlace = need(card, "chara_node");
    figurePlace->removeAllChildren();
    if (Node* oldPicture = card->child(pictureName)) oldPicture->removeFromParent();

    if (BaseChara* figure = createFigure(chara))  // of the party, or a sub character
        addFigure(figurePlace, figure);
    else  // a character of the stories, or an empty card
        addPicture(card, chara.storyCharaSeq);
}

void ARThumb::addFigure(Node* place, BaseChara* figure) const {
    figure->setScale(figureScale);
    figure->setY(figureY);
    figure->gotoFrameAndPause(0);
    figure->hideShadow();
    place->addChild(figure);
}

// Shows a character of the stories as a still picture, with the head just below the card's upper edge.
void ARThumb::addPicture(Node* card, const StoryCharaSeqDTO& chara) const {
    if (chara.imageName.empty()) return;
    auto* picture = make<Sprite>(chara.imageName);
    if (!picture) return;
    const float spaceAboveHead = ZutaUtils::CharaUtil::getStoryCharaDefaultOffsetHeightFromTop(chara.charaId);
    // Above the head, the picture is empty. This part sticks out above the card, which cuts it off. In a scaled-down
    // picture, it is less high, so that the head would stick out, too: there, `gapAboveHead` lowers the picture.
    const float upperEdgeOfPicture = card->size().height + spaceAboveHead - gapAboveHead;
    picture->setAnchor({0.5f, 1});
    picture->setScale(pictureScale);
    picture->setPosition({card->size().width / 2, upperEdgeOfPicture});
    card->addChild(picture, /*z=*/0, pictureName);
}

#include "Csb/ARScene/ARThumb.h"
#include "Csb/Common/Party/SubChara.h"
#include "Element/Sugoroku/SGChara.h"
#include "Utils/CharaUtil.h"
#include "engine/draw/Sprite.h"

using namespace engine;
using Type = ARImageDTO::Type;

static const std::string pictureName = "picture";

// Returns null for a character of the stories, and for an empty card.
static BaseChara* createFigure(const ARImageDTO& chara) {
    if (chara.type == Type::Chara) return make<SGChara>(chara.charaType, chara.clothesId);
    if (chara.type == Type::SubChara) return make<SubChara>(chara.subCharaType);
    return nullptr;
}

// Shows this character on the card instead of the previous one: a small figure or, for characters of the stories, a
// still picture.
void ARThumb::show(Node* card, const ARImageDTO& chara) const {
    Node* figurePlace = need(card, "chara_node");
    figurePlace->removeAllChildren();
    if (Node* oldPicture = card->child(pictureName)) oldPicture->removeFromParent();

    if (BaseChara* figure = createFigure(chara))  // null: a story character or nobody
        addFigure(figurePlace, figure);
    else
        addPicture(card, chara.storyCharaSeq);  // does nothing for an empty place
}

void ARThumb::addFigure(Node* place, BaseChara* figure) const {
    figure->setScale(figureScale);
    figure->setY(figureY);
    figure->gotoFrameAndPause(0);  // the figure stands still
    figure->hideShadow();
    place->addChild(figure);
}

// Adds the still picture of a story character, with the head just below the card's upper edge.
void ARThumb::addPicture(Node* card, const StoryCharaSeqDTO& chara) const {
    if (chara.imageName.empty()) return;  // the card stays empty
    auto* picture = make<Sprite>(chara.imageName);
    if (!picture) return;  // the file is missing
    const float spaceAboveHead = ZutaUtils::CharaUtil::getStoryCharaDefaultOffsetHeightFromTop(chara.charaId);
    // The empty part above the head may reach beyond the card's upper edge, and is then cut off.
    const float upperEdgeOfPicture = card->size().height + spaceAboveHead - gapAboveHead;
    picture->setAnchor({0.5f, 1});  // the position is the middle of the picture's upper edge
    picture->setScale(pictureScale);
    picture->setPosition({card->size().width / 2, upperEdgeOfPicture});
    card->addChild(picture, /*z=*/0, pictureName);
}

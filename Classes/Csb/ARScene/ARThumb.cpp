#include "Csb/ARScene/ARThumb.h"
#include "Csb/Common/Party/SubChara.h"
#include "Element/Sugoroku/SGChara.h"
#include "Utils/CharaUtil.h"
#include "engine/draw/Sprite.h"

using namespace engine;
using Type = ARImageDTO::Type;

static BaseChara* createFigure(const ARImageDTO& chara) {
    if (chara.type == Type::Chara) return make<SGChara>(chara.charaType, chara.clothesId);
    if (chara.type == Type::SubChara) return make<SubChara>(chara.subCharaType);
    return nullptr;
}

void ARThumb::show(Node* card, const ARImageDTO& chara) const {
    const std::string pictureName = "picture";
    Node* figurePlace = need(card, "chara_node");
    figurePlace->removeAllChildren();
    if (Node* oldPicture = card->child(pictureName)) oldPicture->removeFromParent();

    if (BaseChara* figure = createFigure(chara)) {
        figure->setScale(figureScale);
        figure->setY(figureY);
        figure->gotoFrameAndPause(0);
        figure->hideShadow();
        figurePlace->addChild(figure);
        return;
    }
    const StoryCharaSeqDTO& storyChara = chara.storyCharaSeq;
    auto* picture = storyChara.imageName.empty() ? nullptr : make<Sprite>(storyChara.imageName);
    if (!picture) return;  // an empty card
    const float spaceAboveHead = ZutaUtils::CharaUtil::getStoryCharaDefaultOffsetHeightFromTop(storyChara.charaId);
    picture->setAnchor({0.5f, 1});
    picture->setScale(pictureScale);
    picture->setPosition({card->size().width / 2, card->size().height + spaceAboveHead - pictureDrop});
    card->addChild(picture, 0, pictureName);
}

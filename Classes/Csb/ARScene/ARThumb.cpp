#include "Csb/ARScene/ARThumb.h"
#include "Csb/Common/Party/SubChara.h"
#include "Element/Sugoroku/SGChara.h"
#include "Utils/CharaUtil.h"
#include "engine/draw/Sprite.h"

using namespace engine;
using Type = ARImageDTO::Type;

static BaseChara* figureOf(const ARImageDTO& who) {
    if (who.type == Type::Chara) return make<SGChara>(who.charaType, who.clothesId);
    return who.type == Type::SubChara ? make<SubChara>(who.subCharaType) : nullptr;
}

void ARThumb::show(Node* window, const ARImageDTO& who) const {
    const std::string pictureName = "picture";
    Node* place = need(window, "chara_node");
    place->removeAllChildren();
    if (Node* old = window->child(pictureName)) old->removeFromParent();

    if (BaseChara* figure = figureOf(who)) {
        figure->setScale(figureScale);
        figure->setY(figureY);
        figure->gotoFrameAndPause(0);
        figure->hideShadow();
        return place->addChild(figure);
    }
    const StoryCharaSeqDTO& chara = who.storyCharaSeq;
    auto* picture = chara.imageName.empty() ? nullptr : make<Sprite>(chara.imageName);
    if (!picture) return;
    const float above = ZutaUtils::CharaUtil::getStoryCharaDefaultOffsetHeightFromTop(chara.charaId);
    picture->setAnchor({0.5f, 1});
    picture->setScale(pictureScale);
    picture->setPosition({window->size().width / 2, window->size().height + above - pictureDrop});
    window->addChild(picture, 0, pictureName);
}

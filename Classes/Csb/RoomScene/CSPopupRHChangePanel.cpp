#include "Csb/RoomScene/CSPopupRHChangePanel.h"
#include "Csb/Common/SubChara.h"
#include "Utils/ZutaUtils.h"
#include "engine/draw/Sprite.h"
#include "engine/ui/Panel.h"

using namespace engine;

bool CSPopupRHChangePanel::init() {
    BaseCsb::init();
    playAnimation(_state == CSCharaPanel::State::WithoutNumber2 ? "no_No_2" : "no_No");
    need(getCsb(), "angle/all/Text_No2")->setVisible(false);
    for (std::string look : {"charaBG_off", "charaBG_on", "pause"})
        need<Sprite>(getCsb(), "angle/all/" + look)->setPicture(getFolder() + "CharaSelect_" + look + ".png");

    auto* collision = need<Panel>(getCsb(), "angle/all/collision");
    Node* placeholder = need(collision, "charaIMG");
    if (Node* figure = makeFigure(placeholder)) collision->addChild(figure);
    placeholder->removeFromParent();
    collision->setClipping(true);
    collision->onTouch([this](Widget*, TouchPhase phase) {
        if (phase == TouchPhase::Ended && onSelect) onSelect(_who);
    });
    collision->setSwallowingTouches(false);
    setTouchEnabled(false);
    return true;
}

void CSPopupRHChangePanel::setTouchEnabled(bool enabled) {
    need<Widget>(getCsb(), "angle/all/collision")->setTouchEnabled(enabled);
}

std::string CSPopupRHChangePanel::getFolder() const {
    int chara = _who.type == ARImageDTO::Type::Chara        ? static_cast<int>(_who.charaType) + 1
                : _who.type == ARImageDTO::Type::StoryChara ? _who.storyCharaSeq.charaId
                                                            : 0;
    bool isTraveller = chara >= 1 && chara <= 6;
    return "material/CharaSelect/" + (isTraveller ? "0" + std::to_string(chara) : "sub_chara") + "/";
}

Node* CSPopupRHChangePanel::makeFigure(Node* placeholder) const {
    constexpr float belowPlaceholder = 120, scale = 0.6f;
    if (_who.type == ARImageDTO::Type::StoryChara) {
        auto* picture = make<Sprite>(_who.storyCharaSeq.imageName);
        if (!picture) return nullptr;
        Size card = placeholder->parent()->size();
        float overhang = ZutaUtils::CharaUtil::getStoryCharaDefaultOffsetHeightFromTop(_who.storyCharaSeq.charaId);
        picture->setAnchor({0.5f, 1});
        picture->setPosition({card.width / 2, card.height + overhang});
        return picture;
    }
    BaseChara* figure = _who.type == ARImageDTO::Type::Chara
                            ? static_cast<BaseChara*>(make<SGChara>(_who.charaType, _who.clothesId))
                            : make<SubChara>(_who.subCharaType);
    figure->setScale(scale);
    figure->setPosition(placeholder->position() - Vec2{0, belowPlaceholder});
    figure->getCollision()->setTouchEnabled(false);
    figure->gotoFrameAndPause(0);
    return figure;
}

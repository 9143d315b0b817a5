#include "Csb/Common/Game/CSPopupRHChangePanel.h"
#include "Csb/Common/Party/SubChara.h"
#include "Module/UI/TapGuard.h"
#include "Utils/CharaUtil.h"
#include "engine/draw/Sprite.h"

using namespace engine;
using Type = ARImageDTO::Type;

static bool isTraveller(int storyChara) { return storyChara >= 1 && storyChara <= StoryCharaSeqDTO::lastOfParty; }

// The traveller whose colours the card uses. For other characters this is the first one, whose colours are not shown.
static CharaType travellerOf(const ARImageDTO& chara) {
    const int storyChara = chara.storyCharaSeq.charaId;
    return isTraveller(storyChara) ? charaOf(storyChara) : chara.charaType;
}

CSPopupRHChangePanel::CSPopupRHChangePanel(const ARImageDTO& chara, State state, Node* drawn)
    : CSCharaPanel(0, travellerOf(chara), state, {}, drawn), _shownChara(chara) {}

CSPopupRHChangePanel* CSPopupRHChangePanel::createStoryCharaPanel(int storyChara) {
    return make<CSPopupRHChangePanel>(ARImageDTO(StoryCharaSeqDTO(storyChara, StoryCharaSeqDTO::usualClothes)),
                                      State::WithoutNumber2);
}

bool CSPopupRHChangePanel::init() {
    CSCharaPanel::init();
    setTouchEnabled(false);
    return true;
}

void CSPopupRHChangePanel::setOnSelect(std::function<void()> selected) {
    onTapInList(need<Widget>(getCsb(), "angle/all/collision"), std::move(selected));
}

bool CSPopupRHChangePanel::showsTraveller() const {
    return _shownChara.type == Type::Chara || isTraveller(_shownChara.storyCharaSeq.charaId);
}

void CSPopupRHChangePanel::initBGImage() {
    if (showsTraveller()) {
        CSCharaPanel::initBGImage();
        return;
    }
    const std::string on = "material/CharaSelect/sub_chara/CharaSelect_charaBG_on.png";
    const std::string off = "material/CharaSelect/sub_chara/CharaSelect_charaBG_off.png";
    need<Sprite>(getCsb(), "angle/all/charaBG_off")->setPicture(getState() == State::WithoutNumber2 ? off : on);
    need<Sprite>(getCsb(), "angle/all/charaBG_on")->setPicture(on);
    need<Sprite>(getCsb(), "angle/all/pause")->setPicture(on);
}

void CSPopupRHChangePanel::initCharaCsb() {
    constexpr float raiseOfSubChara = 40;  // these figures are shorter than those of travellers
    if (_shownChara.type == Type::StoryChara) {
        setRealCharaThumbnail();
    } else if (_shownChara.type == Type::Chara) {
        placeFigure(make<SGChara>(_shownChara.charaType, _shownChara.clothesId));
    } else {
        auto* figure = make<SubChara>(_shownChara.subCharaType);
        placeFigure(figure);
        figure->setY(figure->position().y + raiseOfSubChara);
    }
}

void CSPopupRHChangePanel::setRealCharaThumbnail() {
    Node* frame = need(getCsb(), "angle/all/collision");
    frame->removeChild("charaIMG");
    const StoryCharaSeqDTO& chara = _shownChara.storyCharaSeq;
    auto* picture = chara.imageName.empty() ? nullptr : make<Sprite>(chara.imageName);
    if (!picture) return;
    const float offsetFromTop = ZutaUtils::CharaUtil::getStoryCharaDefaultOffsetHeightFromTop(chara.charaId);
    picture->setAnchor({0.5f, 1});
    picture->setPosition({frame->size().width / 2, frame->size().height + offsetFromTop});
    frame->addChild(picture);
}

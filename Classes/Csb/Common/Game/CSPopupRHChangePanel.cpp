#include "Csb/Common/Game/CSPopupRHChangePanel.h"
#include "Csb/Common/Party/SubChara.h"
#include "Module/UI/TapGuard.h"
#include "Utils/CharaUtil.h"
#include "engine/draw/Sprite.h"

using namespace engine;
using Type = ARImageDTO::Type;

static bool isTraveller(int storyChara) { return storyChara >= 1 && storyChara <= StoryCharaSeqDTO::lastOfParty; }

// The main character whose colours the card uses.
static CharaType ownerOf(const ARImageDTO& who) {
    const int storyChara = who.storyCharaSeq.charaId;
    return isTraveller(storyChara) ? charaOf(storyChara) : who.charaType;
}

CSPopupRHChangePanel::CSPopupRHChangePanel(const ARImageDTO& who, State state, Node* drawn)
    : CSCharaPanel(0, ownerOf(who), state, {}, drawn), _who(who) {}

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

bool CSPopupRHChangePanel::isOfParty() const {
    return _who.type == Type::Chara || isTraveller(_who.storyCharaSeq.charaId);
}

void CSPopupRHChangePanel::initBGImage() {
    if (isOfParty()) return CSCharaPanel::initBGImage();
    const std::string on = "material/CharaSelect/sub_chara/CharaSelect_charaBG_on.png",
                      off = "material/CharaSelect/sub_chara/CharaSelect_charaBG_off.png";
    need<Sprite>(getCsb(), "angle/all/charaBG_off")->setPicture(getState() == State::WithoutNumber2 ? off : on);
    need<Sprite>(getCsb(), "angle/all/charaBG_on")->setPicture(on);
    need<Sprite>(getCsb(), "angle/all/pause")->setPicture(on);
}

void CSPopupRHChangePanel::initCharaCsb() {
    if (_who.type == Type::StoryChara) return setRealCharaThumbnail();
    if (_who.type == Type::Chara) return placeFigure(make<SGChara>(_who.charaType, _who.clothesId));
    auto* figure = make<SubChara>(_who.subCharaType);
    placeFigure(figure);
    constexpr float lift = 40;  // guests are shorter than travellers
    figure->setY(figure->position().y + lift);
}

void CSPopupRHChangePanel::setRealCharaThumbnail() {
    Node* frame = need(getCsb(), "angle/all/collision");
    frame->removeChild("charaIMG");
    const StoryCharaSeqDTO& chara = _who.storyCharaSeq;
    auto* picture = chara.imageName.empty() ? nullptr : make<Sprite>(chara.imageName);
    if (!picture) return;
    const float above = ZutaUtils::CharaUtil::getStoryCharaDefaultOffsetHeightFromTop(chara.charaId);
    picture->setAnchor({0.5f, 1});
    picture->setPosition({frame->size().width / 2, frame->size().height + above});
    frame->addChild(picture);
}

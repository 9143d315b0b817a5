#include "Csb/Common/Game/CSPopupRHChangePanel.h"
#include "Csb/Common/Party/SubChara.h"
#include "Module/UI/TapGuard.h"
#include "Utils/CharaUtil.h"
#include "engine/draw/Sprite.h"

using namespace engine;
using Type = ARImageDTO::Type;

static bool isTraveller(int storyChara) { return storyChara >= 1 && storyChara <= StoryCharaSeqDTO::lastOfParty; }

// Returns the traveller whose colours the card shows. Other characters have neutral cards, so for them the result is
// any traveller.
static CharaType travellerOf(const ARImageDTO& chara) {
    const int storyChara = chara.storyCharaSeq.charaId;
    return isTraveller(storyChara) ? charaOf(storyChara) : chara.charaType;
}

CSPopupRHChangePanel::CSPopupRHChangePanel(const ARImageDTO& chara, State state, Node* layoutNode)
    : CSCharaPanel(0, travellerOf(chara), state, {}, layoutNode), _shownChara(chara) {}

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

// Sets the card's backgrounds for its states: not selected, selected and resting. All characters who are no travellers
// share the same ones.
void CSPopupRHChangePanel::initBGImage() {
    if (showsTraveller()) {
        CSCharaPanel::initBGImage();  // in the traveller's colours
        return;
    }
    const std::string bright = "material/CharaSelect/sub_chara/CharaSelect_charaBG_on.png";
    const std::string pale = "material/CharaSelect/sub_chara/CharaSelect_charaBG_off.png";
    const bool isPale = getState() == State::WithoutNumber2;  // WithoutNumber has the bright background
    need<Sprite>(getCsb(), "angle/all/charaBG_off")->setPicture(isPale ? pale : bright);
    need<Sprite>(getCsb(), "angle/all/charaBG_on")->setPicture(bright);
    need<Sprite>(getCsb(), "angle/all/pause")->setPicture(bright);
}

// Called when the card is created. Shows a story character as a still picture, and a traveller or a sub character as a
// small figure.
void CSPopupRHChangePanel::initCharaCsb() {
    constexpr float raiseOfSubChara = 40;  // these figures are shorter than those of travellers
    if (_shownChara.type == Type::StoryChara) {
        setRealCharaThumbnail();
    } else if (_shownChara.type == Type::Chara) {  // a traveller
        replacePlaceholderBy(make<SGChara>(_shownChara.charaType, _shownChara.clothesId));
    } else {  // a sub character
        auto* figure = make<SubChara>(_shownChara.subCharaType);
        replacePlaceholderBy(figure);
        figure->setY(figure->position().y + raiseOfSubChara);
    }
}

// Shows a story character's still picture. The head is at the upper edge of the card, so that the face is visible.
void CSPopupRHChangePanel::setRealCharaThumbnail() {
    Node* frame = need(getCsb(), "angle/all/collision");
    frame->removeChild("charaIMG");  // the placeholder for a small figure
    const StoryCharaSeqDTO& chara = _shownChara.storyCharaSeq;
    auto* picture = chara.imageName.empty() ? nullptr : make<Sprite>(chara.imageName);
    if (!picture) return;
    const float spaceAboveHead = ZutaUtils::CharaUtil::getStoryCharaDefaultOffsetHeightFromTop(chara.charaId);
    picture->setAnchor({0.5f, 1});  // the position is the middle of the picture's upper edge
    picture->setPosition({frame->size().width / 2, frame->size().height + spaceAboveHead});
    frame->addChild(picture);
}

#include "Csb/Common/Game/CSPopupRHChangePanel.h"
#include "Csb/Common/Party/SubChara.h"
#include "Module/UI/TapGuard.h"
#include "Utils/CharaUtil.h"
#include "engine/draw/Sprite.h"

using namespace engine;
using Type = ARImageDTO::Type;

static bool isPartyMember(int storyChara) { return storyChara >= 1 && storyChara <= StoryCharaSeqDTO::lastOfParty; }

// The party member whose colours the card gets. For all other characters, the card has neutral colours.
static CharaType charaOnCard(const ARImageDTO& chara) {
    const int storyChara = chara.storyCharaSeq.charaId;
    return isPartyMember(storyChara) ? charaOf(storyChara) : chara.charaType;
}

CSPopupRHChangePanel::CSPopupRHChangePanel(const ARImageDTO& chara, State state, Node* layoutNode)
    : CSCharaPanel(0, charaOnCard(chara), state, {}, layoutNode), _shownChara(chara) {}

CSPopupRHChangePanel* CSPopupRHChangePanel::createStoryCharaPanel(int storyChara) {
    return make<CSPopupRHChangePanel>(ARImageDTO(StoryCharaSeqDTO(storyChara, StoryCharaSeqDTO::usualClothes)),
                                      State::PaleWithoutNumber);
}

bool CSPopupRHChangePanel::init() {
    CSCharaPanel::init();
    setTouchEnabled(false);
    return true;
}

void CSPopupRHChangePanel::setOnSelect(std::function<void()> selected) {
    onTapInList(need<Widget>(getCsb(), "angle/all/collision"), std::move(selected));
}

bool CSPopupRHChangePanel::showsPartyMember() const {
    return _shownChara.type == Type::Chara || isPartyMember(_shownChara.storyCharaSeq.charaId);
}

// A card has two backgrounds, a pale and a bright one. Its state decides which of them is visible.
void CSPopupRHChangePanel::initBGImage() {
    if (showsPartyMember()) {
        CSCharaPanel::initBGImage();
        return;
    }
    // Each member of the party has backgrounds of its own. All other characters share these.
    auto* pale = need<Sprite>(getCsb(), "angle/all/charaBG_off");
    auto* bright = need<Sprite>(getCsb(), "angle/all/charaBG_on");
    pale->setPicture("material/CharaSelect/sub_chara/CharaSelect_charaBG_off.png");
    bright->setPicture("material/CharaSelect/sub_chara/CharaSelect_charaBG_on.png");
}

// The base class only has figures for the party, but these cards show any character.
void CSPopupRHChangePanel::initCharaCsb() {
    constexpr float raiseOfSubChara = 40;  // these figures are shorter than those of the party
    if (_shownChara.type == Type::StoryChara) {
        setRealCharaThumbnail();
    } else if (_shownChara.type == Type::Chara) {  // a character of the party
        replacePlaceholderBy(make<SGChara>(_shownChara.charaType, _shownChara.clothesId));
    } else {
        auto* figure = make<SubChara>(_shownChara.subCharaType);
        replacePlaceholderBy(figure);
        figure->setY(figure->position().y + raiseOfSubChara);
    }
}

// Shows a character of the stories as a still picture. The card cuts off the picture's empty part above the head.
void CSPopupRHChangePanel::setRealCharaThumbnail() {
    Node* frame = need(getCsb(), "angle/all/collision");
    frame->removeChild("charaIMG");  // the layout's placeholder
    const StoryCharaSeqDTO& chara = _shownChara.storyCharaSeq;
    auto* picture = chara.imageName.empty() ? nullptr : make<Sprite>(chara.imageName);
    if (!picture) return;
    const float spaceAboveHead = ZutaUtils::CharaUtil::getStoryCharaDefaultOffsetHeightFromTop(chara.charaId);
    picture->setAnchor({0.5f, 1});
    picture->setPosition({frame->size().width / 2, frame->size().height + spaceAboveHead});
    frame->addChild(picture);
}

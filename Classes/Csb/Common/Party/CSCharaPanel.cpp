#include "Csb/Common/Party/CSCharaPanel.h"
#include "Csb/Common/Party/CharaColors.h"
#include "Utils/MathUtil.h"
#include "engine/draw/Sprite.h"
#include "engine/ui/Text.h"

using namespace engine;

CSCharaPanel::CSCharaPanel(int index, CharaType chara, State state, const CharaGrid& grid, Node* layoutNode)
    : BaseCsb("CS_change.csb", layoutNode), _index(index), _chara(chara), _state(state), _grid(grid) {}

// The card shows a character and, as a number, the character's place in the party.
bool CSCharaPanel::init() {
    BaseCsb::init();
    need<Widget>(getCsb(), "angle/all/collision")->setTouchFunction([this](Widget*, TouchPhase phase) {
        onTapPanel(phase);
    });
    const float tilt = PWUtils::MathUtil::getRandomReal(-1.f, 1.f);  // in degrees
    need(getCsb(), "angle")->setRotation(tilt);
    setIndex(_index);  // writes the number on the card
    setState(_state);
    setPosition(getCharaPanelPosition());
    initBGImage();
    initCharaCsb();
    initTextColors();
    return true;
}

void CSCharaPanel::initTextColors() {
    constexpr struct {
        Color number, level;
    } colors[] = {// indexed by CharaType
                  {{231, 82, 76}, {231, 82, 76}}, {{37, 105, 176}, {37, 105, 176}}, {{74, 163, 60}, {74, 163, 60}},
                  {{87, 59, 143}, {87, 59, 143}}, {{249, 205, 10}, {251, 171, 0}},  {{233, 59, 186}, {233, 59, 186}}};
    const auto index = static_cast<std::size_t>(_chara);
    if (index >= std::size(colors)) return;  // not in the party
    need<Text>(getCsb(), "angle/all/Text_No")->setTextColor(colors[index].number);
    need<Text>(getCsb(), "angle/all/Text_No2")->setTextColor(colors[index].level);
}

std::string CSCharaPanel::getStateAnimation() const {
    constexpr const char* animations[] = {"UnSelect", "Select", "Pause", "Goal", "Goal_UnSelect", "no_No", "no_No_2"};
    return animations[static_cast<int>(_state)];
}

void CSCharaPanel::setState(State state) {
    _state = state;
    playAnimation(getStateAnimation());
}

void CSCharaPanel::setTouchEnabled(bool enabled) {
    need<Widget>(getCsb(), "angle/all/collision")->setTouchEnabled(enabled);
}

void CSCharaPanel::updateLevelStr(int level) {
    need<Text>(getCsb(), "angle/all/Text_No2")->setText("Lv." + std::to_string(level));
}

void CSCharaPanel::setIndex(int index) {
    _index = index;
    need<Text>(getCsb(), "angle/all/Text_No")->setText(std::to_string(index + 1));
}

void CSCharaPanel::initBGImage() {
    const std::string picturePrefix = pictureFolderOf(_chara) + "CharaSelect_";
    for (std::string name : {"charaBG_off", "charaBG_on", "pause"})
        need<Sprite>(getCsb(), "angle/all/" + name)->setPicture(picturePrefix + name + ".png");
}

void CSCharaPanel::initCharaCsb() {
    _figure = make<SGChara>(_chara);
    replacePlaceholderBy(_figure);
}

void CSCharaPanel::replacePlaceholderBy(BaseChara* figure) {
    constexpr float belowPlaceholder = 120;  // a figure's origin is at its feet, the placeholder's in its middle
    Node* placeholder = need(getCsb(), "angle/all/collision/charaIMG");
    figure->setScale(0.6f);
    figure->setPosition({placeholder->position().x, placeholder->position().y - belowPlaceholder});
    figure->gotoFrameAndPause(0);
    placeholder->removeFromParent();
    need(getCsb(), "angle/all/collision")->addChild(figure);
}

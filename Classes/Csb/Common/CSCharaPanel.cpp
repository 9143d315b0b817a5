#include "Csb/Common/CSCharaPanel.h"
#include "Utils/MathUtil.h"
#include "engine/draw/Sprite.h"
#include "engine/ui/Text.h"

using namespace engine;

Vec2 CharaGrid::centre(int index) const {
    constexpr int columns = 3;
    float left = (area.width - columns * panel.width - (columns - 1) * spacing) / 2;
    auto column = static_cast<float>(index % columns), row = static_cast<float>(index / columns);
    return {left + panel.width / 2 + (panel.width + spacing) * column,
            area.height - top - panel.height / 2 - (panel.height + spacing) * row};
}

int CharaGrid::nearest(Vec2 place, int count) const {
    int found = 0;
    for (int i = 1; i < count; ++i)
        if (centre(i).distance(place) < centre(found).distance(place)) found = i;
    return found;
}

CSCharaPanel::CSCharaPanel(int index, CharaType chara, State state, const CharaGrid& grid)
    : BaseCsb("CS_change.csb"), _index(index), _chara(chara), _state(state), _grid(grid) {}

bool CSCharaPanel::init() {
    BaseCsb::init();
    need<Widget>(getCsb(), "angle/all/collision")->onTouch([this](Widget*, TouchPhase phase) { onTapPanel(phase); });
    need(getCsb(), "angle")->setRotation(PWUtils::MathUtil::getRandomReal(-1.f, 1.f));
    setIndex(_index);
    setState(_state);
    setPosition(getCharaPanelPosition());
    initBGImage();
    initCharaCsb();

    constexpr struct {
        Color number, level;
    } colours[] = {{{231, 82, 76}, {231, 82, 76}}, {{37, 105, 176}, {37, 105, 176}}, {{74, 163, 60}, {74, 163, 60}},
                   {{87, 59, 143}, {87, 59, 143}}, {{249, 205, 10}, {251, 171, 0}},  {{233, 59, 186}, {233, 59, 186}}};
    auto& colour = colours[static_cast<int>(_chara)];
    need<Text>(getCsb(), "angle/all/Text_No")->setTextColor(colour.number);
    need<Text>(getCsb(), "angle/all/Text_No2")->setTextColor(colour.level);
    return true;
}

void CSCharaPanel::setState(State state) {
    constexpr const char* looks[] = {"UnSelect", "Select", "Pause", "Goal", "Goal_UnSelect", "no_No", "no_No_2"};
    _state = state;
    playAnimation(looks[static_cast<int>(state)]);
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
    std::string folder = "material/CharaSelect/0" + std::to_string(static_cast<int>(_chara) + 1) + "/CharaSelect_";
    for (std::string look : {"charaBG_off", "charaBG_on", "pause"})
        need<Sprite>(getCsb(), "angle/all/" + look)->setPicture(folder + look + ".png");
}

void CSCharaPanel::initCharaCsb() {
    constexpr float belowPlaceholder = 120;
    Node* placeholder = need(getCsb(), "angle/all/collision/charaIMG");
    _figure = make<SGChara>(_chara);
    _figure->setScale(0.6f);
    _figure->setPosition({placeholder->position().x, placeholder->position().y - belowPlaceholder});
    _figure->gotoFrameAndPause(0);
    placeholder->removeFromParent();
    need(getCsb(), "angle/all/collision")->addChild(_figure);
}

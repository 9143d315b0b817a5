#include "Csb/RouletteScene/CSRoulette.h"
#include "GameManager.h"
#include "Service/Board/SugorokuService.h"
#include "SoundManager.h"
#include "Sounds.h"
#include "Utils/StringUtil.h"
#include "engine/base/Events.h"
#include "engine/base/Frame.h"
#include "engine/base/Value.h"
#include "engine/scene/Action.h"
#include "engine/ui/Text.h"
#include <cmath>

using namespace engine;

static constexpr int sectors = 12;

static std::string labelPath(int sector) {
    return "TownName_node/node_TownName" + PWUtils::StringUtil::padded(sector + 1, 2);
}

// Puts each letter on a line of its own, for vertical writing, in which a long vowel's line stands upright.
static std::string written(const std::string& name) {
    std::string column;
    for (char byte : name) {
        bool beginsLetter = (byte & 0xc0) != 0x80;
        if (beginsLetter && !column.empty()) column += '\n';
        column += byte;
    }
    return PWUtils::StringUtil::replaceWord(column, "ー", "｜");
}

bool CSRoulette::init() {
    // The two bright ones are neighbours: apart, they would flash more than three times a second on the turning wheel.
    constexpr Color colours[] = {{255, 121, 121}, {121, 134, 255}, {117, 233, 133},
                                 {255, 223, 94},  {200, 123, 254}, {249, 85, 251}};
    BaseCsb::init();
    _wheel = need(getCsb(), "roulette_node/rotation_node");
    _towns = sugoroku()->getDestList(sectors);
    for (int i = 0; i < sectors && i < static_cast<int>(_towns.size()); ++i) {
        Node* label = need(_wheel, labelPath(i));
        for (const char* text : {"Text_01", "Text_02"}) need<Text>(label, text)->setText(written(_towns[i].name));
        need(label, "BG_color")->setColor(colours[i % std::size(colours)]);
    }
    return true;
}

void CSRoulette::onEnterTransitionDidFinish() {
    BaseCsb::onEnterTransitionDidFinish();
    scheduleOnce(this, "btnTouchEnableDelay", 0.25f, [this] {
        need<Widget>(getCsb(), "collision")->onTouch([this](Widget*, TouchPhase phase) {
            if (phase == TouchPhase::Ended) onTapCenterBtn();
        });
    });
}

void CSRoulette::onExit() {
    stopSound();
    BaseCsb::onExit();
}

void CSRoulette::onTapCenterBtn() {
    need<Widget>(getCsb(), "collision")->setTouchEnabled(false);
    _isSpinning = !_isSpinning;
    if (_isSpinning)
        onTapStart();
    else
        onTapStop();
}

void CSRoulette::startRotation() {
    _wheel->run(easeSineOut(rotateBy(0.5f, -60)));
    _wheel->run(sequence({delay(0.5f), call([this] {
                              _sound = sounds()->playEffect(Sound::wheelTurning, true);
                              _wheel->run(repeatForever(rotateBy(1, 360)));
                          }),
                          delay(1), call([this] { need<Widget>(getCsb(), "collision")->setTouchEnabled(true); })}));
}

void CSRoulette::stopRotation() {
    _wheel->stopAllActions();
    _wheel->run(easeSineOut(rotateBy(2, 720)));
    setDestination();
}

void CSRoulette::stopSound() { sounds()->stopEffect(_sound); }

int CSRoulette::sectorAt(float rotation) {
    constexpr int pointer = 50;
    int turned = (static_cast<int>(std::ceil(rotation)) + pointer) % 360;
    return (720 - turned) % 360 / (360 / sectors);
}

void CSRoulette::setDestination() {
    int sector = sectorAt(_wheel->rotation());
    if (sector >= static_cast<int>(_towns.size())) return;
    sugoroku()->setDestId(_towns[sector].id);
    Node* label = need(_wheel, labelPath(sector));
    _selected = addPart<SimpleCsb>(this, label, "roulette_TownName.csb");
}

void CSRoulette::highlightSelectedTown() {
    if (_selected) _selected->playAnimation("depend", true);
}

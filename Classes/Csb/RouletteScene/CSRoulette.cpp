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

static constexpr int sectorCount = 12;

static std::string labelPath(int sector) {
    return "TownName_node/node_TownName" + PWUtils::StringUtil::padded(sector + 1, 2);
}

// For vertical writing: puts each letter on a line of its own, and turns the dash that marks a long vowel.
static std::string toVerticalText(const std::string& name) {
    std::string column;
    for (char byte : name) {
        const bool beginsLetter = (byte & 0xc0) != 0x80;  // in UTF-8
        if (beginsLetter && !column.empty()) column += '\n';
        column += byte;
    }
    return PWUtils::StringUtil::replaceWord(column, "ー", "｜");
}

bool CSRoulette::init() {
    // The two bright colours are neighbours. On the turning wheel, they would otherwise flash more than three times a
    // second, which is a danger for people with epilepsy.
    constexpr Color colours[] = {{255, 121, 121}, {121, 134, 255}, {117, 233, 133},
                                 {255, 223, 94},  {200, 123, 254}, {249, 85, 251}};
    BaseCsb::init();
    _wheel = need(getCsb(), "roulette_node/rotation_node");
    _towns = sugoroku()->getDestList(sectorCount);
    const int labelCount = std::min(sectorCount, static_cast<int>(_towns.size()));
    for (int i = 0; i < labelCount; ++i) {
        Node* label = need(_wheel, labelPath(i));
        const std::string name = toVerticalText(_towns[i].name);
        for (const char* text : {"Text_01", "Text_02"}) need<Text>(label, text)->setText(name);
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

// The wheel first swings back a little, then turns steadily. It can be stopped when it has turned once.
void CSRoulette::startRotation() {
    constexpr float swingSeconds = 0.5f, secondsPerTurn = 1;
    auto turnSteadily = [this] {
        _sound = sounds()->playEffect(Sound::wheelTurning, true);
        _wheel->run(repeatForever(rotateBy(secondsPerTurn, 360)));
    };
    auto enableStop = [this] { need<Widget>(getCsb(), "collision")->setTouchEnabled(true); };
    _wheel->run(easeSineOut(rotateBy(swingSeconds, -60)));
    _wheel->run(sequence({delay(swingSeconds), call(turnSteadily), delay(secondsPerTurn), call(enableStop)}));
}

void CSRoulette::stopRotation() {
    _wheel->stopAllActions();
    _wheel->run(easeSineOut(rotateBy(2, 2 * 360)));  // two full turns, so the sector under the pointer stays the same
    setDestination();
}

void CSRoulette::stopSound() { sounds()->stopEffect(_sound); }

int CSRoulette::sectorAt(float rotation) {
    // Angles are in degrees, clockwise. In the layout, the first sector begins 50 degrees after the pointer.
    constexpr int firstSectorInLayout = 50, sectorAngle = 360 / sectorCount;
    const int firstSector = (static_cast<int>(std::ceil(rotation)) + firstSectorInLayout) % 360;
    const int fromFirstSectorToPointer = (2 * 360 - firstSector) % 360;
    return fromFirstSectorToPointer / sectorAngle;
}

void CSRoulette::setDestination() {
    const int sector = sectorAt(_wheel->rotation());
    if (sector >= static_cast<int>(_towns.size())) return;  // it has no town
    sugoroku()->setDestId(_towns[sector].id);
    Node* label = need(_wheel, labelPath(sector));
    _selected = addPart<SimpleCsb>(this, label, "roulette_TownName.csb");
}

void CSRoulette::highlightSelectedTown() {
    if (_selected) _selected->playAnimation("depend", true);
}

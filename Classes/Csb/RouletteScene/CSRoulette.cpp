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
static constexpr float secondsPerTurn = 1;

static std::string getLabelPath(int sector) {
    return "TownName_node/node_TownName" + PWUtils::StringUtil::padded(sector + 1, /*digits=*/2);
}

// In UTF-8, a letter's further bytes begin with the bits 10.
static bool isFirstByteOfLetter(char byte) { return (byte & 0xc0) != 0x80; }

static std::string toVerticalText(const std::string& name) {
    std::string column;
    for (char byte : name) {
        const bool hasLetterAbove = !column.empty();
        if (hasLetterAbove && isFirstByteOfLetter(byte)) column += '\n';
        column += byte;
    }
    return PWUtils::StringUtil::replaceWord(column, "ー", "｜");  // in a column, the dash for a long vowel is upright
}

// The wheel shows the towns to which it may send the party next.
bool CSRoulette::init() {
    // The two bright colours, green and yellow, must be neighbours. Apart, they would flash more than three times a
    // second on the turning wheel, which is dangerous for people with epilepsy.
    constexpr Color colours[] = {{255, 121, 121}, {121, 134, 255}, {117, 233, 133},
                                 {255, 223, 94},  {200, 123, 254}, {249, 85, 251}};
    BaseCsb::init();
    _wheel = need(getCsb(), "roulette_node/rotation_node");
    _towns = sugoroku()->getDestList(sectorCount);
    const int labelCount = std::min(sectorCount, static_cast<int>(_towns.size()));
    for (int i = 0; i < labelCount; ++i) {
        Node* label = need(_wheel, getLabelPath(i));
        const std::string name = toVerticalText(_towns[i].name);
        for (const char* text : {"Text_01", "Text_02"})
            need<Text>(label, text)->setText(name);  // "Text_02" is the shadow of the name
        need(label, "BG_color")->setColor(colours[i % std::size(colours)]);
    }
    return true;
}

void CSRoulette::onEnterTransitionDidFinish() {
    BaseCsb::onEnterTransitionDidFinish();
    constexpr float secondsUntilEnabled = 0.25f;
    scheduleOnce(this, "btnTouchEnableDelay", secondsUntilEnabled, [this] { enableTaps(); });
}

void CSRoulette::enableTaps() {
    need<Widget>(getCsb(), "collision")->setTouchFunction([this](Widget*, TouchPhase phase) {
        if (phase == TouchPhase::Ended) onTapCenterBtn();
    });
}

void CSRoulette::onExit() {
    stopSound();
    BaseCsb::onExit();
}

void CSRoulette::onTapCenterBtn() {
    // startRotation() enables taps again when the wheel has turned once.
    need<Widget>(getCsb(), "collision")->setTouchEnabled(false);
    const bool isFirstTap = !_isSpinning;
    _isSpinning = isFirstTap;
    if (isFirstTap)
        onTapStart();  // the owner calls startRotation()
    else
        onTapStop();  // the owner calls stopRotation()
}

void CSRoulette::startRotation() {
    constexpr float swingSeconds = 0.5f, swingAngle = -60;
    _wheel->run(easeSineOut(rotateBy(swingSeconds, swingAngle)));
    _wheel->run(sequence({delay(swingSeconds), call([this] { turnSteadily(); }), delay(secondsPerTurn),
                          call([this] { need<Widget>(getCsb(), "collision")->setTouchEnabled(true); })}));
}

void CSRoulette::turnSteadily() {
    constexpr float fullTurn = 360;
    _sound = sounds()->playEffect(Sound::wheelTurning, /*loop=*/true);
    _wheel->run(repeatForever(rotateBy(secondsPerTurn, fullTurn)));
}

// The wheel comes to rest after exactly two more turns, so the destination is known at once.
void CSRoulette::stopRotation() {
    constexpr float seconds = 2, twoTurns = 2 * 360;
    _wheel->stopAllActions();
    _wheel->run(easeSineOut(rotateBy(seconds, twoTurns)));
    setDestination();
}

void CSRoulette::stopSound() { sounds()->stopEffect(_sound); }

int CSRoulette::getSectorAt(float rotation) {
    // The layout's first sector begins 50 degrees clockwise from the pointer.
    constexpr int firstSectorInLayout = 50, sectorAngle = 360 / sectorCount;
    const int fromPointerToFirstSector = (firstSectorInLayout + static_cast<int>(std::ceil(rotation))) % 360;
    const int fromFirstSectorToPointer = (2 * 360 - fromPointerToFirstSector) % 360;
    return fromFirstSectorToPointer / sectorAngle;
}

// Makes the town at the pointer the party's next destination.
void CSRoulette::setDestination() {
    const int sector = getSectorAt(_wheel->rotation());
    const bool hasTown = sector < static_cast<int>(_towns.size());
    if (!hasTown) return;  // with too few towns, some sectors are empty
    sugoroku()->setDestId(_towns[sector].id);
    Node* label = need(_wheel, getLabelPath(sector));
    _selectedLabel = addPart<SimpleCsb>(this, label, "roulette_TownName.csb");  // for highlightSelectedTown()
}

void CSRoulette::highlightSelectedTown() {
    if (_selectedLabel) _selectedLabel->loopAnimation("depend");
}

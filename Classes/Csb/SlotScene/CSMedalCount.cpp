#include "Csb/SlotScene/CSMedalCount.h"
#include "GameEvents.h"
#include "GameManager.h"
#include "Service/Casino/CasinoService.h"
#include "Utils/StringUtil.h"
#include "engine/base/Frame.h"
#include "engine/ui/Text.h"

using namespace engine;

static const std::string countTimer = "medalCountUpAnim";
static std::int64_t ownedMedals() { return casino()->playerCasino.medal_count; }

bool CSMedalCount::init() {
    BaseCsb::init();
    _switch = addPart<CSAutoStopSwitch>(this, need(getCsb(), "node_btn_OnOff"));
    _background = addPart<SimpleCsb>(this, need(getCsb(), "node_casino_coinBG"), "casino_coinBG.csb");
    updateLatestMedalCount();
    // The player may receive medals from the gift box. Those of a game belong to the player as soon as the first reel
    // stops, but must not be shown before the last one: updateCount() does that.
    listen(GameEvent::ownedChanged, [this] {
        const bool hasChanged = ownedMedals() != _latestMedals;
        if (hasChanged && !casino()->isRotatingSlot()) updateLatestMedalCount();
    });
    return true;
}

void CSMedalCount::setFeverMode(bool isFever) {
    if (isFever)
        _background->loopAnimation("hit");
    else
        _background->playAnimation("hide");
}

// Called after a game. Counts up from the number before the game, or down if the player has lost medals.
void CSMedalCount::updateCount(std::int64_t earnedMedals) {
    updateLatestMedalCount();
    if (earnedMedals == 0) return;
    if (earnedMedals > 0) loopAnimation("hit");
    _countedMedals = _latestMedals - earnedMedals;
    setText(_countedMedals);
    constexpr float secondsPerMedal = 1 / 60.f;
    schedule(this, countTimer, [this](float) { countOneMedal(); }, secondsPerMedal);
}

void CSMedalCount::countOneMedal() {
    if (_countedMedals < _latestMedals)
        ++_countedMedals;
    else
        --_countedMedals;
    setText(_countedMedals);
    const bool hasEnded = _countedMedals == _latestMedals;
    if (hasEnded) {
        unschedule(this, countTimer);
        gotoEndFrameAndPause("hit");  // the coin stops bouncing
    }
}

void CSMedalCount::updateLatestMedalCount() {
    unschedule(this, countTimer);
    gotoEndFrameAndPause("hit");
    _latestMedals = ownedMedals();
    setText(_latestMedals);
}

void CSMedalCount::setText(std::int64_t medals) {
    constexpr int digits = 11;
    const std::string number = PWUtils::StringUtil::padded(medals, digits);
    need<Text>(getCsb(), "Text_coin_all")->setText(number);
    need<Text>(getCsb(), "Text_coin_all2")->setText(number);
}

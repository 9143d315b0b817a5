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
    _autoPlaySwitch = addPart<CSAutoStopSwitch>(this, need(getCsb(), "node_btn_OnOff"));
    _background = addPart<SimpleCsb>(this, need(getCsb(), "node_casino_coinBG"), "casino_coinBG.csb");
    updateLatestMedalCount();
    listen(GameEvent::ownedChanged, [this] {
        // During a game, the new number would tell the result before the last reel has stopped.
        const bool isInGame = casino()->isAnyReelRotating();
        const bool hasChanged = ownedMedals() != _latestMedals;
        if (hasChanged && !isInGame) updateLatestMedalCount();
    });
    return true;
}

void CSMedalCount::setFeverMode(bool isFever) {
    if (isFever)
        _background->loopAnimation("hit");
    else
        _background->playAnimation("hide");
}

// After a game, the shown number runs up or down to the new one.
void CSMedalCount::updateCount(std::int64_t earnedMedals) {
    updateLatestMedalCount();
    if (earnedMedals == 0) return;
    if (earnedMedals > 0) loopAnimation("hit");   // lets the coin beside the number bounce
    _shownMedals = _latestMedals - earnedMedals;  // the number before the game
    setText(_shownMedals);
    constexpr float secondsPerMedal = 1 / 60.f;
    schedule(this, countTimer, [this](float) { countOneMedal(); }, secondsPerMedal);
}

// Called many times a second after a game, until the shown number has reached the new one.
void CSMedalCount::countOneMedal() {
    if (_shownMedals < _latestMedals)
        ++_shownMedals;
    else
        --_shownMedals;
    setText(_shownMedals);
    const bool hasEnded = _shownMedals == _latestMedals;
    if (hasEnded) {
        unschedule(this, countTimer);
        gotoEndFrameAndPause("hit");  // ends the bouncing of the coin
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

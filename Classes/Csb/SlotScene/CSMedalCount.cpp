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
    // Follows the gift box. The slot machine's prizes, which the player owns once the first reel stops, are shown by
    // updateCount() after the last one.
    listen(GameEvent::ownedChanged, [this] {
        if (!casino()->isRotatingSlot() && ownedMedals() != _latest) updateLatestMedalCount();
    });
    return true;
}

void CSMedalCount::updateCount(std::int64_t change) {
    updateLatestMedalCount();
    if (change == 0) return;
    if (change > 0) playAnimation("hit", true);
    const std::int64_t medals = ownedMedals();
    _shownMedals = medals - change;
    setText(_shownMedals);
    constexpr float secondsPerMedal = 1 / 60.f;
    schedule(this, countTimer, [this, medals](float) { countOneTowards(medals); }, secondsPerMedal);
}

void CSMedalCount::countOneTowards(std::int64_t medals) {
    if (_shownMedals < medals)
        ++_shownMedals;
    else
        --_shownMedals;
    setText(_shownMedals);
    if (_shownMedals == medals) {
        unschedule(this, countTimer);
        gotoEndFrameAndPause("hit");
    }
}

void CSMedalCount::updateLatestMedalCount() {
    unschedule(this, countTimer);
    gotoEndFrameAndPause("hit");
    _latest = ownedMedals();
    setText(_latest);
}

void CSMedalCount::setText(std::int64_t medals) {
    constexpr int digits = 11;
    const std::string number = PWUtils::StringUtil::padded(medals, digits);
    need<Text>(getCsb(), "Text_coin_all")->setText(number);
    need<Text>(getCsb(), "Text_coin_all2")->setText(number);
}

#include "Csb/SlotScene/CSMedalCount.h"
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
    return true;
}

void CSMedalCount::updateCount(std::int64_t change) {
    updateLatestMedalCount();
    if (change == 0) return;
    if (change > 0) playAnimation("hit", true);
    const std::int64_t medals = ownedMedals();
    write(medals - change);
    auto count = [this, medals, shown = medals - change](float) mutable {
        shown += shown < medals ? 1 : -1;
        write(shown);
        if (shown != medals) return;
        unschedule(this, countTimer);
        gotoEndFrameAndPause("hit");
    };
    constexpr float perMedal = 1 / 60.f;
    schedule(this, countTimer, count, perMedal);
}

void CSMedalCount::updateLatestMedalCount() {
    unschedule(this, countTimer);
    gotoEndFrameAndPause("hit");
    write(ownedMedals());
}

void CSMedalCount::write(std::int64_t medals) {
    const std::string number = PWUtils::StringUtil::padded(medals, 11);
    need<Text>(getCsb(), "Text_coin_all")->setText(number);
    need<Text>(getCsb(), "Text_coin_all2")->setText(number);
}

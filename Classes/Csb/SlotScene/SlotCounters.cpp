#include "Csb/SlotScene/SlotCounters.h"
#include "GameManager.h"
#include "Service/CasinoService.h"
#include "engine/base/Frame.h"
#include "engine/ui/Text.h"

using namespace engine;

static PlayerCasinoEntity& player() { return GameManager::getInstance()->getCasinoSvc()->playerCasino; }

// ---- Games ----

bool CSSlotCount::init() {
    BaseCsb::init();
    getCsb()->setVisible(player().slot_count_left > 0);
    updateCount();
    return true;
}

void CSSlotCount::updateCount() {
    need<Text>(getCsb(), "slots_count/Text_01")->setText(std::to_string(player().slot_count_left));
}

void CSSlotCount::updateCountAndVisibility(Ended hidden) {
    updateCount();
    bool isLeft = player().slot_count_left > 0;
    if (isLeft && !getCsb()->isVisible()) {
        getCsb()->setVisible(true);
        playAnimation("show");
    } else if (!isLeft && getCsb()->isVisible()) {
        playAnimation("hide", false, [this, hidden = std::move(hidden)] {
            getCsb()->setVisible(false);
            if (hidden) hidden();
        });
    }
}

void CSSlotFeverCount::show() {
    updateFeverTurnLeft();
    playAnimation("show", false, [this] { playAnimation("effect_fever_loop", true); });
}

void CSSlotFeverCount::updateFeverTurnLeft() {
    need<Text>(getCsb(), "slot_fever_count_00_1/Text_01")->setText(std::to_string(player().fever_turn_left));
}

// ---- Medals ----

bool CSSlotCoinText::init() {
    BaseCsb::init();
    getCsb()->setVisible(false);
    return true;
}

void CSSlotCoinText::show(std::int64_t medals) {
    if (medals == 0) return;
    constexpr Color won{254, 254, 173}, wonOutline{255, 156, 0}, lost{168, 247, 254}, lostOutline{0, 144, 255};
    auto* text = need<Text>(getCsb(), "Text_01");
    text->setText((medals > 0 ? "+" : "") + std::to_string(medals));
    text->setTextColor(medals > 0 ? won : lost);
    text->setOutline(medals > 0 ? wonOutline : lostOutline, text->outlineWidth());
    getCsb()->setVisible(true);
    playAnimation(medals > 0 ? "hit_1" : "hit_2", false, [this] { getCsb()->setVisible(false); });
}

bool CSMedalCount::init() {
    BaseCsb::init();
    write(player().medal_count);
    auto* automatic = addPart<SimpleCsb>(this, need(getCsb(), "node_btn_OnOff"), "btn_OnOff.csb");
    automatic->getCsb()->setVisible(false);
    automatic->playAnimation(player().is_auto_stop_slot ? "on" : "off");
    need<Widget>(automatic->getCsb(), "Panel")->onTouch([this, automatic](Widget*, TouchPhase phase) {
        if (phase != TouchPhase::Ended) return;
        bool isOn = player().is_auto_stop_slot = !player().is_auto_stop_slot;
        automatic->playAnimation(isOn ? "on" : "off");
        if (onSwitched) onSwitched(isOn);
    });
    return true;
}

void CSMedalCount::showSwitch() { need(getCsb(), "node_btn_OnOff")->setVisible(true); }

void CSMedalCount::write(std::int64_t medals) {
    constexpr std::size_t digits = 11;
    std::string number = std::to_string(medals);
    need<Text>(getCsb(), "Text_coin_all")->setText(std::string(digits - std::min(digits, number.size()), '0') + number);
}

void CSMedalCount::updateCount(std::int64_t change) {
    static const std::string timer = "medalCountUpAnim";
    std::int64_t medals = player().medal_count;
    unschedule(this, timer);
    write(medals - change);
    if (change == 0) return;
    if (change > 0) playAnimation("hit");
    schedule(this, timer, [this, medals, shown = medals - change](float) mutable {
        shown += shown < medals ? 1 : -1;
        write(shown);
        if (shown == medals) unschedule(this, timer);
    });
}

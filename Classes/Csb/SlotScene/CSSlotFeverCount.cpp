#include "Csb/SlotScene/CSSlotFeverCount.h"
#include "GameManager.h"
#include "Service/Casino/CasinoService.h"
#include "engine/ui/Text.h"

using namespace engine;

bool CSSlotFeverCount::init() {
    BaseCsb::init();
    _number = addPart<SimpleCsb>(this, need(getCsb(), "slot_fever_count_00_1/slot_fever_count_text"),
                                 "slot_fever_count_text.csb");
    gotoEndFrameAndPause("hide");
    return true;
}

void CSSlotFeverCount::show() {
    updateFeverTurnLeft();
    playAnimation("show", [this] { loopAnimation("effect_fever_loop"); });
}

void CSSlotFeverCount::updateFeverTurnLeft() {
    int turns = casino()->playerCasino.fever_turn_left;
    need<Text>(_number->getCsb(), "Text_01")->setText(std::to_string(turns));
    _number->playAnimation("tilt");
}

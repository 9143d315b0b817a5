#include "Csb/SlotScene/CSAutoStopSwitch.h"
#include "GameManager.h"
#include "Service/Casino/CasinoService.h"

using namespace engine;

static bool& isOn() { return casino()->playerCasino.is_auto_stop_slot; }

bool CSAutoStopSwitch::init() {
    BaseCsb::init();
    if (isOn()) playAnimation("default");
    need<Widget>(getCsb(), "Panel")->onTouch([this](Widget*, TouchPhase phase) {
        if (phase == TouchPhase::Ended) toggle();
    });
    return true;
}

void CSAutoStopSwitch::toggle() {
    isOn() = !isOn();
    playAnimation(isOn() ? "on" : "off");
    notify(onSwitched);
}

#include "Csb/SlotScene/CSAutoStopSwitch.h"
#include "GameManager.h"
#include "Service/Casino/CasinoService.h"
#include "Service/Game/SettingService.h"

using namespace engine;

// While this switch is on, the slot machine plays by itself.
bool CSAutoStopSwitch::init() {
    BaseCsb::init();
    constexpr const char* showAsOn = "default";  // without this animation, the switch looks off
    if (casino()->playerCasino.is_auto_stop_slot) playAnimation(showAsOn);
    need<Widget>(getCsb(), "Panel")->setTouchFunction([this](Widget*, TouchPhase phase) {
        if (phase == TouchPhase::Ended) toggle();
    });
    return true;
}

void CSAutoStopSwitch::toggle() {
    const bool isOn = SettingService::switchAutoStop();
    playAnimation(isOn ? "on" : "off");
    notify(onSwitched);
}

#include "Csb/SlotScene/CSAutoStopSwitch.h"
#include "GameManager.h"
#include "Service/Casino/CasinoService.h"
#include "Service/Game/SettingService.h"

using namespace engine;

bool CSAutoStopSwitch::init() {
    BaseCsb::init();
    if (casino()->playerCasino.is_auto_stop_slot) playAnimation("default");  // shows the switch as on
    need<Widget>(getCsb(), "Panel")->onTouch([this](Widget*, TouchPhase phase) {
        if (phase == TouchPhase::Ended) toggle();
    });
    return true;
}

void CSAutoStopSwitch::toggle() {
    const bool isOn = SettingService::switchAutoStop();
    playAnimation(isOn ? "on" : "off");
    notify(onSwitched);
}

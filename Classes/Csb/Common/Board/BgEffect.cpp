#include "Csb/Common/Board/BgEffect.h"
#include "GameManager.h"
#include "Service/Board/SugorokuService.h"
#include "Service/Game/CommonService.h"

// Called for each board and for each line of a story. Replaces the animation of the weather, such as falling snow. If
// the weather stays the same, the animation just goes on. Fair weather has no animation.
void BgEffect::showWeather(int effectGroup) {
    if (CommonService::isLowMode()) return;  // the player has chosen fewer effects, for a slow phone
    const std::string layout = sugoroku()->getBgCsb(effectGroup).value_or("");
    const std::string currentLayout = _weather ? _weather->getCsbName() : "";
    if (layout == currentLayout) return;
    if (_weather) _weather->removeFromParent();
    _weather = nullptr;
    if (layout.empty()) return;  // the weather is fair, so there is no effect
    _weather = engine::make<SimpleCsb>(layout);
    _weather->loopAnimation("wait");
    addChild(_weather);
}

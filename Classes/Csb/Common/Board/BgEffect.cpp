#include "Csb/Common/Board/BgEffect.h"
#include "GameManager.h"
#include "Service/Board/SugorokuService.h"
#include "Service/Game/CommonService.h"

// Shows the weather of a board or of a story's line, by an animation such as falling snow. If the weather stays the
// same, the animation just goes on.
void BgEffect::showWeather(int effectGroup) {
    if (CommonService::isLowMode()) return;  // the player has chosen fewer effects, for a slow phone
    const std::string layout = sugoroku()->getBgCsb(effectGroup).value_or("");  // "": fair weather
    const std::string currentLayout = _weather ? _weather->getCsbName() : "";
    if (layout == currentLayout) return;
    if (_weather) _weather->removeFromParent();
    _weather = nullptr;
    if (layout.empty()) return;  // the weather is fair, so there is no effect
    _weather = engine::make<SimpleCsb>(layout);
    _weather->loopAnimation("wait");
    addChild(_weather);
}

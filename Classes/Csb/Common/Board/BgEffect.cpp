#include "Csb/Common/Board/BgEffect.h"
#include "GameManager.h"
#include "Service/Board/SugorokuService.h"
#include "Service/Game/CommonService.h"

void BgEffect::showWeather(int effectGroup) {
    if (CommonService::isLowMode()) return;  // the player has turned effects off, for a slow phone
    const std::string layout = sugoroku()->getBgCsb(effectGroup).value_or("");  // "": fair weather
    const std::string currentLayout = _weather ? _weather->getCsbName() : "";
    if (layout == currentLayout) return;
    if (_weather) _weather->removeFromParent();
    _weather = nullptr;
    if (layout.empty()) return;
    _weather = engine::make<SimpleCsb>(layout);
    _weather->loopAnimation("wait");
    addChild(_weather);
}

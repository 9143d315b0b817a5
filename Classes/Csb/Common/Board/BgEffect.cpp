#include "Csb/Common/Board/BgEffect.h"
#include "GameManager.h"
#include "Service/Board/SugorokuService.h"
#include "Service/Game/CommonService.h"

// Called for each board and for each line of a story. While the weather stays the same, its animation just goes on.
void BgEffect::showWeather(int effectGroup) {
    if (CommonService::isLowMode()) return;
    const std::string layout = sugoroku()->getBgCsb(effectGroup).value_or("");
    const std::string currentLayout = _effect ? _effect->getCsbName() : "";
    if (layout == currentLayout) return;
    if (_effect) _effect->removeFromParent();
    _effect = nullptr;
    if (layout.empty()) return;
    _effect = engine::make<SimpleCsb>(layout);
    _effect->loopAnimation("wait");
    addChild(_effect);
}

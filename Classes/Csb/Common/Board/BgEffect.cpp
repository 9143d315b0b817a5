#include "Csb/Common/Board/BgEffect.h"
#include "GameManager.h"
#include "Service/Board/SugorokuService.h"
#include "Service/Game/CommonService.h"

// Called for each board and for each line of a story. Replaces the animation of the weather, such as falling snow. If
// the weather stays the same, the animation just goes on. Fair weather has no animation.
void BgEffect::showWeather(int effectGroup) {
    if (CommonService::isLowMode()) return;  // the player has chosen fewer effects, for a slow phone
    const std::string layout = sugoroku()->getBgCsb(effectGroup).value_or("");
    const std::string currentLayout = _effect ? _effect->getCsbName() : "";
    if (layout == currentLayout) return;
    if (_effect) _effect->removeFromParent();
    _effect = nullptr;
    if (layout.empty()) return;  // the weather is fair, so there is no effect
    _effect = engine::make<SimpleCsb>(layout);
    _effect->loopAnimation("wait");
    addChild(_effect);
}

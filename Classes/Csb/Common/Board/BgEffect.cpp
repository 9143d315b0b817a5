#include "Csb/Common/Board/BgEffect.h"
#include "GameManager.h"
#include "Service/Board/SugorokuService.h"
#include "Service/Game/CommonService.h"

void BgEffect::showGroup(int group) {
    if (CommonService::isLowMode()) return;
    const std::string layout = sugoroku()->getBgCsb(group).value_or("");
    const std::string currentLayout = _effect ? _effect->getCsbName() : "";
    if (layout == currentLayout) return;
    if (_effect) _effect->removeFromParent();
    _effect = nullptr;
    if (layout.empty()) return;
    _effect = engine::make<SimpleCsb>(layout);
    _effect->playAnimation("wait", true);
    addChild(_effect);
}

#include "Csb/Common/Board/BgEffect.h"
#include "GameManager.h"
#include "Service/Board/SugorokuService.h"
#include "Service/Game/CommonService.h"

void BgEffect::showGroup(int group) {
    if (CommonService::isLowMode()) return;
    const std::string layout = sugoroku()->getBgCsb(group).value_or("");
    if (layout == (_effect ? _effect->getCsbName() : "")) return;
    if (_effect) std::exchange(_effect, nullptr)->removeFromParent();
    if (layout.empty()) return;
    _effect = engine::make<SimpleCsb>(layout);
    _effect->playAnimation("wait", true);
    addChild(_effect);
}

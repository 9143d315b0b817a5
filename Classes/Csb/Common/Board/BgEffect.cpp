#include "Csb/Common/Board/BgEffect.h"
#include "GameManager.h"
#include "Service/Board/SugorokuService.h"
#include "Service/Game/CommonService.h"

void BgEffect::updateArea(int areaId) {
    if (CommonService::isLowMode()) return;
    auto layout = sugoroku()->getBgCsb(areaId);
    if (!layout && _effect) {
        _effect->removeFromParent();
        _effect = nullptr;
    } else if (layout && !_effect) {
        _effect = engine::make<SimpleCsb>(*layout);
        _effect->playAnimation("wait", true);
        addChild(_effect);
    }
}

#include "Csb/Common/BgEffect.h"
#include "GameManager.h"
#include "Service/CommonService.h"
#include "Service/SugorokuService.h"

void BgEffect::updateArea(int areaId) {
    if (CommonService::isLowMode()) return;
    auto layout = GameManager::getInstance()->getSugorokuSvc()->getBgCsb(areaId);
    if (!layout && _effect) {
        _effect->removeFromParent();
        _effect = nullptr;
    } else if (layout && !_effect) {
        _effect = engine::make<SimpleCsb>(*layout);
        _effect->playAnimation("wait", true);
        addChild(_effect);
    }
}

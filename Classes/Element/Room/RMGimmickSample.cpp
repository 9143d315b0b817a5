#include "Element/Room/RMGimmickSample.h"
#include "Element/Room/RMGimmick.h"
#include "GameManager.h"
#include "Service/FurnitureService.h"
#include <algorithm>

using namespace engine;

bool RMGimmickSample::init() {
    _gimmick = make<RMGimmick>(_furniture.csb_name, true);
    addChild(_gimmick);
    place();
    addVisitors();
    return true;
}

void RMGimmickSample::place() {
    constexpr float margin = 150, bottom = 40;  // for visitors, who are larger than some furniture
    Size area = size(), needed{_gimmick->size().width + margin, _gimmick->size().height + margin};
    bool isStanding = _gravity == Gravity::Bottom;
    if (isStanding) needed.height += bottom;
    _gimmick->setAnchor({0.5f, isStanding ? 0 : 0.5f});
    _gimmick->setPosition({area.width / 2, isStanding ? bottom : area.height / 2});

    // Prizes of events are small dolls.
    constexpr float largePrize = 1.2f, smallPrize = 1.5f;
    float fitting = std::min({area.width / needed.width, area.height / needed.height, 1.f});
    _gimmick->setScale(_furniture.isExchangeFurnitureL   ? largePrize
                       : _furniture.isExchangeFurnitureS ? smallPrize
                                                         : fitting);
}

void RMGimmickSample::addVisitors() {
    using enum GimmickCharaShaderType;
    auto* furniture = GameManager::getInstance()->getFurnitureService();
    bool areBest = _visitors == Visitors::Best;
    for (const FurnitureCharaDTO& visitor : areBest ? furniture->getSampleFurnitureCharaDtoList(_furniture.id)
                                                    : furniture->getDefaultFurnitureCharaDtoList(_furniture.id)) {
        bool isUnseen = !areBest && !visitor.hasClothes;
        _gimmick->addSampleChara(visitor, _shader == Gray || (_shader == GrayUnlessSeen && isUnseen));
    }
}

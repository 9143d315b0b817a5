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

    float scale = std::min({area.width / needed.width, area.height / needed.height, 1.f});
    // Prizes of events are small dolls.
    if (_furniture.isExchangeFurnitureL || _furniture.isExchangeFurnitureS)
        scale = std::min({area.width / _gimmick->size().width, area.height / _gimmick->size().height,
                          _furniture.isExchangeFurnitureL ? 1.2f : 1.5f});
    _gimmick->setScale(scale);
}

void RMGimmickSample::addVisitors() {
    auto* furniture = GameManager::getInstance()->getFurnitureService();
    for (const FurnitureCharaDTO& visitor : _visitors == Visitors::Best
                                                ? furniture->getSampleFurnitureCharaDtoList(_furniture.id)
                                                : furniture->getDefaultFurnitureCharaDtoList(_furniture.id))
        _gimmick->addSampleChara(visitor, _visitors == Visitors::AnyGray ||
                                              (_visitors == Visitors::AnyUnseenGray && !visitor.hasClothes));
}

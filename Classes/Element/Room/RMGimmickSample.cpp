#include "Element/Room/RMGimmickSample.h"
#include "Element/Room/RMGimmick.h"
#include "GameManager.h"
#include "Service/Room/FurnitureService.h"
#include <algorithm>
#include <numeric>

using namespace engine;

bool RMGimmickSample::init() {
    _gimmick = make<RMGimmick>(_furniture.csb_name, true);
    addChild(_gimmick);
    place();
    addVisitors();
    keepInside();
    return true;
}

void RMGimmickSample::place() {
    constexpr float margin = 150, bottom = 40;  // room for visitors, who are larger than some furniture
    Size area = size(), needed{_gimmick->size().width + margin, _gimmick->size().height + margin};
    bool isStanding = _gravity == Gravity::Bottom;
    if (isStanding) needed.height += bottom;
    _gimmick->setAnchor({0.5f, isStanding ? 0 : 0.5f});
    _gimmick->setPosition({area.width / 2, isStanding ? bottom : area.height / 2});

    // Event prizes are small dolls, so they are enlarged.
    constexpr float largePrize = 1.2f, smallPrize = 1.5f;
    float fitting = std::min({area.width / needed.width, area.height / needed.height, 1.f});
    _gimmick->setScale(_furniture.isExchangeFurnitureL   ? largePrize
                       : _furniture.isExchangeFurnitureS ? smallPrize
                                                         : fitting);
}

// Shrinks and shifts the piece when a visitor on it, or in front of it, reaches beyond the margin.
void RMGimmickSample::keepInside() {
    auto bounds = [this] {
        auto parts = _gimmick->getImageRectList();
        return std::reduce(parts.begin(), parts.end(), parts.front(), std::mem_fn(&Rect::unite));
    };
    constexpr float border = 14;
    Size area{size().width - 2 * border, size().height - 2 * border};
    Rect all = bounds();
    _gimmick->setScale(_gimmick->scaleX() * std::min({1.f, area.width / all.width, area.height / all.height}));
    all = bounds();
    auto push = [](float start, float length, float room) {
        return border + std::max(0.f, std::min(start - border, room - length)) - start;
    };
    _gimmick->setPosition(_gimmick->position() +
                          Vec2{push(all.x, all.width, area.width), push(all.y, all.height, area.height)});
}

void RMGimmickSample::addVisitors() {
    using enum GimmickCharaShaderType;
    auto* furniture = furnishings();
    bool areBest = _visitors == Visitors::Best;
    for (const FurnitureCharaDTO& visitor : areBest ? furniture->getSampleFurnitureCharaDtoList(_furniture.id)
                                                    : furniture->getDefaultFurnitureCharaDtoList(_furniture.id)) {
        bool isUnseen = !areBest && !visitor.hasClothes;
        _gimmick->addSampleChara(visitor, _shader == Gray || (_shader == GrayUnlessSeen && isUnseen));
    }
}

#include "Element/Room/RMGimmickSample.h"
#include "Element/Room/RMGimmick.h"
#include "GameManager.h"
#include "Service/Room/FurnitureService.h"
#include <algorithm>
#include <numeric>

using namespace engine;

// When furniture is offered or won, the player sees it like this, with visitors.
bool RMGimmickSample::init() {
    _gimmick = make<RMGimmick>(_furniture.csb_name, /*isSample=*/true);
    addChild(_gimmick);
    initPositionAndScale();
    addVisitors();
    fitIntoArea();  // after addVisitors(), as visitors can reach beyond the furniture
    return true;
}

// Enlarges the prizes of events, which are small dolls.
static float sampleScaleOf(const FurnitureDTO& furniture, Size area, Size needed) {
    constexpr float largePrizeScale = 1.2f, smallPrizeScale = 1.5f;
    if (furniture.isExchangeFurnitureL) return largePrizeScale;
    if (furniture.isExchangeFurnitureS) return smallPrizeScale;
    return std::min({area.width / needed.width, area.height / needed.height, 1.f});
}

// Puts the furniture, the "gimmick", into the middle of the area or near its lower edge. Large furniture shrinks, to
// leave room for its visitors.
void RMGimmickSample::initPositionAndScale() {
    constexpr float marginForVisitors = 150, bottom = 40;
    const Size area = size();
    // Room for the furniture and its visitors, who may reach beyond it at the sides and at the top.
    Size needed{_gimmick->size().width + marginForVisitors, _gimmick->size().height + marginForVisitors};
    if (_gravity == Gravity::Bottom) {
        needed.height += bottom;
        _gimmick->setAnchor({0.5f, 0});
        _gimmick->setPosition({area.width / 2, bottom});
    } else {
        _gimmick->setAnchor({0.5f, 0.5f});
        _gimmick->setPosition({area.width / 2, area.height / 2});
    }
    _gimmick->setScale(sampleScaleOf(_furniture, area, needed));
}

static Rect boundsOf(const RMGimmick* gimmick) {
    const std::vector<Rect> rects = gimmick->getImageRectList();
    auto unite = [](const Rect& a, const Rect& b) { return a.unite(b); };
    return std::reduce(rects.begin(), rects.end(), rects.front(), unite);
}

// How far to move what reaches from `start` to `start + length`, to keep it between `border` and `border + room`.
static float movementInside(float start, float length, float border, float room) {
    const float distanceToBorder = std::max(0.f, std::min(start - border, room - length));
    return border + distanceToBorder - start;
}

// Shrinks and moves the furniture so that its visitors, who can reach beyond it, are inside the area, too.
void RMGimmickSample::fitIntoArea() {
    constexpr float border = 14;
    const Size area{size().width - 2 * border, size().height - 2 * border};
    const Rect oldBounds = boundsOf(_gimmick);
    const float shrinking = std::min({1.f, area.width / oldBounds.width, area.height / oldBounds.height});
    _gimmick->setScale(_gimmick->scaleX() * shrinking);

    const Rect bounds = boundsOf(_gimmick);
    const Vec2 movement{movementInside(bounds.x, bounds.width, border, area.width),
                        movementInside(bounds.y, bounds.height, border, area.height)};
    _gimmick->setPosition(_gimmick->position() + movement);
}

// A preview of furniture also shows who may come to visit it: those whom the master data has chosen for this picture,
// or random visitors. They can be grey: all of them, or only those who have never come to the player (`_shader`).
void RMGimmickSample::addVisitors() {
    using enum GimmickCharaShaderType;
    const bool areRandom = _visitors == Visitors::Random;
    std::vector<FurnitureCharaDTO> visitors;
    if (areRandom)
        visitors = furnishings()->getDefaultFurnitureCharaDtoList(_furniture.id);  // chooses them anew each time
    else
        visitors = furnishings()->getSampleFurnitureCharaDtoList(_furniture.id);
    for (const FurnitureCharaDTO& visitor : visitors) {
        // Visitors leave the player a copy of their clothes. So if the player lacks these clothes, the visitor has
        // never come. Those whom the master data has chosen always count as seen.
        const bool isUnseen = areRandom && !visitor.hasClothes;
        const bool isGray = _shader == Gray || (_shader == GrayUnlessSeen && isUnseen);
        _gimmick->addSampleChara(visitor, isGray);
    }
}

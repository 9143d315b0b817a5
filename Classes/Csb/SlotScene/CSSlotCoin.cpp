#include "Csb/SlotScene/CSSlotCoin.h"
#include "Utils/MathUtil.h"

using namespace engine;

CSSlotCoin::CSSlotCoin(Vec2 position) : BaseCsb("slot_coin.csb") {
    constexpr int maxY = 200;
    setPosition(position);
    setZ(maxY - static_cast<int>(position.y));  // puts lower coins in front of higher ones
}

// A coin that falls after a win, in a random tone of gold. Hidden until its animation is played.
bool CSSlotCoin::init() {
    BaseCsb::init();
    constexpr Color tints[] = {{255, 255, 255}, {242, 231, 165}, {242, 220, 85}, {241, 210, 21}};
    const auto tint = PWUtils::MathUtil::getRandomInteger<std::size_t>(0, std::size(tints) - 1);
    need(getCsb(), "node_coin")->setColor(tints[tint]);
    setVisible(false);
    return true;
}

#include "Csb/GachaScene/CSGacha10BonusBalloon.h"
#include "engine/ui/Text.h"

using namespace engine;

// Writes how many items of which rarity are guaranteed, and whether they belong to the current event.
bool CSGacha10BonusBalloon::init() {
    constexpr float shiftOfShortText = 60;  // to the middle of the balloon
    BaseCsb::init();
    const bool isOfEvent = _bonus.scope_of_items == 1;  // any other value: all furniture
    Node* guarantee = need(getCsb(), "balloon/promise");
    if (!isOfEvent) guarantee->setX(guarantee->position().x + shiftOfShortText);
    const std::string stars = std::to_string(_bonus.target_rarity + 1);
    const std::string furniture = isOfEvent ? "イベント家具" : "家具";
    const std::string count = std::to_string(_bonus.target_count);
    auto* promise = need<Text>(guarantee, "Text_02");
    promise->setText(stars + furniture + count + "個確定!");
    return true;
}

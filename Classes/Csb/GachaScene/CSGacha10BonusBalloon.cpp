#include "Csb/GachaScene/CSGacha10BonusBalloon.h"
#include "engine/ui/Text.h"

using namespace engine;

// During a campaign, ten draws at once guarantee certain items. This balloon says which.
bool CSGacha10BonusBalloon::init() {
    constexpr float shiftToMiddle = 60;  // centres the text, which is shorter without the word "event"
    BaseCsb::init();
    const bool isOfEvent = _bonus.scope_of_items == 1;  // false: the draws guarantee furniture of any kind
    Node* guarantee = need(getCsb(), "balloon/promise");
    if (!isOfEvent) guarantee->setX(guarantee->position().x + shiftToMiddle);
    const std::string stars = std::to_string(_bonus.target_rarity + 1);  // rarity 0 has one star
    const std::string furniture = isOfEvent ? "イベント家具" : "家具";
    const std::string count = std::to_string(_bonus.target_count);
    auto* promise = need<Text>(guarantee, "Text_02");
    // For example "3イベント家具1個確定!": "1 piece of event furniture with 3 stars for sure!"
    // The layout shows a star before this text.
    promise->setText(stars + furniture + count + "個確定!");
    return true;
}

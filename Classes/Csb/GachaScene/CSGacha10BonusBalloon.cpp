#include "Csb/GachaScene/CSGacha10BonusBalloon.h"
#include "engine/ui/Text.h"

using namespace engine;

bool CSGacha10BonusBalloon::init() {
    constexpr float shortTextShift = 60;
    BaseCsb::init();
    bool isOfEvent = _bonus.scope_of_items == 1;
    Node* promise = need(getCsb(), "balloon/promise");
    if (!isOfEvent) promise->setX(promise->position().x + shortTextShift);
    need<Text>(promise, "Text_02")
        ->setText(std::to_string(_bonus.target_rarity + 1) + (isOfEvent ? "イベント家具" : "家具") +
                  std::to_string(_bonus.target_count) + "個確定!");
    return true;
}

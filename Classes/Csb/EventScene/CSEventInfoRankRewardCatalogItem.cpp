#include "Csb/EventScene/CSEventInfoRankRewardCatalogItem.h"
#include "Element/Room/RMGimmick.h"
#include "GameManager.h"
#include "Service/Event/EventService.h"
#include "engine/ui/Text.h"

using namespace engine;

// During the event, the player sees here which dolls the tickets for a high rank will buy afterwards.
bool CSEventInfoRankRewardCatalogItem::init() {
    BaseCsb::init();
    EventBaseEntity event = events()->getEventInfo(_eventId);
    auto* title = need<Text>(getCsb(), "Text_01");
    auto* description = need<Text>(getCsb(), "Text_02");
    title->setText(event.all_exchange_title);
    description->setText(event.all_exchange_desc);
    addDolls();
    return true;
}

// Dolls are furniture. Each has two sizes, and the large one is shown.
void CSEventInfoRankRewardCatalogItem::addDolls() {
    int number = 0;
    for (const EventExchangeItemDTO& offer : events()->getEventExchangeFurnitureList(_eventId)) {
        ++number;
        Node* position = find(getCsb(), "node_eve_doll_0" + std::to_string(number));
        if (!position) break;  // the layout has no room for more dolls
        const FurnitureDTO& largeDoll = offer.furnitureL.furniture;
        auto* doll = make<RMGimmick>(largeDoll.csb_name, /*isSample=*/true);
        doll->setAnchor({0.5f, 0});
        doll->setScale(0.8f);
        position->addChild(doll);
    }
}

#include "Csb/EventScene/CSEventInfoRankRewardCatalogClothes.h"
#include "Element/Sugoroku/SGChara.h"
#include "GameEvents.h"
#include "GameManager.h"
#include "Service/Event/EventService.h"
#include "engine/ui/Text.h"

using namespace engine;

bool CSEventInfoRankRewardCatalogClothes::init() {
    BaseCsb::init();
    EventBaseEntity event = events()->getEventInfo(_eventId);
    auto* title = need<Text>(getCsb(), "Text_01");
    auto* description = need<Text>(getCsb(), "Text_02");
    title->setText(event.all_exchange_clothes_title);
    description->setText(event.all_exchange_clothes_desc);
    addButton("//btn_ranking", [] { dispatchEvent(GameEvent::showPopupRankingList); });
    addWearers();
    return true;
}

// A preview of the clothes that are sold after the event, worn by the characters for whom they are made.
void CSEventInfoRankRewardCatalogClothes::addWearers() {
    int number = 0;
    for (const EventExchangeClothesDTO& offer : events()->getEventExchangeClothesList(_eventId)) {
        ++number;
        Node* position = find(getCsb(), "node_chara_0" + std::to_string(number));
        if (!position) break;  // the layout has no room for more
        auto* wearer = make<SGChara>(charaOf(offer.clothes.chara_id), offer.clothes.id);
        wearer->hideShadow();
        wearer->setScale(0.65f);
        position->addChild(wearer);
    }
}

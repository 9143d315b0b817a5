#include "Csb/EventSugorokuScene/CSEventMapScene.h"
#include "GameEvents.h"
#include "GameManager.h"
#include "Service/Event/EventService.h"

using namespace engine;

void CSEventMapScene::initHeaderUI(Node* header) {
    const std::string ownBanner = "banner_m/" + events()->getEventInfo(_eventId).banner_image_small;
    addEventBanner(need(header, "node_eve_gacha_banner2"), ownBanner);
    addRotatingBanner(need(header, "node_eve_gacha_banner1"));
    _itemCounter = addPart<CSEventPoint>(this, need(header, "node_eve_point"), _eventId);
    showItemCount();
    listen(GameEvent::ownedChanged, [this] { onUpdateValue(); });
}

void CSEventMapScene::onUpdateValue() { showItemCount(); }

void CSEventMapScene::showItemCount() { _itemCounter->updateItemCount(events()->getProgress(_eventId).item_count); }

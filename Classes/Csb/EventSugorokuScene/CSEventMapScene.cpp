#include "Csb/EventSugorokuScene/CSEventMapScene.h"
#include "GameEvents.h"
#include "GameManager.h"
#include "Service/Event/EventService.h"

using namespace engine;

void CSEventMapScene::initHeaderUI(Node* header) {
    const std::string ownBanner = "banner_m/" + events()->getEventInfo(_eventId).banner_image_small;
    addBanner(need(header, "node_eve_gacha_banner2"), ownBanner);
    addBanner(need(header, "node_eve_gacha_banner1"));
    _point = addPart<CSEventPoint>(this, need(header, "node_eve_point"), _eventId);
    CSEventMapScene::onUpdateValue();
    listen(GameEvent::ownedChanged, [this] { onUpdateValue(); });
}

void CSEventMapScene::onUpdateValue() { _point->updateItemCount(events()->getProgress(_eventId).item_count); }

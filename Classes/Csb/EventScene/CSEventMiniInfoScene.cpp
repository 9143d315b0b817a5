#include "Csb/EventScene/CSEventMiniInfoScene.h"

using namespace engine;

bool CSEventMiniInfoScene::init() {
    EventPage::init();
    addItemRewards();
    _panel = addPart<CSEventMiniInfoItem>(this, need(getCsb(), "node_eve_ranking"), _eventId);
    _panel->getCsb()->setVisible(false);
    return true;
}

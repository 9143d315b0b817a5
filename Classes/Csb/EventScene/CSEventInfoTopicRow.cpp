#include "Csb/EventScene/CSEventInfoTopicRow.h"
#include "GameManager.h"
#include "Service/Event/EventService.h"
#include "engine/draw/Sprite.h"
#include "engine/ui/Panel.h"
#include "engine/ui/Text.h"
#include <algorithm>

using namespace engine;

// Where there is no furniture to be won, the last prize of all is the goal.
static std::int64_t topicCount(int eventId) {
    std::int64_t lastFurniture = 0, last = 0;
    for (const EventItemRewardDTO& reward : events()->getEventItemRewardList(eventId)) {
        last = std::max(last, reward.reward.reward_score);
        if (reward.reward.item_type == "F") lastFurniture = last;
    }
    return lastFurniture != 0 ? lastFurniture : last;
}

bool CSEventInfoTopicRow::init() {
    BaseCsb::init();
    EventBaseEntity event = events()->getEventInfo(_eventId);
    need<Panel>(getCsb(), "Clipping")->setBackgroundPicture(event.event_topic_image);
    Node* goal = need(getCsb(), "node_eve_com_point");
    need<Sprite>(goal, "eve_item")->setPicture(event.event_item_image);
    need<Text>(goal, "Text_01")->setText(event.eve_item_name);
    need<Text>(goal, "Text_02")->setText(std::to_string(topicCount(_eventId)));
    need<Text>(goal, "Text_03")->setText(event.counter_suffix);
    return true;
}

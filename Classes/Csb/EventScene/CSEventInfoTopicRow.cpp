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
    std::int64_t furniture = 0, any = 0;
    for (const EventItemRewardDTO& prize : events()->getEventItemRewardList(eventId)) {
        const EventItemRewardEntity& reward = prize.reward;
        any = std::max(any, reward.reward_score);
        if (reward.item_type == GoodsCode::furniture) furniture = std::max(furniture, reward.reward_score);
    }
    return furniture != 0 ? furniture : any;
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

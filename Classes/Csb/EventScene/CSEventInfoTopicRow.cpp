#include "Csb/EventScene/CSEventInfoTopicRow.h"
#include "GameManager.h"
#include "Service/Event/EventService.h"
#include "engine/draw/Sprite.h"
#include "engine/ui/Panel.h"
#include "engine/ui/Text.h"
#include <algorithm>

using namespace engine;

// The number of event items that the player is told to aim for. It earns all furniture among the event's rewards or, if
// there is no furniture, all rewards.
static std::int64_t getGoalScore(int eventId) {
    std::int64_t lastFurniture = 0, lastReward = 0;
    for (const EventItemRewardDTO& row : events()->getEventItemRewardList(eventId)) {
        const EventItemRewardEntity& reward = row.reward;  // reward_score: how many event items it takes
        lastReward = std::max(lastReward, reward.reward_score);
        if (reward.item_type == GoodsCode::furniture) lastFurniture = std::max(lastFurniture, reward.reward_score);
    }
    const bool hasFurniture = lastFurniture != 0;
    return hasFurniture ? lastFurniture : lastReward;
}

bool CSEventInfoTopicRow::init() {
    BaseCsb::init();
    EventBaseEntity event = events()->getEventInfo(_eventId);
    need<Panel>(getCsb(), "Clipping")->setBackgroundPicture(event.event_topic_image);
    Node* goal = need(getCsb(), "node_eve_com_point");
    need<Sprite>(goal, "eve_item")->setPicture(event.event_item_image);
    auto* eventItem = need<Text>(goal, "Text_01");
    auto* neededCount = need<Text>(goal, "Text_02");
    auto* unit = need<Text>(goal, "Text_03");
    eventItem->setText(event.eve_item_name);
    neededCount->setText(std::to_string(getGoalScore(_eventId)));
    unit->setText(event.counter_suffix);
    return true;
}

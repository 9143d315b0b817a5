#include "Csb/Common/Shop/CSGift.h"
#include "DataModel/Event/EventBaseEntity.h"
#include "DataModel/Event/EventItemRewardEntity.h"
#include "DataModel/Event/EventStoryDetailEntity.h"
#include "DataModel/Rows.h"
#include "Utils/StringUtil.h"

using namespace engine;

// That of the reward which brings the story; the first one of an event is no reward, and shows where it takes place.
static std::string storyPicture(int story) {
    for (const auto& reward : allRows<EventItemRewardEntity>())
        if (reward.item_type == "S" && reward.param == story) return reward.image_path;
    auto begins = [story](const EventBaseEntity& event) { return event.first_event_story_id == story; };
    if (rowsWhere<EventBaseEntity>(begins).empty()) return "";
    for (const auto& line : allRows<EventStoryDetailEntity>()) {
        if (line.story_id == story && line.bg_id > 0)
            return "bg_story_" + PWUtils::StringUtil::padded(line.bg_id, 3) + ".jpg";
    }
    return "";
}

bool CSGift::init() {
    constexpr Color yellow{255, 252, 0};
    CSMakeOverItem::init();
    initUIByType(_gift.type, _gift.amount, _gift.item, _gift.item.clothes);
    playAnimation("login_01");
    if (_gift.type == "ES") setItemImage(storyPicture(_gift.param_1));
    if (_gift.type == "E" || _gift.type == "CE" || _gift.type == "EI") {
        auto event = rowOrBlank<EventBaseEntity>(_gift.param_1);
        setItemImage(_gift.type == "EI" ? event.event_item_image : event.exchange_ticket_image);
        setCount(_gift.amount);
    }
    for (const char* text : {"Text_01", "Text_X"})
        need(getAll(), "node_interior_Text/" + std::string(text))->setColor(yellow);
    return true;
}

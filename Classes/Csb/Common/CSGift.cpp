#include "Csb/Common/CSGift.h"
#include "Csb/Common/CommonButtons.h"
#include "DataModel/EventBaseEntity.h"
#include "DataModel/EventItemRewardEntity.h"
#include "DataModel/EventStoryDetailEntity.h"
#include "DataModel/Rows.h"
#include "engine/ui/Text.h"
#include <ctime>

using namespace engine;

// ---- The cell ----

// That of the reward which brings the story; the first one of an event is no reward, and shows where it takes place.
static std::string storyPicture(int story) {
    for (const auto& reward : allRows<EventItemRewardEntity>())
        if (reward.item_type == "S" && reward.param == story) return reward.image_path;
    auto begins = [story](const EventBaseEntity& event) { return event.first_event_story_id == story; };
    if (rowsWhere<EventBaseEntity>(begins).empty()) return "";
    for (const auto& line : allRows<EventStoryDetailEntity>()) {
        if (line.story_id != story || line.bg_id <= 0) continue;
        char picture[32];
        std::snprintf(picture, sizeof picture, "bg_story_%03d.jpg", line.bg_id);
        return picture;
    }
    return "";
}

bool CSGift::init() {
    constexpr Color yellow{255, 252, 0};
    CSMakeOverItem::init();
    initUIByType(_gift.type, _gift.amount, _gift.item, _gift.item.clothes);
    if (_gift.type == "ES") setItemImage(storyPicture(_gift.param_1));
    if (_gift.type == "E" || _gift.type == "CE" || _gift.type == "EI") {
        auto event = rowById<EventBaseEntity>(_gift.param_1).value_or(EventBaseEntity());
        setItemImage(_gift.type == "EI" ? event.event_item_image : event.exchange_ticket_image);
        setCount(_gift.amount);
    }
    for (const char* text : {"Text_01", "Text_X"})
        need(getAll(), "node_interior_Text/" + std::string(text))->setColor(yellow);
    return true;
}

// ---- The row ----

bool CSGiftRow::init() {
    BaseCsb::init();
    addPart<CSGift>(this, need(getCsb(), "node_room_furniture"), _gift);
    writeTexts();
    auto* button = addPart<CSBtnReceive>(this, need(getCsb(), "node_btn_MebuGet"));
    button->onTap = [this] {
        if (auto run = onTapReceive) run(_index);
    };
    button->playAnimation(_gift.is_received ? "off" : "on");
    return true;
}

// A long title takes more lines, and the message makes room for it.
void CSGiftRow::writeTexts() {
    constexpr float oneLine = 40, raised = 10, gap = 5;
    auto *title = need<Text>(getCsb(), "Text_01"), *message = need<Text>(getCsb(), "Text_02");
    title->setText(_gift.item.displayName);
    if (title->size().height > oneLine) title->setY(title->position().y + raised);
    message->setY(title->boundingBox().y - gap);
    message->setText(_gift.message);

    std::time_t arrived = _gift.created_at;
    std::tm day{};
    localtime_r(&arrived, &day);
    need<Text>(getCsb(), "Text_03")
        ->setText(std::to_string(day.tm_year + 1900) + "/" + std::to_string(day.tm_mon + 1) + "/" +
                  std::to_string(day.tm_mday));
}

#include "Csb/EventScene/EventRewardRows.h"
#include "Csb/Common/CSMakeOverItem.h"
#include "DataModel/EventWordParamEntity.h"
#include "DataModel/Rows.h"
#include "Service/EventService.h"
#include "Utils/StringUtil.h"
#include "Utils/ZutaUtils.h"
#include "engine/ui/Text.h"

using namespace engine;
using ZutaUtils::DataUtil::getBonusItem;

static EventService* events() { return GameManager::getInstance()->getEventSvc(); }

bool CSEventInfoItemRewardRow::init() {
    BaseCsb::init();
    setSize(getSize());
    const EventItemRewardEntity& reward = _reward.reward;
    auto* cell = addPart<CSItemPanel>(this, need(getCsb(), "node_room_furniture"));
    cell->initUIByType(reward.item_type, reward.param, _reward, _reward.clothes);
    if (!reward.image_path.empty()) cell->setItemImage(reward.image_path);
    cell->setCompleteUI(_isReceived);
    bool isForRooms = reward.isThing() && reward.item_type != "C";
    cell->onSelect = [this, isForRooms](const MakeOverItemDTO& item) {
        if (isForRooms && onTapItem) onTapItem(item);
    };

    need<Text>(getCsb(), "Text_01")->setText(getBonusItem(reward).displayName);
    need<Text>(getCsb(), "Text_02")
        ->setText(_reward.eventItemName + " " + PWUtils::StringUtil::commaFormat(reward.reward_score) +
                  events()->getEventInfo(reward.event_id).counter_suffix);
    need(getCsb(), "btn_play")->setVisible(false);
    if (reward.item_type == "S") initStory();
    return true;
}

void CSEventInfoItemRewardRow::initStory() {
    int story = _reward.reward.param;
    auto words = rowById<EventWordParamEntity>(1).value_or(EventWordParamEntity());
    std::string title = events()->getEventStoryInfo(story).value_or(EventStoryEntity()).title;
    need<Text>(getCsb(), "Text_01")->setText(words.event_special_story_text + "\n「" + title + "」");
    if (!_isReceived) return;
    need(getCsb(), "btn_play")->setVisible(true);
    addButton(0, getCsb(), "btn_play", [this, story] {
        if (onTapStory) onTapStory(story);
    });
}

bool CSEventInfoRankRewardRow::init() {
    BaseCsb::init();
    setSize(getSize());
    auto* cell = addPart<CSItemPanel>(this, need(getCsb(), "node_room_furniture"));
    cell->initUIByType(_reward.item_type, _reward.param, {}, {});
    if (_reward.item_type == "E") {
        cell->setItemImage(events()->getEventInfo(_reward.event_id).exchange_ticket_image);
        cell->setCount(_reward.param);
    }
    need<Text>(getCsb(), "Text_02")->setText(getBonusItem(_reward).displayName);
    std::string first = std::to_string(_reward.start) + "位";
    need<Text>(getCsb(), "Text_04")
        ->setText(_reward.end > _reward.start ? first + "～" + std::to_string(_reward.end) + "位" : first);
    return true;
}

#include "Csb/EventScene/CSEventInfoItemRewardRow.h"
#include "Csb/EventScene/EventRewardIcon.h"
#include "GameManager.h"
#include "Service/Event/EventService.h"
#include "Service/Game/DataUtil.h"
#include "Utils/StringUtil.h"
#include "engine/ui/Panel.h"
#include "engine/ui/Text.h"

using namespace engine;

// Shows one of the rewards that the player gets for collecting event items, and how many it takes.
bool CSEventInfoItemRewardRow::init() {
    BaseCsb::init();
    initIcon();
    showNeededCount();
    if (_reward.reward.item_type == GoodsCode::story) {
        initStory();
    } else {
        auto* rewardName = need<Text>(getCsb(), "Text_01");
        rewardName->setText(ZutaUtils::DataUtil::getBonusItem(_reward.reward).displayName);
    }
    return true;
}

void CSEventInfoItemRewardRow::showNeededCount() {
    const EventItemRewardEntity& reward = _reward.reward;
    auto* eventItem = need<Text>(getCsb(), "Text2");
    auto* neededCount = need<Text>(getCsb(), "Text_02");
    auto* unit = need<Text>(getCsb(), "Text1");
    eventItem->setText(_reward.eventItemName);
    neededCount->setText(PWUtils::StringUtil::commaFormat(reward.reward_score));
    unit->setText(events()->getEventInfo(reward.event_id).counter_suffix);
}

void CSEventInfoItemRewardRow::initIcon() {
    const EventItemRewardEntity& reward = _reward.reward;
    auto* icon = addPart<EventRewardIcon>(this, need(getCsb(), "node_room_furniture"));
    icon->setReward(ZutaUtils::DataUtil::getBonusItem(reward));
    if (reward.item_type == GoodsCode::story) icon->setItemImage(reward.image_path);
    icon->setCompleteUI(_isReceived);  // stamps a reward that the player has received
    const bool isRoomItem = _reward.getCommonMakeOverItemEntity().id != 0;  // other rewards have the id 0
    if (isRoomItem) icon->onSelect = [this](const MakeOverItemDTO& item) { onTapItem(item); };
}

void CSEventInfoItemRewardRow::initStory() {
    constexpr const char* showStoryTexts = "02";
    const int story = _reward.reward.param;
    auto* heading = need<Text>(getCsb(), "Text_03");
    auto* title = need<Text>(getCsb(), "Text_04");
    heading->setText(events()->getSharedTexts().event_special_story_text);
    if (auto info = events()->getEventStoryInfo(story)) title->setText(info->title);
    playAnimation(showStoryTexts);
    need(getCsb(), "btn_play")->setVisible(_isReceived);
    addButton("//btn_play", [this, story] { onTapStory(story); });
}

void CSEventInfoItemRewardRow::markAsNext() {
    need<Panel>(getCsb(), "BG")->setBackgroundPicture("event_item_BG_2.jpg");
}

#include "Csb/EventScene/EventPage.h"
#include "Csb/Common/Event/CSEventDayBanner.h"
#include "Csb/Common/Game/CSPopupSelect.h"
#include "Csb/EventScene/CSEventInfoItemRewardRow.h"
#include "Csb/EventScene/CSEventInfoReceivedSplitRow.h"
#include "Csb/InteriorScene/CSPopupInterior.h"
#include "GameManager.h"
#include "Service/Event/EventService.h"
#include "Utils/MasterUtil.h"
#include "Utils/StringUtil.h"
#include "Utils/TimeUtil.h"
#include "engine/draw/Sprite.h"
#include "engine/ui/Text.h"
#include <algorithm>

using namespace engine;

bool EventPage::init() {
    BaseCsb::init();
    _list = need<ListView>(getCsb(), "ListView");
    initHeader();
    addButton("//btn_Return", [this] { onTapBackBtn(); });
    addButton("//btn_rule", [this] { onTapRuleBtn(); });
    return true;
}

void EventPage::initHeader() {
    using PWUtils::StringUtil::getColorFromString;
    EventBaseEntity event = events()->getEventInfo(_eventId);
    Node* header = need(getCsb(), "header");
    need<Sprite>(header, "eve_banner")->setPicture("banner_l/" + event.banner_image);
    if (!event.banner_background_color.empty())
        need<Panel>(header, "day_BG")->setBackground(getColorFromString(event.banner_background_color));

    auto* title = need<Text>(header, "node_eve_Day/Text_01");
    auto* period = need<Text>(header, "node_eve_Day/Text_02");
    title->setTextColor(getColorFromString(event.banner_title_color));
    period->setTextColor(getColorFromString(event.banner_term_color));
    for (Text* text : {title, period})
        text->setOutline(getColorFromString(event.banner_outline_color), text->outlineWidth());
    showPeriod(title, period);
}

// Tells until when the event is open or, after an event with a ranking, until when the player can collect rewards.
// After that, both texts stay empty.
void EventPage::showPeriod(Text* title, Text* period) {
    const std::int64_t now = PWUtils::TimeUtil::getNow();
    const EventBaseEntity event = events()->getEventInfo(_eventId);
    const bool isOpen = game()->isUnlockedCommon(event, now);
    if (isOpen) {
        title->setText("イベント開催中");
        period->setText(CSEventDayBanner::getPeriodEndText(event));
        return;
    }
    if (!event.kind().hasRanking) return;
    // A high rank has brought the player tickets, which buy dolls and clothes during this period.
    const auto exchangePeriod = events()->dolls.getExchangePeriod(_eventId);
    if (exchangePeriod && game()->isUnlockedCommon(*exchangePeriod, now)) {
        title->setText("報酬受け取り");  // "Receive your rewards"
        period->setText(CSEventDayBanner::getPeriodEndText(*exchangePeriod));
    }
}

// The id of the last received reward counts, too, as new master data may raise the number of items that one needs.
static bool isReceived(const EventItemRewardEntity& reward, const PlayerEventEntity& progress) {
    const bool hasEnoughItems = progress.item_count >= reward.reward_score;
    return hasEnoughItems || reward.id <= progress.earned_item_reward_id;
}

// Rewards for collecting event items.
void EventPage::addItemRewards() {
    std::vector<EventItemRewardDTO> remaining, received;
    for (const EventItemRewardDTO& reward : events()->getEventItemRewardList(_eventId)) {
        if (isReceived(reward.reward, events()->getProgress(_eventId)))
            received.push_back(reward);
        else
            remaining.push_back(reward);
    }
    addRemainingRewards(remaining);
    if (!received.empty()) _list->append(make<CSEventInfoReceivedSplitRow>());
    for (const EventItemRewardDTO& reward : received) addItemReward(reward, /*isReceived=*/true);
}

void EventPage::addRemainingRewards(const std::vector<EventItemRewardDTO>& remaining) {
    std::vector<CSEventInfoItemRewardRow*> rows;
    for (const EventItemRewardDTO& reward : remaining) rows.push_back(addItemReward(reward, /*isReceived=*/false));
    if (rows.empty()) return;
    rows.front()->markAsNext();
    if (rows.size() > 1) rows.back()->setVisibleDotLine(false);
}

CSEventInfoItemRewardRow* EventPage::addItemReward(const EventItemRewardDTO& reward, bool isReceived) {
    auto* row = make<CSEventInfoItemRewardRow>(reward, isReceived);
    row->onTapItem = [this](const MakeOverItemDTO& item) { showMakeOverItemPopup(item); };
    row->onTapStory = [this](int story) { askToReplayStory(story); };
    _list->append(row);
    return row;
}

void EventPage::showMakeOverItemPopup(const MakeOverItemDTO& item) {
    openPopup(this, make<CSPopupInterior>(item, /*isViewOnly=*/true, GimmickCharaShaderType::Gray));
}

void EventPage::askToReplayStory(int story) {
    auto* question = make<CSPopupSelect>("ストーリーを再生しますか？");
    question->onTapYes = [this, story] { onReplayStory(story); };
    openPopup(this, question);
}

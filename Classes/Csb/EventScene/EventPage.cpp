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

    auto *title = need<Text>(header, "node_eve_Day/Text_01"), *term = need<Text>(header, "node_eve_Day/Text_02");
    for (auto [text, color] : {std::pair{title, event.banner_title_color}, {term, event.banner_term_color}}) {
        text->setTextColor(getColorFromString(color));
        text->setOutline(getColorFromString(event.banner_outline_color), text->outlineWidth());
    }
    auto show = [title, term](const char* what, const CommonUnlockEntity& schedule) {
        const std::string lastDay = PWUtils::MasterUtil::getCurrentDate(schedule.unlock_e_date);
        title->setText(what);
        term->setText(CSEventDayBanner::written(schedule, lastDay + " " + schedule.unlock_e_time + "まで"));
    };
    auto isOpen = [now = PWUtils::TimeUtil::getNow()](const CommonUnlockEntity& schedule) {
        return game()->isUnlockedCommon(schedule, now);
    };
    auto receipt = events()->dolls.getReceiptInfo(_eventId);
    if (isOpen(event))
        show("イベント開催中", event);
    else if (receipt && isOpen(*receipt) && event.kind().hasRanking)
        show("報酬受け取り", *receipt);
}

void EventPage::addItemRewards() {
    std::vector<EventItemRewardDTO> ahead, received;
    const PlayerEventEntity& progress = events()->getProgress(_eventId);
    for (const EventItemRewardDTO& reward : events()->getEventItemRewardList(_eventId)) {
        // One that has been earned may need more by now.
        const bool isAhead =
            reward.reward.reward_score > progress.item_count && reward.reward.id > progress.earned_item_reward_id;
        (isAhead ? ahead : received).push_back(reward);
    }

    for (const EventItemRewardDTO& reward : ahead) {
        auto* row = addItemReward(reward, false);
        if (&reward == &ahead.front())
            row->markAsNext();
        else if (&reward == &ahead.back())
            row->setVisibleDotLine(false);
    }
    if (!received.empty()) _list->append(make<CSEventInfoReceivedSplitRow>());
    for (const EventItemRewardDTO& reward : received) addItemReward(reward, true);
}

CSEventInfoItemRewardRow* EventPage::addItemReward(const EventItemRewardDTO& reward, bool isReceived) {
    auto* row = make<CSEventInfoItemRewardRow>(reward, isReceived);
    row->onTapItem = [this](const MakeOverItemDTO& item) { showMakeOverItemPopup(item); };
    row->onTapStory = [this](int story) { askForStory(story); };
    _list->append(row);
    return row;
}

void EventPage::showMakeOverItemPopup(const MakeOverItemDTO& item) {
    openPopup(this, make<CSPopupInterior>(item, true, GimmickCharaShaderType::Gray));
}

void EventPage::askForStory(int story) {
    auto* question = make<CSPopupSelect>("ストーリーを再生しますか？");
    question->onTapYes = [this, story] { onEventStory(story); };
    openPopup(this, question);
}

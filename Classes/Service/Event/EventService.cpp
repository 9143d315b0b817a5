// EventService: the open event, the player's progress in it, and its board and stories.
#include "Service/Event/EventService.h"
#include "DataModel/DAO/Transaction.h"
#include "DataModel/Event/BannerAction.h"
#include "DataModel/Event/EventStoryDetailEntity.h"
#include "DataModel/Event/ReceiptInfoEntity.h"
#include "DataModel/Party/CharaDTO.h"
#include "DataModel/Rows.h"
#include "Service/Dungeon/DungeonService.h"
#include "Service/Game/CommonService.h"
#include "Service/Game/DebugService.h"
#include "Service/OpenRows.h"
#include "Service/Server/ServerService.h"
#include "Service/Story/StoryInvokeService.h"
#include "Utils/MasterUtil.h"
#include "Utils/StringUtil.h"
#include "Utils/TimeUtil.h"
#include "engine/base/Events.h"
#include "engine/base/Log.h"
#include <algorithm>

bool EventService::init() {
    _progress.load();
    _party = allRows<PlayerEventCharaEntity>();
    return true;
}

// ---- Which event is open ----

int EventService::getOpenEventId() const {
    auto open = openRows<EventBaseEntity>();
    return open.empty() ? 0 : open.front().id;
}

bool EventService::isEventMapOpen(int eventId) const { return eventId != 0 && eventId == getOpenEventId(); }

// Whether this app can show the event: it has the event's board or, once the event is over, at least its banner.
static bool hasPage(const EventBaseEntity& event) {
    return game()->hasFileOf(event) || (PWUtils::MasterUtil::isOver(PWUtils::TimeUtil::getNow(), event) &&
                                        engine::fileExists("banner_l/" + event.banner_image));
}

int EventService::getEventIdDisplayedInMenu() const {
    std::pair shown{0, 0};  // the day on which its exchange has opened, and the event
    for (const ReceiptInfoEntity& receipt : dolls.getOpenReceipts()) {
        const int opened = PWUtils::MasterUtil::getLatestOpening(PWUtils::TimeUtil::getNow(), receipt);
        if (receipt.is_shown_in_menu && opened >= shown.first && hasPage(getEventInfo(receipt.id)))
            shown = {opened, receipt.id};
    }
    return shown.second;
}

bool EventService::isRunning(int eventId) const {
    auto event = rowById<EventBaseEntity>(eventId);
    return event && game()->isUnlockedCommon(*event, PWUtils::TimeUtil::getNow());
}

bool EventService::isPostponed(int eventId) const {
    const std::int64_t now = PWUtils::TimeUtil::getNow();
    const std::int64_t start = PWUtils::MasterUtil::getStart(now, getEventInfo(eventId));
    const PlayerEventEntity* progress = getPlayerEventInfo(eventId);
    return start > now && progress && getLatestOpening(eventId, start) <= progress->opened_on;
}

EventBaseEntity EventService::getEventInfo(int eventId) const { return rowOrBlank<EventBaseEntity>(eventId); }

EventWordParamEntity EventService::getWords() const { return rowOrBlank<EventWordParamEntity>(1); }

std::vector<EventBannerEntity> EventService::getOpenBanners() const {
    auto banners = openRows<EventBannerEntity>();
    // An event of a newer app may come with the picture of last year's.
    std::erase_if(banners, [this](const EventBannerEntity& banner) {
        return BannerAction(banner.tap_action) == BannerAction::Event && !hasPage(getEventInfo(banner.id_for_image));
    });
    std::ranges::stable_sort(banners, {}, &EventBannerEntity::display_order);
    return banners;
}

std::optional<EventMaintenanceEntity> EventService::getEventMaintenanceInfo() const {
    auto open = openRows<EventMaintenanceEntity>();
    return open.empty() ? std::nullopt : std::optional(open.front());
}

// ---- The player's progress ----

const PlayerEventEntity* EventService::getPlayerEventInfo(int eventId) const {
    // Older versions could create several rows for one event; the row on the event's own board counts.
    int found = 0;
    for (const auto& [id, progress] : _progress.rows())
        if (progress.event_id == eventId && (found == 0 || progress.area_id == eventId)) found = id;
    return _progress.find(found);
}

PlayerEventEntity* EventService::findProgress(int eventId) {
    return const_cast<PlayerEventEntity*>(getPlayerEventInfo(eventId));
}

PlayerEventEntity& EventService::getProgress(int eventId) {
    if (PlayerEventEntity* progress = findProgress(eventId)) return *progress;
    engine::logError("The player has not been in event %d; what happens there is lost", eventId);
    static PlayerEventEntity nowhere;
    return nowhere = {};
}

void EventService::reloadProgress(int eventId) {
    PlayerEventEntity& progress = getProgress(eventId);
    progress = rowById<PlayerEventEntity>(progress.id).value_or(progress);
}

void EventService::cachePlayerEventInfo(int eventId) {
    if (eventId == 0) return;
    PlayerEventEntity* progress = findProgress(eventId);
    if (!progress || hasOpenedAgain(*progress)) {
        beginEvent(eventId);
    } else {
        takeOverOpening(*progress);
        repairMovedEvent(*progress);
    }
    dungeon()->initEventInfoIfNeeded(eventId);
    initPlayerEventCharaList();
    logParticipation(eventId);
}

// 0 for an event that runs only once: its ranking and the players' progress must survive a change of its dates.
int EventService::getLatestOpening(int eventId, std::int64_t time) const {
    const EventBaseEntity event = getEventInfo(eventId);
    return PWUtils::MasterUtil::isRecurring(event) ? PWUtils::MasterUtil::getLatestOpening(time, event) : 0;
}

// The dates may have changed since the player joined, so only a later opening that has begun counts. A stored day in
// the future comes from a wrong clock. If no day is stored, doll tickets already received show that the old opening is
// over.
bool EventService::hasOpenedAgain(const PlayerEventEntity& progress) const {
    const std::int64_t now = PWUtils::TimeUtil::getNow();
    if (progress.opened_on > PWUtils::MasterUtil::getDay(now)) return true;
    const int opening = getLatestOpening(progress.event_id, now);
    if (opening == 0 || !isRunning(progress.event_id)) return false;
    return progress.opened_on == 0 ? progress.is_doll_ticket_received : progress.opened_on < opening;
}

// Corrects opened_on for saves of older versions, and when new master data makes an event recurring, or no longer so.
// The progress stays, and its score goes to the ranking of the current opening.
void EventService::takeOverOpening(PlayerEventEntity& progress) {
    if (!isEventMapOpen(progress.event_id)) return;
    const int opening = getLatestOpening(progress.event_id, PWUtils::TimeUtil::getNow());
    if ((progress.opened_on == 0) == (opening == 0)) return;
    progress.opened_on = opening;
    savePlayerEventInfo();
    ranking.sendRankingScore(progress.event_id);
}

// Starts an event for the player, or a new opening of it, with the ordinary party. Doll tickets, the player's name and
// what was read already are kept. A dungeon takes longer than one opening: until its last boss is beaten, progress in
// it is kept, and only the ranking starts again.
void EventService::beginEvent(int eventId) {
    const int opening = getLatestOpening(eventId, PWUtils::TimeUtil::getNow());
    PlayerEventEntity* before = findProgress(eventId);
    Transaction together;  // so that no rank is rewarded twice, and no dungeon is half reset
    if (before && before->opened_on < opening) EventRanking::endOpening(*before);
    if (before && kindOf(eventId).hasFloors && !dungeon()->isConquered(eventId)) {
        before->opened_on = opening;
        before->is_doll_ticket_received = false;
        before->has_sent_event_participation_log = before->has_sent_ranking_data_log = false;
        savePlayerEventInfo();
        return void(together.commit());
    }
    EventBaseEntity event = getEventInfo(eventId);
    auto rewards = getEventItemRewardList(eventId);
    PlayerEventEntity progress;
    progress.id = _progress.nextId();
    progress.user_name = _progress.rows().empty() ? EventRanking::usualUserName : _progress.last()->user_name;
    if (before) {
        progress.id = before->id;
        progress.lobi_uid = before->lobi_uid;
        progress.unpaid_opening = before->unpaid_opening;
        progress.place_waits_since = before->place_waits_since;
        progress.doll_ticket_count = before->doll_ticket_count;
        progress.has_spent_doll_tickets = before->has_spent_doll_tickets;
        progress.compensation_doll_ticket_count = before->compensation_doll_ticket_count;
        progress.is_show_event_rule_popup = before->is_show_event_rule_popup;
        progress.is_show_first_event_story = game()->hasPlayerEventStory(event.first_event_story_id, eventId);
        dungeon()->closeDiceBattleByEventId(eventId);
    }
    progress.event_id = eventId;
    progress.opened_on = opening;
    progress.area_id = event.start_area_id;
    progress.curr_pos = event.start_pos;
    progress.caravan_direction = event.start_caravan_direction;
    progress.earned_item_reward_id = rewards.empty() ? 0 : rewards.front().reward.id - 1;
    progress.floor_count = 1;
    progress.can_join_party_flags = "000000";
    _progress.put(progress);
    if (isEventMapOpen(eventId)) {
        for (PlayerEventCharaEntity& chara : _party) chara.state = game()->getPlayerCharaInfo(chara.id).state;
        savePlayerEventCharaInfoList();
    }
    together.commit();
    sendCurrUserName(eventId);
}

// Event 13 was moved to another board while it ran. The player goes on there with all that was won, and may earn the
// doll tickets again.
void EventService::repairMovedEvent(PlayerEventEntity& progress) {
    constexpr int movedEvent = 13;
    int area = getEventInfo(progress.event_id).start_area_id;
    if (progress.event_id != movedEvent || progress.area_id == area) return;
    progress.area_id = area;
    progress.is_doll_ticket_received = false;
    savePlayerEventInfo();
    api()->requestGeneralActionLog(ServerService::LogType::EventRebuilt);
}

void EventService::logParticipation(int eventId) {
    if (!isEventMapOpen(eventId) || getProgress(eventId).has_sent_event_participation_log) return;
    api()->requestActionLog(ServerService::LogType::EventJoined, eventId, {}, engine::whileAlive(this, [this, eventId] {
                                getProgress(eventId).has_sent_event_participation_log = true;
                                game()->savePlayerData();
                            }));
    CommonService::sendEvent("eventJoin", std::to_string(eventId));
    CommonService::sendEventMetaps("eventJoin", std::to_string(eventId), 1);
}

void EventService::setUserName(const std::string& name) {
    _progress.forEach([&name](auto& progress) { progress.user_name = name; });
}

bool EventService::markRulesSeen(int eventId) {
    if (std::exchange(getProgress(eventId).is_show_event_rule_popup, true)) return false;
    savePlayerEventInfo();
    return true;
}

// Does not save: the count is stored together with the round's reward.
void EventService::countRound(int eventId) {
    int rounds = ++getProgress(eventId).round_count;
    CommonService::sendEvent("eventRountCount-" + std::to_string(eventId), std::to_string(rounds));
}

// ---- The party ----

void EventService::initPlayerEventCharaList() {
    if (_party.size() == game()->_playerCharaList.size()) return;
    _party.clear();
    for (const CharaDTO& chara : game()->_playerCharaList)
        _party.push_back({chara.id, chara.state, chara.pos, chara.clothes_id});
    savePlayerEventCharaInfoList();
}

void EventService::savePlayerEventCharaInfoList() {
    if (!_party.empty()) PlayerDAO<PlayerEventCharaEntity>::getInstance()->insertMultipleRecords(_party, true);
}

// ---- The board that is played ----

void EventService::enterBoard(int eventId) {
    const PlayerEventEntity* progress = getPlayerEventInfo(eventId);
    _playedEvent = eventId;
    _playedOpening = progress ? progress->opened_on : 0;
}

bool EventService::isPlaying(int eventId) const {
    const PlayerEventEntity* progress = getPlayerEventInfo(eventId);
    return eventId == _playedEvent && progress && progress->opened_on == _playedOpening && !hasOpenedAgain(*progress);
}

void EventService::leaveClosedBoard() {
    if (!isEventMapOpen(_playedEvent)) enterBoard(0);
}

// ---- How the board is drawn ----

void EventService::initMapParam(int eventId) {
    _mapParams = rowsWhere<EventMapV2ParamEntity>([eventId](auto& param) { return param.event_id == eventId; });
}

EventMapParamEntity EventService::getMapParamInfo(MapParamType type) const {
    for (const EventMapParamEntity& param : _mapParams)
        if (param.type == static_cast<int>(type)) return param;
    engine::logAssert();
    if (_mapParams.empty()) return {};
    return _mapParams.front();
}

std::vector<EventMapParamEntity> EventService::getBuildingParamInfoList() const {
    std::vector<EventMapParamEntity> groups;
    for (const EventMapParamEntity& param : _mapParams)
        if (param.type == static_cast<int>(MapParamType::Buildings)) groups.push_back(param);
    return groups;
}

// ---- Stories ----

std::optional<EventStoryEntity> EventService::getEventStoryInfo(int storyId) const {
    auto stories = rowsWhere<EventStoryEntity>([storyId](auto& story) { return story.story_id == storyId; });
    return stories.empty() ? std::nullopt : std::optional(stories.front());
}

std::vector<EventStoryEntity> EventService::getEventStoryInfoList(int eventId) const {
    auto stories = rowsWhere<EventStoryEntity>([eventId](auto& story) { return story.event_id == eventId; });
    std::stable_sort(stories.begin(), stories.end(), [](auto& a, auto& b) { return a.story_id < b.story_id; });
    return stories;
}

std::string EventService::getEventStoryBGM(int storyId) const {
    return getEventStoryInfo(storyId).value_or(EventStoryEntity()).bgm;
}

// The picture of the reward that contains the story. A story that is no reward has its first background instead.
std::string EventService::getStoryPicture(int storyId) const {
    for (const auto& reward : allRows<EventItemRewardEntity>())
        if (reward.item_type == GoodsCode::story && reward.param == storyId) return reward.image_path;
    for (const auto& line : allRows<EventStoryDetailEntity>())
        if (line.story_id == storyId && line.bg_id > 0)
            return "bg_story_" + PWUtils::StringUtil::padded(line.bg_id, 3) + ".jpg";
    return "";
}

bool EventService::prepareFirstStory(int eventId, SceneType returnTo) {
    const int storyId = getEventInfo(eventId).first_event_story_id;
    if (storyId == 0 || isEventMaintenance(eventId)) return false;

    cachePlayerEventInfo(eventId);  // first, as an event that has opened again may have a new story
    PlayerEventEntity& progress = getProgress(eventId);
    const bool isAlwaysShown = debug().firstEventStoryFlag;
    if (progress.is_show_first_event_story && !isAlwaysShown) return false;

    using enum StorySceneOrigin::ParamType;
    stories()->setStorySceneOriginInfo(StorySceneOrigin::StoryType::Event, {{StoryId, storyId}, {EventId, eventId}},
                                       returnTo);

    progress.is_show_first_event_story = true;
    Transaction together;
    game()->addPlayerEventStory(storyId, eventId);
    savePlayerEventInfo();
    together.commit();
    return true;
}

void EventService::moveToEventStoryIfNeed(int eventId, SceneType returnTo, const std::function<void()>& onStory,
                                          const std::function<void()>& onNoStory) {
    if (eventId == 0) return;
    const bool hasStory = prepareFirstStory(eventId, returnTo);
    hasStory ? onStory() : onNoStory();
}

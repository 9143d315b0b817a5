// The part of EventService for the open event, the player's progress in it, and its board and stories.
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

// Whether this app can show the event. Once it is over, its banner is enough.
static bool hasPage(const EventBaseEntity& event) {
    const bool hasBoard = game()->hasFileOf(event);
    if (hasBoard) return true;
    const bool isOver = PWUtils::MasterUtil::isOver(PWUtils::TimeUtil::getNow(), event);
    return isOver && engine::fileExists("banner_l/" + event.banner_image);
}

// The menu's small banner leads to an event whose doll tickets the player can exchange now. If there are several, this
// is the one whose exchange has opened last. 0: there is none.
int EventService::getEventIdDisplayedInMenu() const {
    int latestEventId = 0, latestDay = 0;  // days are numbers such as 20240131
    for (const ExchangePeriod& exchange : dolls.getOpenExchangePeriods()) {
        const int eventId = exchange.eventId();
        if (!exchange.is_shown_in_menu || !hasPage(getEventInfo(eventId))) continue;
        const int openingDay = PWUtils::MasterUtil::getLatestOpening(PWUtils::TimeUtil::getNow(), exchange);
        if (openingDay < latestDay) continue;
        latestEventId = eventId;
        latestDay = openingDay;
    }
    return latestEventId;
}

bool EventService::isRunning(int eventId) const {
    auto event = rowById<EventBaseEntity>(eventId);
    return event && game()->isUnlockedCommon(*event, PWUtils::TimeUtil::getNow());
}

// Whether the event was postponed after the player had taken part. Then it still goes on, and the player's rank is not
// final yet.
bool EventService::wasPostponedAfterVisit(int eventId) const {
    const PlayerEventEntity* progress = getPlayerEventInfo(eventId);
    const EventBaseEntity event = getEventInfo(eventId);
    const std::int64_t now = PWUtils::TimeUtil::getNow(), start = PWUtils::MasterUtil::getStart(now, event);
    const bool hasStarted = start <= now;
    if (!progress || hasStarted) return false;
    // The event is still to start, but the player has already taken part: so it was postponed.
    if (!PWUtils::MasterUtil::isRecurring(event)) return true;
    // For a recurring event, this is not enough, as its next run is always still to start. That run was only postponed,
    // for example from the morning to the evening, if the player has already taken part on its first day.
    const int nextOpeningDay = PWUtils::MasterUtil::getLatestOpening(start, event);
    return progress->opened_on >= nextOpeningDay;
}

EventBaseEntity EventService::getEventInfo(int eventId) const { return rowOrBlank<EventBaseEntity>(eventId); }

EventWordParamEntity EventService::getSharedTexts() const { return rowOrBlank<EventWordParamEntity>(1); }

std::vector<EventBannerEntity> EventService::getOpenBanners() const {
    auto banners = openRows<EventBannerEntity>();
    // Removes banners of events that only a newer app can show. It is not enough to look for a banner's picture, as a
    // new event may use the picture of last year's event.
    std::erase_if(banners, [this](const EventBannerEntity& banner) {
        const bool leadsToEvent = BannerAction(banner.tap_action) == BannerAction::Event;
        const int eventId = banner.id_for_image;  // despite its name, also the event to which the banner leads
        return leadsToEvent && !hasPage(getEventInfo(eventId));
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
    int rowId = 0;
    for (const auto& [id, progress] : _progress.rows()) {
        if (progress.event_id != eventId) continue;
        // Older versions could create several rows for one event. The row on the event's own board is the right one.
        const bool isOnOwnBoard = progress.area_id == eventId;  // the board has the event's id
        if (rowId == 0 || isOnOwnBoard) rowId = id;
    }
    return _progress.find(rowId);
}

PlayerEventEntity* EventService::findProgress(int eventId) {
    return const_cast<PlayerEventEntity*>(getPlayerEventInfo(eventId));
}

PlayerEventEntity& EventService::getProgress(int eventId) {
    if (PlayerEventEntity* progress = findProgress(eventId)) return *progress;
    engine::logError("The player has not been in event %d; what happens there is lost", eventId);
    static PlayerEventEntity neverStored;
    neverStored = {};
    return neverStored;
}

void EventService::reloadProgress(int eventId) {
    PlayerEventEntity& progress = getProgress(eventId);
    if (auto stored = rowById<PlayerEventEntity>(progress.id)) progress = *stored;
}

// Prepares an event for the player's visit: the progress (which `_progress` caches), the party and, in a dungeon, the
// first floor.
void EventService::cachePlayerEventInfo(int eventId) {
    if (eventId == 0) return;  // no event is open
    PlayerEventEntity* progress = findProgress(eventId);
    if (!progress)
        beginEvent(eventId);
    else if (hasOpenedAgain(*progress))
        beginNextOpening(*progress);
    else
        repairProgressIfNeeded(*progress);
    dungeon()->initEventInfoIfNeeded(eventId);  // if the event has a dungeon, a new party starts on its first floor
    initPlayerEventCharaList();
    logParticipation(eventId);
}

void EventService::repairProgressIfNeeded(PlayerEventEntity& progress) {
    correctOpeningDayIfNeeded(progress);
    movePartyToNewBoardIfNeeded(progress);
}

// The progress (opened_on) and the ranking's id contain this day. It is 0 for an event that runs only once, so that
// both are still found if the event's dates are changed.
int EventService::getOpeningDay(int eventId) const {
    const EventBaseEntity event = getEventInfo(eventId);
    if (!PWUtils::MasterUtil::isRecurring(event)) return 0;
    return PWUtils::MasterUtil::getLatestOpening(PWUtils::TimeUtil::getNow(), event);
}

// Whether the event has opened again since the player's last visit, as it may do each weekend. Then the player's
// progress usually starts anew.
bool EventService::hasOpenedAgain(const PlayerEventEntity& progress) const {
    const int eventId = progress.event_id, visitedDay = progress.opened_on;
    // A day that is still to come was stored while the phone's clock was wrong. Such progress also starts anew.
    const bool wasClockWrong = visitedDay > PWUtils::MasterUtil::getDay(PWUtils::TimeUtil::getNow());
    if (wasClockWrong) return true;
    const bool isRecurring = PWUtils::MasterUtil::isRecurring(getEventInfo(eventId));
    if (!isRecurring || !isRunning(eventId)) return false;  // it runs only once, or is closed now
    // Older versions did not store the day of the visit. But players get the doll tickets for the final rank only after
    // an event's end. So a player who has them while the event is running has visited an earlier run.
    const bool isDayUnknown = visitedDay == 0;
    return isDayUnknown ? progress.is_doll_ticket_received : visitedDay < getOpeningDay(eventId);
}

// Only the progress in a recurring event has the day of its opening. This adds a missing day, or deletes a superfluous
// one, which an older version or older master data may have left.
void EventService::correctOpeningDayIfNeeded(PlayerEventEntity& progress) {
    const int eventId = progress.event_id;
    if (!isEventMapOpen(eventId)) return;
    const bool hasDay = progress.opened_on != 0;
    const bool needsDay = PWUtils::MasterUtil::isRecurring(getEventInfo(eventId));
    if (hasDay == needsDay) return;
    progress.opened_on = needsDay ? getOpeningDay(eventId) : 0;
    savePlayerEventInfo();
    ranking.sendRankingScore(eventId);  // the ranking's id depends on this day, and the new ranking lacks the score
}

// Call this before `progress` is changed or replaced.
static void keepRewardOfLastOpening(PlayerEventEntity& progress, int openingDay) {
    const bool wasClockWrong = progress.opened_on >= openingDay;
    if (!wasClockWrong) EventRanking::rememberRewardIfDue(progress);
}

// Called at the player's first visit since the event has opened again, as it may do each weekend. Usually, the player
// then starts anew.
void EventService::beginNextOpening(PlayerEventEntity& progress) {
    const int eventId = progress.event_id;
    const bool isDungeonUnfinished = kindOf(eventId).hasFloors && !dungeon()->isConquered(eventId);
    if (isDungeonUnfinished)
        carryOverDungeonProgress(progress);  // the player may need more than one opening to finish a dungeon
    else
        beginEvent(eventId);
}

// The event has opened again, but the party has not finished its dungeon, and goes on where it was. Only the ranking is
// new, and with it the reward for the final rank.
void EventService::carryOverDungeonProgress(PlayerEventEntity& progress) {
    const int openingDay = getOpeningDay(progress.event_id);
    Transaction transaction;
    keepRewardOfLastOpening(progress, openingDay);
    // The party keeps its items, but they do not count in the new ranking: old_item_count tells how many these are, and
    // old_items_known_for, for which run of the event this holds. opened_on is the first day of the new run.
    progress.opened_on = progress.old_items_known_for = openingDay;
    progress.old_item_count = progress.item_count;
    progress.is_doll_ticket_received = false;  // the tickets for the final rank, which can be earned again
    progress.has_sent_event_participation_log = false;
    progress.has_sent_ranking_data_log = false;
    savePlayerEventInfo();
    transaction.commit();
}

// The player comes to the event for the first time, or for the first time since it has opened again.
void EventService::beginEvent(int eventId) {
    const int openingDay = getOpeningDay(eventId);
    PlayerEventEntity* before = findProgress(eventId);
    Transaction transaction;
    if (before) {
        keepRewardOfLastOpening(*before, openingDay);  // has to come first, as put() replaces the old progress
        dungeon()->closeDiceBattleByEventId(eventId);  // a dungeon begins without its old battles
    }
    _progress.put(createProgress(eventId, openingDay, before));
    // The event begins with the party that travels on the main board. While its board is closed, it needs no party.
    if (isEventMapOpen(eventId)) copyTravelStatesFromMainBoard();
    transaction.commit();
    sendCurrUserName(eventId);  // other players see the name in the ranking
}

// An event can open several times, as on each weekend. The player's progress then starts anew, but keeps all this.
static void keepFromLastOpening(PlayerEventEntity& progress, const PlayerEventEntity& before) {
    progress.id = before.id;  // the new progress replaces the old one
    progress.doll_ticket_count = before.doll_ticket_count;
    progress.has_spent_doll_tickets = before.has_spent_doll_tickets;
    progress.compensation_doll_ticket_count = before.compensation_doll_ticket_count;
    progress.unpaid_opening = before.unpaid_opening;        // the rewards for earlier openings may still be due
    progress.place_waits_since = before.place_waits_since;  // since when a reward waits for the ranking service
    progress.lobi_uid = before.lobi_uid;                    // the player's accounts in the ranking
    progress.is_show_event_rule_popup = before.is_show_event_rule_popup;
}

// The player's progress when an event begins. `before`: the progress from the last time that the event was open; null:
// the player has never been there.
PlayerEventEntity EventService::createProgress(int eventId, int openingDay, const PlayerEventEntity* before) const {
    const EventBaseEntity event = getEventInfo(eventId);
    const auto rewards = getEventItemRewardList(eventId);
    const int idBeforeFirstReward = rewards.empty() ? 0 : rewards.front().reward.id - 1;
    PlayerEventEntity progress;
    progress.id = _progress.nextId();
    // The player has the same name in all events.
    progress.user_name = _progress.rows().empty() ? EventRanking::usualUserName : _progress.last()->user_name;
    if (before) {
        keepFromLastOpening(progress, *before);  // such as the doll tickets
        // True: the player has seen the event's first story, which is then not shown again.
        progress.is_show_first_event_story = game()->hasPlayerEventStory(event.first_event_story_id, eventId);
    }
    progress.event_id = eventId;
    // Each run of an event is known by its first day. The player has no items from earlier runs, so old_item_count
    // stays 0, and old_items_known_for tells for which run that is true.
    progress.opened_on = progress.old_items_known_for = openingDay;
    progress.area_id = event.start_area_id;
    progress.curr_pos = event.start_pos;
    progress.caravan_direction = event.start_caravan_direction;
    progress.earned_item_reward_id = idBeforeFirstReward;  // no reward is earned yet
    progress.floor_count = 1;
    progress.can_join_party_flags = "000000";  // in a dungeon, none of the six characters is in the party yet
    return progress;
}

// Event 13 was moved to another board while it ran. The party goes on there with all that it has won.
void EventService::movePartyToNewBoardIfNeeded(PlayerEventEntity& progress) {
    constexpr int movedEvent = 13;
    const int newBoard = getEventInfo(progress.event_id).start_area_id;
    const bool isOnOldBoard = progress.event_id == movedEvent && progress.area_id != newBoard;
    if (!isOnOldBoard) return;
    progress.area_id = newBoard;
    progress.is_doll_ticket_received = false;  // the final rank, which earns these tickets, is still to come
    savePlayerEventInfo();
    api()->requestGeneralActionLog(ServerService::LogType::EventRebuilt);
}

// Tells the game's server and two analytics services. Each visit repeats all three until the server has answered.
void EventService::logParticipation(int eventId) {
    if (!isEventMapOpen(eventId) || getProgress(eventId).has_sent_event_participation_log) return;
    api()->requestActionLog(ServerService::LogType::EventJoined, eventId, {}, engine::whileAlive(this, [this, eventId] {
                                getProgress(eventId).has_sent_event_participation_log = true;
                                game()->savePlayerData();
                            }));
    CommonService::sendEvent("eventJoin", std::to_string(eventId));
    CommonService::sendEventMetaps("eventJoin", std::to_string(eventId), 1);
}

void EventService::setNameInRankings(const std::string& name) {
    _progress.forEach([&name](auto& progress) { progress.user_name = name; });
}

bool EventService::markRulesSeen(int eventId) {
    PlayerEventEntity& progress = getProgress(eventId);
    if (progress.is_show_event_rule_popup) return false;
    progress.is_show_event_rule_popup = true;
    savePlayerEventInfo();
    return true;
}

// Does not save: the count is stored together with the lap's reward.
void EventService::addRound(int eventId) {
    PlayerEventEntity& progress = getProgress(eventId);
    ++progress.round_count;
    CommonService::sendEvent("eventRountCount-" + std::to_string(eventId), std::to_string(progress.round_count));
}

// ---- The party ----

// Event boards have a party of their own. At the player's first event, it begins as a copy of the main board's party.
void EventService::initPlayerEventCharaList() {
    const bool isComplete = _party.size() == game()->_playerCharaList.size();
    if (isComplete) return;
    _party.clear();
    for (const CharaDTO& chara : game()->_playerCharaList)
        _party.push_back({chara.id, chara.state, chara.pos, chara.clothes_id});
    savePlayerEventCharaInfoList();
}

void EventService::copyTravelStatesFromMainBoard() {
    for (PlayerEventCharaEntity& chara : _party) chara.state = game()->getPlayerCharaInfo(chara.id).state;
    savePlayerEventCharaInfoList();
}

void EventService::savePlayerEventCharaInfoList() {
    if (!_party.empty())
        PlayerDAO<PlayerEventCharaEntity>::getInstance()->insertMultipleRecords(_party, /*isDeleteAll=*/true);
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

void EventService::leaveBoardIfClosed() {
    if (!isEventMapOpen(_playedEvent)) enterBoard(0);
}

// ---- How the board is drawn ----

void EventService::initMapParam(int eventId) {
    _mapParams = rowsWhere<EventMapV2ParamEntity>([eventId](auto& param) { return param.event_id == eventId; });
}

EventMapParamEntity EventService::getMapParamInfo(MapParamType type) const {
    for (const EventMapParamEntity& param : _mapParams)
        if (param.type == static_cast<int>(type)) return param;
    engine::logFailedCheck();  // the master data lacks this type; the data of another type keep the game running
    if (_mapParams.empty()) return {};
    return _mapParams.front();
}

std::vector<EventMapParamEntity> EventService::getBuildingParams() const {
    std::vector<EventMapParamEntity> buildings;
    for (const EventMapParamEntity& param : _mapParams)
        if (param.type == static_cast<int>(MapParamType::Buildings)) buildings.push_back(param);
    return buildings;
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

// The picture of the reward by which the player gets the story or, if the story is no reward, its first background.
std::string EventService::getStoryPicture(int storyId) const {
    for (const EventItemRewardEntity& reward : allRows<EventItemRewardEntity>())
        if (reward.item_type == GoodsCode::story && reward.param == storyId) return reward.image_path;
    for (const EventStoryDetailEntity& line : allRows<EventStoryDetailEntity>()) {
        const bool hasBackground = line.bg_id > 0;
        if (line.story_id == storyId && hasBackground)
            return "bg_story_" + PWUtils::StringUtil::padded(line.bg_id, 3) + ".jpg";
    }
    return "";
}

// An event begins with a story. True: the caller has to open its scene.
bool EventService::prepareFirstStory(int eventId, SceneType returnTo) {
    const int storyId = getEventInfo(eventId).first_event_story_id;
    const bool hasStory = storyId != 0;
    if (!hasStory || isEventMaintenance(eventId)) return false;

    cachePlayerEventInfo(eventId);  // begins the player's progress, which notes whether the story was shown
    const bool isAlwaysShown = debug().firstEventStoryFlag;
    const bool wasShown = getProgress(eventId).is_show_first_event_story;
    if (wasShown && !isAlwaysShown) return false;

    using enum StorySceneOrigin::ParamType;
    stories()->setStorySceneOriginInfo(StorySceneOrigin::StoryType::Event, {{StoryId, storyId}, {EventId, eventId}},
                                       returnTo);
    markFirstStoryAsSeen(eventId, storyId);
    return true;
}

// The player can read the story again from now on, even if the game is closed before its end.
void EventService::markFirstStoryAsSeen(int eventId, int storyId) {
    getProgress(eventId).is_show_first_event_story = true;
    Transaction transaction;
    game()->addPlayerEventStory(storyId, eventId);
    savePlayerEventInfo();
    transaction.commit();
}

void EventService::moveToEventStoryIfNeed(int eventId, SceneType returnTo, const std::function<void()>& onStory,
                                          const std::function<void()>& onNoStory) {
    if (eventId == 0) return;
    const bool hasStory = prepareFirstStory(eventId, returnTo);
    hasStory ? onStory() : onNoStory();
}

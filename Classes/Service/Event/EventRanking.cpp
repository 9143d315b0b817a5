// The ranking service only answers which places an account has. From that, this file infers which scores are missing
// there, which place is the player's, and whether the reward for that place is due.
//
//     opening:  An event may return, as on each weekend. Each opening has a ranking of its own.
//     account:  The ranking service has one for each phone. A player who has changed phones has several.
//     place:    An account's rank and score in one ranking. The player's score is the number of event items.
//
// 1. Which scores are sent?
//
//     case                                    sent
//     the player has won items                the new total, once it is stored
//     this phone's place has a lower score    the total again: it was won offline, or on another phone
//     this phone has no place yet             the player's name, and then the total
//
// 2. Which place is the player's, and when is its reward granted? The save lists the accounts that have a place. This
//    phone's account is asked first, and then the others, one by one. After each answer:
//
//     event     answers so far                       place of the player       its reward
//     open      this phone's account                 this phone's              not yet due
//     over      an account has the player's score    that account's            granted
//     over      all accounts have answered           the highest               granted
//     over      some accounts do not answer          the highest               granted after three days, as the
//                                                                              other phones may be gone for good
//     over      no account has a place               none, but the next request asks again
//
//    A reward is never granted before the ranks are final, an hour after the event's end.
//
// 3. What if the event opens again before the reward was granted? The last opening is stored as unpaid. Its reward is
//    then granted by the rules above, also while the event is open.
#include "Service/Event/EventRanking.h"
#include "DataModel/DAO/Saving.h"
#include "DataModel/DAO/Transaction.h"
#include "DataModel/Event/EventCommonParamEntity.h"
#include "DataModel/Event/EventNGUserNameEntity.h"
#include "DataModel/Event/PlayerUnpaidPlaceEntity.h"
#include "DataModel/Event/ReceiptInfoEntity.h"
#include "DataModel/Game/PlayerEntity.h"
#include "DataModel/Rows.h"
#include "GameEvents.h"
#include "GameManager.h"
#include "Service/Event/EventService.h"
#include "Service/Event/RankAPIService.h"
#include "Service/Server/ServerService.h"
#include "Service/Shop/GiftBoxService.h"
#include "Utils/MasterUtil.h"
#include "Utils/OnlyOnce.h"
#include "Utils/StringUtil.h"
#include "Utils/TimeUtil.h"
#include "engine/base/Events.h"
#include "engine/base/Frame.h"
#include "engine/draw/Font.h"
#include <algorithm>
#include <set>
#include <utility>

using engine::whileAlive;
using RankingAnswers::Places;

static EventCommonParamEntity eventParam() { return rowOrBlank<EventCommonParamEntity>(1); }
static bool hasRanking(int eventId) { return events()->kindOf(eventId).hasRanking; }

// The ranking service's id of an opening's ranking. An event that runs only once has no opening day (0).
static std::string getRankingId(int eventId, int openingDay) {
    const std::string eventRankingId = events()->getEventInfo(eventId).lobi_id;
    return openingDay == 0 ? eventRankingId : eventRankingId + "-" + std::to_string(openingDay);
}

static std::string getLatestRankingId(int eventId) {
    return getRankingId(eventId, events()->getProgress(eventId).opened_on);
}

// ---- The player's name ----

// Sends the player's name to the ranking service, which shows it to other players. The first ten characters of the
// player's id are added to it, as in "たろう-0123456789".
void EventRanking::sendCurrUserName(int eventId) {
    const PlayerEventEntity& progress = events()->getProgress(eventId);
    const bool hasVisitedEvent = progress.id != 0;
    if (!hasVisitedEvent || !hasRanking(eventId)) return;

    // The name was valid when the player chose it, but the server may have sent a new list of forbidden words since.
    std::string name = progress.user_name;
    const bool isShortEnough = engine::bytesOfLetters(name, RankingList::longestName) == name.size();
    const bool isNameValid = isShortEnough && validateEventUserName(name);
    if (!isNameValid) {
        name = usualUserName;
        events()->setUserName(name);
    }
    const std::string startOfPlayerId = game()->getSID().substr(0, 10);
    game()->getRankAPISvc()->updateUserName(name + "-" + startOfPlayerId);
}

void EventRanking::rename(int eventId, const std::string& name) {
    events()->setUserName(name);
    events()->savePlayerEventInfo();
    sendCurrUserName(eventId);
}

// Returns false for a forbidden name. Some words are forbidden as a name, others also as a part of a name.
bool EventRanking::validateEventUserName(const std::string& name) const {
    enum Type { WholeName = 0, PartOfName = 1 };
    for (const EventNGUserNameEntity& forbidden : allRows<EventNGUserNameEntity>()) {
        if (forbidden.type == WholeName && name == forbidden.name) return false;
        if (forbidden.type == PartOfName && name.find(forbidden.name) != std::string::npos) return false;
    }
    return true;
}

// ---- The player's accounts at the ranking service. The save lists them as "u1,u2" ----

static std::vector<std::string> parseAccounts(const std::string& accountList) {
    auto accounts = PWUtils::StringUtil::split(accountList, ",");
    std::erase(accounts, "");
    return accounts;
}

static bool hasAccount(const std::string& accountList, const std::string& account) {
    return std::ranges::count(parseAccounts(accountList), account) > 0;
}

// Adds the account that has this place, unless the list contains it already.
static void addAccountOf(const std::optional<RankingList>& place, std::string& accountList) {
    if (!place || place->uid.empty() || hasAccount(accountList, place->uid)) return;
    if (!accountList.empty()) accountList += ",";
    accountList += place->uid;
}

bool EventRanking::isOwnPlace(int eventId, const RankingList& place) const {
    return hasAccount(events()->getProgress(eventId).lobi_uid, place.uid);
}

// ---- Unpaid openings: earlier openings of an event whose reward is still due ----

using UnpaidOpening = PlayerUnpaidPlaceEntity;

// The days on which an event has opened, as numbers such as 20240131. The list begins with `firstDay`.
static std::set<int> listOpeningDaysSince(int firstDay, const EventBaseEntity& event) {
    using namespace PWUtils;
    constexpr int secondsPerDay = 24 * 3600;
    std::set<int> openingDays{firstDay};
    // getLatestOpening() only tells the last opening before a time. So this loop asks for the last opening before each
    // day, from today back.
    for (std::int64_t time = TimeUtil::getNow(); MasterUtil::getDay(time) > firstDay; time -= secondsPerDay) {
        const int openingDay = MasterUtil::getLatestOpening(time, event);
        if (openingDay > firstDay) openingDays.insert(openingDay);
    }
    return openingDays;
}

// Lists the earlier openings of an event whose reward may be due, for saves of older versions. Older versions stored
// only the first of these openings (unpaid_opening), so the reward of each opening since then may be due.
static std::vector<UnpaidOpening> listOpeningsSinceFirstUnpaid(const PlayerEventEntity& progress) {
    std::vector<UnpaidOpening> unpaid;
    for (int openingDay : listOpeningDaysSince(progress.unpaid_opening, events()->getEventInfo(progress.event_id))) {
        const bool isEarlierOpening = openingDay < progress.opened_on;
        if (isEarlierOpening)
            unpaid.push_back({.event_id = progress.event_id, .opened_on = openingDay, .uid = progress.lobi_uid});
    }
    return unpaid;
}

// The earlier openings of an event whose reward is still due.
static std::vector<UnpaidOpening> getUnpaidOpenings(const PlayerEventEntity& progress) {
    // Older versions also set unpaid_opening for events without a ranking, which give no such reward.
    if (progress.unpaid_opening == 0 || !hasRanking(progress.event_id)) return {};
    // Older versions do not have the table of these openings. They store only the day of the first, as unpaid_opening.
    auto unpaid = rowsWhere<UnpaidOpening>([&](const UnpaidOpening& row) { return row.event_id == progress.event_id; });
    // If the first day differs, an older version has changed unpaid_opening since the rows were stored, and the rows
    // are out of date.
    const bool areRowsCurrent = !unpaid.empty() && unpaid.front().opened_on == progress.unpaid_opening;
    return areRowsCurrent ? unpaid : listOpeningsSinceFirstUnpaid(progress);
}

// Replaces the stored rows and changes `progress`, which the caller has to store in the same Transaction.
static void setUnpaidOpenings(PlayerEventEntity& progress, const std::vector<UnpaidOpening>& unpaid) {
    auto* table = PlayerDAO<UnpaidOpening>::getInstance();
    table->deleteBySentence("event_id = ?", {std::to_string(progress.event_id)});
    for (const UnpaidOpening& opening : unpaid) table->addRecord(opening);
    progress.unpaid_opening = unpaid.empty() ? 0 : unpaid.front().opened_on;
}

// Called when an event opens again, while `progress` still belongs to the last opening. If the reward of that opening
// is still due, stores it as unpaid, with the score, and with the accounts (uid) that have a place in its ranking.
void EventRanking::prepareNextOpening(PlayerEventEntity& progress) {
    auto unpaid = getUnpaidOpenings(progress);
    // Removes openings of the same or a later day. Only a wrong clock can have stored them.
    std::erase_if(unpaid, [&](const UnpaidOpening& opening) { return opening.opened_on >= progress.opened_on; });
    const bool hasScore = hasRanking(progress.event_id) && progress.item_count > 0;
    const bool isRewarded = progress.is_doll_ticket_received;
    if (hasScore && !isRewarded)
        unpaid.push_back({.event_id = progress.event_id,
                          .opened_on = progress.opened_on,
                          .uid = progress.lobi_uid,
                          .score = progress.item_count});
    setUnpaidOpenings(progress, unpaid);
    progress.lobi_uid.clear();  // no account has a place in the next opening yet
}

// ---- 1. Which scores are sent? ----

// Sends the player's score, which is the number of event items, to the event's ranking. `onPlace`, if given, later
// receives the player's new place. Sends nothing after the event's end.
void EventRanking::sendRankingScore(int eventId, RankInfoCB onPlace) {
    const int openEventId = events()->getOpenEventId();
    if (openEventId == 0 || !hasRanking(eventId)) return;
    if (openEventId != eventId) {  // another event is open now
        api()->requestActionLog(ServerService::LogType::ScoreOfOtherEvent, openEventId, {eventId});
        return;
    }
    const PlayerEventEntity& progress = events()->getProgress(eventId);
    const bool isOfEarlierOpening = events()->hasOpenedAgain(progress);
    if (progress.item_count <= 0 || isOfEarlierOpening) return;

    const std::string rankingId = getLatestRankingId(eventId);
    const int score = progress.item_count;
    // Waits until the score is stored. If the game is killed during a throw of the die, the throw is undone. A score
    // that was sent before would then come back from the ranking.
    Transaction().commit(whileAlive(events(), [=, this] { onScoreStored(eventId, rankingId, score, onPlace); }));
}

void EventRanking::onScoreStored(int eventId, const std::string& rankingId, int score, const RankInfoCB& onPlace) {
    game()->getRankAPISvc()->sendRanking(
        rankingId, score, whileAlive(events(), [=, this](const std::string&) { onScoreSent(eventId, onPlace); }));
}

// Called when the ranking service has received a score. Its answer does not contain the player's place. So this
// function requests the place if a screen shows it. It also does so if the save does not list this phone's account yet,
// since only a place contains the account's name.
void EventRanking::onScoreSent(int eventId, const RankInfoCB& onPlace) {
    const bool isAccountSaved = hasAccount(events()->getProgress(eventId).lobi_uid, _account);
    if (!onPlace && isAccountSaved) return;
    requestPlace(eventId, [onPlace](const std::optional<RankingList>& place) {
        if (place) engine::notify(onPlace, *place);
    });
}

// Called when the ranking service has answered which place this phone has in the event's ranking; nullopt: none. Sends
// the player's score if the service has a lower score or none, as after items were won offline or on another phone.
void EventRanking::sendMissingScore(int eventId, const std::optional<RankingList>& place, RankInfoCB onPlace) {
    const PlayerEventEntity& progress = events()->getProgress(eventId);
    const int sentScore = place ? place->score : 0;
    const bool isScoreMissing = progress.item_count > sentScore;
    if (!events()->isEventMapOpen(eventId) || !isScoreMissing) return;

    // When a dungeon opens again, the player keeps the items, but these items alone must not earn a place in the new
    // ranking. So the first score is sent when the player wins another item.
    const bool keepsOldItems = events()->kindOf(eventId).hasFloors && progress.opened_on != 0;
    if (!place && keepsOldItems) return;
    if (!place) sendCurrUserName(eventId);  // a new account has no name yet
    sendRankingScore(eventId, std::move(onPlace));
}

// ---- 2. Which place is the player's? ----

static std::optional<RankingList> findPlace(int eventId, int openingDay, const Places& places) {
    const auto place = places.find(getRankingId(eventId, openingDay));
    return place == places.end() ? std::nullopt : std::optional(place->second);
}

// Finds a player's place in the event's latest ranking among the places in all rankings. An event that returns has a
// new ranking each time.
static std::optional<RankingList> findLatestPlace(int eventId, const Places& places) {
    const int openingDay = events()->getProgress(eventId).opened_on;  // when the player took part last
    const auto place = findPlace(eventId, openingDay, places);
    if (place) return place;

    // For an event that runs only once, an older version used another ranking, named after the event's first day. A
    // score that was not sent again before the event's end is still in that older ranking.
    const bool runsOnlyOnce = openingDay == 0;
    if (!runsOnlyOnce || events()->isRunning(eventId)) return std::nullopt;
    const int firstDay =
        PWUtils::MasterUtil::getLatestOpening(PWUtils::TimeUtil::getNow(), events()->getEventInfo(eventId));
    return findPlace(eventId, firstDay, places);
}

// Whether no account can have a higher place: this place has the player's whole score, or all accounts have answered.
static bool isSurelyHighest(const RankingList& place, int playerScore, const std::string& accountList,
                            const AccountAnswers& answers) {
    if (place.score >= playerScore) return true;
    auto hasAnswered = [&answers](const std::string& account) { return answers.accounts.contains(account); };
    return hasAnswered(AccountAnswers::thisPhone) && std::ranges::all_of(parseAccounts(accountList), hasAnswered);
}

// Called when the ranking service has not told the places of all the player's accounts. The reward has to wait, as
// another account may have a higher place. Stores when the wait began.
static void beginWaitIfNeeded(PlayerEventEntity& progress) {
    const std::int64_t now = PWUtils::TimeUtil::getNow();
    const bool wasClockWrong = progress.place_waits_since > now;
    const bool isWaiting = progress.place_waits_since != 0 && !wasClockWrong;
    if (isWaiting) return;
    progress.place_waits_since = now;
    events()->savePlayerEventInfo();
}

// Whether the reward has waited for three days. The player's other phones may then be gone for good.
static bool isWaitOver(const PlayerEventEntity& progress) {
    constexpr std::int64_t threeDays = 3 * 24 * 3600;
    return PWUtils::TimeUtil::getNow() - progress.place_waits_since >= threeDays;
}

// A search for the player's place in an event. It asks one account after the other.
struct EventRanking::PlaceSearch {
    int eventId;
    std::string settledName;  // the player's name, or "" while the ranking service still checks it
    std::function<void(const std::optional<RankingList>&)> onPlace;
    std::vector<std::string> accountsToAsk = {};
    AccountAnswers answers = {};
};

// Requests the player's place in an event from the ranking service, where a player has one account for each phone.
// Begins with this phone's account.
void EventRanking::requestPlace(int eventId, std::function<void(const std::optional<RankingList>&)> onPlace) {
    const PlayerEventEntity* progress = events()->getPlayerEventInfo(eventId);
    if (!progress || !hasRanking(eventId)) return;
    // While the ranking service still checks a new name, its answers contain the old name, which must not replace the
    // new name.
    const std::string settledName = game()->getRankAPISvc()->isUserNameSettled() ? progress->user_name : "";
    const PlaceSearch search{eventId, settledName, std::move(onPlace)};
    // Once this phone's account is answered, onThisPhoneAnswered() asks for the others.
    game()->getRankAPISvc()->getRankingList(
        whileAlive(events(), [this, search](const std::string& answer) { onThisPhoneAnswered(search, answer); }));
}

// Lists the accounts whose places are needed besides that of this phone's account: the accounts of earlier openings
// whose reward is still due and, once the event is over, the accounts of the last opening.
static std::vector<std::string> listOtherAccounts(const PlayerEventEntity& progress, bool isEventOpen) {
    std::string accountList;
    for (const UnpaidOpening& opening : getUnpaidOpenings(progress)) accountList += opening.uid + ",";
    if (!isEventOpen) accountList += progress.lobi_uid;
    return parseAccounts(accountList);
}

// Remembers the name of this phone's account. Only the account's places contain this name. If this account has a place
// in the event's ranking, adds the account to the event's accounts.
void EventRanking::noteThisPhonesAccount(const Places& places, PlayerEventEntity& progress) {
    if (!places.empty()) _account = places.begin()->second.uid;
    addAccountOf(findLatestPlace(progress.event_id, places), progress.lobi_uid);
}

// Called with the places (ranks) of this phone's account in all rankings. Grants the rewards that can be decided now,
// and reports the player's place. Then asks for the places of the player's other accounts.
void EventRanking::onThisPhoneAnswered(PlaceSearch search, const std::string& answer) {
    PlayerEventEntity& progress = events()->getProgress(search.eventId);
    const std::optional<Places> places = RankingAnswers::readPlaces(answer);
    if (places) {
        search.answers.add(AccountAnswers::thisPhone, *places);
        noteThisPhonesAccount(*places, progress);
    }
    earnEarlierRewards(search.eventId, search.answers);
    // While the event is open, the screens show this phone's place. Once the event is over, they show the highest place
    // of all phones.
    const bool isOpen = events()->isEventMapOpen(search.eventId);
    if (!isOpen) reportHighestPlace(search);
    if (isOpen && places) reportPlace(search, findLatestPlace(search.eventId, *places));

    search.accountsToAsk = listOtherAccounts(progress, isOpen);
    askNextAccount(std::move(search));
}

// Asks the ranking service for the places of one of the `accountsToAsk`, if any is left.
void EventRanking::askNextAccount(PlaceSearch search) {
    std::vector<std::string>& accounts = search.accountsToAsk;
    std::erase_if(accounts, [&](const std::string& account) { return search.answers.accounts.contains(account); });
    if (accounts.empty()) return;
    // Asks for one account at a time, as a second request would replace the first. onOtherAccountAnswered() goes on.
    const std::string account = accounts.back();
    std::erase(accounts, account);
    game()->getRankAPISvc()->getRankingList(account, whileAlive(events(), [=, this](const std::string& answer) {
                                                onOtherAccountAnswered(search, account, answer);
                                            }));
}

static bool containsPlaceOf(const std::string& account, const Places& places) {
    return std::ranges::any_of(places, [&](const auto& place) { return place.second.uid == account; });
}

// Called with the places (ranks) of an account that the player had on another phone. Goes on with the next account.
void EventRanking::onOtherAccountAnswered(PlaceSearch search, const std::string& account, const std::string& answer) {
    const std::optional<Places> places = RankingAnswers::readPlaces(answer);
    // Ignores a late answer for another account, and the empty lists that the service sends during its maintenance.
    if (places && containsPlaceOf(account, *places)) search.answers.add(account, *places);
    search.answers.wereAllAsked = search.accountsToAsk.empty();
    earnEarlierRewards(search.eventId, search.answers);
    // While the event is open, the screens show the place of this phone's account, which was reported before.
    if (!events()->isEventMapOpen(search.eventId)) reportHighestPlace(search);
    askNextAccount(std::move(search));
}

// Called after each account's answer once the event is over. Reports the highest place so far, unless an account that
// has not answered may have a higher place.
void EventRanking::reportHighestPlace(const PlaceSearch& search) {
    const std::optional<RankingList> place = findLatestPlace(search.eventId, search.answers.highest);
    if (!place) return;
    PlayerEventEntity& progress = events()->getProgress(search.eventId);
    if (isSurelyHighest(*place, progress.item_count, progress.lobi_uid, search.answers)) {
        progress.lobi_uid = place->uid;  // from now on, no other account needs to be asked
        reportPlace(search, place);
        return;
    }
    if (!search.answers.wereAllAsked) return;  // the next answer may decide it
    // The service has not told the places of some accounts. Only the reward has to wait for these places. If the reward
    // was granted before, the place can be shown now.
    const bool isRewarded = progress.is_doll_ticket_received;
    if (!isRewarded) beginWaitIfNeeded(progress);
    if (isRewarded || isWaitOver(progress)) reportPlace(search, place);
}

// Whether the name that the ranking shows replaces the stored name. `settledName` is the name that the ranking service
// had accepted when it was asked. If it differs from the stored name, the ranking still shows an older name.
static bool isRankingNameCurrent(int eventId, const std::string& rankingName, const std::string& settledName) {
    const bool isStoredNameSettled = events()->getProgress(eventId).user_name == settledName;
    return events()->isEventMapOpen(eventId) && isStoredNameSettled && !rankingName.empty();
}

// Called when the player's place has been found or, while the event is open, when this phone has no place. Stores and
// shows the place, and grants the reward if it is due.
void EventRanking::reportPlace(const PlaceSearch& search, std::optional<RankingList> place) {
    if (place) {
        earnDollTicketIfNeeded(search.eventId, place->rank);  // grants the reward
        // The ranking may still show an older name of the player.
        const bool replacesStoredName = isRankingNameCurrent(search.eventId, place->name, search.settledName);
        if (!replacesStoredName) place->name = events()->getProgress(search.eventId).user_name;
        storeNameAndScore(search.eventId, *place);
    }
    search.onPlace(place);
}

// Stores the name and score that the ranking has for the player. If the ranking's score is higher than the player's
// number of items, as when items were won on another phone, the player gets the missing items.
void EventRanking::storeNameAndScore(int eventId, const RankingList& place) {
    PlayerEventEntity& progress = events()->getProgress(eventId);
    events()->setUserName(place.name);
    progress.item_count = std::max(progress.item_count, place.score);
    player().is_lobi_score_less_than_local_score = place.score < progress.item_count;  // reported to the server daily
    game()->savePlayerData();
}

// ---- 2. When is the reward for that place granted? ----

// Whether an event is over, but its ranks may still change, as the ranking still collects scores.
bool EventRanking::isRankingCollecting(int eventId) const {
    if (events()->isRunning(eventId)) return false;
    // The collection begins with the period in which players can receive the event's rewards (a "receipt"). When only
    // one such period is open, this period is used for every event.
    auto receipts = events()->dolls.getOpenReceipts();
    if (receipts.size() > 1) std::erase_if(receipts, [eventId](const auto& receipt) { return receipt.id != eventId; });
    if (receipts.empty()) return false;

    // The collection is over if the period has been open for longer than the collection takes.
    const int collectionSeconds = eventParam().ranking_collection_interval * 60;
    const std::int64_t longerAgo = PWUtils::TimeUtil::getNow() - collectionSeconds - 1;
    const bool wasOpenThen = PWUtils::MasterUtil::isInLimitedPeriod(longerAgo, receipts.front());
    return !wasOpenThen;
}

std::vector<EventRankRewardEntity> EventRanking::getEventRankRewardList(int eventId) const {
    return rowsWhere<EventRankRewardEntity>([eventId](auto& reward) { return reward.event_id == eventId; });
}

// Whether the gift box already contains the doll tickets for the player's final rank in an event that runs only once.
// Older versions did not store that they had put the tickets there.
static bool isRewardInGiftBox(const PlayerEventEntity& progress) {
    const bool runsOnlyOnce = progress.opened_on == 0;
    if (!runsOnlyOnce) return false;
    const EventBaseEntity event = events()->getEventInfo(progress.event_id);
    return std::ranges::any_of(game()->getGiftBoxSvc()->getGiftDTOList(), [&](const GiftDTO& gift) {
        const bool isTicketOfEvent = gift.type == GoodsCode::dollTicket && gift.param_1 == progress.event_id;
        // Tickets for event items are no reward for the rank, and neither are tickets that were given while the event
        // ran.
        const bool isForItems = gift.event_item_reward_id != 0;
        const bool isFromEventPeriod = PWUtils::MasterUtil::isInLimitedPeriod(gift.created_at, event);
        return isTicketOfEvent && !isForItems && !isFromEventPeriod && !gift.is_received;
    });
}

// Tells the server the player's final rank in an event. Once the server has answered, the rank is not sent again.
static void reportFinalRank(int eventId, int rank) {
    const int score = events()->getProgress(eventId).item_count;
    api()->requestActionLog(ServerService::LogType::RankingSeen, eventId, {rank, score},
                            whileAlive(events(), [eventId] {
                                events()->getProgress(eventId).has_sent_ranking_data_log = true;
                                game()->savePlayerData();
                            }));
}

// Called each time when the player's place is known. Once the ranks are final, the first call grants the reward, and a
// later call tells the server the final rank.
void EventRanking::earnDollTicketIfNeeded(int eventId, int rank) {
    const bool isRankFinal =
        !events()->isRunning(eventId) && !events()->isPostponed(eventId) && !isRankingCollecting(eventId);
    const bool canReceiveRewards =  // whether the event's period for receiving rewards is open
        std::ranges::count(events()->dolls.getOpenReceipts(), eventId, &ReceiptInfoEntity::id) > 0;
    if (!isRankFinal || !canReceiveRewards) return;

    const PlayerEventEntity& progress = events()->getProgress(eventId);
    const bool isRewarded = progress.is_doll_ticket_received;
    const bool isRankSent = progress.has_sent_ranking_data_log;
    if (!isRewarded && !isRewardInGiftBox(progress)) earnDollTicket(eventId, rank, Receive::Later);
    if (isRewarded && !isRankSent) reportFinalRank(eventId, rank);
}

void EventRanking::earnDollTicket(int eventId, int rank, Receive when) {
    events()->getProgress(eventId).is_doll_ticket_received = true;
    earnRankReward(eventId, rank, when);
}

static std::optional<EventRankRewardEntity> findRewardOfRank(int eventId, int rank) {
    for (const EventRankRewardEntity& reward : events()->ranking.getEventRankRewardList(eventId))
        if (reward.start <= rank && rank <= reward.end) return reward;
    return std::nullopt;
}

// Puts the reward for this rank, if there is any, into the gift box. Then tells the screens to show the reward or, with
// Receive::Now, takes it out of the gift box at once for the player.
void EventRanking::earnRankReward(int eventId, int rank, Receive when) {
    events()->getProgress(eventId).place_waits_since = 0;  // the reward no longer waits for other accounts' answers
    const std::optional<EventRankRewardEntity> reward = findRewardOfRank(eventId, rank);
    if (!reward) {
        events()->savePlayerEventInfo();
        return;
    }

    const std::string message = GiftBoxService::getPhrase(GiftBoxService::Phrase::EventRankReward);
    Transaction transaction;  // stores all or nothing, so that the reward cannot be granted twice
    const int giftId = game()->getGiftBoxSvc()->addGift(tamberlink::GCoinID::EventReward, *reward, message, eventId);
    events()->savePlayerEventInfo();
    transaction.commit();
    if (!db::isSaving()) return;  // the reward could not be stored
    if (when == Receive::Now) {
        recieveRankReward(giftId);
    } else {
        _newRankRewards[eventId] = *reward;  // the screen gets the reward from popNewRankReward()
        engine::dispatchEvent(GameEvent::rankRewardEarned);
    }
}

void EventRanking::recieveRankReward(int giftId) {
    GiftBoxService* box = game()->getGiftBoxSvc();
    for (const GiftDTO& gift : box->getGiftDTOList())
        if (gift.id == giftId) box->receiveItem(gift, /*uiDelay=*/0);
}

std::optional<EventRankRewardEntity> EventRanking::popNewRankReward(int eventId) {
    auto reward = _newRankRewards.extract(eventId);
    return reward ? std::optional(reward.mapped()) : std::nullopt;
}

// ---- 3. When are the rewards of earlier openings granted? ----

// Returns the final rank in an unpaid opening. Returns nullopt while another account may still have a higher place: the
// reward then has to wait.
static std::optional<int> decideRank(const UnpaidOpening& opening, const AccountAnswers& answers,
                                     PlayerEventEntity& progress) {
    const bool isOver = opening.opened_on < progress.opened_on;
    const std::optional<RankingList> place = findPlace(progress.event_id, opening.opened_on, answers.highest);
    if (!isOver || !place) return std::nullopt;
    if (isSurelyHighest(*place, opening.score, opening.uid, answers)) return place->rank;
    if (!answers.wereAllAsked) return std::nullopt;
    beginWaitIfNeeded(progress);
    return isWaitOver(progress) ? std::optional(place->rank) : std::nullopt;
}

// Called after each account's answer. Grants the rewards of the earlier openings whose final rank is known now.
void EventRanking::earnEarlierRewards(int eventId, const AccountAnswers& answers) {
    PlayerEventEntity& progress = events()->getProgress(eventId);
    std::vector<UnpaidOpening> stillUnpaid;
    std::vector<int> ranksToReward;
    for (const UnpaidOpening& opening : getUnpaidOpenings(progress)) {
        const std::optional<int> finalRank = decideRank(opening, answers, progress);
        if (finalRank)
            ranksToReward.push_back(*finalRank);
        else
            stillUnpaid.push_back(opening);
    }
    if (ranksToReward.empty()) return;

    Transaction transaction;  // stores all or nothing, so that no opening is paid twice
    setUnpaidOpenings(progress, stillUnpaid);
    for (int rank : ranksToReward) earnRankReward(eventId, rank, Receive::Later);
    transaction.commit();
}

// ---- Requests by screens ----

void EventRanking::clearCB() { _callbackToken = std::make_shared<char>(); }

// Wraps a screen's callback so that it is no longer called after clearCB(), which replaces the token.
template <class Callback> static auto untilCleared(const std::shared_ptr<void>& token, Callback callback) {
    return [token = std::weak_ptr(token), callback = std::move(callback)](const auto& answer) {
        if (!token.expired() && callback) callback(answer);
    };
}

// Called by screens that show the player's place. Also sends the score if the ranking service lacks it.
void EventRanking::getRank(int eventId, RankInfoCB onPlace) {
    const RankInfoCB show = untilCleared(_callbackToken, std::move(onPlace));
    requestPlace(eventId, [=, this](const std::optional<RankingList>& place) {
        if (place) show(*place);
        sendMissingScore(eventId, place, show);
    });
}

// Returns a callback that parses a list of places and passes it on, but ignores a list of another ranking.
static RankAPIService::Answer listReader(const std::string& rankingId, EventRanking::RankListCB onList) {
    return [rankingId, onList = std::move(onList)](const std::string& answer) {
        if (auto list = RankingAnswers::readList(answer, rankingId)) onList(*list);
    };
}

void EventRanking::getRankingListTop(int eventId, RankListCB onList) {
    const std::string rankingId = getLatestRankingId(eventId);
    auto onAnswer = listReader(rankingId, untilCleared(_callbackToken, std::move(onList)));
    game()->getRankAPISvc()->getRankingDetail(rankingId, eventParam().ranking_list_limit, onAnswer);
}

void EventRanking::getRankingListSelf(int eventId, RankListCB onList) {
    const std::string rankingId = getLatestRankingId(eventId);
    auto onAnswer = listReader(rankingId, untilCleared(_callbackToken, std::move(onList)));
    game()->getRankAPISvc()->getRankingDetailSelf(rankingId, eventParam().ranking_list_self_limit, onAnswer);
}

// ---- Moving to another phone ----

// Called before the save moves to another phone, with the places of this phone's account in all rankings. Stores the
// account with each opening in which it has a place, so that the new phone can ask for that place.
static void saveAccountOf(const Places& places) {
    Transaction transaction;
    for (const PlayerEventEntity& row : allRows<PlayerEventEntity>()) {
        const int eventId = row.event_id;
        PlayerEventEntity& progress = events()->getProgress(eventId);
        addAccountOf(findLatestPlace(eventId, places), progress.lobi_uid);
        auto unpaid = getUnpaidOpenings(progress);  // the earlier openings whose reward is still due
        for (UnpaidOpening& opening : unpaid) addAccountOf(findPlace(eventId, opening.opened_on, places), opening.uid);
        setUnpaidOpenings(progress, unpaid);
    }
    game()->savePlayerData();
    transaction.commit();
}

// Called before the save moves to another phone. Asks the ranking service for this phone's account, and stores it, so
// that the new phone finds the player's places. Calls `onDone` even if there is no answer.
void EventRanking::saveRankingAccount(std::function<void()> onDone) {
    const bool hasVisitedEvents = !allRows<PlayerEventEntity>().empty();
    if (!hasVisitedEvents) {
        onDone();
        return;
    }
    const auto finish = onlyOnce(std::move(onDone));  // an answer may still come after the timeout
    constexpr double timeoutInSeconds = 10;
    engine::postAfter(timeoutInSeconds, finish);
    game()->getRankAPISvc()->getRankingList(whileAlive(events(), [finish](const std::string& answer) {
        const std::optional<Places> places = RankingAnswers::readPlaces(answer);
        if (places) saveAccountOf(*places);
        finish();
    }));
}

// The ranking service only tells which entries an account has. This file decides from them which entry is the player's,
// and whether its reward is due.
//
//     opening:  One run of an event. An event may return, as on each weekend. Each opening has its own ranking.
//     score:    The number of event items that the player has won in an opening.
//     account:  The ranking service has one for each phone. A player who has changed phones has several.
//     entry:    The rank and score of one account in one ranking.
//
// The sections 1 to 4 below begin with their rules. In each list of rules, the first line that applies decides.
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
#include "Service/Shop/Balance.h"
#include "Service/Shop/GiftBoxService.h"
#include "Utils/MasterUtil.h"
#include "Utils/OnlyOnce.h"
#include "Utils/StringUtil.h"
#include "Utils/TimeUtil.h"
#include "engine/base/Events.h"
#include "engine/base/Frame.h"
#include "engine/draw/Font.h"
#include <algorithm>
#include <limits>
#include <set>
#include <utility>

using engine::whileAlive;  // callbacks are only called while events() exists, which owns the ranking
using RankingAnswers::Entries;

static EventCommonParamEntity eventParam() { return rowOrBlank<EventCommonParamEntity>(1); }
static bool hasRanking(int eventId) { return events()->kindOf(eventId).hasRanking; }

// `openingDay`: 0 for an event that runs only once.
static std::string getRankingId(int eventId, int openingDay) {
    const std::string eventRankingId = events()->getEventInfo(eventId).lobi_id;
    return openingDay == 0 ? eventRankingId : eventRankingId + "-" + std::to_string(openingDay);
}

static std::string getLatestRankingId(int eventId) {
    return getRankingId(eventId, events()->getProgress(eventId).opened_on);
}

static bool isRecurring(const PlayerEventEntity& progress) { return progress.opened_on != 0; }

// The reward for the final rank is doll tickets.
static bool isRewarded(const PlayerEventEntity& progress) { return progress.is_doll_ticket_received; }

// ---- The player's name ----

static bool isShortEnough(const std::string& name) {
    const std::size_t allowedBytes = engine::bytesOfLetters(name, RankingEntry::longestName);
    return allowedBytes == name.size();
}

// For the event's ranking, which other players see. The first ten characters of the player's id are added to the name,
// as in "たろう-0123456789".
void EventRanking::sendCurrUserName(int eventId) {
    const PlayerEventEntity& progress = events()->getProgress(eventId);
    const bool hasVisitedEvent = progress.id != 0;
    if (!hasVisitedEvent || !hasRanking(eventId)) return;

    // The name was valid when the player chose it, but the server may have sent a new list of forbidden words since.
    std::string name = progress.user_name;
    const bool isNameValid = isShortEnough(name) && validateEventUserName(name);
    if (!isNameValid) {
        name = usualUserName;
        events()->setNameInRankings(name);
    }
    const std::string startOfPlayerId = game()->getSID().substr(0, 10);
    game()->getRankAPISvc()->updateUserName(name + "-" + startOfPlayerId);
}

void EventRanking::rename(int eventId, const std::string& name) {
    events()->setNameInRankings(name);
    events()->savePlayerEventInfo();
    sendCurrUserName(eventId);
}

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

static void addAccountOf(const RankingEntry& entry, std::string& accountList) {
    if (entry.uid.empty() || hasAccount(accountList, entry.uid)) return;
    if (!accountList.empty()) accountList += ",";
    accountList += entry.uid;
}

bool EventRanking::isOwnEntry(int eventId, const RankingEntry& entry) const {
    return hasAccount(events()->getProgress(eventId).lobi_uid, entry.uid);
}

// ---- Unrewarded openings: earlier openings of an event for which the player has not got the reward yet ----

// An opening in which the player took part. `uid` lists the player's accounts that have an entry in its ranking.
using Opening = PlayerUnpaidPlaceEntity;

static Opening getOpeningOf(const PlayerEventEntity& progress) {
    return {.event_id = progress.event_id,
            .opened_on = progress.opened_on,
            .uid = progress.lobi_uid,
            .score = progress.getScore()};
}

// An event can open several times, as on each weekend. Lists the days on which it has done so, from `firstDay` until
// today. Days are numbers such as 20240131.
static std::set<int> listOpeningDays(int firstDay, const EventBaseEntity& event) {
    using namespace PWUtils;
    constexpr int secondsPerDay = 24 * 3600;
    std::set<int> openingDays{firstDay};
    for (std::int64_t time = TimeUtil::getNow(); MasterUtil::getDay(time) > firstDay; time -= secondsPerDay) {
        const int day = MasterUtil::getDay(time);
        const bool hasOpenedThatDay = MasterUtil::getLatestOpening(time, event) == day;
        if (hasOpenedThatDay) openingDays.insert(day);
    }
    return openingDays;
}

// The earlier runs of the event ("openings") whose reward may still be due. An older version of the game has only saved
// the day of the first one (unpaid_opening), so all later ones before the present run count, too.
static std::vector<Opening> listUnrewardedOpeningsOfOlderVersion(const PlayerEventEntity& progress) {
    // A player who has changed phones has an entry in the ranking from each of them. The game asks for one after the
    // other, and accepts the first that has the saved score. The older version has saved none. As no entry reaches
    // `unknownScore`, the game waits for all, and takes the highest.
    constexpr int unknownScore = std::numeric_limits<int>::max();
    std::vector<Opening> unrewarded;
    for (int day : listOpeningDays(progress.unpaid_opening, events()->getEventInfo(progress.event_id))) {
        const bool isBeforePresentOpening = day < progress.opened_on;
        if (isBeforePresentOpening)
            unrewarded.push_back(
                {.event_id = progress.event_id, .opened_on = day, .uid = progress.lobi_uid, .score = unknownScore});
    }
    return unrewarded;
}

// Older versions only change `unpaid_opening`. Newer ones keep it equal to the day of the first stored opening.
static bool wasChangedByOlderVersion(const PlayerEventEntity& progress, const std::vector<Opening>& stored) {
    return stored.empty() || stored.front().opened_on != progress.unpaid_opening;
}

// The earliest first.
static std::vector<Opening> getUnrewardedOpenings(const PlayerEventEntity& progress) {
    if (progress.unpaid_opening == 0) return {};
    if (!hasRanking(progress.event_id)) return {};  // older versions also stored openings without a ranking
    auto stored = rowsWhere<Opening>([&](const Opening& opening) { return opening.event_id == progress.event_id; });
    return wasChangedByOlderVersion(progress, stored) ? listUnrewardedOpeningsOfOlderVersion(progress) : stored;
}

// Also changes `progress`, which the caller has to store in the same Transaction.
static void setUnrewardedOpenings(PlayerEventEntity& progress, const std::vector<Opening>& unrewarded) {
    auto* table = PlayerDAO<Opening>::getInstance();
    table->deleteBySentence("event_id = ?", {std::to_string(progress.event_id)});
    for (const Opening& opening : unrewarded) table->addRecord(opening);
    progress.unpaid_opening = unrewarded.empty() ? 0 : unrewarded.front().opened_on;
}

// Called when an event begins again, while `progress` is still that of the last run ("opening"). If the player has not
// got the reward for that run yet, the save notes the run, so that the reward can be granted later.
void EventRanking::rememberRewardIfDue(PlayerEventEntity& progress) {
    std::vector<Opening> unrewarded = getUnrewardedOpenings(progress);  // the runs that were noted before
    // Removes those that are not earlier than the last run: they were noted while the phone's clock was wrong.
    std::erase_if(unrewarded, [&](const Opening& opening) { return opening.opened_on >= progress.opened_on; });
    const bool hasScore = hasRanking(progress.event_id) && progress.getScore() > 0;
    // `progress` is still that of the event's previous run.
    if (hasScore && !isRewarded(progress)) unrewarded.push_back(getOpeningOf(progress));
    setUnrewardedOpenings(progress, unrewarded);
    progress.lobi_uid.clear();  // the player's accounts with an entry in the ranking, which now begins anew
}

// ---- 1. Is the player's score sent to the ranking? ----
//
//     The event is over:                       no.
//     The player has won items:                yes, once the items are stored.
//     This phone's entry has a lower score:    yes. Items were won offline, or on another phone.
//     This phone has no entry yet:             yes, after the player's name.

static bool canSendScore(int eventId) {
    if (!hasRanking(eventId) || !events()->isEventMapOpen(eventId)) return false;
    const PlayerEventEntity& progress = events()->getProgress(eventId);
    const bool isOfEarlierOpening = events()->hasOpenedAgain(progress);
    return progress.getScore() > 0 && !isOfEarlierOpening;
}

// Another event may be open if the score's own event has ended during the turn. The score is then not sent.
static void logScoreIfOtherEventIsOpen(int eventId) {
    const int openEventId = events()->getOpenEventId();
    const bool isOtherEventOpen = openEventId != 0 && openEventId != eventId;
    if (isOtherEventOpen && hasRanking(eventId))
        api()->requestActionLog(ServerService::LogType::ScoreOfOtherEvent, openEventId, {eventId});
}

// An empty Transaction waits until all earlier changes are stored.
static void callWhenStored(std::function<void()> onStored) { Transaction().commit(std::move(onStored)); }

// Called when the player has won event items, or when the ranking lacks some. Their number is the score in the event's
// ranking.
void EventRanking::sendRankingScore(int eventId, RankInfoCB onReceived) {
    // The event may have ended during the party's turn. The score then comes too late, and is not sent.
    logScoreIfOtherEventIsOpen(eventId);
    if (!canSendScore(eventId)) return;
    const std::string rankingId = getLatestRankingId(eventId);
    const int score = events()->getProgress(eventId).getScore();
    // This score is only sent once the turn is stored. If the game is killed before, the turn is undone, and the
    // ranking must not have its score.
    callWhenStored(whileAlive(events(), [=, this] { sendStoredScore(eventId, rankingId, score, onReceived); }));
}

void EventRanking::sendStoredScore(int eventId, const std::string& rankingId, int score, const RankInfoCB& onReceived) {
    game()->getRankAPISvc()->sendRanking(rankingId, score, whileAlive(events(), [=, this](const std::string&) {
                                             requestEntryIfNeeded(eventId, onReceived);
                                         }));
}

// Only an entry contains the id of this phone's account, which the save needs.
void EventRanking::requestEntryIfNeeded(int eventId, const RankInfoCB& onReceived) {
    const bool isAccountSaved = hasAccount(events()->getProgress(eventId).lobi_uid, _account);
    if (!onReceived && isAccountSaved) return;
    requestOwnEntry(eventId, [onReceived](const std::optional<RankingEntry>& entry) {
        if (entry) engine::notify(onReceived, *entry);
    });
}

// `entry`: this phone's, if it has one.
static bool isScoreMissing(const PlayerEventEntity& progress, const std::optional<RankingEntry>& entry) {
    if (entry) return progress.getScore() > entry->score;
    // In a dungeon, items from the event's earlier runs do not count for the ranking. Older versions have not stored
    // how many there are: perhaps all. So the score is not sent now, but when the player wins a new item.
    const bool mayHaveOldItemsOnly = events()->kindOf(progress.event_id).hasFloors && !progress.areOldItemsKnown();
    return progress.getScore() > 0 && !mayHaveOldItemsOnly;
}

// `entry`: this phone's, if it has one. `onReceived` is only called if the ranking lacked the score.
void EventRanking::sendScoreIfMissing(int eventId, const std::optional<RankingEntry>& entry, RankInfoCB onReceived) {
    const bool isOpen = events()->isEventMapOpen(eventId);
    if (!isOpen || !isScoreMissing(events()->getProgress(eventId), entry)) return;
    if (!entry) sendCurrUserName(eventId);  // without an entry, this phone's account may have no name yet
    sendRankingScore(eventId, std::move(onReceived));
}

// ---- 2. Which entry is the player's? ----
//
//     The event is open:                       this phone's entry.
//     The event is over:                       the highest entry of all the player's accounts.
//
// The accounts are asked one after the other. After each answer, EntryState tells whether the highest entry so far
// is the player's:
//
//     It has the player's whole score:         Final.
//     All accounts have answered:              Final.
//     Some accounts are still to be asked:     AnswersPending.
//     All were asked, but not all answered:    AnswersMissing.

static std::optional<RankingEntry> findEntry(int eventId, int openingDay, const Entries& entries) {
    const auto entry = entries.find(getRankingId(eventId, openingDay));
    return entry == entries.end() ? std::nullopt : std::optional(entry->second);
}

// For an event that runs only once, an older version used another ranking, which was named after the event's first day.
static std::optional<RankingEntry> findEntryOfOlderVersion(const PlayerEventEntity& progress, const Entries& entries) {
    // While the event runs, returns no entry, so that the score is sent again, to the new ranking.
    if (isRecurring(progress) || events()->isRunning(progress.event_id)) return std::nullopt;
    const EventBaseEntity event = events()->getEventInfo(progress.event_id);
    const int firstDay = PWUtils::MasterUtil::getLatestOpening(PWUtils::TimeUtil::getNow(), event);
    return findEntry(progress.event_id, firstDay, entries);
}

static std::optional<RankingEntry> findLatestEntry(const PlayerEventEntity& progress, const Entries& entries) {
    const auto entry = findEntry(progress.event_id, progress.opened_on, entries);
    return entry ? entry : findEntryOfOlderVersion(progress, entries);
}

// The player has an account for each phone, and the highest entry counts. This tells whether the highest one so far is
// final, or whether an account that has not answered may still have a higher one.
enum class EntryState {
    Final,
    AnswersPending,
    AnswersMissing,
};

static EntryState getEntryState(const RankingEntry& highest, const Opening& opening, const AccountAnswers& answers) {
    const bool hasWholeScore = highest.score >= opening.score;
    const bool haveAllAnswered = answers.areComplete(parseAccounts(opening.uid));
    if (hasWholeScore || haveAllAnswered) return EntryState::Final;
    return answers.wereAllAsked ? EntryState::AnswersMissing : EntryState::AnswersPending;
}

// Stores since when a reward has been waiting for missing answers of the ranking service.
static void beginWaitIfNeeded(PlayerEventEntity& progress) {
    const std::int64_t now = PWUtils::TimeUtil::getNow();
    const std::int64_t beginning = progress.place_waits_since;  // 0: no reward is waiting
    const bool isWaiting = beginning != 0 && beginning <= now;  // a time in the future is from a wrong clock
    if (isWaiting) return;
    progress.place_waits_since = now;
    events()->savePlayerEventInfo();
}

// The ranking service may never answer.
static bool isStillWaiting(const PlayerEventEntity& progress) {
    constexpr std::int64_t threeDays = 3 * 24 * 3600;
    return PWUtils::TimeUtil::getNow() - progress.place_waits_since < threeDays;
}

// The ranking service tells the entries of one account at a time. So the search asks for this phone's account first,
// and then for the player's others. It uses each answer at once, since the next one may never come.
struct EventRanking::EntrySearch {
    int eventId;
    std::function<void(const std::optional<RankingEntry>&)> onReceived;
    // Nullopt if the ranking service had not checked the player's name yet when the search began.
    std::optional<std::string> checkedName = {};
    std::vector<std::string> accountsToAsk = {};
    AccountAnswers answers = {};
};

// Searches the event's ranking for the player's entry, which has the rank. While the event is open, this is the entry
// from this phone. Afterwards, it is the highest one from all phones that the player has used.
void EventRanking::requestOwnEntry(int eventId, std::function<void(const std::optional<RankingEntry>&)> onReceived) {
    const PlayerEventEntity* progress = events()->getPlayerEventInfo(eventId);
    if (!progress || !hasRanking(eventId)) return;  // there is no entry to search for, and no call of `onReceived`
    RankAPIService* service = game()->getRankAPISvc();
    EntrySearch search{.eventId = eventId, .onReceived = std::move(onReceived)};
    // The ranking may show the player under another name than the save: the service has refused the name in the save,
    // or has not checked it yet. `checkedName` tells the two cases apart: it stays empty in the second one.
    if (service->isUserNameChecked()) search.checkedName = progress->user_name;
    // The answer has this phone's entries in the rankings of all events.
    service->getRankingList(
        whileAlive(events(), [this, search](const std::string& answer) { onCurrentAccountAnswered(search, answer); }));
}

// The game learns the id of this phone's account only from the account's entries. The save keeps the id, so that the
// player's entry can still be found after a move to another phone.
void EventRanking::rememberCurrentAccount(const Entries& entries, PlayerEventEntity& progress) {
    if (!entries.empty()) _account = entries.begin()->second.uid;
    const std::optional<RankingEntry> entry = findLatestEntry(progress, entries);
    if (entry) addAccountOf(*entry, progress.lobi_uid);
}

// The player has an account at the ranking service for each phone. To find the highest entry, the game asks for the
// entries of one account after the other. These are the accounts that are still to be asked.
static std::vector<std::string> listAccountsToAsk(const PlayerEventEntity& progress, const AccountAnswers& answers) {
    std::vector<std::string> accounts;
    auto addUnanswered = [&](const std::string& accountList) {
        for (const std::string& account : parseAccounts(accountList))
            if (!answers.accounts.contains(account)) accounts.push_back(account);
    };
    // For earlier runs of the event whose reward is still due. `uid` lists all accounts with an entry in that run.
    for (const Opening& opening : getUnrewardedOpenings(progress)) addUnanswered(opening.uid);
    // For the latest run, whose accounts are in lobi_uid. While it is open, only this phone's entry counts, so the
    // others are not asked.
    const bool isOpen = events()->isEventMapOpen(progress.event_id);
    if (!isOpen) addUnanswered(progress.lobi_uid);
    return accounts;
}

// Called when the ranking service has sent this phone's entries in all rankings. They are used at once, as the service
// may not answer the next request. Then the search for the player's rank goes on with the player's earlier phones, each
// of which has its own account.
void EventRanking::onCurrentAccountAnswered(EntrySearch search, const std::string& answer) {
    PlayerEventEntity& progress = events()->getProgress(search.eventId);
    const std::optional<Entries> entries = RankingAnswers::readEntries(answer);
    if (entries) {
        rememberCurrentAccount(*entries, progress);
        search.answers.addAnswerOfCurrentAccount(*entries);
    }
    // An event can run several times, and the reward for an earlier run may still be due.
    grantRewardsOfEarlierOpenings(search.eventId, search.answers);
    // In the latest run, this phone's entry counts while the event is open. Afterwards, the highest one from all phones
    // does.
    const bool isOpen = events()->isEventMapOpen(search.eventId);
    if (!isOpen)
        acceptHighestEntryIfKnown(search);
    else if (entries)
        acceptEntry(search, findLatestEntry(progress, *entries));

    // Even if an entry was accepted, the reward for an earlier run may still need the entries from other phones.
    search.accountsToAsk = listAccountsToAsk(progress, search.answers);
    requestEntriesOfNextAccount(std::move(search));
}

// The search for the player's rank needs the entries from all of the player's phones. Each phone has an account at the
// ranking service, which only sends the entries of one account at a time. onOtherAccountAnswered() uses them, and then
// calls this function for the next account.
void EventRanking::requestEntriesOfNextAccount(EntrySearch search) {
    if (search.accountsToAsk.empty()) return;
    const std::string account = search.accountsToAsk.back();
    std::erase(search.accountsToAsk, account);  // an account may be listed several times
    auto onAnswer = [this, account, search = std::move(search)](const std::string& answer) {
        onOtherAccountAnswered(search, account, answer);
    };
    game()->getRankAPISvc()->getRankingList(account, whileAlive(events(), std::move(onAnswer)));
}

static bool containsEntryOf(const std::string& account, const Entries& entries) {
    return std::ranges::any_of(entries, [&](const auto& entry) { return entry.second.uid == account; });
}

// Called when the ranking service has sent the entries from one of the player's earlier phones (`account`). They are
// used at once, as the service may not answer the next request. Then the search for the player's rank goes on with the
// next phone.
void EventRanking::onOtherAccountAnswered(EntrySearch search, const std::string& account, const std::string& answer) {
    const std::optional<Entries> entries = RankingAnswers::readEntries(answer);
    // False for a late answer to an earlier request, and for the empty list that the service sends during its
    // maintenance.
    const bool hasAnswered = entries && containsEntryOf(account, *entries);
    if (hasAnswered) search.answers.add(account, *entries);  // to find the highest entry from all phones
    search.answers.wereAllAsked = search.accountsToAsk.empty();

    // The player's final rank may be certain now: in earlier runs of the event, whose reward is still due, and in the
    // latest one, if it is over.
    grantRewardsOfEarlierOpenings(search.eventId, search.answers);
    const bool isOpen = events()->isEventMapOpen(search.eventId);
    if (!isOpen) acceptHighestEntryIfKnown(search);
    requestEntriesOfNextAccount(std::move(search));
}

// Called after each answer of the ranking service once the event is over. The player may have an entry from each of
// several phones, and the highest one tells the final rank. This accepts the highest one so far, unless a higher one
// may still come.
void EventRanking::acceptHighestEntryIfKnown(const EntrySearch& search) {
    PlayerEventEntity& progress = events()->getProgress(search.eventId);
    // In the ranking of the event's latest run.
    const std::optional<RankingEntry> highest = findLatestEntry(progress, search.answers.highest);
    if (!highest) return;
    const EntryState state = getEntryState(*highest, getOpeningOf(progress), search.answers);
    if (state == EntryState::AnswersPending) return;  // some phones' entries are still to be requested
    if (state == EntryState::AnswersMissing && !isRewarded(progress)) {
        // All entries were requested, but some never came. The reward depends on the rank, so it waits for them, at
        // most three days. A player who already has the reward sees the rank at once.
        beginWaitIfNeeded(progress);
        if (isStillWaiting(progress)) return;
    }
    // lobi_uid lists the accounts that later searches ask. From now on, the one with the highest entry is enough.
    if (state == EntryState::Final) progress.lobi_uid = highest->uid;
    acceptEntry(search, highest);
}

// The player chooses a name for the rankings, but the ranking service may refuse it. The ranking then has another name,
// which replaces the one in the save. `checkedName`: the name that the service had checked before it sent the ranking;
// nullopt: none.
static std::string chooseName(const PlayerEventEntity& progress, const std::string& nameInRanking,
                              const std::optional<std::string>& checkedName) {
    if (nameInRanking.empty()) return progress.user_name;
    // After the event, the entry may be from one of the player's earlier phones, and have an old name.
    const bool isOver = !events()->isEventMapOpen(progress.event_id);
    if (isOver) return progress.user_name;
    const bool isNameInSaveChecked = progress.user_name == checkedName;
    if (!isNameInSaveChecked) return progress.user_name;  // the ranking may still have the name from before
    return nameInRanking;  // if it is another one, the service has refused the name in the save
}

// Called when the player's entry in the event's ranking is known. `entry`: nullopt if this phone has none yet.
void EventRanking::acceptEntry(const EntrySearch& search, std::optional<RankingEntry> entry) {
    if (entry) {
        settleRankIfFinal(search.eventId, entry->rank);  // after the event, this grants the reward
        // The player keeps the name from the save. Only if the ranking service has checked that name (checkedName) and
        // refused it, the player gets the one from the ranking.
        entry->name = chooseName(events()->getProgress(search.eventId), entry->name, search.checkedName);
        storeNameAndScore(search.eventId, *entry);
    }
    search.onReceived(entry);
}

// Called when the ranking service has sent the player's entry. Its score is the number of event items that the player
// has won in this run of the event.
void EventRanking::storeNameAndScore(int eventId, const RankingEntry& entry) {
    PlayerEventEntity& progress = events()->getProgress(eventId);
    events()->setNameInRankings(entry.name);
    // If the ranking has the higher score, some items were won on another phone. The player gets them here, too.
    const int missingItems = entry.score - progress.getScore();
    if (missingItems > 0) changeBalance(progress.item_count, missingItems);
    // If the ranking has the lower score, it lacks items that were won on this phone. The server is told once a day.
    player().is_lobi_score_less_than_local_score = entry.score < progress.getScore();
    game()->savePlayerData();
}

// ---- 3. Is the reward for this entry due? ----
//
//     The ranks may still change:              no. They are final an hour after the event's end.
//     Final:                                   yes.
//     AnswersPending:                          no.
//     AnswersMissing:                          after three days. The account may never answer.

static std::optional<ExchangePeriod> findRewardPeriod(int eventId) {
    const std::vector<ExchangePeriod> openPeriods = events()->dolls.getOpenExchangePeriods();
    if (openPeriods.size() == 1) return openPeriods.front();  // even if it is another event's
    const auto period = std::ranges::find(openPeriods, eventId, &ExchangePeriod::eventId);
    return period == openPeriods.end() ? std::nullopt : std::optional(*period);
}

// For some minutes after the event, the ranking still collects the last scores. Meanwhile, the event's page shows no
// rank, and nobody gets a reward.
bool EventRanking::isRankingCollecting(int eventId) const {
    if (events()->isRunning(eventId)) return false;
    const std::optional<ExchangePeriod> rewardPeriod = findRewardPeriod(eventId);
    if (!rewardPeriod) return false;
    // The ranking collects the last scores during the first minutes of the reward period. So it has finished if the
    // period was already open that many minutes ago. The period's start cannot be used, as a period that returns each
    // week may have no start date.
    const int collectionSeconds = eventParam().ranking_collection_interval * 60;
    const std::int64_t before = PWUtils::TimeUtil::getNow() - collectionSeconds - 1;  // 1: the last second still counts
    const bool isCollectionOver = PWUtils::MasterUtil::isInLimitedPeriod(before, *rewardPeriod);
    return !isCollectionOver;
}

std::vector<EventRankRewardEntity> EventRanking::getEventRankRewardList(int eventId) const {
    return rowsWhere<EventRankRewardEntity>([eventId](auto& reward) { return reward.event_id == eventId; });
}

// Doll tickets that came after the event are for the final rank.
static bool isRankReward(const GiftDTO& gift, int eventId) {
    if (gift.type != GoodsCode::dollTicket || gift.param_1 != eventId) return false;
    const bool isForEventItems = gift.event_item_reward_id != 0;  // the player also gets tickets for event items
    if (isForEventItems) return false;
    const bool cameDuringEvent =
        PWUtils::MasterUtil::isInLimitedPeriod(gift.created_at, events()->getEventInfo(eventId));
    return !cameDuringEvent;
}

// Older versions sometimes failed to store that they had granted the reward.
static bool isRewardInGiftBox(const PlayerEventEntity& progress) {
    if (isRecurring(progress)) return false;  // the reward in the gift box may be for an earlier opening of the event
    return std::ranges::any_of(game()->getGiftBoxSvc()->getGiftDTOList(), [&progress](const GiftDTO& gift) {
        return !gift.is_received && isRankReward(gift, progress.event_id);
    });
}

static bool areRankRewardsOpen(int eventId) {
    if (events()->isRunning(eventId) || events()->wasPostponedAfterVisit(eventId)) return false;
    if (events()->isRankingCollecting(eventId)) return false;
    return std::ranges::count(events()->dolls.getOpenExchangePeriods(), eventId, &ExchangePeriod::eventId) > 0;
}

// For the server's log. Until the server has answered, each later look at the ranking sends the rank again.
static void reportFinalRank(int eventId, int rank) {
    const int score = events()->getProgress(eventId).getScore();
    api()->requestActionLog(ServerService::LogType::RankingSeen, eventId, {rank, score},
                            whileAlive(events(), [eventId] {
                                events()->getProgress(eventId).has_sent_ranking_data_log = true;
                                game()->savePlayerData();
                            }));
}

// Called each time that the game has learned the player's rank, even during the event. Once the ranks are final, the
// first call gives the player the reward. The server is told the rank later, when the player looks at the ranking
// again.
void EventRanking::settleRankIfFinal(int eventId, int rank) {
    if (!areRankRewardsOpen(eventId)) return;
    const PlayerEventEntity& progress = events()->getProgress(eventId);
    if (!isRewarded(progress))
        earnDollTicketIfNeeded(eventId, rank);  // the reward
    else if (!progress.has_sent_ranking_data_log)
        reportFinalRank(eventId, rank);
}

void EventRanking::earnDollTicketIfNeeded(int eventId, int rank) {
    if (!isRewardInGiftBox(events()->getProgress(eventId))) earnDollTicket(eventId, rank, Receive::Later);
}

void EventRanking::earnDollTicket(int eventId, int rank, Receive when) {
    events()->getProgress(eventId).is_doll_ticket_received = true;
    grantRankReward(eventId, rank, when);
}

static std::optional<EventRankRewardEntity> findRewardOfRank(int eventId, int rank) {
    for (const EventRankRewardEntity& reward : events()->ranking.getEventRankRewardList(eventId))
        if (reward.start <= rank && rank <= reward.end) return reward;
    return std::nullopt;
}

// Puts the doll tickets for the player's final rank into the gift box. Returns the gift's id; nullopt: they could not
// be saved.
static std::optional<int> storeRankReward(int eventId, const EventRankRewardEntity& reward) {
    const std::string message = GiftBoxService::getPhrase(GiftBoxService::Phrase::EventRankReward);
    // The caller has already noted in the player's progress that the reward is granted. The gift is saved together with
    // this note, as otherwise the player could get it twice, or never.
    Transaction transaction;
    const int giftId = game()->getGiftBoxSvc()->addGift(tamberlink::GCoinID::EventReward, reward, message, eventId);
    events()->savePlayerEventInfo();  // with the note that the reward is granted
    transaction.commit();
    const bool hasFailed = db::hasSavingStopped();  // a commit() that fails ends all saving
    return hasFailed ? std::nullopt : std::optional(giftId);
}

// Called when the player's final rank in an event is certain. If it earns doll tickets, the player gets them: from the
// gift box (Receive::Later) or at once (Receive::Now).
void EventRanking::grantRankReward(int eventId, int rank, Receive when) {
    events()->getProgress(eventId).place_waits_since = 0;  // the reward has to wait no longer
    const std::optional<EventRankRewardEntity> reward = findRewardOfRank(eventId, rank);
    if (!reward) {
        // This rank earns nothing. The caller has noted in the player's progress that it is settled, which has to be
        // saved.
        events()->savePlayerEventInfo();
        return;
    }
    const std::optional<int> giftId = storeRankReward(eventId, *reward);  // also saves the progress
    if (!giftId) return;  // not saved, so the player must not see a reward
    if (when == Receive::Now)
        recieveRankReward(*giftId);
    else
        announceRankReward(eventId, *reward);
}

void EventRanking::announceRankReward(int eventId, const EventRankRewardEntity& reward) {
    _newRankRewards.emplace(eventId, reward);
    engine::dispatchEvent(GameEvent::rankRewardEarned);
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

// ---- 4. What if the event opens again before the reward is granted? ----
//
// The last opening is stored as an unrewarded opening. Its reward is granted by the same rules, even while the event
// is open.

// The player's final rank in an earlier run of the event (`opening`), for which the reward is still due. Nullopt: the
// rank is not certain yet, so the reward has to wait.
static std::optional<int> getRankOrWait(const Opening& opening, const AccountAnswers& answers,
                                        PlayerEventEntity& progress) {
    // Always true, unless the phone's clock was wrong when the opening was stored.
    const bool isOver = opening.opened_on < progress.opened_on;
    // A player who has changed phones has an entry from each, and the highest one counts.
    const std::optional<RankingEntry> highest = findEntry(opening.event_id, opening.opened_on, answers.highest);
    if (!isOver || !highest) return std::nullopt;
    const EntryState state = getEntryState(*highest, opening, answers);
    if (state == EntryState::AnswersPending) return std::nullopt;  // some phones' entries are still to be requested
    if (state == EntryState::AnswersMissing) {
        // All entries were requested, but some never came. After three days, the highest known one counts.
        beginWaitIfNeeded(progress);
        if (isStillWaiting(progress)) return std::nullopt;
    }
    return highest->rank;
}

// An event can run several times, and the rewards for the player's final ranks in earlier runs ("openings") may still
// be due. Called after each answer of the ranking service: the player gets those for which the rank is certain now, and
// the others stay in the save's list.
void EventRanking::grantRewardsOfEarlierOpenings(int eventId, const AccountAnswers& answers) {
    PlayerEventEntity& progress = events()->getProgress(eventId);
    std::vector<Opening> stillUnrewarded;
    std::vector<int> ranksToReward;
    for (const Opening& opening : getUnrewardedOpenings(progress)) {
        const std::optional<int> rank = getRankOrWait(opening, answers, progress);  // nullopt: not known for sure yet
        if (rank)
            ranksToReward.push_back(*rank);
        else
            stillUnrewarded.push_back(opening);
    }
    if (ranksToReward.empty()) return;

    Transaction transaction;  // stores all or nothing, so that the player is not rewarded twice for the same opening
    setUnrewardedOpenings(progress, stillUnrewarded);
    for (int rank : ranksToReward) grantRankReward(eventId, rank, Receive::Later);
    transaction.commit();
}

// ---- Requests by screens ----

void EventRanking::clearCB() { _callbackToken = std::make_shared<char>(); }

template <class Callback> static auto untilCleared(const std::shared_ptr<void>& token, Callback callback) {
    return [token = std::weak_ptr(token), callback = std::move(callback)](const auto& answer) {
        if (!token.expired() && callback) callback(answer);
    };
}

void EventRanking::getRank(int eventId, RankInfoCB onReceived) {
    const RankInfoCB show = untilCleared(_callbackToken, std::move(onReceived));
    requestOwnEntry(eventId, [=, this](const std::optional<RankingEntry>& entry) {
        if (entry) show(*entry);
        sendScoreIfMissing(eventId, entry, show);
    });
}

static RankAPIService::Answer listReader(const std::string& rankingId, EventRanking::RankListCB onReceived) {
    return [rankingId, onReceived = std::move(onReceived)](const std::string& answer) {
        if (auto list = RankingAnswers::readList(answer, rankingId)) onReceived(*list);
    };
}

void EventRanking::getRankingListTop(int eventId, RankListCB onReceived) {
    const std::string rankingId = getLatestRankingId(eventId);
    auto onAnswer = listReader(rankingId, untilCleared(_callbackToken, std::move(onReceived)));
    game()->getRankAPISvc()->getRankingDetail(rankingId, eventParam().ranking_list_limit, onAnswer);
}

void EventRanking::getRankingListSelf(int eventId, RankListCB onReceived) {
    const std::string rankingId = getLatestRankingId(eventId);
    auto onAnswer = listReader(rankingId, untilCleared(_callbackToken, std::move(onReceived)));
    game()->getRankAPISvc()->getRankingDetailSelf(rankingId, eventParam().ranking_list_self_limit, onAnswer);
}

// ---- Moving to another phone ----

// Called before the player moves to another phone. There, the game can only find the player's ranks, and grant the
// rewards for them, if the save has the id of this phone's account at the ranking service. `entries`: the account's, in
// the rankings of all events.
static void saveAccountOf(const Entries& entries) {
    Transaction transaction;
    for (const PlayerEventEntity& row : allRows<PlayerEventEntity>()) {
        PlayerEventEntity& progress = events()->getProgress(row.event_id);
        // An event can run several times, each time with a new ranking. For each run, the save lists the player's
        // accounts that have an entry in its ranking. This adds the phone's account, first for the latest run.
        const std::optional<RankingEntry> latestEntry = findLatestEntry(progress, entries);
        if (latestEntry) addAccountOf(*latestEntry, progress.lobi_uid);

        // Earlier runs of the event have their own lists of accounts (`uid`), as long as their reward is still due.
        std::vector<Opening> unrewarded = getUnrewardedOpenings(progress);
        for (Opening& opening : unrewarded) {
            const std::optional<RankingEntry> entry = findEntry(opening.event_id, opening.opened_on, entries);
            if (entry) addAccountOf(*entry, opening.uid);
        }
        setUnrewardedOpenings(progress, unrewarded);
    }
    game()->savePlayerData();
    transaction.commit();
}

// Stores the id of this phone's account at the ranking service. After a move, the new phone finds the player's ranks by
// this id. Only the service knows it, and sends it with the account's entries.
void EventRanking::saveRankingAccount(std::function<void()> onDone) {
    const bool hasVisitedEvents = !allRows<PlayerEventEntity>().empty();  // only events have rankings
    if (!hasVisitedEvents) {
        onDone();
        return;
    }
    const auto finish = onlyOnce(std::move(onDone));  // an answer may still come after the timeout
    constexpr double timeoutInSeconds = 10;
    engine::postAfter(timeoutInSeconds, finish);
    game()->getRankAPISvc()->getRankingList(whileAlive(events(), [finish](const std::string& answer) {
        const std::optional<Entries> entries = RankingAnswers::readEntries(answer);
        if (entries) saveAccountOf(*entries);
        finish();
    }));
}

// Which scores are sent to the ranking?
//
//     The player wins items:              the new total, once it is stored.
//     This phone's place is lower:        the total again. It was won without a network, or on another phone.
//     This phone has no place yet:        the player's name, and then the total.
//
// Which place is the player's, and when is its reward granted?
//
// The ranking service has an account for each phone. So a player who has changed phones has several places, and the one
// with the highest score counts. The save lists the accounts that have a place. Each request for the player's place
// asks this phone's account first, and then the others, one by one. After each answer:
//
//     The event is open:                  this phone's place is shown. No reward is due yet.
//     The event is over, and
//       a place has the player's score:   no other can be higher. It is shown, and its reward granted.
//       all accounts have answered:       the highest of their places is shown, and its reward granted.
//       some accounts do not answer:      the same, but only after three days: their phones may be gone for good.
//       no account has a place:           nothing happens. The next request asks again.
//     An earlier opening is still unpaid: the same rules decide on its reward, also while the event is open.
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

// ---- The player's name. In the ranking it ends with the start of the player's id: "たろう-0123456789" ----

void EventRanking::sendCurrUserName(int eventId) {
    constexpr int idLength = 10;
    const PlayerEventEntity& progress = events()->getProgress(eventId);
    const bool hasVisitedEvent = progress.id != 0;
    if (!hasVisitedEvent || !hasRanking(eventId)) return;

    // A new list of forbidden words may rule out a name that was allowed before.
    const std::string& name = progress.user_name;
    const bool isShortEnough = engine::endOfLetters(name, RankingList::longestName) == name.size();
    if (!isShortEnough || !validateEventUserName(name)) events()->setUserName(usualUserName);
    game()->getRankAPISvc()->updateUserName(progress.user_name + "-" + game()->getSID().substr(0, idLength));
}

void EventRanking::rename(int eventId, const std::string& name) {
    events()->setUserName(name);
    events()->savePlayerEventInfo();
    sendCurrUserName(eventId);
}

bool EventRanking::validateEventUserName(const std::string& name) const {
    enum Type { WholeName = 0, PartOfName = 1 };
    return std::ranges::none_of(allRows<EventNGUserNameEntity>(), [&name](const EventNGUserNameEntity& forbidden) {
        if (forbidden.type == WholeName) return name == forbidden.name;
        return forbidden.type == PartOfName && name.find(forbidden.name) != std::string::npos;
    });
}

// ---- The player's accounts. The save lists those that have a place: "u1,u2" ----

static std::vector<std::string> parseAccounts(const std::string& list) {
    auto accounts = PWUtils::StringUtil::split(list, ",");
    std::erase(accounts, "");
    return accounts;
}

static bool hasAccount(const std::string& list, const std::string& account) {
    return std::ranges::count(parseAccounts(list), account) > 0;
}

static void addAccountOf(const std::optional<RankingList>& place, std::string& list) {
    if (!place || place->uid.empty() || hasAccount(list, place->uid)) return;
    if (!list.empty()) list += ",";
    list += place->uid;
}

bool EventRanking::isOwnPlace(int eventId, const RankingList& place) const {
    return hasAccount(events()->getProgress(eventId).lobi_uid, place.uid);
}

// ---- The score ----

// The ranking's id at the service. Each opening of an event that comes back by itself has a ranking of its own.
static std::string rankingOf(int eventId, int opening) {
    const std::string ranking = events()->getEventInfo(eventId).lobi_id;
    return opening == 0 ? ranking : ranking + "-" + std::to_string(opening);
}

static std::string rankingOf(int eventId) { return rankingOf(eventId, events()->getProgress(eventId).opened_on); }

void EventRanking::sendRankingScore(int eventId, RankInfoCB onPlace) {
    const int openEventId = events()->getOpenEventId();
    if (openEventId == 0 || !hasRanking(eventId)) return;
    if (openEventId != eventId) {
        api()->requestActionLog(ServerService::LogType::ScoreOfOtherEvent, openEventId, {eventId});
        return;
    }
    const PlayerEventEntity& progress = events()->getProgress(eventId);
    const bool isOfEarlierOpening = events()->hasOpenedAgain(progress);
    if (progress.item_count <= 0 || isOfEarlierOpening) return;

    auto onSent = [this, eventId, onPlace = std::move(onPlace)](const std::string&) { onScoreSent(eventId, onPlace); };
    auto send = [=, ranking = rankingOf(eventId), score = progress.item_count] {
        game()->getRankAPISvc()->sendRanking(ranking, score, whileAlive(events(), onSent));
    };
    // Sent once it is stored. If the game is killed during a throw, the throw is undone, but a score that was sent
    // would come back from the ranking.
    Transaction().commit(whileAlive(events(), send));
}

// The service's answer to a score does not tell the place, so this requests it if somebody needs it.
void EventRanking::onScoreSent(int eventId, const RankInfoCB& onPlace) {
    const bool isAccountSaved = hasAccount(events()->getProgress(eventId).lobi_uid, _account);
    if (!onPlace && isAccountSaved) return;
    requestPlace(eventId, [onPlace](const std::optional<RankingList>& place) {
        if (place) engine::notify(onPlace, *place);
    });
}

void EventRanking::sendMissingScore(int eventId, const std::optional<RankingList>& place, RankInfoCB onPlace) {
    const PlayerEventEntity& progress = events()->getProgress(eventId);
    const int sentScore = place ? place->score : 0;
    if (!events()->isEventMapOpen(eventId) || progress.item_count <= sentScore) return;
    if (!place) {
        // A dungeon's score includes earlier openings. It is only sent once something was won in this one.
        const bool isDungeonThatReturns = events()->kindOf(eventId).hasFloors && progress.opened_on != 0;
        if (isDungeonThatReturns) return;
        sendCurrUserName(eventId);  // an account without a place may have no name
    }
    sendRankingScore(eventId, std::move(onPlace));
}

// ---- Earlier openings whose reward is still due ----

using UnpaidOpening = PlayerUnpaidPlaceEntity;

// Older versions only stored the first unpaid opening. This lists all openings since then, as each may be unpaid.
static std::vector<UnpaidOpening> listOpeningsSinceFirstUnpaid(const PlayerEventEntity& progress) {
    using namespace PWUtils;
    constexpr int day = 24 * 3600;
    const EventBaseEntity event = events()->getEventInfo(progress.event_id);
    const int firstUnpaid = progress.unpaid_opening;
    std::set<int> openings{firstUnpaid};
    for (std::int64_t time = TimeUtil::getNow(); MasterUtil::getDay(time) > firstUnpaid; time -= day)
        openings.insert(MasterUtil::getLatestOpening(time, event));

    std::vector<UnpaidOpening> unpaid;
    for (int opening : openings)
        if (firstUnpaid <= opening && opening < progress.opened_on)
            unpaid.push_back({.event_id = progress.event_id, .opened_on = opening, .uid = progress.lobi_uid});
    return unpaid;
}

static std::vector<UnpaidOpening> getUnpaidOpenings(const PlayerEventEntity& progress) {
    // Older versions also set unpaid_opening for events without a ranking.
    if (progress.unpaid_opening == 0 || !hasRanking(progress.event_id)) return {};
    auto unpaid = rowsWhere<UnpaidOpening>([&](const UnpaidOpening& row) { return row.event_id == progress.event_id; });
    // An older version changes unpaid_opening alone. Then the rows are out of date.
    const bool areRowsCurrent = !unpaid.empty() && unpaid.front().opened_on == progress.unpaid_opening;
    return areRowsCurrent ? unpaid : listOpeningsSinceFirstUnpaid(progress);
}

// Call within a Transaction that also stores the progress.
static void setUnpaidOpenings(PlayerEventEntity& progress, const std::vector<UnpaidOpening>& unpaid) {
    auto* table = PlayerDAO<UnpaidOpening>::getInstance();
    table->deleteBySentence("event_id = ?", {std::to_string(progress.event_id)});
    for (const UnpaidOpening& opening : unpaid) table->addRecord(opening);
    progress.unpaid_opening = unpaid.empty() ? 0 : unpaid.front().opened_on;
}

void EventRanking::endOpening(PlayerEventEntity& progress) {
    auto unpaid = getUnpaidOpenings(progress);
    // Only a wrong clock can have stored openings that are not earlier than the one that ends.
    std::erase_if(unpaid, [&](const UnpaidOpening& opening) { return opening.opened_on >= progress.opened_on; });
    if (hasRanking(progress.event_id) && !progress.is_doll_ticket_received && progress.item_count > 0)
        unpaid.push_back({.event_id = progress.event_id,
                          .opened_on = progress.opened_on,
                          .uid = progress.lobi_uid,
                          .score = progress.item_count});
    setUnpaidOpenings(progress, unpaid);
    progress.lobi_uid.clear();  // no account has a place in the next opening yet
}

// ---- The player's place ----

static std::optional<RankingList> findPlace(int eventId, int opening, const Places& places) {
    const auto place = places.find(rankingOf(eventId, opening));
    return place == places.end() ? std::nullopt : std::optional(place->second);
}

// The place in the current opening or, until the next one begins, in the last.
static std::optional<RankingList> findPlace(int eventId, const Places& places) {
    using namespace PWUtils;
    const int opening = events()->getProgress(eventId).opened_on;
    const auto place = findPlace(eventId, opening, places);
    if (place || opening != 0 || events()->isRunning(eventId)) return place;
    // An older version named each ranking after the event's first day, even if the event runs only once. A player who
    // has been offline since the update has a place only there.
    const EventBaseEntity event = events()->getEventInfo(eventId);
    return findPlace(eventId, MasterUtil::getLatestOpening(TimeUtil::getNow(), event), places);
}

// Whether no account can have a higher place: this one has the player's whole score, or all accounts have answered.
static bool isSurelyHighest(const RankingList& place, int playerScore, const std::string& accountList,
                            const AccountAnswers& answers) {
    if (place.score >= playerScore) return true;
    auto hasAnswered = [&answers](const std::string& account) { return answers.accounts.contains(account); };
    return hasAnswered(AccountAnswers::thisPhone) && std::ranges::all_of(parseAccounts(accountList), hasAnswered);
}

// Call while some accounts do not answer. Begins to wait for them, and returns true once that has lasted three days.
static bool waitForAccounts(PlayerEventEntity& progress) {
    constexpr std::int64_t longestWait = 3 * 24 * 3600;
    const std::int64_t now = PWUtils::TimeUtil::getNow();
    std::int64_t& waitingSince = progress.place_waits_since;
    const bool isClockWrong = waitingSince > now;
    if (waitingSince == 0 || isClockWrong) {
        waitingSince = now;
        events()->savePlayerEventInfo();
    }
    return now - waitingSince >= longestWait;
}

// A request for the player's place in an event. Several answers may be needed to find it.
struct EventRanking::PlaceRequest {
    int eventId;
    std::string settledName;  // the player's name, or "" if the service had not accepted or refused it yet
    std::function<void(const std::optional<RankingList>&)> onPlace;
};

void EventRanking::requestPlace(int eventId, std::function<void(const std::optional<RankingList>&)> onPlace) {
    const PlayerEventEntity* progress = events()->getPlayerEventInfo(eventId);
    if (!progress || !hasRanking(eventId)) return;
    // Until the service has accepted or refused a new name, its answers still contain the old one.
    const std::string settledName = game()->getRankAPISvc()->isUserNameSettled() ? progress->user_name : "";
    const PlaceRequest request{eventId, settledName, std::move(onPlace)};
    game()->getRankAPISvc()->getRankingList(
        whileAlive(events(), [this, request](const std::string& answer) { readOwnPlaces(request, answer); }));
}

// Reads the answer of this phone's account, and then asks the player's other accounts.
void EventRanking::readOwnPlaces(const PlaceRequest& request, const std::string& answer) {
    const int eventId = request.eventId;
    PlayerEventEntity& progress = events()->getProgress(eventId);
    const std::optional<Places> places = RankingAnswers::readPlaces(answer);
    AccountAnswers answers;
    if (places) {
        answers.add(AccountAnswers::thisPhone, *places);
        if (!places->empty()) _account = places->begin()->second.uid;
        addAccountOf(findPlace(eventId, *places), progress.lobi_uid);
    }
    useAnswers(request, answers);
    if (places && events()->isEventMapOpen(eventId)) reportPlace(request, findPlace(eventId, *places));

    std::string accounts;
    for (const UnpaidOpening& opening : getUnpaidOpenings(progress)) accounts += opening.uid + ",";
    if (!events()->isEventMapOpen(eventId)) accounts += progress.lobi_uid;
    askNextAccount(request, parseAccounts(accounts), answers);
}

// Asks one account at a time, the latest first: a new request would replace a pending one.
void EventRanking::askNextAccount(const PlaceRequest& request, std::vector<std::string> accounts,
                                  const AccountAnswers& answers) {
    std::erase_if(accounts, [&](const std::string& account) { return answers.accounts.contains(account); });
    if (accounts.empty()) return;
    const std::string account = accounts.back();
    std::erase(accounts, account);

    auto onAnswer = [=, this](const std::string& answer) {
        AccountAnswers newAnswers = answers;
        const std::optional<Places> places = RankingAnswers::readPlaces(answer);
        // A late answer may belong to another account, and during the service's maintenance the list is empty.
        const bool isOfAccount =
            places && std::ranges::any_of(*places, [&](const auto& place) { return place.second.uid == account; });
        if (isOfAccount) newAnswers.add(account, *places);
        newAnswers.wereAllAsked = accounts.empty();
        useAnswers(request, newAnswers);
        askNextAccount(request, accounts, newAnswers);
    };
    game()->getRankAPISvc()->getRankingList(account, whileAlive(events(), onAnswer));
}

// Called after each account's answer: shows and pays what can be, by the rules at the top of this file.
void EventRanking::useAnswers(const PlaceRequest& request, const AccountAnswers& answers) {
    const int eventId = request.eventId;
    earnEarlierRewards(eventId, answers);
    if (events()->isEventMapOpen(eventId)) return;  // readOwnPlaces() reports the place
    const std::optional<RankingList> place = findPlace(eventId, answers.highest);
    if (!place) return;

    PlayerEventEntity& progress = events()->getProgress(eventId);
    if (isSurelyHighest(*place, progress.item_count, progress.lobi_uid, answers)) {
        progress.lobi_uid = place->uid;  // from now on, no other account needs to be asked
        reportPlace(request, place);
    } else if (answers.wereAllAsked) {
        const bool isPaid = progress.is_doll_ticket_received;
        if (isPaid || waitForAccounts(progress)) reportPlace(request, place);
    }
}

// Called when the player's place has been found or, in an open event, when there is none. Grants the reward if it is
// due.
void EventRanking::reportPlace(const PlaceRequest& request, std::optional<RankingList> place) {
    const int eventId = request.eventId;
    if (place) {
        earnDollTicketIfNeeded(eventId, place->rank);
        const std::string& playerName = events()->getProgress(eventId).user_name;
        const bool isPlaceNameCurrent =
            events()->isEventMapOpen(eventId) && playerName == request.settledName && !place->name.empty();
        if (!isPlaceNameCurrent) place->name = playerName;
        adoptNameAndScore(eventId, *place);
    }
    request.onPlace(place);
}

void EventRanking::adoptNameAndScore(int eventId, const RankingList& place) {
    PlayerEventEntity& progress = events()->getProgress(eventId);
    events()->setUserName(place.name);
    progress.item_count = std::max(progress.item_count, place.score);
    player().is_lobi_score_less_than_local_score = place.score < progress.item_count;  // reported to the server daily
    game()->savePlayerData();
}

void EventRanking::clearCB() { _callbackToken = std::make_shared<char>(); }

// Wraps a screen's callback so that it is no longer called after clearCB(), which replaces the token.
template <class Callback> static auto untilCleared(const std::shared_ptr<void>& token, Callback callback) {
    return [token = std::weak_ptr(token), callback = std::move(callback)](const auto& answer) {
        if (!token.expired() && callback) callback(answer);
    };
}

void EventRanking::getRank(int eventId, RankInfoCB onPlace) {
    const RankInfoCB show = untilCleared(_callbackToken, std::move(onPlace));
    requestPlace(eventId, [=, this](const std::optional<RankingList>& place) {
        if (place) show(*place);
        sendMissingScore(eventId, place, show);
    });
}

// Adds this phone's account to the list of each opening in which it has a place.
static void saveAccountOf(const Places& places) {
    Transaction together;
    for (const PlayerEventEntity& row : allRows<PlayerEventEntity>()) {
        const int eventId = row.event_id;
        PlayerEventEntity& progress = events()->getProgress(eventId);
        addAccountOf(findPlace(eventId, places), progress.lobi_uid);
        auto unpaid = getUnpaidOpenings(progress);
        for (UnpaidOpening& opening : unpaid) addAccountOf(findPlace(eventId, opening.opened_on, places), opening.uid);
        setUnpaidOpenings(progress, unpaid);
    }
    game()->savePlayerData();
    together.commit();
}

void EventRanking::saveAccount(std::function<void()> onDone) {
    const bool hasVisitedEvents = !allRows<PlayerEventEntity>().empty();
    if (!hasVisitedEvents) {
        onDone();
        return;
    }
    // Called by the answer and by the timeout. Only the first call counts.
    auto finish = [onDone = std::move(onDone), isFinished = std::make_shared<bool>(false)] {
        if (*isFinished) return;
        *isFinished = true;
        onDone();
    };
    auto onAnswer = [finish](const std::string& answer) {
        if (const std::optional<Places> places = RankingAnswers::readPlaces(answer)) saveAccountOf(*places);
        finish();
    };
    constexpr double timeout = 10;
    engine::postAfter(timeout, finish);
    game()->getRankAPISvc()->getRankingList(whileAlive(events(), onAnswer));
}

// ---- Lists ----

static RankAPIService::Answer listReader(const std::string& rankingId, EventRanking::RankListCB onList) {
    return [rankingId, onList = std::move(onList)](const std::string& answer) {
        if (auto list = RankingAnswers::readList(answer, rankingId)) onList(*list);
    };
}

void EventRanking::getRankingListTop(int eventId, RankListCB onList) {
    const std::string rankingId = rankingOf(eventId);
    game()->getRankAPISvc()->getRankingDetail(rankingId, eventParam().ranking_list_limit,
                                              listReader(rankingId, untilCleared(_callbackToken, std::move(onList))));
}

void EventRanking::getRankingListSelf(int eventId, RankListCB onList) {
    const std::string rankingId = rankingOf(eventId);
    game()->getRankAPISvc()->getRankingDetailSelf(
        rankingId, eventParam().ranking_list_self_limit,
        listReader(rankingId, untilCleared(_callbackToken, std::move(onList))));
}

// ---- The reward for the final place ----

// The places become final some time after the event's receipt has opened, which is the period for receiving rewards.
bool EventRanking::isRankingCollecting(int eventId) const {
    if (events()->isRunning(eventId)) return false;
    auto receipts = events()->dolls.getOpenReceipts();
    // A single open receipt counts for every event.
    if (receipts.size() > 1) std::erase_if(receipts, [eventId](const auto& receipt) { return receipt.id != eventId; });
    if (receipts.empty()) return false;

    constexpr int minute = 60;
    const int collectionTime = minute * eventParam().ranking_collection_interval;
    const std::int64_t latestStart = PWUtils::TimeUtil::getNow() - collectionTime - 1;
    const bool hasOpenedInTime = PWUtils::MasterUtil::isInLimitedPeriod(latestStart, receipts.front());
    return !hasOpenedInTime;
}

std::vector<EventRankRewardEntity> EventRanking::getEventRankRewardList(int eventId) const {
    return rowsWhere<EventRankRewardEntity>([eventId](auto& reward) { return reward.event_id == eventId; });
}

// Older versions did not store that a reward had been granted, so its tickets may already wait in the gift box. Tickets
// that were given while the event ran are no reward for a place.
static bool areRewardTicketsInBox(const PlayerEventEntity& progress) {
    if (progress.opened_on != 0) return false;
    const EventBaseEntity event = events()->getEventInfo(progress.event_id);
    return std::ranges::any_of(game()->getGiftBoxSvc()->getGiftDTOList(), [&](const GiftDTO& gift) {
        const bool isTicketOfEvent = gift.type == GoodsCode::dollTicket && gift.param_1 == progress.event_id;
        const bool isForItems = gift.event_item_reward_id != 0;
        return isTicketOfEvent && !isForItems && !gift.is_received &&
               !PWUtils::MasterUtil::isInLimitedPeriod(gift.created_at, event);
    });
}

// Called with each place of the player. Grants the reward once the place is final, and later logs the place once.
void EventRanking::earnDollTicketIfNeeded(int eventId, int rank) {
    if (events()->isRunning(eventId) || events()->isPostponed(eventId) || isRankingCollecting(eventId)) return;
    const bool canReceiveRewards =
        std::ranges::count(events()->dolls.getOpenReceipts(), eventId, &ReceiptInfoEntity::id) > 0;
    if (!canReceiveRewards) return;

    const PlayerEventEntity& progress = events()->getProgress(eventId);
    if (!progress.is_doll_ticket_received) {
        if (!areRewardTicketsInBox(progress)) earnDollTicket(eventId, rank, Receive::Later);
    } else if (!progress.has_sent_ranking_data_log) {
        auto onLogged = [eventId] {
            events()->getProgress(eventId).has_sent_ranking_data_log = true;
            game()->savePlayerData();
        };
        api()->requestActionLog(ServerService::LogType::RankingSeen, eventId, {rank, progress.item_count},
                                whileAlive(events(), onLogged));
    }
}

// Whether an earlier opening's reward can be granted for this place: no account has a higher one, or those that may
// have it do not answer.
static bool canPay(const UnpaidOpening& opening, const RankingList& place, const AccountAnswers& answers,
                   PlayerEventEntity& progress) {
    if (isSurelyHighest(place, opening.score, opening.uid, answers)) return true;
    return answers.wereAllAsked && waitForAccounts(progress);
}

void EventRanking::earnEarlierRewards(int eventId, const AccountAnswers& answers) {
    PlayerEventEntity& progress = events()->getProgress(eventId);
    std::vector<UnpaidOpening> stillUnpaid;
    std::vector<int> ranksToReward;
    for (const UnpaidOpening& opening : getUnpaidOpenings(progress)) {
        const std::optional<RankingList> place = findPlace(eventId, opening.opened_on, answers.highest);
        const bool isOver = opening.opened_on < progress.opened_on;
        if (isOver && place && canPay(opening, *place, answers, progress))
            ranksToReward.push_back(place->rank);
        else
            stillUnpaid.push_back(opening);
    }
    if (ranksToReward.empty()) return;

    Transaction together;  // so that no opening is paid twice
    setUnpaidOpenings(progress, stillUnpaid);
    for (int rank : ranksToReward) earnRankReward(eventId, rank, Receive::Later);
    together.commit();
}

void EventRanking::earnDollTicket(int eventId, int rank, Receive when) {
    events()->getProgress(eventId).is_doll_ticket_received = true;
    earnRankReward(eventId, rank, when);
}

void EventRanking::earnRankReward(int eventId, int rank, Receive when) {
    events()->getProgress(eventId).place_waits_since = 0;
    const auto rewards = getEventRankRewardList(eventId);
    const auto reward = std::ranges::find_if(
        rewards, [rank](const auto& candidate) { return candidate.start <= rank && rank <= candidate.end; });
    if (reward == rewards.end()) {
        events()->savePlayerEventInfo();
        return;
    }

    const std::string message = GiftBoxService::getPhrase(GiftBoxService::Phrase::EventRankReward);
    Transaction together;  // so that the reward cannot be granted twice
    const int giftId = game()->getGiftBoxSvc()->addGift(tamberlink::GCoinID::EventReward, *reward, message, eventId);
    events()->savePlayerEventInfo();
    together.commit();
    if (!db::isSaving()) return;  // the reward could not be stored
    if (when == Receive::Now) {
        recieveRankReward(giftId);
        return;
    }
    _newRankRewards[eventId] = *reward;
    engine::dispatchEvent(GameEvent::rankRewardEarned);
}

std::optional<EventRankRewardEntity> EventRanking::popNewRankReward(int eventId) {
    auto reward = _newRankRewards.extract(eventId);
    return reward ? std::optional(reward.mapped()) : std::nullopt;
}

void EventRanking::recieveRankReward(int giftId) {
    GiftBoxService* box = game()->getGiftBoxSvc();
    for (const GiftDTO& gift : box->getGiftDTOList())
        if (gift.id == giftId) box->receiveItem(gift, 0);
}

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
using RankingAnswers::Heard;
using RankingAnswers::Places;

static EventCommonParamEntity limits() { return rowOrBlank<EventCommonParamEntity>(1); }

// ---- Names: in the ranking they end with the start of the player's id, "たろう-0123456789" ----

void EventRanking::sendCurrUserName(int eventId) {
    constexpr int idLength = 10;
    PlayerEventEntity& progress = events()->getProgress(eventId);
    if (progress.id == 0 || !events()->kindOf(eventId).hasRanking) return;
    const std::string& name = progress.user_name;
    const bool isAllowed =
        engine::endOfLetters(name, RankingList::longestName) == name.size() && validateEventUserName(name);
    if (!isAllowed) events()->setUserName(usualUserName);  // the name may have been forbidden since
    game()->getRankAPISvc()->updateUserName(progress.user_name + "-" + game()->getSID().substr(0, idLength));
}

void EventRanking::rename(int eventId, const std::string& name) {
    events()->setUserName(name);
    events()->savePlayerEventInfo();
    sendCurrUserName(eventId);
}

bool EventRanking::validateEventUserName(const std::string& name) const {
    enum Kind { Whole = 0, Part = 1 };
    const auto& forbidden = allRows<EventNGUserNameEntity>();
    return std::none_of(forbidden.begin(), forbidden.end(), [&name](auto& word) {
        return word.type == Whole ? name == word.name : word.type == Part && name.find(word.name) != std::string::npos;
    });
}

// ---- The player's accounts, one for each phone. The save notes those that have a place: "u1,u2" ----

static std::vector<std::string> accountsIn(const std::string& noted) {
    auto accounts = PWUtils::StringUtil::split(noted, ",");
    std::erase(accounts, "");
    return accounts;
}

static bool isNoted(const std::string& noted, const std::string& account) {
    return std::ranges::count(accountsIn(noted), account) > 0;
}

static void noteAccount(std::string& noted, const std::optional<RankingList>& place) {
    if (place && !place->uid.empty() && !isNoted(noted, place->uid)) noted += (noted.empty() ? "" : ",") + place->uid;
}

bool EventRanking::isOwnPlace(int eventId, const RankingList& place) const {
    return isNoted(events()->getProgress(eventId).lobi_uid, place.uid);
}

// ---- The score ----

// Each opening of an event that comes back by itself has a ranking of its own.
static std::string rankingOf(int eventId, int opening) {
    const std::string ranking = events()->getEventInfo(eventId).lobi_id;
    return opening == 0 ? ranking : ranking + "-" + std::to_string(opening);
}

static std::string rankingOf(int eventId) { return rankingOf(eventId, events()->getProgress(eventId).opened_on); }

// Sends the score only once it is stored: the game takes scores back from the ranking, and so would get one from a
// throw that was lost with a killed game. The answer has no rank, which is requested if `onPlaced` waits for it or the
// save lacks this phone's account.
void EventRanking::sendRankingScore(int eventId, RankInfoCB onPlaced) {
    int open = events()->getOpenEventId();
    if (open == 0 || !events()->kindOf(eventId).hasRanking) return;
    if (open != eventId) return api()->requestActionLog(ServerService::LogType::ScoreOfOtherEvent, open, {eventId});
    const PlayerEventEntity& progress = events()->getProgress(eventId);
    if (progress.item_count <= 0 || events()->hasOpenedAgain(progress)) return;
    auto learnPlace = [this, eventId, onPlaced = std::move(onPlaced)](const std::string&) {
        if (!onPlaced && isNoted(events()->getProgress(eventId).lobi_uid, _account)) return;
        askPlace(eventId, [onPlaced](auto& place) {
            if (place) engine::notify(onPlaced, *place);
        });
    };
    auto send = [=, ranking = rankingOf(eventId), score = progress.item_count] {
        game()->getRankAPISvc()->sendRanking(ranking, score, whileAlive(events(), learnPlace));
    };
    Transaction().commit(whileAlive(events(), send));
}

// A score that was won without a network, or that only another phone's account has.
void EventRanking::sendMissingScore(int eventId, const std::optional<RankingList>& place, RankInfoCB onPlaced) {
    const PlayerEventEntity& progress = events()->getProgress(eventId);
    if (!events()->isEventMapOpen(eventId) || progress.item_count <= (place ? place->score : 0)) return;
    if (!place) {
        // A dungeon's score goes on from earlier openings. It is only sent once something was won in this one.
        if (events()->kindOf(eventId).hasFloors && progress.opened_on != 0) return;
        sendCurrUserName(eventId);  // a new account has none
    }
    sendRankingScore(eventId, std::move(onPlaced));
}

// ---- Earlier places that have earned nothing yet ----

using UnpaidPlace = PlayerUnpaidPlaceEntity;

// Older versions noted only the first opening, and the account that has the last place.
static std::vector<UnpaidPlace> unpaidSinceFirst(const PlayerEventEntity& progress) {
    using namespace PWUtils;
    constexpr int day = 24 * 3600;
    const EventBaseEntity event = events()->getEventInfo(progress.event_id);
    std::set<int> openings{progress.unpaid_opening};
    for (std::int64_t time = TimeUtil::getNow(); MasterUtil::getDay(time) > progress.unpaid_opening; time -= day)
        openings.insert(MasterUtil::getLatestOpening(time, event));
    std::vector<UnpaidPlace> unpaid;
    for (int opening : openings)
        if (progress.unpaid_opening <= opening && opening < progress.opened_on)
            unpaid.push_back({.event_id = progress.event_id, .opened_on = opening, .uid = progress.lobi_uid});
    return unpaid;
}

static std::vector<UnpaidPlace> unpaidPlaces(const PlayerEventEntity& progress) {
    // Older versions noted an opening also for an event without a ranking.
    if (progress.unpaid_opening == 0 || !events()->kindOf(progress.event_id).hasRanking) return {};
    auto unpaid = rowsWhere<UnpaidPlace>([&](auto& place) { return place.event_id == progress.event_id; });
    const bool isCurrent = !unpaid.empty() && unpaid.front().opened_on == progress.unpaid_opening;
    return isCurrent ? unpaid : unpaidSinceFirst(progress);
}

// Call within a Transaction that also stores the progress.
static void noteUnpaid(PlayerEventEntity& progress, const std::vector<UnpaidPlace>& unpaid) {
    auto* notes = PlayerDAO<UnpaidPlace>::getInstance();
    notes->deleteBySentence("event_id = ?", {std::to_string(progress.event_id)});
    for (const UnpaidPlace& place : unpaid) notes->addRecord(place);
    progress.unpaid_opening = unpaid.empty() ? 0 : unpaid.front().opened_on;
}

// ---- The player's place ----

static std::optional<RankingList> findPlace(int eventId, int opening, const Places& places) {
    const auto place = places.find(rankingOf(eventId, opening));
    return place == places.end() ? std::nullopt : std::optional(place->second);
}

// In the present opening, or in the last one until the next begins.
static std::optional<RankingList> findPlace(int eventId, const Places& places) {
    using namespace PWUtils;
    const int opening = events()->getProgress(eventId).opened_on;
    const auto place = findPlace(eventId, opening, places);
    if (place || opening != 0 || events()->isRunning(eventId)) return place;
    // An older version added the first day to the name of every event's ranking. A player who was offline since the
    // update has a rank only there.
    const EventBaseEntity event = events()->getEventInfo(eventId);
    return findPlace(eventId, MasterUtil::getLatestOpening(TimeUtil::getNow(), event), places);
}

// Whether no other account can have a higher score: this one is the player's full score, or all accounts have answered.
static bool isSurelyHighest(const std::string& noted, int score, const RankingList& place, const Heard& heard) {
    auto hasAnswered = [&heard](const std::string& account) { return heard.accounts.contains(account); };
    return place.score >= score || (hasAnswered("") && std::ranges::all_of(accountsIn(noted), hasAnswered));
}

// Whether the reward has waited long enough for accounts that do not answer: they may be gone for good. The first call
// starts the wait.
static bool hasWaited(PlayerEventEntity& progress) {
    constexpr std::int64_t patience = 3 * 24 * 3600;
    const std::int64_t now = PWUtils::TimeUtil::getNow();
    std::int64_t& since = progress.place_waits_since;
    if (since == 0 || since > now) {  // none yet, or a clock was wrong
        since = now;
        events()->savePlayerEventInfo();
    }
    return now - since >= patience;
}

// One by one, the latest first: a new request replaces a pending one.
static void askAccounts(std::vector<std::string> accounts, const Heard& heard,
                        const std::function<void(const Heard&)>& hear) {
    std::erase_if(accounts, [&](auto& account) { return heard.accounts.contains(account); });
    if (accounts.empty()) return;
    const std::string account = accounts.back();
    std::erase(accounts, account);
    auto read = [=](const std::string& answer) {
        const auto places = RankingAnswers::readPlaces(answer);
        // Not a late answer for another account, or an empty list during maintenance.
        const bool isTheirs =
            places && std::ranges::any_of(*places, [&](auto& entry) { return entry.second.uid == account; });
        Heard all = heard;
        if (isTheirs) all.add(account, *places);
        all.isAll = accounts.empty();
        hear(all);
        askAccounts(accounts, all, hear);
    };
    game()->getRankAPISvc()->getRankingList(account, whileAlive(events(), read));
}

// Asks this phone's account first: it has the rank in an open event, and older accounts may never answer.
void EventRanking::askPlace(int eventId, std::function<void(const std::optional<RankingList>&)> done) {
    const PlayerEventEntity* progress = events()->getPlayerEventInfo(eventId);
    if (!progress || !events()->kindOf(eventId).hasRanking) return;
    auto isOpen = [eventId] { return events()->isEventMapOpen(eventId); };  // it may have ended when an answer comes
    // The answer may have an old name, or none, until the service has accepted the current one.
    const bool hasName = game()->getRankAPISvc()->hasUserName();
    auto tell = [=, this, name = hasName ? progress->user_name : ""](std::optional<RankingList> place) {
        const PlayerEventEntity& progress = events()->getProgress(eventId);
        if (place) {
            earnDollTicketIfNeeded(eventId, place->rank);
            if (!isOpen() || progress.user_name != name || place->name.empty()) place->name = progress.user_name;
            adoptNameAndScore(eventId, *place);
        }
        done(place);
    };
    auto hear = [=, this](const Heard& heard) {
        earnEarlierRewards(eventId, heard);
        PlayerEventEntity& progress = events()->getProgress(eventId);
        const auto place = findPlace(eventId, heard.highest);
        if (isOpen() || !place) return;
        const bool isHighest = isSurelyHighest(progress.lobi_uid, progress.item_count, *place, heard);
        if (isHighest) progress.lobi_uid = place->uid;  // nobody else needs to be asked any more
        if (isHighest || (heard.isAll && (progress.is_doll_ticket_received || hasWaited(progress)))) tell(place);
    };
    auto read = [=, this](const std::string& answer) {
        const auto places = RankingAnswers::readPlaces(answer);
        Heard heard;
        if (places) heard.add("", *places);
        if (places && !places->empty()) _account = places->begin()->second.uid;
        if (places) noteAccount(events()->getProgress(eventId).lobi_uid, findPlace(eventId, *places));
        hear(heard);
        if (places && isOpen()) tell(findPlace(eventId, *places));
        const PlayerEventEntity& progress = events()->getProgress(eventId);
        std::string noted;
        for (const UnpaidPlace& unpaid : unpaidPlaces(progress)) noted += unpaid.uid + ",";
        if (!isOpen()) noted += progress.lobi_uid;
        askAccounts(accountsIn(noted), heard, hear);
    };
    game()->getRankAPISvc()->getRankingList(whileAlive(events(), read));
}

void EventRanking::adoptNameAndScore(int eventId, const RankingList& place) {
    PlayerEventEntity& progress = events()->getProgress(eventId);
    events()->setUserName(place.name);
    progress.item_count = std::max(progress.item_count, place.score);
    player().is_lobi_score_less_than_local_score = place.score < progress.item_count;  // told to the server daily
    game()->savePlayerData();
}

void EventRanking::clearCB() { _audience = std::make_shared<char>(); }

// Wraps `done` so that it is called only until clearCB(), that is, while the screen that asked is showing.
template <class Done> static auto forAudience(const std::shared_ptr<void>& audience, Done done) {
    return [here = std::weak_ptr(audience), done = std::move(done)](const auto& answer) {
        if (!here.expired() && done) done(answer);
    };
}

void EventRanking::getRank(int eventId, RankInfoCB done) {
    const RankInfoCB tell = forAudience(_audience, std::move(done));
    askPlace(eventId, [=, this](auto& place) {
        if (place) tell(*place);
        sendMissingScore(eventId, place, tell);
    });
}

// ---- Lists ----

static RankAPIService::Answer reader(const std::string& rankingId, EventRanking::RankListCB done) {
    return [rankingId, done = std::move(done)](const std::string& answer) {
        if (auto list = RankingAnswers::readList(answer, rankingId)) done(*list);
    };
}

void EventRanking::getRankingListTop(int eventId, RankListCB done) {
    const std::string ranking = rankingOf(eventId);
    game()->getRankAPISvc()->getRankingDetail(ranking, limits().ranking_list_limit,
                                              reader(ranking, forAudience(_audience, std::move(done))));
}

void EventRanking::getRankingListSelf(int eventId, RankListCB done) {
    const std::string ranking = rankingOf(eventId);
    game()->getRankAPISvc()->getRankingDetailSelf(ranking, limits().ranking_list_self_limit,
                                                  reader(ranking, forAudience(_audience, std::move(done))));
}

// ---- The reward for the final rank ----

// Ranks become final only some time after the period for receiving rewards has begun.
bool EventRanking::isRankingCollecting(int eventId) const {
    if (events()->isRunning(eventId)) return false;
    auto receipts = events()->dolls.getOpenReceipts();
    if (receipts.size() > 1) std::erase_if(receipts, [eventId](auto& receipt) { return receipt.id != eventId; });
    if (receipts.empty()) return false;
    const std::int64_t latestStart = PWUtils::TimeUtil::getNow() - 60 * limits().ranking_collection_interval - 1;
    return !PWUtils::MasterUtil::isInLimitedPeriod(latestStart, receipts.front());
}

std::vector<EventRankRewardEntity> EventRanking::getEventRankRewardList(int eventId) const {
    return rowsWhere<EventRankRewardEntity>([eventId](auto& reward) { return reward.event_id == eventId; });
}

// Whether the gift box has this rank's tickets, for older versions, which did not note it. Tickets that came while the
// event ran were earned otherwise.
static bool areTicketsInBox(const PlayerEventEntity& progress) {
    auto isTheirs = [&progress, event = events()->getEventInfo(progress.event_id)](const GiftDTO& gift) {
        return progress.opened_on == 0 && gift.type == GoodsCode::dollTicket && gift.param_1 == progress.event_id &&
               gift.event_item_reward_id == 0 && !gift.is_received &&
               !PWUtils::MasterUtil::isInLimitedPeriod(gift.created_at, event);
    };
    return std::ranges::any_of(game()->getGiftBoxSvc()->getGiftDTOList(), isTheirs);
}

void EventRanking::earnDollTicketIfNeeded(int eventId, int rank) {
    if (events()->isRunning(eventId) || events()->isPostponed(eventId) || isRankingCollecting(eventId)) return;
    if (std::ranges::count(events()->dolls.getOpenReceipts(), eventId, &ReceiptInfoEntity::id) == 0) return;
    const PlayerEventEntity& progress = events()->getProgress(eventId);
    if (!progress.is_doll_ticket_received) {
        if (!areTicketsInBox(progress)) earnDollTicket(eventId, rank, Receive::Later);
    } else if (!progress.has_sent_ranking_data_log) {
        api()->requestActionLog(ServerService::LogType::RankingSeen, eventId, {rank, progress.item_count},
                                whileAlive(events(), [eventId] {
                                    events()->getProgress(eventId).has_sent_ranking_data_log = true;
                                    game()->savePlayerData();
                                }));
    }
}

void EventRanking::endOpening(PlayerEventEntity& progress) {
    auto unpaid = unpaidPlaces(progress);
    std::erase_if(unpaid, [&](auto& place) { return place.opened_on >= progress.opened_on; });  // a clock was wrong
    const bool hasRanking = events()->kindOf(progress.event_id).hasRanking;
    if (hasRanking && !progress.is_doll_ticket_received && progress.item_count > 0)
        unpaid.push_back({.event_id = progress.event_id,
                          .opened_on = progress.opened_on,
                          .uid = progress.lobi_uid,
                          .score = progress.item_count});
    noteUnpaid(progress, unpaid);
    progress.lobi_uid.clear();  // the next place may lie with another
}

void EventRanking::earnEarlierRewards(int eventId, const Heard& heard) {
    PlayerEventEntity& progress = events()->getProgress(eventId);
    auto unpaid = unpaidPlaces(progress);
    std::vector<int> ranks;
    std::erase_if(unpaid, [&](const UnpaidPlace& noted) {
        const auto place = findPlace(eventId, noted.opened_on, heard.highest);
        const bool isDue =
            noted.opened_on < progress.opened_on && place &&
            (isSurelyHighest(noted.uid, noted.score, *place, heard) || (heard.isAll && hasWaited(progress)));
        if (isDue) ranks.push_back(place->rank);
        return isDue;
    });
    if (ranks.empty()) return;
    Transaction together;
    noteUnpaid(progress, unpaid);
    for (int rank : ranks) earnRankReward(eventId, rank, Receive::Later);
    together.commit();
}

void EventRanking::saveAccount(std::function<void()> done) {
    if (allRows<PlayerEventEntity>().empty()) return done();
    auto goOn = [waiting = std::make_shared<std::function<void()>>(std::move(done))] {
        engine::notify(std::exchange(*waiting, nullptr));
    };
    auto read = [=](const std::string& answer) {
        const auto places = RankingAnswers::readPlaces(answer);
        if (!places) return goOn();
        Transaction together;
        for (const PlayerEventEntity& visited : allRows<PlayerEventEntity>()) {
            const int event = visited.event_id;
            PlayerEventEntity& progress = events()->getProgress(event);
            noteAccount(progress.lobi_uid, findPlace(event, *places));
            auto unpaid = unpaidPlaces(progress);
            for (UnpaidPlace& noted : unpaid) noteAccount(noted.uid, findPlace(event, noted.opened_on, *places));
            noteUnpaid(progress, unpaid);
        }
        game()->savePlayerData();
        together.commit();
        goOn();
    };
    constexpr double patience = 10;
    engine::postAfter(patience, goOn);
    game()->getRankAPISvc()->getRankingList(whileAlive(events(), read));
}

void EventRanking::earnDollTicket(int eventId, int rank, Receive when) {
    events()->getProgress(eventId).is_doll_ticket_received = true;
    earnRankReward(eventId, rank, when);
}

void EventRanking::earnRankReward(int eventId, int rank, Receive when) {
    events()->getProgress(eventId).place_waits_since = 0;
    auto rewards = getEventRankRewardList(eventId);
    auto reward = std::ranges::find_if(rewards, [rank](auto& band) { return band.start <= rank && rank <= band.end; });
    if (reward == rewards.end()) return events()->savePlayerEventInfo();

    std::string message = GiftBoxService::getPhrase(GiftBoxService::Phrase::EventRankReward);
    Transaction together;  // so that the reward cannot be granted twice
    int gift = game()->getGiftBoxSvc()->addGift(tamberlink::GCoinID::EventReward, *reward, message, eventId);
    events()->savePlayerEventInfo();
    together.commit();
    if (!db::isSaving()) return;
    if (when == Receive::Now) return recieveRankReward(gift);
    _untoldRankRewards[eventId] = *reward;
    engine::dispatchEvent(GameEvent::rankRewardEarned);
}

std::optional<EventRankRewardEntity> EventRanking::popNewRankReward(int eventId) {
    auto untold = _untoldRankRewards.extract(eventId);
    return untold ? std::optional(untold.mapped()) : std::nullopt;
}

void EventRanking::recieveRankReward(int giftId) {
    GiftBoxService* box = game()->getGiftBoxSvc();
    for (const GiftDTO& gift : box->getGiftDTOList())
        if (gift.id == giftId) box->receiveItem(gift, 0);
}

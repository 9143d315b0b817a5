#include "Service/Event/EventRanking.h"
#include "DataModel/DAO/Saving.h"
#include "DataModel/DAO/Transaction.h"
#include "DataModel/Event/EventCommonParamEntity.h"
#include "DataModel/Event/EventNGUserNameEntity.h"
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
#include "Utils/TimeUtil.h"
#include "engine/base/Events.h"
#include <algorithm>

using engine::whileAlive;
using RankingAnswers::Places;

static EventCommonParamEntity limits() { return rowOrBlank<EventCommonParamEntity>(1); }

// ---- Names: in the ranking they end with the start of the player's id, "たろう-0123456789" ----

static std::size_t lengthOf(const std::string& utf8) {
    return std::count_if(utf8.begin(), utf8.end(), [](char byte) { return (byte & 0xC0) != 0x80; });
}

void EventRanking::sendCurrUserName(int eventId) {
    constexpr std::size_t longestName = 8, idLength = 10;
    PlayerEventEntity& progress = events()->getProgress(eventId);
    if (progress.id == 0 || !events()->kindOf(eventId).hasRanking) return;
    const bool isAllowed = lengthOf(progress.user_name) <= longestName && validateEventUserName(progress.user_name);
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

// ---- The score ----

// Each opening of an event that comes back by itself has a ranking of its own.
static std::string rankingOf(int eventId, int opening) {
    const std::string ranking = events()->getEventInfo(eventId).lobi_id;
    return opening == 0 ? ranking : ranking + "-" + std::to_string(opening);
}

static std::string rankingOf(int eventId) { return rankingOf(eventId, events()->getProgress(eventId).opened_on); }

// An older version named the ranking of an event with dates after its first day. Whoever was offline from the update to
// the event's end has a place only there.
static std::string olderRankingOf(int eventId) {
    using namespace PWUtils;
    return rankingOf(eventId, MasterUtil::getLatestOpening(TimeUtil::getNow(), events()->getEventInfo(eventId)));
}

// The answer tells no place. So another question follows while the player's id there is unknown, an earlier place has
// earned nothing yet, or `onPlaced` waits for the place.
void EventRanking::sendRankingScore(int eventId, RankInfoCB onPlaced) {
    int open = events()->getOpenEventId();
    if (open == 0 || !events()->kindOf(eventId).hasRanking) return;
    if (open != eventId) return api()->requestActionLog(ServerService::LogType::ScoreOfOtherEvent, open, {eventId});
    const PlayerEventEntity& progress = events()->getProgress(eventId);
    if (progress.item_count <= 0) return;
    auto learnPlace = [this, eventId, onPlaced = std::move(onPlaced)](const std::string&) {
        const PlayerEventEntity& present = events()->getProgress(eventId);
        if (!onPlaced && !present.lobi_uid.empty() && present.unpaid_opening == 0) return;
        auto learn = [eventId, onPlaced](const RankingList& place) {
            events()->getProgress(eventId).lobi_uid = place.uid;
            game()->savePlayerData();
            engine::notify(onPlaced, place);
        };
        askRank(eventId, learn, Missing::Leave);
    };
    game()->getRankAPISvc()->sendRanking(rankingOf(eventId), progress.item_count, whileAlive(events(), learnPlace));
}

// ---- The player's rank ----

void EventRanking::clearCB() { _audience = std::make_shared<char>(); }

// Wraps `done` so that it is called only until clearCB(), that is, while the screen that asked is showing.
template <class Done> static auto forAudience(const std::shared_ptr<void>& audience, Done done) {
    return [here = std::weak_ptr(audience), done = std::move(done)](const auto& answer) {
        if (!here.expired() && done) done(answer);
    };
}

void EventRanking::getRank(int eventId, RankInfoCB done) {
    askRank(eventId, forAudience(_audience, std::move(done)), Missing::Send);
}

void EventRanking::askRank(int eventId, RankInfoCB done, Missing score) {
    const PlayerEventEntity* progress = events()->getPlayerEventInfo(eventId);
    if (!progress || !events()->kindOf(eventId).hasRanking) return;
    // An answer that comes after a new name still has the old one.
    auto withName = [eventId, asked = progress->user_name, done = std::move(done)](RankingList place) {
        const std::string& name = events()->getProgress(eventId).user_name;
        if (name != asked) place.name = name;
        done(place);
    };
    auto answered = whileAlive(events(), [this, eventId, withName, score](const std::string& answer) {
        onGetRankingList(eventId, answer, withName, score);
    });
    // What is over lies with the account that the player had then, perhaps on another device.
    const bool isOver = !events()->isEventMapOpen(eventId) || progress->unpaid_opening != 0;
    const std::string& uid = progress->lobi_uid;
    if (isOver && !uid.empty())
        game()->getRankAPISvc()->getRankingList(uid, answered);
    else
        game()->getRankAPISvc()->getRankingList(answered);
}

static std::optional<RankingList> findPlace(const Places& places, const std::string& ranking) {
    const auto place = places.find(ranking);
    return place == places.end() ? std::nullopt : std::optional(place->second);
}

void EventRanking::onGetRankingList(int eventId, const std::string& answer, const RankInfoCB& done, Missing score) {
    const auto places = RankingAnswers::readPlaces(answer);
    if (!places) return;
    PlayerEventEntity& progress = events()->getProgress(eventId);
    // Who comes only while the event is open has not seen how the last opening ended.
    if (int opening = std::exchange(progress.unpaid_opening, 0))
        if (auto place = findPlace(*places, rankingOf(eventId, opening)))
            earnRankReward(eventId, place->rank, Receive::Later);

    auto place = findPlace(*places, rankingOf(eventId));
    if (!place && progress.opened_on == 0 && !events()->isRunning(eventId))
        place = findPlace(*places, olderRankingOf(eventId));
    if (!place) {
        // A new device may have a new account there, without the player's name, or the score was won without a network.
        // A dungeon's party brings its score from earlier openings, which earns no place in this one before it has won
        // something.
        const bool isFromEarlier = events()->kindOf(eventId).hasFloors && progress.opened_on != 0;
        if (score == Missing::Leave || !events()->isEventMapOpen(eventId) || isFromEarlier) return;
        sendCurrUserName(eventId);
        return sendRankingScore(eventId, done);
    }
    earnDollTicketIfNeeded(eventId, place->rank);
    if (progress.item_count < place->score) {
        progress.item_count = place->score;
        progress.lobi_uid = place->uid;
    }
    player().is_lobi_score_less_than_local_score = place->score < progress.item_count;  // told to the server daily
    done(*place);
}

void EventRanking::adoptPlace(int eventId, const RankingList& place) {
    PlayerEventEntity& progress = events()->getProgress(eventId);
    events()->setUserName(place.name);
    progress.lobi_uid = place.uid;
    progress.item_count = std::max(progress.item_count, place.score);
    events()->savePlayerEventInfo();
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

void EventRanking::earnDollTicketIfNeeded(int eventId, int rank) {
    if (events()->isRunning(eventId) || events()->isPutOff(eventId) || isRankingCollecting(eventId)) return;
    if (std::ranges::count(events()->dolls.getOpenReceipts(), eventId, &ReceiptInfoEntity::id) == 0) return;
    PlayerEventEntity& progress = events()->getProgress(eventId);
    if (!progress.is_doll_ticket_received) {
        // An older version may have put them there without noting it. What came while the event ran is from an earlier
        // opening or end, or was earned by event items.
        auto isTheirs = [&progress, event = events()->getEventInfo(eventId)](const GiftDTO& gift) {
            return progress.opened_on == 0 && gift.type == GoodsCode::dollTicket && gift.param_1 == progress.event_id &&
                   gift.event_item_reward_id == 0 && !gift.is_received &&
                   !PWUtils::MasterUtil::isInLimitedPeriod(gift.created_at, event);
        };
        bool isWaiting = std::ranges::any_of(game()->getGiftBoxSvc()->getGiftDTOList(), isTheirs);
        if (!isWaiting) earnDollTicket(eventId, rank, Receive::Later);
    } else if (!progress.has_sent_ranking_data_log) {
        api()->requestActionLog(ServerService::LogType::RankingSeen, eventId, {rank, progress.item_count},
                                whileAlive(events(), [eventId] {
                                    events()->getProgress(eventId).has_sent_ranking_data_log = true;
                                    game()->savePlayerData();
                                }));
    }
}

void EventRanking::earnDollTicket(int eventId, int rank, Receive when) {
    events()->getProgress(eventId).is_doll_ticket_received = true;
    earnRankReward(eventId, rank, when);
}

void EventRanking::earnRankReward(int eventId, int rank, Receive when) {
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

std::optional<EventRankRewardEntity> EventRanking::takeRankReward(int eventId) {
    auto untold = _untoldRankRewards.extract(eventId);
    return untold ? std::optional(untold.mapped()) : std::nullopt;
}

void EventRanking::recieveRankReward(int giftId) {
    GiftBoxService* box = game()->getGiftBoxSvc();
    for (const GiftDTO& gift : box->getGiftDTOList())
        if (gift.id == giftId) box->receiveItem(gift, 0);
}

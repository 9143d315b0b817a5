#pragma once
#include "DataModel/Event/EventRankRewardEntity.h"
#include "Service/Event/RankingAnswers.h"
#include <functional>
#include <map>
#include <memory>
#include <optional>
#include <string>
#include <vector>

struct PlayerEventEntity;

// An event's ranking: the player's name, score and rank, and the doll tickets that the final rank earns.
//
// Each opening of an event has its own ranking, which rewards a player once, if the score arrived in time. The final
// ranks are known an hour after the end: the next request then grants the reward, if need be during a later opening.
//
// Each phone has its own account there, and the player's highest score counts. So the save keeps the accounts that took
// part in an unpaid opening, and all are asked. The reward waits some days for those that do not answer.
//
// Callbacks come later, or never; clearCB() cancels all pending ones.
class EventRanking {
public:
    // ---- The player's name, which is the same in all events ----
    static constexpr const char* usualUserName = "ころもん";
    void sendCurrUserName(int eventId);  // sends it to the ranking service
    void rename(int eventId, const std::string& name);
    bool validateEventUserName(const std::string& name) const;

    // ---- Places ----
    using RankingList = ::RankingList;
    using RankInfoCB = std::function<void(const RankingList&)>;
    using RankListCB = std::function<void(const std::vector<RankingList>&)>;
    void sendRankingScore(int eventId, RankInfoCB onPlaced = nullptr);
    // Fetches the player's rank. Also puts due rewards into the gift box, and sends a score that the ranking lacks.
    void getRank(int eventId, RankInfoCB done);
    void adoptNameAndScore(int eventId,
                           const RankingList& place);  // takes over the name, and the score if that is higher
    // Stores this phone's account in the save. Call before the save moves to another phone, which needs it to find the
    // ranks. `done` is called once, even without an answer.
    static void saveAccount(std::function<void()> done);
    void getRankingListTop(int eventId, RankListCB done);
    void getRankingListSelf(int eventId, RankListCB done);  // the player's neighbours
    bool isOwnPlace(int eventId, const RankingList& place) const;
    void clearCB();
    bool isRankingCollecting(int eventId) const;  // the event is over, but the ranks may still change

    // ---- The reward for the last place ----
    std::vector<EventRankRewardEntity> getEventRankRewardList(int eventId) const;
    // Puts the rank's reward into the gift box. With Receive::Now it is received at once, and no screen shows it.
    enum class Receive { Later, Now };
    void earnDollTicket(int eventId, int rank, Receive when);
    static void endOpening(PlayerEventEntity& progress);  // notes a reward that is still due
    // Returns a new reward once, to the event's page on GameEvent::rankRewardEarned.
    std::optional<EventRankRewardEntity> popNewRankReward(int eventId);

private:
    void askPlace(int eventId, std::function<void(const std::optional<RankingList>&)> done);
    void sendMissingScore(int eventId, const std::optional<RankingList>& place, RankInfoCB onPlaced);
    void earnEarlierRewards(int eventId, const RankingAnswers::Heard& heard);
    void earnDollTicketIfNeeded(int eventId, int rank);
    void earnRankReward(int eventId, int rank, Receive when);
    void recieveRankReward(int giftId);

    std::map<int, EventRankRewardEntity> _untoldRankRewards;  // by event
    std::string _account;                                     // this phone's, once it has told of a place
    // A token for the pending callbacks; clearCB() replaces it.
    std::shared_ptr<void> _audience = std::make_shared<char>();
};

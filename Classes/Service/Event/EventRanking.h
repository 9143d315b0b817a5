#pragma once
#include "DataModel/Event/EventRankRewardEntity.h"
#include "Service/Event/RankingAnswers.h"
#include <functional>
#include <map>
#include <memory>
#include <optional>
#include <string>
#include <vector>

// The player's place in the rankings of the events: the name and the score there, the lists, and the reward for the
// last place. Callbacks come later, or never; clearCB() cancels all pending ones.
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
    // The player's own place. When the event is over, its reward goes to the gift box, once.
    void getRank(int eventId, RankInfoCB done);
    void adoptPlace(int eventId, const RankingList& place);  // takes over the name, and the score if that is higher
    void getRankingListTop(int eventId, RankListCB done);
    void getRankingListSelf(int eventId, RankListCB done);  // the player's neighbours
    void clearCB();
    bool isRankingCollecting(int eventId) const;  // the event is over, but the ranks may still change

    // ---- The reward for the last place ----
    std::vector<EventRankRewardEntity> getEventRankRewardList(int eventId) const;
    // Puts the rank's reward into the gift box. With Receive::Now it is received at once, and no screen shows it.
    enum class Receive { Later, Now };
    void earnDollTicket(int eventId, int rank, Receive when);
    // Returns it once, for the event's page, which hears GameEvent::rankRewardEarned.
    std::optional<EventRankRewardEntity> takeRankReward(int eventId);

private:
    enum class Missing { Send, Leave };  // the score of a player who has no place
    void askRank(int eventId, RankInfoCB done, Missing score);
    void onGetRankingList(int eventId, const std::string& answer, const RankInfoCB& done, Missing score);
    void earnDollTicketIfNeeded(int eventId, int rank);
    void earnRankReward(int eventId, int rank, Receive when);
    void recieveRankReward(int giftId);

    std::map<int, EventRankRewardEntity> _untoldRankRewards;  // by event
    // A token for the pending callbacks; clearCB() replaces it.
    std::shared_ptr<void> _audience = std::make_shared<char>();
};

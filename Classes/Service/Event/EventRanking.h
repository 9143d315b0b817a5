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

// An event's ranking: the player's name, score and place there, and the doll tickets that the place earns.
//
// Each opening of the event pays its last place once to whoever's score reached the ranking while it was open: from an
// hour after its end, when the game next asks for the place; or, if she stays away until then, at a later opening.
// Each phone has an account of its own there, and the highest place counts. So with each place that is still to be
// paid, the accounts that have one are noted. An answer that is lost does not count as "there is none": what another
// account has waits for it, for some days.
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
    // The player's own place. What places have earned goes to the gift box, and a score that is missing there is sent.
    void getRank(int eventId, RankInfoCB done);
    void adoptPlace(int eventId, const RankingList& place);  // takes over the name, and the score if that is higher
    // Call before the save goes to another phone, which can ask only for the places of accounts that the save names.
    // `done` comes once, also when the ranking does not answer.
    static void learnAccount(std::function<void()> done);
    void getRankingListTop(int eventId, RankListCB done);
    void getRankingListSelf(int eventId, RankListCB done);  // the player's neighbours
    bool isOwn(int eventId, const RankingList& place) const;
    void clearCB();
    bool isRankingCollecting(int eventId) const;  // the event is over, but the ranks may still change

    // ---- The reward for the last place ----
    std::vector<EventRankRewardEntity> getEventRankRewardList(int eventId) const;
    // Puts the rank's reward into the gift box. With Receive::Now it is received at once, and no screen shows it.
    enum class Receive { Later, Now };
    void earnDollTicket(int eventId, int rank, Receive when);
    static void endOpening(PlayerEventEntity& progress);  // call before a later one begins
    // Returns it once, for the event's page, which hears GameEvent::rankRewardEarned.
    std::optional<EventRankRewardEntity> takeRankReward(int eventId);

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

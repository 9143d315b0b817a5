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

// An event's ranking: the player's name, score and place, and the doll tickets that the final place earns. A place is a
// row of the ranking.
//
// Each opening of an event has its own ranking, which rewards a player once. The places are final an hour after its
// end. The next getRank() then grants the reward, if need be while the event is open again. The rules stand at the top
// of EventRanking.cpp.
//
// Callbacks come later, or never; clearCB() cancels all pending ones.
class EventRanking {
public:
    // ---- The player's name, which is the same in all events ----
    static constexpr const char* usualUserName = "ころもん";
    void sendCurrUserName(int eventId);  // sends it to the ranking service
    void rename(int eventId, const std::string& name);
    bool validateEventUserName(const std::string& name) const;  // false when it contains a forbidden word

    // ---- Places ----
    using RankingList = ::RankingList;
    using RankInfoCB = std::function<void(const RankingList&)>;
    using RankListCB = std::function<void(const std::vector<RankingList>&)>;
    // `onPlace` receives the place that the score reaches.
    void sendRankingScore(int eventId, RankInfoCB onPlace = nullptr);
    // Requests the player's place. Also puts due rewards into the gift box, and sends a score that the ranking lacks.
    void getRank(int eventId, RankInfoCB onPlace);
    // Stores a place's name as the player's, and its score if that is higher than the player's.
    void adoptNameAndScore(int eventId, const RankingList& place);
    // Stores this phone's ranking account in the save. Call before the save moves to another phone, which needs it to
    // find the player's places. `onDone` is called once, even without an answer.
    static void saveAccount(std::function<void()> onDone);
    void getRankingListTop(int eventId, RankListCB onList);
    void getRankingListSelf(int eventId, RankListCB onList);  // the player's neighbours
    bool isOwnPlace(int eventId, const RankingList& place) const;
    void clearCB();
    bool isRankingCollecting(int eventId) const;  // the event is over, but the places may still change

    // ---- The reward for the final place ----
    std::vector<EventRankRewardEntity> getEventRankRewardList(int eventId) const;
    // Puts the rank's reward into the gift box. With Receive::Now it is received at once, and no screen shows it.
    enum class Receive { Later, Now };
    void earnDollTicket(int eventId, int rank, Receive when);
    // Called when the event opens again: notes in the save that the last opening's reward is still due.
    static void endOpening(PlayerEventEntity& progress);
    // The reward that GameEvent::rankRewardEarned has announced. Each is returned only once, to be shown.
    std::optional<EventRankRewardEntity> popNewRankReward(int eventId);

private:
    struct PlaceRequest;
    void onScoreSent(int eventId, const RankInfoCB& onPlace);
    void requestPlace(int eventId, std::function<void(const std::optional<RankingList>&)> onPlace);
    void readOwnPlaces(const PlaceRequest& request, const std::string& answer);
    void askNextAccount(const PlaceRequest& request, std::vector<std::string> accounts, const AccountAnswers& answers);
    void useAnswers(const PlaceRequest& request, const AccountAnswers& answers);
    void reportPlace(const PlaceRequest& request, std::optional<RankingList> place);
    void sendMissingScore(int eventId, const std::optional<RankingList>& place, RankInfoCB onPlace);
    void earnDollTicketIfNeeded(int eventId, int rank);
    void earnEarlierRewards(int eventId, const AccountAnswers& answers);
    void earnRankReward(int eventId, int rank, Receive when);
    void recieveRankReward(int giftId);

    std::map<int, EventRankRewardEntity> _newRankRewards;  // by event; not shown yet
    std::string _account;                                  // this phone's account, once an answer has named it
    std::shared_ptr<void> _callbackToken = std::make_shared<char>();  // pending callbacks end with it; see clearCB()
};

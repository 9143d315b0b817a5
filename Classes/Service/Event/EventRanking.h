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

// The rankings of events: the player's name, score and place, and the doll tickets that the player gets for the final
// place. A place is a row of a ranking.
//
// An event that returns has a new ranking each time, and each ranking rewards the player once. The ranks are final an
// hour after the event's end. The next getRank() then grants the reward, even if the event has opened again by then.
// The rules stand at the top of EventRanking.cpp.
//
// The ranking service answers later, or never. So a callback may never be called.
class EventRanking {
public:
    // ---- The player's name, which is the same in all events ----
    static constexpr const char* usualUserName = "ころもん";  // the name until the player chooses a name
    void sendCurrUserName(int eventId);                       // sends the player's name to the ranking service
    void rename(int eventId, const std::string& name);  // stores the player's new name, and sends it to the service
    bool validateEventUserName(const std::string& name) const;  // false when the name contains a forbidden word

    // ---- The player's score and place ----
    using RankingList = ::RankingList;
    using RankInfoCB = std::function<void(const RankingList&)>;  // a callback that receives the player's place
    // A callback that receives a list of places.
    using RankListCB = std::function<void(const std::vector<RankingList>&)>;
    // `onPlace` receives the player's new place in the ranking.
    void sendRankingScore(int eventId, RankInfoCB onPlace = nullptr);  // sends the number of the player's event items
    void getRank(int eventId, RankInfoCB onPlace);  // requests the player's place, and grants rewards that are due
    // Ignores a score that is lower than the stored score.
    void storeNameAndScore(int eventId, const RankingList& place);  // stores the name and score that the ranking has
    void getRankingListTop(int eventId, RankListCB onList);         // requests the highest places of the ranking
    void getRankingListSelf(int eventId, RankListCB onList);        // requests the places around the player's place
    // Also true for a place that the player has reached on an earlier phone.
    bool isOwnPlace(int eventId, const RankingList& place) const;  // whether the place in the ranking is the player's
    void clearCB();  // cancels the screens' callbacks of all pending requests, as when a screen closes
    bool isRankingCollecting(int eventId) const;  // whether the event is over, but the ranks may still change
    // Call this before the save moves to another phone, which would not find the player's places otherwise. `onDone` is
    // always called: after ten seconds if there is no answer.
    static void saveRankingAccount(std::function<void()> onDone);  // stores this phone's ranking account in the save

    // ---- The reward for the final place ----
    std::vector<EventRankRewardEntity> getEventRankRewardList(int eventId) const;  // the rewards for the final ranks
    // When the player gets a reward: Later, from the gift box, or Now, without any screen that shows it.
    enum class Receive { Later, Now };
    void earnDollTicket(int eventId, int rank, Receive when);  // puts the reward for this rank into the gift box
    // Called when the event opens again, before the player's old progress is replaced.
    static void prepareNextOpening(PlayerEventEntity& progress);  // remembers the last reward if it is still due
    // Call this on GameEvent::rankRewardEarned, which announces a new reward.
    std::optional<EventRankRewardEntity> popNewRankReward(int eventId);  // returns the new reward once, to be shown

private:
    struct PlaceSearch;
    // Called when the score is in the save. Sends the score to the ranking service.
    void onScoreStored(int eventId, const std::string& rankingId, int score, const RankInfoCB& onPlace);
    // Called when the ranking service has the score.
    void onScoreSent(int eventId, const RankInfoCB& onPlace);  // requests the player's new place, if it is needed
    // Sends the player's score if the ranking has a lower score, or none.
    void sendMissingScore(int eventId, const std::optional<RankingList>& place, RankInfoCB onPlace);
    // Asks the ranking service for the player's place. `onPlace` gets nullopt if the player has no place.
    void requestPlace(int eventId, std::function<void(const std::optional<RankingList>&)> onPlace);
    // Called when the ranking service has told the places of this phone's account.
    void onThisPhoneAnswered(PlaceSearch search, const std::string& answer);
    // Remembers the name of this phone's account, which the answer tells.
    void noteThisPhonesAccount(const RankingAnswers::Places& places, PlayerEventEntity& progress);
    void askNextAccount(PlaceSearch search);  // requests the places of the player's next account
    // Called when the ranking service has told the places of an account from another phone.
    void onOtherAccountAnswered(PlaceSearch search, const std::string& account, const std::string& answer);
    void reportHighestPlace(const PlaceSearch& search);  // reports the highest place, unless it may still change
    // Ends the search: stores the place, grants the reward if it is due, and calls back.
    void reportPlace(const PlaceSearch& search, std::optional<RankingList> place);
    void earnDollTicketIfNeeded(int eventId, int rank);                   // grants the reward if the ranks are final
    void earnEarlierRewards(int eventId, const AccountAnswers& answers);  // grants due rewards of earlier openings
    void earnRankReward(int eventId, int rank, Receive when);             // puts the reward into the gift box
    void recieveRankReward(int giftId);  // takes the reward out of the gift box for the player

    std::map<int, EventRankRewardEntity> _newRankRewards;  // the rewards that are still to be shown, by event
    std::string _account;                                  // this phone's account, or "" until an answer names it
    // A screen's callback is only called while the token of its request exists. clearCB() replaces the token.
    std::shared_ptr<void> _callbackToken = std::make_shared<char>();
};

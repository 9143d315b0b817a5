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
    static constexpr const char* usualUserName = "ころもん";    // the name until the player chooses another
    void sendCurrUserName(int eventId);                         // sends the player's name to the ranking service
    void rename(int eventId, const std::string& name);          // call when the player has chosen a new name
    bool validateEventUserName(const std::string& name) const;  // false when it contains a forbidden word

    // ---- The player's score and place ----
    using RankingList = ::RankingList;
    using RankInfoCB = std::function<void(const RankingList&)>;
    using RankListCB = std::function<void(const std::vector<RankingList>&)>;
    // Sends the player's number of event items. `onPlace` then receives the new place.
    void sendRankingScore(int eventId, RankInfoCB onPlace = nullptr);
    void getRank(int eventId, RankInfoCB onPlace);  // requests the player's place, and grants rewards that are due
    // Stores the name and the score of the player's place in the save. A lower score than the stored one is ignored.
    void storeNameAndScore(int eventId, const RankingList& place);
    void getRankingListTop(int eventId, RankListCB onList);   // requests the highest places
    void getRankingListSelf(int eventId, RankListCB onList);  // requests the places around the player's
    // Whether the place is the player's, on this phone or an earlier one.
    bool isOwnPlace(int eventId, const RankingList& place) const;
    void clearCB();  // cancels the screens' callbacks of all pending requests, as when a screen closes
    bool isRankingCollecting(int eventId) const;  // whether the event is over, but the ranks may still change
    // Stores this phone's ranking account in the save. Call before the save moves to another phone, which would not
    // find the player's places otherwise. `onDone` is always called: after ten seconds if there is no answer.
    static void saveRankingAccount(std::function<void()> onDone);

    // ---- The reward for the final place ----
    // The rewards of the event, each for some ranks.
    std::vector<EventRankRewardEntity> getEventRankRewardList(int eventId) const;
    // When the player gets a reward: Later, from the gift box, or Now, without any screen that shows it.
    enum class Receive { Later, Now };
    void earnDollTicket(int eventId, int rank, Receive when);  // puts the reward for this rank into the gift box
    // Called when the event opens again. If the reward of the last ranking is still due, stores that in the progress.
    static void prepareNextOpening(PlayerEventEntity& progress);
    // The reward that GameEvent::rankRewardEarned has announced. It is returned only once, to be shown.
    std::optional<EventRankRewardEntity> popNewRankReward(int eventId);

private:
    struct PlaceSearch;
    // Called when the score is in the save. Sends it to the ranking service.
    void onScoreStored(int eventId, const std::string& rankingId, int score, const RankInfoCB& onPlace);
    // Called when the ranking service has the score. Requests the player's new place, if it is needed.
    void onScoreSent(int eventId, const RankInfoCB& onPlace);
    // Sends the player's score if the ranking has a lower one, or none.
    void sendMissingScore(int eventId, const std::optional<RankingList>& place, RankInfoCB onPlace);
    // Asks the ranking service for the player's place. `onPlace` gets nullopt if there is none.
    void requestPlace(int eventId, std::function<void(const std::optional<RankingList>&)> onPlace);
    // Called when the ranking service has told the places of this phone's account.
    void onThisPhoneAnswered(PlaceSearch search, const std::string& answer);
    // Remembers the name of this phone's account, which the answer tells.
    void noteThisPhonesAccount(const RankingAnswers::Places& places, PlayerEventEntity& progress);
    void askNextAccount(PlaceSearch search);  // requests the places of the player's next account
    // Called when the ranking service has told the places of an account from another phone.
    void onOtherAccountAnswered(PlaceSearch search, const std::string& account, const std::string& answer);
    void reportHighestPlace(const PlaceSearch& search);  // does nothing while another account may have a higher place
    // Ends the search: stores the place, grants the reward if it is due, and calls back.
    void reportPlace(const PlaceSearch& search, std::optional<RankingList> place);
    void earnDollTicketIfNeeded(int eventId, int rank);  // grants the reward if the ranks are final
    // Grants the rewards of earlier openings, if the ranks are certain by now.
    void earnEarlierRewards(int eventId, const AccountAnswers& answers);
    void earnRankReward(int eventId, int rank, Receive when);  // puts the reward into the gift box
    void recieveRankReward(int giftId);                        // takes the reward out of the gift box for the player

    std::map<int, EventRankRewardEntity> _newRankRewards;  // the rewards that are still to be shown, by event
    std::string _account;                                  // this phone's account, or "" until an answer names it
    // A screen's callback is only called while the token of its request exists. clearCB() replaces the token.
    std::shared_ptr<void> _callbackToken = std::make_shared<char>();
};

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

// The rankings of events: the player's name, score and rank, and the doll tickets that the player gets for the final
// rank. An entry is a row of a ranking: a player's rank, name and score.
//
// An event may return. Each of its openings has a new ranking, which rewards the player once. The ranks are final an
// hour after the event's end. The first getRank() after that grants the reward, even if the event has opened again.
// EventRanking.cpp explains the terms at its top, and the rules at the beginning of its sections.
//
// The ranking service answers later, or never. So a callback may never be called.
class EventRanking {
public:
    // ---- The player's name, which is the same in all events ----
    static constexpr const char* usualUserName = "ころもん";  // the name until the player chooses a name
    void sendCurrUserName(int eventId);                       // sends the player's name to the ranking service
    void rename(int eventId, const std::string& name);  // stores the player's new name, and sends it to the service
    bool validateEventUserName(const std::string& name) const;  // false when the name contains a forbidden word

    // ---- The player's score and rank ----
    using RankInfoCB = std::function<void(const RankingEntry&)>;  // receives the player's entry
    using RankListCB = std::function<void(const std::vector<RankingEntry>&)>;
    // `onReceived` receives the player's new entry in the ranking.
    void sendRankingScore(int eventId, RankInfoCB onReceived = nullptr);  // sends the player's number of event items
    void getRank(int eventId, RankInfoCB onReceived);  // requests the player's entry, and grants rewards that are due
    // Stores the name and the score that the ranking has for the player, but keeps the stored score if it is higher.
    void storeNameAndScore(int eventId, const RankingEntry& entry);
    void getRankingListTop(int eventId, RankListCB onReceived);   // requests the highest entries of the ranking
    void getRankingListSelf(int eventId, RankListCB onReceived);  // requests the entries around the player's entry
    // Whether this entry in the ranking is the player's, made on this phone or on an earlier one.
    bool isOwnEntry(int eventId, const RankingEntry& entry) const;
    void clearCB();  // call this when a screen closes, so that pending requests no longer call it back
    bool isRankingCollecting(int eventId) const;  // whether the event is over, but the ranks may still change
    // Call this before the save moves to another phone, which would not find the player's entries otherwise. `onDone`
    // is always called: after ten seconds if there is no answer.
    static void saveRankingAccount(std::function<void()> onDone);  // stores this phone's ranking account in the save

    // ---- The reward for the final rank ----
    std::vector<EventRankRewardEntity> getEventRankRewardList(int eventId) const;
    // How the player gets a reward. Later: from the gift box. Now: at once, without any screen that shows the reward.
    enum class Receive { Later, Now };
    void earnDollTicket(int eventId, int rank, Receive when);  // gives the player the reward for this rank
    // Call this when the event opens again, before the player's old progress is replaced. If the reward for the last
    // opening is still due, stores this, so that the reward is granted later.
    static void rememberRewardIfDue(PlayerEventEntity& progress);
    // Call this on GameEvent::rankRewardEarned, which announces a new reward.
    std::optional<EventRankRewardEntity> popNewRankReward(int eventId);  // returns the new reward once, to be shown

private:
    struct EntrySearch;
    // ---- Sending the score ----
    // Called when the score is in the save. Sends the score to the ranking service.
    void sendStoredScore(int eventId, const std::string& rankingId, int score, const RankInfoCB& onReceived);
    // Called when the ranking service has the score. Requests the player's new entry if `onReceived` is given. Also
    // does so if the save does not list this phone's account yet: only an entry contains the account's id.
    void requestEntryIfNeeded(int eventId, const RankInfoCB& onReceived);
    // Sends the player's score if the ranking has a lower score, or none.
    void sendScoreIfMissing(int eventId, const std::optional<RankingEntry>& entry, RankInfoCB onReceived);

    // ---- Finding the player's entry ----
    // `onReceived` gets nullopt if the player has no entry.
    void requestOwnEntry(int eventId, std::function<void(const std::optional<RankingEntry>&)> onReceived);
    // Called with the service's answer for this phone's account.
    void onCurrentAccountAnswered(EntrySearch search, const std::string& answer);
    // Reads the id of this phone's account from the account's entries, and stores the id.
    void rememberCurrentAccount(const RankingAnswers::Entries& entries, PlayerEventEntity& progress);
    void requestEntriesOfNextAccount(EntrySearch search);  // looks for the player's entry under the next account
    // Called with the service's answer for `account`, which the player had on another phone.
    void onOtherAccountAnswered(EntrySearch search, const std::string& account, const std::string& answer);
    // Called after each answer of the ranking service once the event is over. Accepts the highest entry of the player's
    // accounts, unless it still has to wait for an answer that may bring a higher one.
    void acceptHighestEntryIfKnown(const EntrySearch& search);
    // Grants the reward if it is due, stores the name and the score, and calls back.
    void acceptEntry(const EntrySearch& search, std::optional<RankingEntry> entry);

    // ---- Rewards ----
    // Called each time when the player's rank is known. Once the ranks are final, the first call grants the reward, and
    // the next call tells the server the rank.
    void settleRankIfFinal(int eventId, int rank);
    void earnDollTicketIfNeeded(int eventId, int rank);  // grants the reward unless the gift box contains it already
    // Grants the rewards for earlier openings of the event, if `answers` tells the player's final rank there.
    void grantRewardsOfEarlierOpenings(int eventId, const AccountAnswers& answers);
    void grantRankReward(int eventId, int rank, Receive when);  // grants the reward, and stores the player's progress
    void announceRankReward(int eventId, const EventRankRewardEntity& reward);  // tells the screens to show the reward
    void recieveRankReward(int giftId);  // takes the reward out of the gift box for the player

    std::map<int, EventRankRewardEntity> _newRankRewards;  // the rewards that are still to be shown, by event
    std::string _account;                                  // this phone's account, or "" until an answer names it
    // Lets clearCB() cancel the callbacks of screens: a callback is only called while the token of its request exists,
    // and clearCB() replaces the token.
    std::shared_ptr<void> _callbackToken = std::make_shared<char>();
};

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
// rank.
//
// An event may return. Each of its openings has a new ranking, which rewards the player once. The ranks are final an
// hour after the event's end. The first getRank() after that grants the reward, even if the event has opened again.
// EventRanking.cpp explains the terms at its top, and the rules at the beginning of its sections.
//
// A callback is never called if the ranking service does not answer.
class EventRanking {
public:
    // ---- The player's name, which is the same in all events ----
    static constexpr const char* usualUserName = "ころもん";  // until the player chooses a name
    void sendCurrUserName(int eventId);
    void rename(int eventId, const std::string& name);
    bool validateEventUserName(const std::string& name) const;  // false: the name contains a forbidden word

    // ---- The player's score and rank ----
    using RankInfoCB = std::function<void(const RankingEntry&)>;
    using RankListCB = std::function<void(const std::vector<RankingEntry>&)>;
    // Sends the player's score, unless the event is over. `onReceived` gets the player's new entry.
    void sendRankingScore(int eventId, RankInfoCB onReceived = nullptr);
    // Also grants rewards that are due, and sends a score that the ranking lacks.
    void getRank(int eventId, RankInfoCB onReceived);
    void storeNameAndScore(int eventId, const RankingEntry& entry);
    void getRankingListTop(int eventId, RankListCB onReceived);
    void getRankingListSelf(int eventId, RankListCB onReceived);  // the entries around the player's
    // Also true for entries from the player's earlier phones.
    bool isOwnEntry(int eventId, const RankingEntry& entry) const;
    void clearCB();  // call this when a screen closes, so that pending requests no longer call it back
    bool isRankingCollecting(int eventId) const;  // whether the event is over, but the ranks may still change
    // Call this before the save moves to another phone, which would not find the player's entries otherwise. `onDone`
    // is always called: after ten seconds if there is no answer.
    static void saveRankingAccount(std::function<void()> onDone);

    // ---- The reward for the final rank ----
    std::vector<EventRankRewardEntity> getEventRankRewardList(int eventId) const;
    // Later: from the gift box. Now: at once, without any screen that shows the reward.
    enum class Receive { Later, Now };
    void earnDollTicket(int eventId, int rank, Receive when);
    // Call this when the event opens again, before the player's old progress is replaced.
    static void rememberRewardIfDue(PlayerEventEntity& progress);
    // Call this on GameEvent::rankRewardEarned.
    std::optional<EventRankRewardEntity> popNewRankReward(int eventId);

private:
    struct EntrySearch;
    // ---- Sending the score ----
    // Called when the score is in the save.
    void sendStoredScore(int eventId, const std::string& rankingId, int score, const RankInfoCB& onReceived);
    void requestEntryIfNeeded(int eventId, const RankInfoCB& onReceived);
    void sendScoreIfMissing(int eventId, const std::optional<RankingEntry>& entry, RankInfoCB onReceived);

    // ---- Finding the player's entry ----
    // `onReceived` gets nullopt if the player has no entry. It is not called if the player has never visited the event.
    void requestOwnEntry(int eventId, std::function<void(const std::optional<RankingEntry>&)> onReceived);
    void onCurrentAccountAnswered(EntrySearch search, const std::string& answer);
    void rememberCurrentAccount(const RankingAnswers::Entries& entries, PlayerEventEntity& progress);
    void requestEntriesOfNextAccount(EntrySearch search);
    // `account`: one that the player had on another phone.
    void onOtherAccountAnswered(EntrySearch search, const std::string& account, const std::string& answer);
    void acceptHighestEntryIfKnown(const EntrySearch& search);
    void acceptEntry(const EntrySearch& search, std::optional<RankingEntry> entry);

    // ---- Rewards ----
    void settleRankIfFinal(int eventId, int rank);
    void earnDollTicketIfNeeded(int eventId, int rank);
    void grantRewardsOfEarlierOpenings(int eventId, const AccountAnswers& answers);
    void grantRankReward(int eventId, int rank, Receive when);
    void announceRankReward(int eventId, const EventRankRewardEntity& reward);
    void recieveRankReward(int giftId);

    std::multimap<int, EventRankRewardEntity> _newRankRewards;  // still to be shown, by event
    std::string _account;                                       // this phone's; "" until an answer names it
    // A screen's callback is only called while the token of its request exists. clearCB() replaces the token.
    std::shared_ptr<void> _callbackToken = std::make_shared<char>();
};

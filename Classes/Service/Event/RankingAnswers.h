#pragma once
#include <map>
#include <optional>
#include <set>
#include <string>
#include <vector>

// An entry in a ranking: the rank and score of a player. A player who has changed phones may have several entries.
struct RankingEntry {
    static constexpr int longestName = 8;  // the longest name that the game allows, in letters

    int rank = 0;
    // The player's name, without the part of the player's id that the game adds when it sends the name.
    std::string name;
    int score = 0;
    std::string uid;  // the player's account at the ranking service
};

// Parses the ranking service's JSON, in which all values are strings. Returns nullopt when the JSON is malformed.
namespace RankingAnswers {
using Entries = std::map<std::string, RankingEntry>;            // the entries of one account, by the ranking's id
std::optional<Entries> readEntries(const std::string& answer);  // reads the entries of one account
// Reads the entries of one ranking.
std::optional<std::vector<RankingEntry>> readList(const std::string& answer, const std::string& rankingId);
}  // namespace RankingAnswers

// What the ranking service has answered so far about the player's accounts. A player who has changed phones has several
// accounts, one for each phone. The current account is this phone's.
struct AccountAnswers {
    RankingAnswers::Entries highest;  // the highest entry of all these accounts in each ranking, by the ranking's id
    std::set<std::string> accounts;   // the accounts whose entries the service has sent
    bool hasCurrentAccountAnswered = false;
    bool wereAllAsked = false;  // all accounts have been asked, though some may not have answered

    void addAnswerOfCurrentAccount(const RankingAnswers::Entries& entries);  // adds the answer for this phone's account
    void add(const std::string& account, const RankingAnswers::Entries& entries);  // adds another account's answer
    // Whether this phone's account and all these accounts have answered.
    bool areComplete(const std::vector<std::string>& otherAccounts) const;
};

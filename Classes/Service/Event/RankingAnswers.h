#pragma once
#include <map>
#include <optional>
#include <set>
#include <string>
#include <vector>

// A player who has changed phones may have several entries in a ranking.
struct RankingEntry {
    static constexpr int longestName = 8;  // that the game allows, in letters

    int rank = 0;
    // Without the part of the player's id that the game adds when it sends the name.
    std::string name;
    int score = 0;
    std::string uid;  // the player's account at the ranking service
};

// Parses the ranking service's JSON, in which all values are strings. Returns nullopt when the JSON is malformed.
namespace RankingAnswers {
using Entries = std::map<std::string, RankingEntry>;  // of one account, by the ranking's id
std::optional<Entries> readEntries(const std::string& answer);
// Nullopt also if the list belongs to another ranking.
std::optional<std::vector<RankingEntry>> readList(const std::string& answer, const std::string& rankingId);
}  // namespace RankingAnswers

// What the ranking service has answered so far about the player's accounts, one for each phone that the player has
// used. The current account is this phone's.
struct AccountAnswers {
    RankingAnswers::Entries highest;  // the player's highest entry in each ranking, by the ranking's id
    std::set<std::string> accounts;   // whose entries the service has sent
    bool hasCurrentAccountAnswered = false;
    bool wereAllAsked = false;

    void addAnswerOfCurrentAccount(const RankingAnswers::Entries& entries);
    void add(const std::string& account, const RankingAnswers::Entries& entries);
    // Whether this phone's account and all these accounts have answered.
    bool areComplete(const std::vector<std::string>& otherAccounts) const;
};

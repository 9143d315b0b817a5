#pragma once
#include <map>
#include <optional>
#include <set>
#include <string>
#include <vector>

// A player's place in a ranking.
struct RankingList {
    static constexpr int longestName = 8;  // the longest name that the game allows, in letters

    int rank = 0;
    std::string name;  // the ranking adds the start of the player's id, which is removed here
    int score = 0;
    std::string uid;  // the player's account at the ranking service
};

// Parses the ranking service's JSON, in which all values are strings. Returns nullopt when the JSON is malformed.
namespace RankingAnswers {
using Places = std::map<std::string, RankingList>;            // the places of one account, by the ranking's id
std::optional<Places> readPlaces(const std::string& answer);  // reads the places of one account
// Reads the places of one ranking.
std::optional<std::vector<RankingList>> readList(const std::string& answer, const std::string& rankingId);
}  // namespace RankingAnswers

// What the ranking service has answered so far about the player's accounts. A player who has changed phones has several
// accounts, one for each phone.
struct AccountAnswers {
    static constexpr const char* thisPhone = "";  // stands for this phone's account, as only an answer tells its name

    RankingAnswers::Places highest;  // the highest place of all these accounts, by the ranking's id
    std::set<std::string> accounts;  // the accounts that have answered
    bool wereAllAsked = false;       // all accounts have been asked, though some may not have answered

    void add(const std::string& account, const RankingAnswers::Places& places);  // adds an account's answer
};

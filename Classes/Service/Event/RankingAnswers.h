#pragma once
#include <map>
#include <optional>
#include <set>
#include <string>
#include <vector>

// One row of a ranking.
struct RankingList {
    static constexpr int longestName = 8;  // in letters, without the start of the player's id

    int rank = 0;
    std::string name;  // without the start of the player's id
    int score = 0;
    std::string uid;  // the account there
};

// Parses the ranking service's JSON, in which all values are strings. Returns nullopt when it is malformed.
namespace RankingAnswers {
using Places = std::map<std::string, RankingList>;  // an account's, by ranking
std::optional<Places> readPlaces(const std::string& answer);
std::optional<std::vector<RankingList>> readList(const std::string& answer, const std::string& rankingId);

// What the player's accounts have answered so far.
struct Heard {
    Places highest;                  // of all accounts, by ranking
    std::set<std::string> accounts;  // that have answered; "": this phone's
    bool isAll = false;              // nobody else is left to ask

    void add(const std::string& account, const Places& places);
};
}  // namespace RankingAnswers

#pragma once
#include <map>
#include <optional>
#include <string>
#include <vector>

// One row of a ranking.
struct RankingList {
    int rank = 0;
    std::string name;  // without the start of the player's id
    int score = 0;
    std::string uid;  // the account there
};

// Reads what the ranking service answers: JSON in which all values are texts. Without a value it is no sound answer.
namespace RankingAnswers {
using Places = std::map<std::string, RankingList>;  // an account's, by ranking
std::optional<Places> readPlaces(const std::string& answer);
std::optional<std::vector<RankingList>> readList(const std::string& answer, const std::string& rankingId);
}  // namespace RankingAnswers

#include "Service/Event/RankingAnswers.h"
#include "Utils/TextNumberJson.h"
#include "engine/draw/Font.h"
#include "engine/io/Json.h"
#include <algorithm>
#include <charconv>
#include <limits>

using picojson::array;
using picojson::value;
using TextNumberJson::member;

static std::string textOf(const value& from, const char* name) {
    const value& text = member(from, name);
    return text.is<std::string>() ? text.get<std::string>() : "";
}

// Reads a rank or a score. Limits the number to the range of an int, as a cheater may have sent a score that no player
// can reach.
static std::optional<int> readCount(const std::string& text) {
    std::int64_t count = 0;
    const auto parsed = std::from_chars(text.data(), text.data() + text.size(), count);
    if (parsed.ec != std::errc()) return std::nullopt;
    return static_cast<int>(std::clamp<std::int64_t>(count, 0, std::numeric_limits<int>::max()));
}

// Reads "たろう" from "たろう-0123456789". A cheater's name may be too long or have several lines, and would then cover
// other names on the screen. So the name is cut.
static std::string readName(const std::string& text) {
    const std::size_t idStart = text.rfind('-'), lineEnd = text.find('\n');
    const std::string name = text.substr(0, std::min(idStart, lineEnd));
    return name.substr(0, engine::bytesOfLetters(name, RankingList::longestName));
}

static std::optional<RankingList> readPlace(const value& place) {
    const auto rank = readCount(textOf(place, "rank")), score = readCount(textOf(place, "score"));
    if (!rank || !score) return std::nullopt;
    return RankingList{*rank, readName(textOf(place, "name")), *score, textOf(place, "uid")};
}

static std::string idOfRanking(const value& from) { return textOf(member(from, "ranking"), "id"); }

// Reads an account's places in all rankings from this answer of the ranking service:
// {"rankings": [{"ranking": {"id": ...}, "order": {"rank": ..., "name": ..., "score": ..., "uid": ...}}, ...]}
std::optional<RankingAnswers::Places> RankingAnswers::readPlaces(const std::string& answer) {
    const value json = engine::parseJson(answer);
    const value& rankings = member(json, "rankings");
    if (!rankings.is<array>()) return std::nullopt;  // an error, or no answer
    Places places;
    for (const value& ranking : rankings.get<array>())
        if (auto place = readPlace(member(ranking, "order"))) places.emplace(idOfRanking(ranking), *place);
    return places;
}

// Reads a part of a ranking, with one place for each player, from this answer of the ranking service:
// {"ranking": {"id": ...}, "orders": [{"rank": ..., "name": ..., "score": ..., "uid": ...}, ...]}
// Returns nullopt if the list belongs to another ranking.
std::optional<std::vector<RankingList>> RankingAnswers::readList(const std::string& answer,
                                                                 const std::string& rankingId) {
    const value json = engine::parseJson(answer);
    const value& orders = member(json, "orders");
    if (!orders.is<array>() || idOfRanking(json) != rankingId) return std::nullopt;
    std::vector<RankingList> list;
    for (const value& order : orders.get<array>()) {
        auto place = readPlace(order);
        if (!place) return std::nullopt;
        list.push_back(*place);
    }
    return list;
}

// Adds the answer for one of the player's accounts at the ranking service, which has one account for each phone. In
// each ranking, only the highest place of all accounts is kept.
void AccountAnswers::add(const std::string& account, const RankingAnswers::Places& places) {
    accounts.insert(account);
    for (const auto& [rankingId, place] : places) {
        accounts.insert(place.uid);  // the account's real name, if `account` is `thisPhone`
        RankingList& highestSoFar = highest.try_emplace(rankingId, place).first->second;
        if (highestSoFar.score < place.score) highestSoFar = place;
    }
}

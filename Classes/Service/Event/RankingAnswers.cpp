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

// Whoever cheats may have sent a score that no game can reach.
static std::optional<int> readCount(const std::string& text) {
    std::int64_t count = 0;
    if (std::from_chars(text.data(), text.data() + text.size(), count).ec != std::errc()) return std::nullopt;
    return static_cast<int>(std::clamp<std::int64_t>(count, 0, std::numeric_limits<int>::max()));
}

// Nor does a cheat keep to the length of a name: a long one, or one of many lines, would cover the others.
static std::string readName(const std::string& text) {
    const std::string name = text.substr(0, std::min(text.rfind('-'), text.find('\n')));
    return name.substr(0, engine::endOfLetters(name, RankingList::longestName));
}

static std::optional<RankingList> readLine(const value& line) {
    const auto rank = readCount(textOf(line, "rank")), score = readCount(textOf(line, "score"));
    if (!rank || !score) return std::nullopt;
    return RankingList{*rank, readName(textOf(line, "name")), *score, textOf(line, "uid")};
}

static std::string idOfRanking(const value& from) { return textOf(member(from, "ranking"), "id"); }

std::optional<RankingAnswers::Places> RankingAnswers::readPlaces(const std::string& answer) {
    const value json = engine::parseJson(answer), &rankings = member(json, "rankings");
    if (!rankings.is<array>()) return std::nullopt;
    Places places;
    for (const value& ranking : rankings.get<array>())
        if (auto place = readLine(member(ranking, "order"))) places.emplace(idOfRanking(ranking), *place);
    return places;
}

std::optional<std::vector<RankingList>> RankingAnswers::readList(const std::string& answer,
                                                                 const std::string& rankingId) {
    const value json = engine::parseJson(answer), &orders = member(json, "orders");
    if (!orders.is<array>() || idOfRanking(json) != rankingId) return std::nullopt;
    std::vector<RankingList> list;
    for (const value& order : orders.get<array>()) {
        auto line = readLine(order);
        if (!line) return std::nullopt;
        list.push_back(*line);
    }
    return list;
}

void RankingAnswers::Heard::add(const std::string& account, const Places& places) {
    accounts.insert(account);
    for (const auto& [ranking, place] : places) {
        accounts.insert(place.uid);  // which tells whose account this phone's is
        RankingList& known = highest.try_emplace(ranking, place).first->second;
        if (known.score < place.score) known = place;
    }
}

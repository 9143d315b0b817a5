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

// A cheater may have sent a score that does not fit into an int.
static std::optional<int> readCount(const std::string& text) {
    std::int64_t count = 0;
    const auto parsed = std::from_chars(text.data(), text.data() + text.size(), count);
    if (parsed.ec != std::errc()) return std::nullopt;
    return static_cast<int>(std::clamp<std::int64_t>(count, 0, std::numeric_limits<int>::max()));
}

// Reads "たろう" from "たろう-0123456789". Cuts a cheater's name that is too long or has several lines, as it would
// cover other names on the screen.
static std::string readName(const std::string& text) {
    const std::size_t idStart = text.rfind('-'), lineEnd = text.find('\n');
    const std::string name = text.substr(0, std::min(idStart, lineEnd));
    return name.substr(0, engine::bytesOfLetters(name, RankingEntry::longestName));
}

static std::optional<RankingEntry> readEntry(const value& entry) {
    const auto rank = readCount(textOf(entry, "rank")), score = readCount(textOf(entry, "score"));
    if (!rank || !score) return std::nullopt;
    return RankingEntry{*rank, readName(textOf(entry, "name")), *score, textOf(entry, "uid")};
}

static std::string idOfRanking(const value& from) { return textOf(member(from, "ranking"), "id"); }

// Reads an account's entries in all rankings from this answer of the ranking service:
// {"rankings": [{"ranking": {"id": ...}, "order": {"rank": ..., "name": ..., "score": ..., "uid": ...}}, ...]}
std::optional<RankingAnswers::Entries> RankingAnswers::readEntries(const std::string& answer) {
    const value json = engine::parseJson(answer);
    const value& rankings = member(json, "rankings");
    if (!rankings.is<array>()) return std::nullopt;  // an error, or no answer
    Entries entries;
    for (const value& ranking : rankings.get<array>())
        if (auto entry = readEntry(member(ranking, "order"))) entries.emplace(idOfRanking(ranking), *entry);
    return entries;
}

// Reads a part of a ranking, with one entry for each player, from this answer of the ranking service:
// {"ranking": {"id": ...}, "orders": [{"rank": ..., "name": ..., "score": ..., "uid": ...}, ...]}
std::optional<std::vector<RankingEntry>> RankingAnswers::readList(const std::string& answer,
                                                                  const std::string& rankingId) {
    const value json = engine::parseJson(answer);
    const value& orders = member(json, "orders");
    // An error, or the answer to an earlier request, for another ranking.
    if (!orders.is<array>() || idOfRanking(json) != rankingId) return std::nullopt;
    std::vector<RankingEntry> list;
    for (const value& order : orders.get<array>()) {
        auto entry = readEntry(order);
        if (!entry) return std::nullopt;
        list.push_back(*entry);
    }
    return list;
}

// The account's id is only known from its entries.
void AccountAnswers::addAnswerOfCurrentAccount(const RankingAnswers::Entries& entries) {
    hasCurrentAccountAnswered = true;
    if (!entries.empty()) add(entries.begin()->second.uid, entries);
}

void AccountAnswers::add(const std::string& account, const RankingAnswers::Entries& entries) {
    accounts.insert(account);
    for (const auto& [rankingId, entry] : entries) {
        RankingEntry& highestSoFar = highest.try_emplace(rankingId, entry).first->second;
        if (entry.score > highestSoFar.score) highestSoFar = entry;
    }
}

bool AccountAnswers::areComplete(const std::vector<std::string>& otherAccounts) const {
    auto hasAnswered = [this](const std::string& account) { return accounts.contains(account); };
    return hasCurrentAccountAnswered && std::ranges::all_of(otherAccounts, hasAnswered);
}

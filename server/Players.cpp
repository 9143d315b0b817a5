#include "server/Players.h"
#include "server/Cipher.h"
#include "server/Lines.h"
#include <algorithm>
#include <filesystem>
#include <random>
#include <sstream>

namespace server {

namespace fs = std::filesystem;

static std::string getRandomDigits() {
    constexpr std::size_t minLength = 40;
    std::random_device random;
    std::string digits;
    while (digits.size() < minLength) digits += std::to_string(random());
    return digits;
}

static std::string takeNextNumber(const std::string& file) {
    const long last = std::stol(find(readLines(file), "given", "0"));
    const std::string next = std::to_string(last + 1);
    writeLines(file, {{"given", next}});
    return next;
}

std::string Players::makeRandomCode(std::size_t length) const {
    constexpr std::string_view letters = "ABCDEFGHJKLMNPQRSTUVWXYZ23456789";
    const std::string source = _seed.empty() ? getRandomDigits() : _seed + " " + takeNextNumber(_folder + "codes.txt");
    const std::string hash = sha256(source);
    std::string code;
    for (std::size_t i = 0; i < length; ++i) {
        const unsigned long byte = std::stoul(hash.substr(i * 2, 2), nullptr, 16);
        code += letters[byte % letters.size()];
    }
    return code;
}

bool Players::isValidId(const std::string& text) {
    constexpr std::size_t maxLength = 18;
    return !text.empty() && text.size() <= maxLength && text.find_first_not_of("0123456789") == std::string::npos;
}

Player Players::create(const std::string& id) const {
    Player player;
    player.token = makeRandomCode(24);
    const bool isFirstPlayer = all().empty();
    player.sid = isFirstPlayer ? "SAMPLE01" : makeRandomCode(8);  // the sample tables have news for this id
    player.freeCoins = 500;                                       // to try the shop with
    player.id = id;
    if (id.empty()) {
        // The game stores the id as a number, so it has only digits.
        const unsigned long long random = std::stoull(sha256(makeRandomCode(24)).substr(0, 14), nullptr, 16);
        player.id = "1" + std::to_string(random);
    }
    return player;
}

std::optional<Player> Players::find(const std::string& id) const {
    if (!isValidId(id) || !fs::exists(file(id))) return {};
    Player player;
    player.id = id;
    for (auto& [name, value] : readLines(file(id))) {
        std::istringstream words(value);
        if (name == "token") player.token = value;
        if (name == "old token") player.oldToken = value;
        if (name == "sid") player.sid = value;
        if (name == "first seen") player.firstSeen = value;
        if (name == "last seen") player.lastSeen = value;
        if (name == "paid coins") words >> player.paidCoins;
        if (name == "free coins") words >> player.freeCoins;
        if (name == "banned") words >> player.isBanned;
        if (name == "purchase") player.purchases.push_back(value);
        if (name == "payment") player.payments.push_back(value);
        if (name == "migration") {
            Player::Migration& migration = player.migrations.emplace_back();
            words >> migration.code >> migration.newDevice;
        }
        if (name == "compensation") {
            Player::Compensation& gift = player.compensations.emplace_back();
            words >> gift.id >> gift.item >> gift.amount >> std::ws;
            std::getline(words, gift.text);
        }
    }
    return player;
}

std::vector<Player> Players::all() const {
    std::vector<Player> players;
    if (!fs::exists(_folder + "players")) return players;
    for (auto& entry : fs::directory_iterator(_folder + "players"))
        if (auto player = find(entry.path().stem())) players.push_back(*player);
    return players;
}

void Players::save(const Player& player) const {
    Lines lines{{"token", player.token},
                {"old token", player.oldToken},
                {"sid", player.sid},
                {"first seen", player.firstSeen},
                {"last seen", player.lastSeen},
                {"paid coins", std::to_string(player.paidCoins)},
                {"free coins", std::to_string(player.freeCoins)},
                {"banned", std::to_string(player.isBanned)}};
    for (auto& gift : player.compensations)
        lines.emplace_back("compensation", std::to_string(gift.id) + " " + std::to_string(gift.item) + " " +
                                               std::to_string(gift.amount) + " " + gift.text);
    for (auto& purchase : player.purchases) lines.emplace_back("purchase", purchase);
    for (auto& payment : player.payments) lines.emplace_back("payment", payment);
    for (auto& migration : player.migrations)
        lines.emplace_back("migration", migration.code + " " + migration.newDevice);
    writeLines(file(player.id), lines);
}

}  // namespace server

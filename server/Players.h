#pragma once
#include <optional>
#include <string>
#include <vector>

namespace server {

// What the server knows of a player. Each player has a text file with these fields, in which a person may give coins,
// ban the player, or add a line such as "compensation = 7 2 5 Sorry for the wait": its number, the item, the amount,
// and a message.
struct Player {
    struct Compensation {
        long id, item, amount;
        std::string text;
    };
    struct Migration {
        std::string id, takenBy;  // the user who took the data over
    };

    std::string id, token, oldToken, sid;
    std::string firstSeen, lastSeen;  // by formatTime()
    long paidCoins = 0, freeCoins = 0;
    bool isBanned = false;
    std::vector<Compensation> compensations;  // until the game has confirmed them
    std::vector<std::string> purchases;       // the store's order ids, how many coins they brought, when, and for what
    std::vector<std::string> payments;        // when, with how many paid and free coins, and for what
    std::vector<Migration> migrations;        // only the last may still be taken
};

// The players' files in one folder. It finds, creates and saves players, and makes the codes that they are given.
class Players {
public:
    // All generated codes follow from the seed. Without one they are random, so that a folder that was restored from a
    // backup does not give out the same ids again.
    Players(std::string folder, std::string seed) : _folder(std::move(folder)), _seed(std::move(seed)) {}

    static bool isId(const std::string& text);
    Player create(const std::string& id = "") const;  // `id`: that of a device whose file was lost; else a new one
    std::optional<Player> find(const std::string& id) const;
    std::vector<Player> all() const;
    void save(const Player& player) const;

    // Hard to guess, and easy to type from one screen into another.
    std::string newCode(std::size_t length) const;

private:
    std::string file(const std::string& id) const { return _folder + "players/" + id + ".txt"; }

    std::string _folder, _seed;
};

}  // namespace server

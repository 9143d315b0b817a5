#pragma once
#include <optional>
#include <string>
#include <vector>

namespace server {

// What the servers know of a player. Each has a file of the same words, in which a person may give coins, ban, or add a
// line such as "compensation = 7 100 5 Sorry for the wait": its number, what is given and how much of it, and a text.
struct Player {
    struct Compensation {
        long id, item, amount;
        std::string text;
    };
    struct Migration {
        std::string id, takenBy;  // the user who took the data over
    };

    std::string id, token, sid;
    long paidCoins = 0, freeCoins = 0;
    bool isBanned = false;
    std::vector<Compensation> compensations;  // until the game has confirmed them
    std::vector<std::string> purchases;       // by the store's order
    std::vector<Migration> migrations;        // only the last may still be taken
};

class Players {
public:
    // All codes that it gives out follow from the seed; an empty one is chosen by chance.
    Players(std::string folder, const std::string& seed);

    Player create() const;
    std::optional<Player> find(const std::string& id) const;
    std::vector<Player> all() const;
    void save(const Player& player) const;

    // Hard to guess, and easy to type from one screen into another.
    std::string newCode(std::size_t length) const;

private:
    std::string file(const std::string& id) const { return _folder + "players/" + id + ".txt"; }

    std::string _folder;
};

}  // namespace server

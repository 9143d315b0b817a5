#pragma once
#include <optional>
#include <string>
#include <vector>

namespace server {

// What the server knows of a player. Each player has a text file with these fields. A person may edit it to give coins,
// to ban the player, or to add a gift, such as "compensation = 7 2 5 Sorry for the wait": the gift's number, the item,
// the amount, and a message.
struct Player {
    struct Compensation {
        long id, item, amount;
        std::string text;
    };
    // A code by which the player can move to another device.
    struct Migration {
        std::string id;       // the code
        std::string takenBy;  // the id of the device that has used it, or ""
    };

    std::string id;                   // the server's own
    std::string sid;                  // the id that the title shows
    std::string token, oldToken;      // prove that a request comes from this player
    std::string firstSeen, lastSeen;  // by formatTime()
    long paidCoins = 0, freeCoins = 0;
    bool isBanned = false;
    std::vector<Compensation> compensations;  // until the game has confirmed them
    std::vector<std::string> purchases;  // each: the receipt's id, how many coins it brought, when, and the product
    std::vector<std::string> payments;   // each: when, how many paid and free coins, and what for
    std::vector<Migration> migrations;   // only the last code is valid
};

// Finds, creates and saves players. Each has a file in the folder "players/" of the server's state.
class Players {
public:
    // With the same seed, newCode() returns the same codes in each run. Without one, the codes are random. Otherwise a
    // folder that was restored from a backup would give the same ids to other players.
    Players(std::string folder, std::string seed) : _folder(std::move(folder)), _seed(std::move(seed)) {}

    static bool isId(const std::string& text);
    Player create(const std::string& id = "") const;  // "": with a new id
    std::optional<Player> find(const std::string& id) const;
    std::vector<Player> all() const;
    void save(const Player& player) const;

    // Returns capital letters and digits that are hard to guess. It avoids those that look alike, such as O and 0.
    std::string newCode(std::size_t length) const;

private:
    std::string file(const std::string& id) const { return _folder + "players/" + id + ".txt"; }

    std::string _folder, _seed;
};

}  // namespace server

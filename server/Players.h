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
    // A code that the player types on another device, to continue the game there.
    struct Migration {
        std::string code;
        std::string newDevice;  // the id of the device on which it was typed; "" until then
    };

    std::string id;         // the number by which the server and the game name the player
    std::string sid;        // the id that the title screen shows to the player
    std::string token;      // proves that a request comes from this player
    std::string oldToken;   // the previous token: still valid, as the answer with the new one may be lost
    std::string firstSeen;  // the time of the first request, as formatTime() writes it
    std::string lastSeen;
    long paidCoins = 0, freeCoins = 0;
    bool isBanned = false;
    std::vector<Compensation> compensations;  // gifts that the game has not received yet
    std::vector<std::string> purchases;       // each tells the receipt's id, its coins, the time and the product
    std::vector<std::string> payments;        // each tells the time, the spent coins and what they paid for
    std::vector<Migration> migrations;        // all migration codes until now; only the last one is valid
};

// Each player has a file in the folder "players/" of the server's state.
class Players {
public:
    // `seed` is for tests: with the same seed, makeRandomCode() returns the same codes in each run. For real players,
    // it must be empty, which makes the codes truly random. Otherwise, a server whose folder was restored from a backup
    // would give the same ids to other players.
    Players(std::string folder, std::string seed) : _folder(std::move(folder)), _seed(std::move(seed)) {}

    static bool isValidId(const std::string& text);
    Player create(const std::string& id = "") const;  // "": chooses a random id
    std::optional<Player> find(const std::string& id) const;
    std::vector<Player> all() const;
    void save(const Player& player) const;

    // Letters and digits, without those that look alike, such as O and 0.
    std::string makeRandomCode(std::size_t length) const;

private:
    std::string file(const std::string& id) const { return _folder + "players/" + id + ".txt"; }

    std::string _folder, _seed;
};

}  // namespace server

#pragma once
#include <optional>
#include <string>
#include <vector>

namespace server {

// What the server knows of a player, in a text file with these fields. One may edit it to give coins, to ban the
// player, or to add a gift, such as "compensation = 7 2 5 Sorry for the wait": the gift's number, the item, the amount
// and a message.
struct Player {
    struct Compensation {
        long id, item, amount;
        std::string text;
    };
    // The player types the code on another device, to continue there.
    struct Migration {
        std::string code;
        std::string newDevice;  // where the code was typed; "" until then
    };

    std::string id;         // names the player between the game and the server
    std::string sid;        // the title screen shows it
    std::string token;      // proves that a request comes from this player
    std::string oldToken;   // still valid, as the answer with the new one may be lost
    std::string firstSeen;  // as formatTime() writes it
    std::string lastSeen;
    long paidCoins = 0, freeCoins = 0;
    bool isBanned = false;
    std::vector<Compensation> compensations;  // not received by the game yet
    std::vector<std::string> purchases;       // each: the receipt's id, coins, time, product
    std::vector<std::string> payments;        // each: time, spent coins, what they paid for
    std::vector<Migration> migrations;        // only the last code is valid
};

// Each player has a file in "players/" in the folder of the server's state.
class Players {
public:
    // Tests pass a `seed`, to get the same codes in each run. Without one, the codes are truly random: otherwise a
    // server that was restored from a backup would give the same ids to other players.
    Players(std::string folder, std::string seed) : _folder(std::move(folder)), _seed(std::move(seed)) {}

    static bool isValidId(const std::string& text);
    Player create(const std::string& id = "") const;  // "": a random one
    std::optional<Player> find(const std::string& id) const;
    std::vector<Player> all() const;
    void save(const Player& player) const;

    // Without letters and digits that look alike, such as O and 0.
    std::string makeRandomCode(std::size_t length) const;

private:
    std::string file(const std::string& id) const { return _folder + "players/" + id + ".txt"; }

    std::string _folder, _seed;
};

}  // namespace server

#include "server/GameApi.h"
#include "server/FieldNames.h"
#include "server/Lines.h"
#include <algorithm>
#include <cctype>
#include <iomanip>
#include <picojson.h>
#include <sstream>

namespace server {

namespace {

// Tells the game that nothing has changed.
struct Refused : std::runtime_error {
    Refused() : runtime_error("refused") {}
};

// For a request that was carried out before. The game gets the HTTP status 500, as a refusal would mean that nothing
// has changed.
struct Repeated : std::logic_error {
    Repeated() : logic_error("This deal came before.") {}
};

// A request and its answer. `player`, the caller, is saved if it succeeds.
struct Call {
    const Fields& fields;
    const Cipher& cipher;
    const Players& players;
    std::time_t now;
    Player player = {};
    picojson::object reply = {};

    const std::string& valueOf(const std::string& name) const {
        const auto entry = fields.find(name);
        if (entry == fields.end()) throw Refused();
        return entry->second;
    }
    long numberOf(const std::string& name) const { return decryptNumber(valueOf(name)); }
    long decryptNumber(const std::string& encrypted) const {
        constexpr long maxAmount = 1'000'000'000;
        const std::optional<long> amount = cipher.decryptNumber(encrypted, valueOf(field::token));
        if (!amount || *amount < 0 || *amount > maxAmount) throw Refused();
        return *amount;
    }
    // The previous token is valid, too: the answer with the new one may be lost.
    bool hasValidToken() const {
        const std::string& token = valueOf(field::token);
        return !token.empty() && (token == player.token || token == player.oldToken);
    }
    // The new device, on which the player typed a migration code. After the move, the code is valid for this device
    // only, so the id must not be empty.
    const std::string& deviceId() const {
        const std::string& id = valueOf(field::user);
        if (id.empty()) throw Refused();
        return id;
    }
    std::string migrationCode() const {
        const std::optional<std::string> code = cipher.decrypt(valueOf(field::code));
        if (!code) throw Refused();
        return *code;
    }

    template <class Value> void answer(const std::string& name, Value value) { reply[name] = picojson::value(value); }
    void answerCoinCounts() {
        answer(field::token, cipher.encrypt(player.token));
        answer(field::paidCoins, cipher.encryptNumber(player.paidCoins, player.token));
        answer(field::freeCoins, cipher.encryptNumber(player.freeCoins, player.token));
    }
};

// ---- Players ----

void createPlayer(Call& call) {
    // A device never changes the player id that it sends. If the server has lost this player's file, the new player
    // gets the same id: otherwise all later payments of this device would be refused.
    const bool isFileLost = call.fields.contains(field::user) && Players::isValidId(call.valueOf(field::user));
    constexpr const char* firstStart = "1";
    if (!isFileLost && call.valueOf(field::stage) != firstStart) throw Refused();
    call.player = call.players.create(isFileLost ? call.valueOf(field::user) : "");
    call.player.firstSeen = formatTime(call.now);
}

picojson::array listGifts(const Call& call) {
    auto protect = [&call](long number) {
        return picojson::value(call.cipher.encryptNumber(number, call.player.token));
    };
    picojson::array gifts;
    for (const Player::Compensation& gift : call.player.compensations)
        gifts.emplace_back(picojson::object{{field::giftId, protect(gift.id)},
                                            {field::item, protect(gift.item)},
                                            {field::amount, protect(gift.amount)},
                                            {field::message, picojson::value(gift.text)}});
    return gifts;
}

picojson::array listPacks(const Call& call) {
    picojson::array packs;
    for (const std::string& purchase : call.player.purchases) {
        std::string order, product;
        long coins = 0;
        std::tm paidAt = {};
        std::istringstream words(purchase);
        words >> order >> coins >> std::get_time(&paidAt, "%Y-%m-%d %H:%M:%S") >> product;
        if (!words) continue;  // added by hand, without the coins and the time
        const std::string time = call.cipher.encrypt(std::to_string(timegm(&paidAt)));
        const std::string newCoins = call.cipher.encryptNumber(coins, call.player.token);
        packs.emplace_back(picojson::object{{field::order, picojson::value(order)},
                                            {field::product, picojson::value(product)},
                                            {field::time, picojson::value(time)},
                                            {field::newCoins, picojson::value(newCoins)}});
    }
    return packs;
}

void sendUserData(Call& call) {
    if (call.player.id.empty()) createPlayer(call);
    call.answerCoinCounts();
    call.answer(field::user, call.player.id);
    call.answer(field::sid, call.player.sid);
    if (call.player.isBanned) call.answer(field::isBanned, 1.);
    call.answer(field::gifts, listGifts(call));
    call.answer(field::packs, listPacks(call));
}

// The game has stored these gifts: they must not come again.
void confirmGifts(Call& call) {
    std::istringstream protectedIds(call.valueOf("data"));
    for (std::string protectedId; std::getline(protectedIds, protectedId, ',');) {
        const long id = call.decryptNumber(protectedId);
        std::erase_if(call.player.compensations, [id](const auto& gift) { return gift.id == id; });
    }
}

void acceptLog(Call&) {}  // Server::logRequest() has logged it

// ---- Coins ----

// Comes first in each request that changes the player's coins: it needs the newest token, and the answer has the next
// one. So a request that arrives again, repeated on the way or late, is not carried out twice.
void replaceToken(Call& call) {
    Player& player = call.player;
    if (call.valueOf(field::token) != player.token) throw Repeated();
    player.oldToken = player.token;
    player.token = call.players.makeRandomCode(24);
}

void spendCoins(Call& call) {
    replaceToken(call);
    const long paid = call.numberOf(field::paidPrice), free = call.numberOf(field::freePrice);
    // A refund can bring one kind of coins below 0. The other can still be spent.
    if (paid > std::max(call.player.paidCoins, 0L) || free > std::max(call.player.freeCoins, 0L)) throw Refused();
    call.player.paidCoins -= paid;
    call.player.freeCoins -= free;
    std::string payment = formatTime(call.now) + " " + std::to_string(paid) + " " + std::to_string(free);
    for (const char* name : {field::bought, field::amount, field::things})
        if (call.fields.contains(name)) payment += " " + call.valueOf(name);
    call.player.payments.push_back(payment);
    call.answerCoinCounts();
}

void earnCoins(Call& call) {
    replaceToken(call);
    call.player.freeCoins += call.numberOf(field::newCoins);
    call.answerCoinCounts();
}

void sellItems(Call& call) {
    replaceToken(call);
    picojson::value items;
    if (!picojson::parse(items, call.valueOf(field::things)).empty()) throw Refused();
    // If the game has sent JSON with another structure, picojson throws here, and answerGame() refuses the request.
    for (const picojson::value& item : items.get("data").get<picojson::array>())
        call.player.freeCoins += call.decryptNumber(item.get(field::coinValue).get<std::string>());
    call.answerCoinCounts();
}

// ---- Packs of coins from the store ----

// On a new phone, the game begins with a new player, the newcomer. Tells whether the owner of an older save has moved
// it there, so that nobody plays as the newcomer any more. False if the newcomer ever had a code for a move: that
// player may still play on another phone.
bool hasReplaced(const Player& owner, const Player& newcomer) {
    return newcomer.migrations.empty() &&
           std::ranges::count(owner.migrations, newcomer.id, &Player::Migration::newDevice) > 0;
}

// Who gets the coins of a pack: usually the buyer, whose id is in the receipt. The receipt may come from another
// player's game, the sender: a family may share an account at the store, which delivers a pack on each of their phones.
Player findReceiver(const std::string& buyerSid, const Call& call) {
    const Player& sender = call.player;
    const std::vector<Player> players = call.players.all();
    Player receiver = sender;
    // A buyer who has not played since the sender's first start has probably lost the save, and is the sender now.
    for (const Player& player : players) {
        const bool isBuyer = player.id != sender.id && player.sid == buyerSid;
        const bool stillPlays = player.lastSeen >= sender.firstSeen;
        if (isBuyer && stillPlays) receiver = player;
    }
    // The receiver may have been a new player on a phone to which an older save was moved since. Then the coins go to
    // the owner of that save.
    for (const Player& player : players)
        if (hasReplaced(player, receiver)) return player;
    return receiver;
}

std::string textIn(const picojson::value& receipt, const char* name) {
    const picojson::value& text = receipt.get(name);
    return text.is<std::string>() ? text.get<std::string>() : "";
}

// A purchase by promo code has no order id.
std::string getReceiptId(const picojson::value& receipt) {
    const std::string orderId = textIn(receipt, "orderId");
    return orderId.empty() ? textIn(receipt, "purchaseToken") : orderId;
}

// `line` is the entry in the player's file, and begins with the receipt's id.
struct Pack {
    std::string playerId, line;
};

std::optional<Pack> findPack(const std::string& receiptId, const Players& players) {
    for (const Player& player : players.all())
        for (const std::string& line : player.purchases)
            if (line.substr(0, line.find(' ')) == receiptId) return Pack{player.id, line};
    return {};
}

// Ends an entry in Player::purchases if the sender's game had not ordered the pack: another phone with the same account
// at the store may have paid for it.
constexpr const char* foundMark = " found";

Pack addPack(const picojson::value& receipt, Call& call) {
    const long coins = call.numberOf(field::newCoins);
    Player receiver = findReceiver(textIn(receipt, "player"), call);
    const bool isSender = receiver.id == call.player.id;
    std::string line = getReceiptId(receipt) + " " + std::to_string(coins) + " " + formatTime(call.now) + " " +
                       textIn(receipt, "productId");
    if (isSender && call.fields.contains(field::isNotOrdered)) line += foundMark;
    receiver.paidCoins += coins;
    receiver.purchases.push_back(line);
    call.players.save(receiver);
    if (isSender) call.player = receiver;  // answerGame() saves call.player
    return {receiver.id, line};
}

// The game sends a receipt until it is accepted, so only the first time brings coins. The desktop's store writes
// {"orderId":"...","productId":"...","player":"..."}, signed with the text's SHA-256 in hexadecimal digits.
void redeemReceipt(Call& call) {
    const std::string& text = call.valueOf("googleData");
    const bool isSigned = call.valueOf("googleSignature") == sha256(text);
    picojson::value receipt;
    if (!isSigned || !picojson::parse(receipt, text).empty()) throw Refused();
    const std::string receiptId = getReceiptId(receipt);
    if (receiptId.empty()) throw Refused();
    const std::optional<Pack> knownPack = findPack(receiptId, call.players);
    const Pack pack = knownPack ? *knownPack : addPack(receipt, call);

    const bool wentToAnother = !textIn(receipt, "player").empty() && pack.playerId != call.player.id;
    long coins = 0;
    const bool hasCoins = static_cast<bool>(std::istringstream(pack.line.substr(receiptId.size())) >> coins);
    if (hasCoins)  // false for a receipt that was added by hand
        call.answer(field::newCoins, call.cipher.encryptNumber(wentToAnother ? 0 : coins, call.player.token));
    call.answerCoinCounts();
}

// ---- Moving to another device ----

// The same code until a device has used it: the request may come again or late, and another code would make the one
// invalid that the player has written down.
void issueMigrationCode(Call& call) {
    std::vector<Player::Migration>& codes = call.player.migrations;
    const bool hasUnusedCode = !codes.empty() && codes.back().newDevice.empty();
    if (!hasUnusedCode) codes.push_back({call.players.makeRandomCode(12), ""});
    call.answer(field::newCode, codes.back().code);
}

// The player whose save the calling device may take over with this code; nullopt: the code is not valid.
// - Only a player's latest code is valid, and for one device only, which may use it again, as the answer may be lost.
// - A device cannot take over its own player, except to take the player back after a move.
std::optional<Player> findOwner(const std::string& code, const Call& call) {
    for (const Player& player : call.players.all()) {
        if (player.migrations.empty() || player.migrations.back().code != code) continue;
        const bool hasMovedBefore =
            std::ranges::any_of(player.migrations, [](const auto& migration) { return !migration.newDevice.empty(); });
        const bool isPlayersDevice = call.deviceId() == player.id && !hasMovedBefore;
        const std::string& usedBy = player.migrations.back().newDevice;
        const bool isUsedByAnother = !usedBy.empty() && usedBy != call.deviceId();
        if (!isPlayersDevice && !isUsedByAnother) return player;
    }
    return {};
}

void checkCode(Call& call) { call.answer(field::isCodeValid, findOwner(call.migrationCode(), call).has_value()); }

// Called when `owner` moves to the device on which `replaced` has played. Packs of coins that the store delivered there
// without an order were probably paid for by the owner, who gets them now. But a `replaced` who ever had a migration
// code may still play on another device, and keeps them.
void moveFoundPacks(Player& replaced, Player& owner) {
    if (replaced.id == owner.id || !replaced.migrations.empty()) return;
    long coins = 0;
    std::erase_if(replaced.purchases, [&](const std::string& purchase) {
        if (!purchase.ends_with(foundMark)) return false;
        coins += std::stol(purchase.substr(purchase.find(' ')));
        owner.purchases.push_back(purchase);
        return true;
    });
    const long unspentCoins = std::clamp(replaced.paidCoins, 0L, coins);
    replaced.paidCoins -= unspentCoins;
    owner.paidCoins += unspentCoins;
}

void moveSave(Call& call) {
    std::optional<Player> owner = findOwner(call.migrationCode(), call);
    const bool isValid = owner && owner->sid == call.valueOf(field::typedSid);
    call.answer(field::moveResult, isValid ? 0. : 1.);
    if (!isValid) return;
    owner->migrations.back().newDevice = call.deviceId();
    moveFoundPacks(call.player, *owner);
    call.players.save(*owner);
    // answerGame() saves call.player, which must not undo the move.
    if (owner->id == call.player.id) call.player = *owner;
}

// Whether this server may have issued the code, and lost it when its files were restored from a backup.
bool isLostCode(const std::string& code, const Call& call) {
    constexpr std::size_t maxLength = 20;
    const bool hasCodeLetters = std::ranges::all_of(code, [](unsigned char letter) { return std::isalnum(letter); });
    if (code.empty() || code.size() > maxLength || !hasCodeLetters) return false;
    return std::ranges::none_of(call.players.all(), [&](const Player& player) {
        return std::ranges::count(player.migrations, code, &Player::Migration::code) > 0;
    });
}

// The old device asks, with the migration code that it shows.
void checkWhetherMoved(Call& call) {
    const std::string code = call.migrationCode();
    // The device goes on showing a code that the server has lost. Unless it is added again, the player can never move.
    if (isLostCode(code, call)) call.player.migrations.push_back({code, ""});
    const bool hasMoved = std::ranges::any_of(call.player.migrations, [&code](const Player::Migration& migration) {
        return migration.code == code && !migration.newDevice.empty();
    });
    call.answer(field::hasMoved, hasMoved);
    call.answer(field::reserved, false);
}

// Player: the request has the id of a known player. AuthenticatedPlayer: also a valid token.
enum class Access { Anybody, Player, AuthenticatedPlayer };
struct Route {
    Access access;
    void (*carryOut)(Call&);
};
const std::map<std::string, Route> routes{
    {"/api/gtu", {Access::Anybody, sendUserData}},
    {"/api/upcpt", {Access::AuthenticatedPlayer, confirmGifts}},
    {"/api/sp", {Access::AuthenticatedPlayer, spendCoins}},
    {"/api/fc", {Access::AuthenticatedPlayer, earnCoins}},
    {"/api/scv", {Access::AuthenticatedPlayer, sellItems}},
    {"/api/vd", {Access::AuthenticatedPlayer, redeemReceipt}},
    {"/api/act", {Access::Anybody, acceptLog}},
    {"/api/v2/migrate/rg", {Access::Player, issueMigrationCode}},
    {"/api/v2/migrate/vd", {Access::Anybody, checkCode}},
    {"/api/v2/migrate/mg", {Access::Anybody, moveSave}},
    {"/api/v2/migrate/ad", {Access::Player, checkWhetherMoved}},
};

}  // namespace

std::optional<std::string> answerGame(const std::string& path, const Fields& fields, const Cipher& cipher,
                                      const Players& players, std::time_t now) {
    const auto entry = routes.find(path);
    if (entry == routes.end()) return {};
    const Route& route = entry->second;
    Call call{fields, cipher, players, now};
    try {
        const auto id = fields.find(field::user);
        if (id != fields.end()) call.player = players.find(id->second).value_or(Player());
        if (route.access != Access::Anybody && call.player.id.empty()) throw Refused();
        if (route.access == Access::AuthenticatedPlayer && !call.hasValidToken()) throw Refused();
        route.carryOut(call);
        if (!call.player.id.empty()) {
            call.player.lastSeen = formatTime(now);
            players.save(call.player);
        }
        call.answer(field::status, 0.);
    } catch (const std::runtime_error&) {  // the server refuses the request, or cannot read it
        call.reply = {{field::status, picojson::value(1.)}};
    }
    return picojson::value(call.reply).serialize();
}

}  // namespace server

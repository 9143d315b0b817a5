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

// Thrown when a request must not be carried out. The game then knows that nothing has changed.
struct Refused : std::runtime_error {
    Refused() : runtime_error("refused") {}
};

// Thrown when a request arrives again that was carried out before. The game then gets the HTTP status 500, and not a
// refusal, which would mean that nothing has changed.
struct Repeated : std::logic_error {
    Repeated() : logic_error("This deal came before.") {}
};

// A request that is being handled, and the answer to it. The caller is `player`, who is saved if the request succeeds.
struct Call {
    const Fields& fields;
    const Cipher& cipher;
    const Players& players;
    std::time_t now;
    Player player = {};
    picojson::object reply = {};

    // If the field is missing, valueOf() and numberOf() refuse the request.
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
    // The previous token is valid, too, because the answer with the new one may have been lost.
    bool hasValidToken() const {
        const std::string& token = valueOf(field::token);
        return !token.empty() && (token == player.token || token == player.oldToken);
    }
    // The id of the new device, on which the player has typed a migration code. Once the save has moved there, the code
    // is only valid for this device, so the id must not be empty.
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
    // A device never changes the player id that it sends. If the server has lost the file of this player, the new
    // player gets the same id: otherwise the server would refuse all later payments of this device.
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
        if (!words) continue;  // the support team has added this receipt by hand, without the coins and the time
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

// Called when the game has stored gifts, so that they do not come again.
void confirmGifts(Call& call) {
    std::istringstream protectedIds(call.valueOf("data"));
    for (std::string protectedId; std::getline(protectedIds, protectedId, ',');) {
        const long id = call.decryptNumber(protectedId);
        std::erase_if(call.player.compensations, [id](const auto& gift) { return gift.id == id; });
    }
}

void acceptLog(Call&) {}  // Server::logRequest() already logs every request

// ---- Coins ----

// Called first for each request that changes the player's coins. Such a request needs the newest token, and its answer
// contains the next one. So it is never carried out twice, even if it arrives again: repeated by a load balancer, or
// late, after the player has tried again.
void replaceToken(Call& call) {
    Player& player = call.player;
    if (call.valueOf(field::token) != player.token) throw Repeated();
    player.oldToken = player.token;
    player.token = call.players.makeRandomCode(24);
}

void spendCoins(Call& call) {
    replaceToken(call);
    const long paid = call.numberOf(field::paidPrice), free = call.numberOf(field::freePrice);
    // After a refund, the player may have fewer than 0 coins of one kind. The other kind can still be spent.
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

// The request contains the value of each item.
void sellItems(Call& call) {
    replaceToken(call);
    picojson::value items;
    if (!picojson::parse(items, call.valueOf(field::things)).empty()) throw Refused();
    // If the request has another structure, this throws an exception, and answerGame() refuses the request.
    for (const picojson::value& item : items.get("data").get<picojson::array>())
        call.player.freeCoins += call.decryptNumber(item.get(field::coinValue).get<std::string>());
    call.answerCoinCounts();
}

// ---- Packs of coins from the store ----

// Whether `owner` has moved to the phone on which `newcomer` played, and so replaced the newcomer's game. Returns false
// if the newcomer has ever had a migration code, and so may still play on another phone.
bool hasReplaced(const Player& owner, const Player& newcomer) {
    return newcomer.migrations.empty() &&
           std::ranges::count(owner.migrations, newcomer.id, &Player::Migration::newDevice) > 0;
}

// Returns the player who gets the coins of a pack. `buyerSid` is the buyer's id in the receipt. The sender,
// `call.player`, is the player whose game has sent the receipt. Usually the buyer and the sender are the same player,
// who gets the coins. Otherwise:
// - If the buyer has played since the sender's first start, the buyer gets the coins. For example, a family may share
//   an account at the store, which then delivers a pack on each of their phones.
// - If not, the sender gets the coins: the buyer's save was lost, and the same person plays as the sender now.
// If another player has moved to the receiver's phone, and so replaced the receiver's game there, that player gets the
// coins instead.
Player findReceiver(const std::string& buyerSid, const Call& call) {
    const Player& sender = call.player;
    const std::vector<Player> players = call.players.all();
    Player receiver = sender;
    for (const Player& player : players) {
        const bool isBuyer = player.id != sender.id && player.sid == buyerSid;
        const bool stillPlays = player.lastSeen >= sender.firstSeen;
        if (isBuyer && stillPlays) receiver = player;
    }
    for (const Player& player : players)
        if (hasReplaced(player, receiver)) return player;
    return receiver;
}

// "" when the field is missing or no text.
std::string textIn(const picojson::value& receipt, const char* name) {
    const picojson::value& text = receipt.get(name);
    return text.is<std::string>() ? text.get<std::string>() : "";
}

// The order id. A purchase by promo code has none, and is identified by a token.
std::string getReceiptId(const picojson::value& receipt) {
    const std::string orderId = textIn(receipt, "orderId");
    return orderId.empty() ? textIn(receipt, "purchaseToken") : orderId;
}

// A pack of coins that a player has received. `line` is the entry in the player's file, and begins with the receipt's
// id.
struct Pack {
    std::string playerId, line;
};

std::optional<Pack> findPack(const std::string& receiptId, const Players& players) {
    for (const Player& player : players.all())
        for (const std::string& line : player.purchases)
            if (line.substr(0, line.find(' ')) == receiptId) return Pack{player.id, line};
    return {};
}

// Ends the line of a pack in Player::purchases if the game that sent the receipt had not ordered the pack. Another
// phone with the same account at the store may have paid for it.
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
    if (isSender) call.player = receiver;  // answerGame() saves call.player, which must have the new coins
    return {receiver.id, line};
}

// The game sends a receipt again and again until it is accepted, so only the first time brings coins. The desktop's
// store writes {"orderId":"...","productId":"...","player":"..."}, and signs this text with its SHA-256 in hexadecimal
// digits.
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
    if (hasCoins)  // the line has no coins if the support team has added the receipt by hand
        call.answer(field::newCoins, call.cipher.encryptNumber(wentToAnother ? 0 : coins, call.player.token));
    call.answerCoinCounts();
}

// ---- Moving to another device ----

// Answers with the player's last code until a device has used it. The same request may come again, or late, after the
// player has tried once more: another code would make the one invalid that the player has written down.
void issueMigrationCode(Call& call) {
    std::vector<Player::Migration>& codes = call.player.migrations;
    const bool hasUnusedCode = !codes.empty() && codes.back().newDevice.empty();
    if (!hasUnusedCode) codes.push_back({call.players.makeRandomCode(12), ""});
    call.answer(field::newCode, codes.back().code);
}

// Returns the player whose save the calling device may take over with this code; nullopt when the code is not valid:
// - Only a player's latest code is valid, and only for one device. That device may use it again, since the answer may
//   have been lost.
// - A device cannot take over its own player. But after a first move, the old device, which still has the player's id,
//   can use a code to take the player back.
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

// Called when the player `owner` moves to the device on which `replaced` has played so far. If the store has delivered
// packs of coins to this device without an order, the owner has probably paid for them, and gets them now. But if
// `replaced` has ever had a migration code, that player may still play on another device, and keeps the packs.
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
    // answerGame() later saves call.player, which must not undo the move.
    if (owner->id == call.player.id) call.player = *owner;
}

// Whether this could be a migration code that this server has issued, but does not know any more, since its files were
// restored from a backup.
bool isLostCode(const std::string& code, const Call& call) {
    constexpr std::size_t maxLength = 20;
    const bool hasCodeLetters = std::ranges::all_of(code, [](unsigned char letter) { return std::isalnum(letter); });
    if (code.empty() || code.size() > maxLength || !hasCodeLetters) return false;
    return std::ranges::none_of(call.players.all(), [&](const Player& player) {
        return std::ranges::count(player.migrations, code, &Player::Migration::code) > 0;
    });
}

// Called by the old device, with the migration code that it shows, and that the player types on the new device.
void checkWhetherMoved(Call& call) {
    const std::string code = call.migrationCode();
    // The device goes on showing this code to the player, even if the server has lost it. So a lost code is added
    // again: otherwise the player could never move.
    if (isLostCode(code, call)) call.player.migrations.push_back({code, ""});
    const bool hasMoved = std::ranges::any_of(call.player.migrations, [&code](const Player::Migration& migration) {
        return migration.code == code && !migration.newDevice.empty();
    });
    call.answer(field::hasMoved, hasMoved);
    call.answer(field::reserved, false);
}

// Who may make a request. Player: it has to contain the id of a known player. AuthenticatedPlayer: it also has to
// contain a valid token of this player.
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
    } catch (const std::runtime_error&) {  // refused or malformed
        call.reply = {{field::status, picojson::value(1.)}};
    }
    return picojson::value(call.reply).serialize();
}

}  // namespace server

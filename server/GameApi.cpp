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

struct Refused : std::runtime_error {
    Refused() : runtime_error("refused") {}
};

// Answered by status 500: the game would take a refusal as proof that nothing was carried out.
struct Repeated : std::logic_error {
    Repeated() : logic_error("This deal came before.") {}
};

// A request that is being handled. Its player is saved only if it succeeds.
struct Call {
    const Fields& fields;
    const Cipher& cipher;
    const Players& players;
    std::time_t now;
    Player player = {};
    picojson::object reply = {};

    const std::string& text(const std::string& name) const {
        auto field = fields.find(name);
        return field == fields.end() ? throw Refused() : field->second;
    }
    long amount(const std::string& name) const { return amountIn(text(name)); }
    long amountIn(const std::string& protectedText) const {
        std::optional<long> number = cipher.number(protectedText, text(field::token));
        constexpr long most = 1'000'000'000;
        return number && *number >= 0 && *number <= most ? *number : throw Refused();
    }
    // The old token holds as well, since the answer with the new one may have been lost.
    bool isProven() const {
        const std::string& token = text(field::token);
        return !token.empty() && (token == player.token || token == player.oldToken);
    }
    // Whoever uses a migration code has to name an id: after a lost answer, only the same one may use it again.
    const std::string& taker() const { return text(field::user).empty() ? throw Refused() : text(field::user); }
    std::string migrationCode() const {
        std::optional<std::string> code = cipher.decrypt(text(field::code));
        return code ? *code : throw Refused();
    }

    template <class Value> void tell(const std::string& name, Value value) { reply[name] = picojson::value(value); }
    void tellCoins() {
        tell(field::token, cipher.encrypt(player.token));
        tell(field::paidCoins, cipher.protect(player.paidCoins, player.token));
        tell(field::freeCoins, cipher.protect(player.freeCoins, player.token));
    }
};

// ---- Players ----

void userData(Call& call) {
    if (call.player.id.empty()) {
        // A device keeps its id for good. One whose file is lost here gets a new file, or it could never pay again.
        const bool isLost = call.fields.contains(field::user) && Players::isId(call.text(field::user));
        if (!isLost && call.text(field::stage) != "1") throw Refused();
        call.player = call.players.create(isLost ? call.text(field::user) : "");
        call.player.firstSeen = formatTime(call.now);
    }
    const Player& player = call.player;
    call.tellCoins();
    call.tell(field::user, player.id);
    call.tell(field::sid, player.sid);
    if (player.isBanned) call.tell(field::isBanned, 1.);
    picojson::array gifts;
    for (auto& gift : player.compensations) {
        auto secret = [&](long number) { return picojson::value(call.cipher.protect(number, player.token)); };
        gifts.emplace_back(picojson::object{{field::giftId, secret(gift.id)},
                                            {field::item, secret(gift.item)},
                                            {field::amount, secret(gift.amount)},
                                            {field::message, picojson::value(gift.text)}});
    }
    call.tell(field::gifts, gifts);
    picojson::array packs;
    for (const std::string& purchase : player.purchases) {
        std::string order, product;
        long coins = 0;
        std::tm paidAt = {};
        if (std::istringstream(purchase) >> order >> coins >> std::get_time(&paidAt, "%Y-%m-%d %H:%M:%S") >> product)
            packs.emplace_back(
                picojson::object{{field::order, picojson::value(order)},
                                 {field::product, picojson::value(product)},
                                 {field::time, picojson::value(call.cipher.encrypt(std::to_string(timegm(&paidAt))))},
                                 {field::newCoins, picojson::value(call.cipher.protect(coins, player.token))}});
    }
    call.tell(field::packs, packs);
}

void confirmGifts(Call& call) {
    std::istringstream ids(call.text("data"));
    for (std::string id; std::getline(ids, id, ',');)
        std::erase_if(call.player.compensations, [&, id = call.amountIn(id)](auto& gift) { return gift.id == id; });
}

void writeLog(Call&) {}  // Server::writeLog() already logs every request

// ---- Coins ----

// A deal is a change of the counts that the player wants. It needs the newest token, and its answer brings the next
// one. So a copy is not carried out, whether a balancer has repeated it or a slow server finds it after the player has
// tried again. Call this before all else.
void beginDeal(Call& call) {
    Player& player = call.player;
    if (call.text(field::token) != player.token) throw Repeated();
    player.oldToken = std::exchange(player.token, call.players.newCode(24));
}

void spend(Call& call) {
    beginDeal(call);
    long paid = call.amount(field::paidPrice), free = call.amount(field::freePrice);
    // A refund may leave fewer than 0 coins of one kind. The other kind can still be spent.
    if (paid > std::max(call.player.paidCoins, 0L) || free > std::max(call.player.freeCoins, 0L)) throw Refused();
    call.player.paidCoins -= paid;
    call.player.freeCoins -= free;
    std::string payment = formatTime(call.now) + " " + std::to_string(paid) + " " + std::to_string(free);
    for (const char* name : {field::bought, field::amount, field::things})
        if (call.fields.contains(name)) payment += " " + call.text(name);
    call.player.payments.push_back(payment);
    call.tellCoins();
}

void earn(Call& call) {
    beginDeal(call);
    call.player.freeCoins += call.amount(field::newCoins);
    call.tellCoins();
}

// Sells room items for coins; the request gives each item's value.
void convert(Call& call) {
    beginDeal(call);
    picojson::value things;
    if (!picojson::parse(things, call.text(field::things)).empty()) throw Refused();
    for (auto& thing : things.get("data").get<picojson::array>())
        call.player.freeCoins += call.amountIn(thing.get(field::coinValue).get<std::string>());
    call.tellCoins();
}

// Whether the owner's save has replaced the newcomer's on a phone. Then nobody plays as the newcomer any more.
bool hasReplaced(const Player& owner, const Player& newcomer) {
    return newcomer.migrations.empty() &&
           std::ranges::count(owner.migrations, newcomer.id, &Player::Migration::takenBy) > 0;
}

// Who gets the coins of a pack: the player whom the receipt names as its buyer. A family may share the store's account,
// and then the store delivers on each of their phones. But a buyer who was last seen before the sender's first start
// has lost her game, and is the sender herself.
Player findReceiver(const std::string& buyerSid, const Call& call) {
    const std::vector<Player> players = call.players.all();
    Player receiver = call.player;
    for (const Player& player : players)
        if (player.id != call.player.id && player.sid == buyerSid && player.lastSeen >= call.player.firstSeen)
            receiver = player;
    for (const Player& player : players)
        if (hasReplaced(player, receiver)) return player;
    return receiver;
}

std::string textIn(const picojson::value& receipt, const char* name) {
    const picojson::value& text = receipt.get(name);
    return text.is<std::string>() ? text.get<std::string>() : "";
}

// After a promo code, a purchase has no order.
std::string nameOf(const picojson::value& receipt) {
    const std::string order = textIn(receipt, "orderId");
    return order.empty() ? textIn(receipt, "purchaseToken") : order;
}

// A pack of coins that a receipt has brought, as it stands in its player's file.
struct Pack {
    std::string playerId, line;
};

std::optional<Pack> findPack(const std::string& name, const Players& players) {
    for (const Player& player : players.all())
        for (const std::string& line : player.purchases)
            if (line.substr(0, line.find(' ')) == name) return Pack{player.id, line};
    return {};
}

constexpr const char* found = " found";  // ends the line of a pack for which the player's game had not asked

Pack addPack(const picojson::value& receipt, Call& call) {
    const long coins = call.amount(field::newCoins);
    Player receiver = findReceiver(textIn(receipt, "player"), call);
    const bool isSender = receiver.id == call.player.id;
    const std::string line = nameOf(receipt) + " " + std::to_string(coins) + " " + formatTime(call.now) + " " +
                             textIn(receipt, "productId") +
                             (isSender && call.fields.contains(field::isFound) ? found : "");
    receiver.paidCoins += coins;
    receiver.purchases.push_back(line);
    call.players.save(receiver);
    if (isSender) call.player = receiver;  // who is saved again after the call
    return {receiver.id, line};
}

// The desktop's store writes {"orderId":"...","productId":"...","player":"..."} and signs it with the SHA-256 of that
// text, in hexadecimal. The game sends a receipt until it is accepted; its coins are granted only once.
void purchase(Call& call) {
    const std::string& text = call.text("googleData");
    picojson::value receipt;
    if (call.text("googleSignature") != sha256(text) || !picojson::parse(receipt, text).empty()) throw Refused();
    const std::string name = nameOf(receipt);
    if (name.empty()) throw Refused();
    const std::optional<Pack> known = findPack(name, call.players);
    const Pack pack = known ? *known : addPack(receipt, call);

    const bool isAnothers = !textIn(receipt, "player").empty() && pack.playerId != call.player.id;
    long coins = 0;  // support may have added the pack without them
    if (std::istringstream(pack.line.substr(name.size())) >> coins)
        call.tell(field::newCoins, call.cipher.protect(isAnothers ? 0 : coins, call.player.token));
    call.tellCoins();
}

// ---- Moving to another device ----

void beginMoving(Call& call) {
    call.player.migrations.push_back({call.players.newCode(12), ""});
    call.tell(field::newCode, call.player.migrations.back().id);
}

// The player whose data this migration code gives to the caller. The same caller may ask again after a lost answer. A
// device that the player has left still calls by her id, and may take her back.
std::optional<Player> ownerOf(const std::string& code, const Call& call) {
    for (Player& player : call.players.all()) {
        if (player.migrations.empty() || player.migrations.back().id != code) continue;
        const std::string& taker = player.migrations.back().takenBy;
        const bool hasMoved = std::ranges::any_of(player.migrations, [](auto& move) { return !move.takenBy.empty(); });
        if ((call.taker() != player.id || hasMoved) && (taker.empty() || taker == call.taker())) return player;
    }
    return {};
}

void checkCode(Call& call) { call.tell(field::isCodeValid, ownerOf(call.migrationCode(), call).has_value()); }

// The owner's save is about to replace that of the device's own player. Packs that the store delivered to her unasked
// ("found") were probably paid for by the owner, and go along. Who ever asked for a code may play on elsewhere, and
// keeps hers.
void takeAlong(Player& leaving, Player& owner) {
    if (leaving.id == owner.id || !leaving.migrations.empty()) return;
    long coins = 0;
    std::erase_if(leaving.purchases, [&](const std::string& purchase) {
        if (!purchase.ends_with(found)) return false;
        coins += std::stol(purchase.substr(purchase.find(' ')));
        owner.purchases.push_back(purchase);
        return true;
    });
    coins = std::clamp(leaving.paidCoins, 0L, coins);  // she may have spent some
    leaving.paidCoins -= coins;
    owner.paidCoins += coins;
}

void move(Call& call) {
    std::optional<Player> owner = ownerOf(call.migrationCode(), call);
    const bool isRight = owner && owner->sid == call.text(field::typedSid);
    call.tell(field::moveResult, isRight ? 0. : 1.);
    if (!isRight) return;
    owner->migrations.back().takenBy = call.taker();
    takeAlong(call.player, *owner);
    call.players.save(*owner);
    if (owner->id == call.player.id) call.player = *owner;  // who is saved again after the call
}

// Whether the caller's migration code is well-formed, but missing from all files here.
bool isLost(const std::string& code, const Call& call) {
    constexpr std::size_t longest = 20;
    const bool isCode = !code.empty() && code.size() <= longest &&
                        std::ranges::all_of(code, [](unsigned char letter) { return std::isalnum(letter); });
    return isCode && std::ranges::none_of(call.players.all(), [&](const Player& player) {
               return std::ranges::count(player.migrations, code, &Player::Migration::id) > 0;
           });
}

void tellMoved(Call& call) {
    const std::string code = call.migrationCode();
    // A device keeps its code for good. One that was lost here is stored again, or its player could never move.
    if (isLost(code, call)) call.player.migrations.push_back({code, ""});
    call.tell(field::hasMoved,
              std::any_of(call.player.migrations.begin(), call.player.migrations.end(),
                          [&](auto& migration) { return migration.id == code && !migration.takenBy.empty(); }));
    call.tell(field::reserved, false);
}

// Who may make a request: anybody, a named player, or a player who also proves it with the token.
enum class From { Anybody, Player, ProvenPlayer };
struct Route {
    From from;
    void (*carryOut)(Call&);
};
const std::map<std::string, Route> routes{
    {"/api/gtu", {From::Anybody, userData}},
    {"/api/upcpt", {From::ProvenPlayer, confirmGifts}},
    {"/api/sp", {From::ProvenPlayer, spend}},
    {"/api/fc", {From::ProvenPlayer, earn}},
    {"/api/scv", {From::ProvenPlayer, convert}},
    {"/api/vd", {From::ProvenPlayer, purchase}},
    {"/api/act", {From::Anybody, writeLog}},
    {"/api/v2/migrate/rg", {From::Player, beginMoving}},
    {"/api/v2/migrate/vd", {From::Anybody, checkCode}},
    {"/api/v2/migrate/mg", {From::Anybody, move}},
    {"/api/v2/migrate/ad", {From::Player, tellMoved}},
};

}  // namespace

std::optional<std::string> answerGame(const std::string& path, const Fields& fields, const Cipher& cipher,
                                      const Players& players, std::time_t now) {
    auto route = routes.find(path);
    if (route == routes.end()) return {};
    Call call{fields, cipher, players, now};
    try {
        auto id = fields.find(field::user);
        if (id != fields.end()) call.player = players.find(id->second).value_or(Player());
        if (route->second.from != From::Anybody && call.player.id.empty()) throw Refused();
        if (route->second.from == From::ProvenPlayer && !call.isProven()) throw Refused();
        route->second.carryOut(call);
        if (!call.player.id.empty()) {
            call.player.lastSeen = formatTime(now);
            players.save(call.player);
        }
        call.tell(field::status, 0.);
    } catch (const std::runtime_error&) {  // refused or malformed
        call.reply = {{field::status, picojson::value(1.)}};
    }
    return picojson::value(call.reply).serialize();
}

}  // namespace server

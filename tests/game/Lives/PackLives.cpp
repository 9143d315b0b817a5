#include "DataModel/News/AnnounceEntity.h"
#include "DataModel/Shop/TotalCompEntity.h"
#include "Lives.h"
#include "Native/Purchase/InAppPurchaseBridge.h"
#include "Service/Server/DataMigrationService.h"
#include "Service/Shop/GachaService.h"
#include "Service/Shop/GiftBoxService.h"
#include "Service/Shop/ItemService.h"
#include "Service/Shop/ShopService.h"
#include "Utils/TimeUtil.h"
#include <sstream>

namespace bridge = NativeExt::InAppPurchaseBridge;

namespace {

// Lets players buy packs of coins at random. Checks that the offered coins and presents of each paid pack come exactly
// once, and that each coin can be spent only once.
class PackLives : public Lives {
protected:
    PackLives() {
        using engine::JavaValue, engine::setJavaStandIn;
        setJavaStandIn("requestPurchasing", [this](auto& arguments) {
            sell(text(arguments[0]));
            return JavaValue();
        });
        setJavaStandIn("finishPurchase", [this](auto& arguments) {
            const bool isReceived = chance(0.8);  // otherwise the store delivers the order again
            if (isReceived) engine::removeFile(unfinished + text(arguments[0]));
            return JavaValue();
        });
        engine::makeFolder(sold);
        engine::makeFolder(unfinished);
    }
    ~PackLives() override {
        for (const char* method : {"requestPurchasing", "finishPurchase"}) engine::setJavaStandIn(method, nullptr);
    }

private:
    // ---- The store ----

    // `sold` has a file for each order, with its Sale. Until the game has finished the order, `unfinished` has one,
    // too, with the time of the payment.
    const std::string sold = server.state + "sold/", unfinished = server.state + "unfinished/";
    bool _isSameAccount = true;  // one account at the store on both phones
    bool _namesBuyers = false;   // whether receipts name the buyer; those of promo codes never do
    bool _packsShrink = false;   // fewer coins in each pack from day to day
    const std::int64_t _birth = PWUtils::TimeUtil::getNow();

    struct Sale {
        std::string product, phone;
        long coins = 0, presents = 0;
        std::string buyer = {};  // the player's id, or "" if receipts do not name the buyer
    };
    Sale saleOf(const std::string& order) const {
        Sale sale;
        std::istringstream(*engine::readText(sold + order)) >> sale.product >> sale.phone >> sale.coins >>
            sale.presents >> sale.buyer;
        return sale;
    }
    void saveSale(const std::string& order, const Sale& sale) const {
        std::ostringstream line;
        line << sale.product << ' ' << sale.phone << ' ' << sale.coins << ' ' << sale.presents << ' ' << sale.buyer;
        engine::writeFile(sold + order, line.str());
    }
    std::vector<std::string> orders() const { return engine::filesIn(sold); }
    std::vector<std::string> openOrders() const {
        std::vector<std::string> open = engine::filesIn(unfinished);
        const auto isOfOtherAccount = [this](const std::string& order) {
            return !_isSameAccount && saleOf(order).phone != engine::writablePath();
        };
        std::erase_if(open, isOfOtherAccount);
        return open;
    }
    std::optional<std::string> openOrderOf(const std::string& product) const {
        for (const std::string& order : openOrders())
            if (saleOf(order).product == product) return order;
        return {};
    }

    // Stands in for the app store, which may answer at once, days later, or never. Until an order is finished, the
    // store does not sell the same pack again.
    void sell(const std::string& product) {
        const std::int64_t now = PWUtils::TimeUtil::getNow();
        const auto pack = PurchaseService::getPurchaseInfo(product);
        const Sale sale{product, engine::writablePath(), pack->getCoins(),
                        std::ssize(gachas()->getCoinBonusItemList(pack->type, now)),
                        _namesBuyers ? game()->getSID() : ""};
        if (const auto open = openOrderOf(product)) {
            log("the store has yet to finish " + *open);
            return engine::post([] { bridge::execCancelledCB(); });
        }
        // The player may cancel, but not if the other phone has ordered the same pack. This avoids a rare mistake of
        // the game: killed before it hears that the player has cancelled, it keeps its note of this order's day, and
        // gives that day's presents for the other phone's order.
        const bool isOpenElsewhere = std::ranges::any_of(engine::filesIn(unfinished),
                                                         [&](auto& order) { return saleOf(order).product == product; });
        if (!isOpenElsewhere && chance(0.1)) {
            log("she does not buy " + product);
            return engine::post([] { bridge::execCancelledCB(); });
        }
        const std::string order = std::to_string(1 + orders().size());
        const int days = chance(0.6) ? 0 : 1 + randomBelow(5);
        log("the store sells " + product + " with " + std::to_string(sale.coins) + " coins and " +
            std::to_string(sale.presents) + " presents, paid in " + std::to_string(days) + " days, as " + order);
        saveSale(order, sale);
        engine::writeFile(unfinished + order, std::to_string(now + days * 86'400));
        if (days > 0) return engine::post([] { bridge::execFailedCB(); });
        const bool isAnswerLost = chance(0.1);
        if (isAnswerLost) return;
        engine::post([this, order] {
            if (chance(0.9)) deliver(order);
            bridge::execSuccessWithReceiptCB(order, receiptOf(order), server::sha256(receiptOf(order)));
        });
    }
    bool isPaid(const std::string& order) const {
        return std::stol(engine::readText(unfinished + order).value_or("0")) <= PWUtils::TimeUtil::getNow();
    }
    std::string receiptOf(const std::string& order) const {
        const Sale sale = saleOf(order);
        return R"({"orderId":")" + order + R"(","productId":")" + sale.product + R"(","player":")" + sale.buyer + "\"}";
    }
    void deliver(const std::string& order) const {
        ServerService::saveReceipt(saleOf(order).product, order, receiptOf(order), server::sha256(receiptOf(order)));
    }
    bool deliverAll() {
        bool isAnyPaid = false;
        for (const std::string& order : openOrders()) {
            if (!isPaid(order)) continue;
            log("the store delivers " + order);
            deliver(order);
            isAnyPaid = true;
        }
        return isAnyPaid;
    }
    // When the store returns the money, the support team takes the coins back. If the server has not got the receipt
    // yet, the team adds the order to the player's purchases with 0 coins, so that the receipt will bring none.
    void refund(const std::string& order) {
        Sale sale = saleOf(order);
        const bool isRefunded = sale.coins == 0;
        if (isRefunded || !isPaid(order)) return;
        server::Player player = playerAtServer();
        const bool hasReceipt =
            std::ranges::any_of(player.purchases, [&](auto& purchase) { return purchase.starts_with(order + " "); });
        if (hasReceipt) {
            player.paidCoins -= sale.coins;
            player.purchases.push_back("refund-" + order + " -" + std::to_string(sale.coins) + " 2020-09-13 12:26:40 " +
                                       sale.product);
        } else {
            player.purchases.push_back(order + " 0");
        }
        server::Players(server.state, "").save(player);
        log("the store refunds " + order);
        sale.coins = 0;
        saveSale(order, sale);
    }
    void changeMasterData() override {
        const std::int64_t days = (PWUtils::TimeUtil::getNow() - _birth) / 86'400;
        changeRows<VirtualCoinEntity>("bonus = " + std::to_string(_packsShrink ? std::max(0L, 30 - days) : 0), "1");
        if (!orders().empty() && chance(0.1)) refund(randomOf(orders()));
        deliverAll();
    }

    // ---- The player ----

    void begin() override {
        _isSameAccount = chance(0.5);
        _namesBuyers = chance(0.5);
        _packsShrink = _isSameAccount && chance(0.5);
        changeMasterData();
        _coinsAtStart = coinsLeft() + countOden() * odenPrice();
        buyPack();  // so early that some players move to another phone before the store delivers the pack
    }

    static ShopItemDTO odenOffer() {
        for (const ShopItemDTO& offer : shop()->getShopItemDetailList())
            if (offer.id == Goods::of(GoodsCode::oden).shopItem) return offer;
        return {};
    }
    static int odenPrice() { return odenOffer().detail.cost / odenOffer().detail.amount; }
    static long countOden() { return static_cast<long>(game()->getItemSvc()->getCount(GoodsCode::oden)); }
    long coinsLeft() const { return playerAtServer().paidCoins + playerAtServer().freeCoins; }

    void play() override {
        common()->onExecSceneTransition();
        const bool wantsCodeForMove = chance(0.05);  // the player never uses it
        if (wantsCodeForMove) DataMigrationService::getInstance()->generateMigrationID([](auto) {});
        if (deliverAll()) attempt([] { coins()->finishPendingDeals({}); });
        coins()->getCoinAmountFromServer(StageId::Shop, {});
        awaitAnswers();
        if (!coins()->isCoinCountCached()) return;
        if (chance(0.4)) {
            buyPack();
        } else {
            const ShopItemDTO oden = odenOffer();
            const CoinShares shares = coins()->getShares(oden.detail.cost);
            if (shares.lacking > 0) return;
            log("buys oden");
            attempt([&] { coins()->useAddupCoins(shares.paid, shares.free, *shop()->purchaseShopItem(oden), {}); });
        }
    }

    void buyPack() {
        const auto sales = gachas()->getSaleCoinPriceList();
        VirtualCoinEntity pack = randomOf(gachas()->getCoinPriceList());
        if (!sales.empty() && chance(0.3)) pack = randomOf(sales);
        // Whoever orders a pack again before it is paid gets what the first order has promised. But a game that was
        // killed meanwhile, or runs on another phone, may go by the second one: then the player does not order again.
        const bool isOrdered = openOrderOf(PurchaseService::getPurchaseItemId(pack.type)).has_value();
        if (isOrdered && (isHappening(Killed) || hasHappened(Moved))) return;
        attempt([&] { coins()->earnPCoin(pack, {}); });
    }

    // ---- The promise ----

    void checkAtEnd() override {
        engine::shiftDeviceTime(7 * 86'400);  // all orders are paid by then
        if (hasHappened(Moved)) openGameOnOtherPhone();
        launch();
        long expectedCoins = _coinsAtStart, presents = 0, presentsOfRefunds = 0;
        for (const std::string& order : orders()) {
            const Sale sale = saleOf(order);
            const bool isRefunded = sale.coins == 0;
            expectedCoins += sale.coins;
            (isRefunded ? presentsOfRefunds : presents) += sale.presents;
        }
        // If a pack has become smaller since it was offered, the gift box has the rest of its coins.
        long coinsInBox = 0;
        for (const PlayerGiftBoxEntity& gift : game()->_playerGiftBoxList)
            if (gift.type == GoodsCode::coin && !gift.is_received) coinsInBox += gift.amount;
        const long allCoins = coinsLeft() + countOden() * odenPrice() + coinsInBox;
        // When the player orders a pack, the phone notes the pack's number of coins, and later gives that many. But
        // the store may deliver the pack to the phone that the player has left. That one may have the note of an
        // earlier order, from when the pack had more coins, and then gives more.
        if (_packsShrink && hasHappened(Moved))
            EXPECT_GE(allCoins, expectedCoins);
        else
            EXPECT_EQ(allCoins, expectedCoins);
        const long receivedPresents =
            std::ranges::count(game()->_playerGiftBoxList, static_cast<int>(tamberlink::GCoinID::CoinPurchase),
                               &PlayerGiftBoxEntity::gcoin_type);
        EXPECT_GE(receivedPresents, presents);
        EXPECT_LE(receivedPresents, presents + presentsOfRefunds);  // these may have come before the refund
    }
    long _coinsAtStart = 0;
};

}  // namespace

TEST_F(PackLives, EachPackThatIsPaidComesOnce) {
    // On three days of the week, packs come with presents.
    changeRows<AnnounceEntity>("unlock_dow = '月,木,土', unlock_s_date = '', unlock_e_date = '2099/1/1'", "id = 5");
    changeRows<TotalCompEntity>("item_id = 3", "1");  // no coins from compensations
    playLives();
}

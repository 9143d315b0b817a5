#include "DataModel/News/AnnounceEntity.h"
#include "DataModel/Shop/PlayerCoinDealEntity.h"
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

// Each pack that the store has sold brings its coins and its presents once, as they were offered, and each coin is
// spent once.
class PackLives : public Lives {
protected:
    PackLives() {
        using engine::JavaValue, engine::setJavaStandIn;
        setJavaStandIn("requestPurchasing", [this](auto& arguments) {
            sell(text(arguments[0]));
            return JavaValue();
        });
        setJavaStandIn("finishPurchase", [this](auto& arguments) {
            if (chance(0.8)) engine::removeFile(unfinished + text(arguments[0]));  // or the store does not hear of it
            return JavaValue();
        });
        engine::makeFolder(sold);
        engine::makeFolder(unfinished);
    }
    ~PackLives() override {
        for (const char* method : {"requestPurchasing", "finishPurchase"}) engine::setJavaStandIn(method, nullptr);
    }

private:
    // ---- The store, which may know the player on both phones, or by another name on each ----

    // Files with the name of an order: what was sold, and when what is not finished will be paid.
    const std::string sold = server.state + "sold/", unfinished = server.state + "unfinished/";
    bool _knowsBothPhones = true;
    bool _namesBuyers = false;  // in the receipts, as it does unless a promo code has paid
    // Whether the packs hold less from day to day. An old phone may bring what they hold now, and the rest comes as a
    // gift.
    bool _packsShrink = false;
    const std::int64_t _birth = PWUtils::TimeUtil::getNow();

    struct Sale {
        std::string product, phone;
        long coins = 0, presents = 0;
        std::string buyer = {};  // her ID, if it names buyers
    };
    Sale saleOf(const std::string& order) const {
        Sale sale;
        std::istringstream(*engine::readText(sold + order)) >> sale.product >> sale.phone >> sale.coins >>
            sale.presents >> sale.buyer;
        return sale;
    }
    void note(const std::string& order, const Sale& sale) const {
        std::ostringstream line;
        line << sale.product << ' ' << sale.phone << ' ' << sale.coins << ' ' << sale.presents << ' ' << sale.buyer;
        engine::writeFile(sold + order, line.str());
    }
    std::vector<std::string> orders() const { return engine::filesIn(sold); }
    std::vector<std::string> openOrders() const {  // of whom it knows on this phone
        std::vector<std::string> open = engine::filesIn(unfinished);
        std::erase_if(
            open, [this](auto& order) { return !_knowsBothPhones && saleOf(order).phone != engine::writablePath(); });
        return open;
    }
    std::optional<std::string> openOrderOf(const std::string& product) const {
        for (const std::string& order : openOrders())
            if (saleOf(order).product == product) return order;
        return {};
    }

    // The store may answer at once, never, or some days later. It sells nothing twice that is still to be paid: then
    // the first offer holds.
    void sell(const std::string& product) {
        const std::int64_t now = PWUtils::TimeUtil::getNow();
        const auto pack = PurchaseService::getPurchaseInfo(product);
        const Sale sale{product, engine::writablePath(), pack->getCoins(),
                        std::ssize(gachas()->getCoinBonusItemList(pack->type, now)),
                        _namesBuyers ? game()->getSID() : ""};
        if (const auto open = openOrderOf(product)) {
            say("the store has yet to finish " + *open);
            return engine::post([] { bridge::execCancelledCB(); });
        }
        // Of two offers that are open by two names, nothing tells which is paid, and which never.
        const bool isOpenElsewhere = std::ranges::any_of(engine::filesIn(unfinished),
                                                         [&](auto& order) { return saleOf(order).product == product; });
        if (!isOpenElsewhere && chance(0.1)) {
            say("she does not buy " + product);
            return engine::post([] { bridge::execCancelledCB(); });
        }
        const std::string order = std::to_string(1 + orders().size());
        const int days = chance(0.6) ? 0 : 1 + pick(5);
        say("the store sells " + product + " with " + std::to_string(sale.coins) + " coins and " +
            std::to_string(sale.presents) + " presents, paid in " + std::to_string(days) + " days, as " + order);
        note(order, sale);
        engine::writeFile(unfinished + order, std::to_string(now + days * 86'400));
        if (days > 0) return engine::post([] { bridge::execFailedCB(); });
        if (chance(0.1)) return;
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
        for (const std::string& order : openOrders())
            if (isPaid(order)) {
                say("the store delivers " + order);
                deliver(order);
                isAnyPaid = true;
            }
        return isAnyPaid;
    }
    // The player gets her money back, and the support takes the coins, or sees to it that the receipt never brings any.
    void refund(const std::string& order) {
        if (!isPaid(order)) return;
        Sale sale = saleOf(order);
        server::Player player = atServer();
        const bool hasCome =
            std::ranges::any_of(player.purchases, [&](auto& purchase) { return purchase.starts_with(order + " "); });
        if (hasCome)
            player.paidCoins -= sale.coins;
        else
            player.purchases.push_back(order + " 0");
        server::Players(server.state, "").save(player);
        say("the store refunds " + order);
        sale.coins = 0;
        note(order, sale);
    }
    void fetchTables() override {  // at each start
        const std::int64_t days = (PWUtils::TimeUtil::getNow() - _birth) / 86'400;
        change<VirtualCoinEntity>("bonus = " + std::to_string(_packsShrink ? std::max(0L, 30 - days) : 0), "1");
        if (!orders().empty() && allRows<PlayerCoinDealEntity>().empty() && chance(0.1)) refund(oneOf(orders()));
        deliverAll();
    }

    // ---- The player ----

    void begin() override {
        _knowsBothPhones = chance(0.5);
        _namesBuyers = chance(0.5);
        _packsShrink = _knowsBothPhones && chance(0.5);
        fetchTables();
        _coins = coinsLeft() + eaten() * price();
        buyPack();  // for the newcomer on her next phone to find
    }

    static ShopItemDTO offer() {
        for (const ShopItemDTO& offer : shop()->getShopItemDetailList())
            if (offer.id == Goods::of(GoodsCode::oden).shopItem) return offer;
        return {};
    }
    static int price() { return offer().detail.cost / offer().detail.amount; }
    static long eaten() { return static_cast<long>(game()->getItemSvc()->getCount(GoodsCode::oden)); }
    long coinsLeft() const { return atServer().paidCoins + atServer().freeCoins; }

    void play() override {
        common()->onExecSceneTransition();
        if (chance(0.05)) DataMigrationService::getInstance()->generateMigrationID([](auto) {});  // and never uses it
        if (deliverAll()) attempt([] { coins()->finishOpenDeals({}); });
        coins()->getCoinAmountFromServer(StageId::Shop, {});
        settle();
        if (!coins()->isCoinCountCached()) return;
        if (chance(0.4)) {
            buyPack();
        } else {
            const ShopItemDTO dish = offer();
            const CoinShares shares = coins()->getShares(dish.detail.cost);
            if (shares.lacking > 0) return;
            say("buys oden");
            attempt([&] { coins()->useAddupCoins(shares.paid, shares.free, *shop()->purchaseShopItem(dish), {}); });
        }
    }

    void buyPack() {
        const auto sales = gachas()->getSaleCoinPriceList();
        VirtualCoinEntity pack = oneOf(gachas()->getCoinPriceList());
        if (!sales.empty() && chance(0.3)) pack = oneOf(sales);
        // Killed between two offers, or on two phones, the game may know another one than the store.
        const bool isAskedAgain = openOrderOf(PurchaseService::getPurchaseItemId(pack.type)).has_value();
        if (isAskedAgain && (suffers(Killed) || hasSuffered(Moved))) return;
        attempt([&] { coins()->earnPCoin(pack, {}); });
    }

    // ---- The promise ----

    void checkAtLast() override {
        engine::shiftDeviceTime(7 * 86'400);  // until all is paid
        if (hasSuffered(Moved)) lookAtOtherPhone();
        launch();
        long expected = _coins, presents = 0, paidBack = 0;  // whose presents may have come or not
        for (const std::string& order : orders()) {
            const Sale sale = saleOf(order);
            expected += sale.coins;
            (sale.coins > 0 ? presents : paidBack) += sale.presents;
        }
        long given = 0;  // what the receipt did not bring
        for (const PlayerGiftBoxEntity& gift : game()->_playerGiftBoxList)
            if (gift.type == GoodsCode::coin && !gift.is_received) given += gift.amount;
        const long had = coinsLeft() + eaten() * price() + given;
        if (_packsShrink && hasSuffered(Moved))
            EXPECT_GE(had, expected);  // an old phone may know an earlier offer
        else
            EXPECT_EQ(had, expected);
        const long boxed =
            std::ranges::count(game()->_playerGiftBoxList, static_cast<int>(tamberlink::GCoinID::CoinPurchase),
                               &PlayerGiftBoxEntity::gcoin_type);
        EXPECT_GE(boxed, presents);
        EXPECT_LE(boxed, presents + paidBack);
    }
    long _coins = 0;
};

}  // namespace

TEST_F(PackLives, EachPackThatIsPaidComesOnce) {
    // The campaign of presents for a pack.
    change<AnnounceEntity>("unlock_dow = '月,木,土', unlock_s_date = '', unlock_e_date = '2099/1/1'", "id = 5");
    change<TotalCompEntity>("item_id = 3", "1");  // or gifts would bring coins, too
    live();
}

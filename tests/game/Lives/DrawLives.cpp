#include "DataModel/Login/LoginBonusEntity.h"
#include "DataModel/Shop/PlayerGachaItemHistoryEntity.h"
#include "DataModel/Shop/PlayerGiftBoxEntity.h"
#include "DataModel/Shop/TotalCompEntity.h"
#include "Lives.h"
#include "Service/Game/DataUtil.h"
#include "Service/Login/LoginBonusService.h"
#include "Service/Room/RoomService.h"
#include "Service/Shop/GachaService.h"
#include "Service/Shop/GiftBoxService.h"
#include "Service/Shop/ShopService.h"

namespace {

// The player pays once for each draw of a gacha, gets its items and extras once, and sees them. One cheap draw is
// possible each day. Ten items that are drawn together contain a rare one. Each step of a step-up gacha can be drawn
// once. An item can be sold if the player has two.
class DrawLives : public Lives {
    using Kind = GachaDraw::Kind;
    using Drawn = PlayerGachaItemHistoryEntity;
    using Item = std::pair<int, int>;               // type and id
    static constexpr int lucky = 5, furniture = 6;  // ids of gachas; "lucky" can be drawn once a day
    static constexpr std::array itemsAtStep{0, 1, 3, 5};

    long coinsLeft() const { return playerAtServer().paidCoins + playerAtServer().freeCoins; }

    void begin() override {
        server::Player player = playerAtServer();
        player.paidCoins = 5'000;
        player.freeCoins = 10'000;
        server::Players(server.state, "").save(player);
        _coinsAtStart = coinsLeft();
        _dayEnds.clear();
        _seen.clear();
    }

    void enterShop() {
        common()->onExecSceneTransition();
        if (game()->getLoginBonusSvc()->canGetBonus()) {
            common()->sendLogsInLoginBonusScene();
            game()->getLoginBonusSvc()->updateLoginStatus();
        }
        gachas()->updatePlayerGachaHistoryToComfirmed(gachas()->getActiveGachaList());
        coins()->getCoinAmountFromServer(StageId::Shop, {});
        awaitAnswers();
        const bool isNewDay = _dayEnds.insert(common()->getTomorrowRecoverTime()).second;
        const bool isDayRegular = !hasHappened(Abroad);  // a change of the time zone moves the day's end
        if (isNewDay && isDayRegular) { EXPECT_TRUE(gachas()->canStartDailyGacha(lucky)); }
    }

    void draw(int gachaId, Kind kind) {
        const auto gacha = gachas()->getGacha(gachaId);
        const auto step = gachas()->getCurrentStep(gachaId).value_or(StepGachaBaseEntity());
        const int price = kind == Kind::Ten ? gacha.coin_10 : kind == Kind::Step ? step.price_of_coin : gacha.coin;
        const CoinShares shares = coins()->getShares(price, kind == Kind::Daily && gachaId != lucky);
        const auto purchase = gachas()->drawGacha(gachaId, kind);
        if (!purchase || shares.lacking > 0) return;
        log("draws " + std::to_string(purchase->yields.size()) + " for " + std::to_string(price));
        attempt([&] { coins()->useAddupCoins(shares.paid, shares.free, *purchase, {}); });
    }

    bool showUnseenDraw() {
        if (!gachas()->loadOldestUnseenDraw()) return false;
        for (const GachaItemDTO& item : gachas()->lastDraw.items)
            ++_seen[{static_cast<int>(item.type), item.getCommonMakeOverItemEntity().id}];
        gachas()->markDrawSeen();
        return true;
    }

    void play() override {
        enterShop();
        if (!coins()->isCoinCountCached()) return;
        const auto drawn = allRows<Drawn>();
        switch (randomBelow(7)) {
        case 0: return draw(lucky, Kind::Daily);
        case 1: return draw(furniture, Kind::Daily);
        case 2: return draw(furniture, Kind::Single);
        case 3: return draw(furniture, Kind::Ten);
        case 4: return draw(furniture, Kind::Step);
        case 5: showUnseenDraw(); return;
        default:
            if (drawn.empty()) return;
            log("sells");
            attempt([&] { shop()->sell(itemOf(randomOf(drawn)), {}); });
        }
    }

    static MakeOverItemDTO itemOf(const Drawn& row) {
        return ZutaUtils::DataUtil::getMOItem(MakeOverItemType(row.item_type), row.item_id);
    }
    static int priceOf(const Drawn& row) {
        const auto gacha = gachas()->getGacha(row.gacha_id);
        if (row.gacha_type == Drawn::Single) return gacha.coin;
        if (row.gacha_type == Drawn::Ten) return gacha.coin_10 / 10;
        const auto step = gachas()->getStepUpGachaBaseInfoList(row.gacha_id).at(row.step_phase - 1);
        return step.price_of_coin / step.gacha_count_at_once;
    }

    void checkAlways() override {
        std::vector<int> rarities;  // of the items that were drawn in tens
        std::map<int, int> steps;   // how many items were drawn at each step of the step-up gacha
        int luckyDraws = 0;
        for (const Drawn& row : allRows<Drawn>()) {
            if (row.gacha_type == Drawn::Ten) rarities.push_back(itemOf(row).getRarity());
            if (row.gacha_type == Drawn::Step) ++steps[row.step_phase];
            luckyDraws += row.gacha_id == lucky;
        }
        const std::size_t tens = rarities.size() / 10;
        for (std::size_t ten = 0; ten < tens; ++ten) {
            const int* items = &rarities[ten * 10];
            const auto rareItems = std::count_if(items, items + 10, [](int rarity) { return rarity > 1; });
            EXPECT_GE(rareItems, ten == 0 ? 4 : 1) << "the first ten items contain more rare ones";
        }
        const auto extras = 2 * luckyDraws + static_cast<long>(tens) + steps[3] / itemsAtStep[3];
        const auto isExtra = [](const PlayerGiftBoxEntity& gift) {
            return gift.gcoin_type == static_cast<int>(tamberlink::GCoinID::Gacha) ||
                   gift.gcoin_type == static_cast<int>(tamberlink::GCoinID::StepGacha);
        };
        EXPECT_EQ(std::ranges::count_if(allRows<PlayerGiftBoxEntity>(), isExtra), extras);

        // If the server carries out a draw late, the player may have repeated it meanwhile, and gets both.
        if (hasHappened(Late)) return;
        EXPECT_LE(luckyDraws, std::ssize(_dayEnds));
        for (const auto& [step, items] : steps) EXPECT_LE(items, itemsAtStep.at(step));
    }

    void checkAtEnd() override {
        enterShop();
        while (showUnseenDraw()) {}
        std::map<Item, int> drawn;
        long expectedCoins = _coinsAtStart;
        for (const Drawn& row : allRows<Drawn>()) {
            expectedCoins -= priceOf(row);
            ++drawn[{row.item_type, row.item_id}];
        }
        for (const auto& [key, count] : drawn) {
            const auto item = ZutaUtils::DataUtil::getMOItem(MakeOverItemType(key.first), key.second);
            EXPECT_GE(_seen[key], count);
            EXPECT_GT(rooms()->getTotalCount(item), 0);
            const int sold = count - rooms()->getTotalCount(item);
            expectedCoins += sold * item.getCommonMakeOverItemEntity().earnings;
        }
        EXPECT_GE(coinsLeft(), expectedCoins);
        // If the server carries out a sale late, the player may have repeated it meanwhile, and gets the coins twice.
        if (!hasHappened(Late)) { EXPECT_EQ(coinsLeft(), expectedCoins); }
    }

    long _coinsAtStart = 0;
    std::set<std::int64_t> _dayEnds;  // of all days on which the player came to the shop
    std::map<Item, int> _seen;        // how often each item was shown
};

}  // namespace

TEST_F(DrawLives, EachDrawIsPaidOnceAndComesOnce) {
    changeRows<GachaBaseEntity>("coin = daily_coin", "id = 6");
    // So that all coins and items come from draws and sales, none from gifts.
    changeRows<LoginBonusEntity>("item_type = 'M'", "1");
    changeRows<TotalCompEntity>("item_id = 3", "1");
    playLives();
}

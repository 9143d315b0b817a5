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

// Each draw is paid once, comes once with its extras, and is seen. One a day is cheap, of ten at least one is rare, and
// each step comes once. What came twice can be sold.
class DrawLives : public Lives {
    using Kind = GachaDraw::Kind;
    using Drawn = PlayerGachaItemHistoryEntity;
    using Thing = std::pair<int, int>;               // its type and id
    static constexpr int lucky = 5, furniture = 6;   // the first of them can be drawn once a day
    static constexpr std::array atStep{0, 1, 3, 5};  // so many things come at once

    long coinsLeft() const { return atServer().paidCoins + atServer().freeCoins; }

    void begin() override {
        server::Player player = atServer();
        player.paidCoins = 5'000, player.freeCoins = 10'000;
        server::Players(server.state, "").save(player);
        _coins = coinsLeft();
        _days.clear(), _seen.clear();
    }

    void enterShop() {
        common()->onExecSceneTransition();
        if (game()->getLoginBonusSvc()->canGetBonus()) {
            common()->sendLogsInLoginBonusScene();
            game()->getLoginBonusSvc()->updateLoginStatus();
        }
        gachas()->updatePlayerGachaHistoryToComfirmed(gachas()->getActiveGachaList());
        coins()->getCoinAmountFromServer(StageId::Shop, {});
        settle();
        const bool isNewDay = _days.insert(common()->getTomorrowRecoverTime()).second;
        EXPECT_TRUE(!isNewDay || gachas()->canStartDailyGacha(lucky) || hasSuffered(Abroad));  // days vary on a journey
    }

    void draw(int gachaId, Kind kind) {
        const auto gacha = gachas()->getGacha(gachaId);
        const auto step = gachas()->getCurrentStep(gachaId).value_or(StepGachaBaseEntity());
        const int price = kind == Kind::Ten ? gacha.coin_10 : kind == Kind::Step ? step.price_of_coin : gacha.coin;
        const CoinShares shares = coins()->getShares(price, kind == Kind::Daily && gachaId != lucky);
        const auto purchase = gachas()->drawGacha(gachaId, kind);
        if (!purchase || shares.lacking > 0) return;
        say("draws " + std::to_string(purchase->yields.size()) + " for " + std::to_string(price));
        attempt([&] { coins()->useAddupCoins(shares.paid, shares.free, *purchase, {}); });
    }

    bool look() {
        if (!gachas()->takeUpUnseenDraw()) return false;
        for (const GachaItemDTO& item : gachas()->lastDraw.items)
            ++_seen[{static_cast<int>(item.type), item.getCommonMakeOverItemEntity().id}];
        gachas()->setDrawSeen();
        return true;
    }

    void play() override {
        enterShop();
        if (!coins()->isCoinCountCached()) return;
        const auto drawn = allRows<Drawn>();
        switch (pick(7)) {
        case 0: return draw(lucky, Kind::Daily);
        case 1: return draw(furniture, Kind::Daily);
        case 2: return draw(furniture, Kind::Single);
        case 3: return draw(furniture, Kind::Ten);
        case 4: return draw(furniture, Kind::Step);
        case 5: return void(look());
        default:
            if (drawn.empty()) return;
            say("sells");
            attempt([&] { shop()->sell(thing(oneOf(drawn)), {}); });
        }
    }

    static MakeOverItemDTO thing(const Drawn& row) {
        return ZutaUtils::DataUtil::getMOItem(MakeOverItemType(row.item_type), row.item_id);
    }
    static int priceOf(const Drawn& row) {
        const auto gacha = gachas()->getGacha(row.gacha_id);
        if (row.gacha_type == Drawn::Single) return gacha.coin;
        if (row.gacha_type == Drawn::Ten) return gacha.coin_10 / 10;
        const auto step = gachas()->getStepUpGachaBaseInfoList(row.gacha_id).at(row.step_phase - 1);
        return step.price_of_coin / step.gacha_count_at_once;
    }

    void checkNow() override {
        std::vector<int> tens;  // how rare their things are
        std::map<int, int> steps;
        int cheap = 0;
        for (const Drawn& row : allRows<Drawn>()) {
            if (row.gacha_type == Drawn::Ten) tens.push_back(thing(row).getRarity());
            if (row.gacha_type == Drawn::Step) ++steps[row.step_phase];
            cheap += row.gacha_id == lucky;
        }
        for (std::size_t ten = 0; ten < tens.size() / 10; ++ten) {
            const auto rare = std::count_if(&tens[ten * 10], &tens[ten * 10] + 10, [](int stars) { return stars > 1; });
            EXPECT_GE(rare, ten == 0 ? 4 : 1) << "the first ten promise more";
        }
        auto extras = 2 * cheap + std::ssize(tens) / 10 + steps[3] / atStep[3];
        for (const PlayerGiftBoxEntity& gift : allRows<PlayerGiftBoxEntity>())
            extras -= gift.gcoin_type == static_cast<int>(tamberlink::GCoinID::Gacha) ||
                      gift.gcoin_type == static_cast<int>(tamberlink::GCoinID::StepGacha);
        EXPECT_EQ(extras, 0);

        if (hasSuffered(Late)) return;  // who pays again before the first payment has arrived gets both
        EXPECT_LE(cheap, std::ssize(_days));
        for (const auto& [step, things] : steps) EXPECT_LE(things, atStep.at(step));
    }

    void checkAtLast() override {
        enterShop();
        while (look()) {}
        std::map<Thing, int> counts;
        long left = _coins;
        for (const Drawn& row : allRows<Drawn>()) {
            left -= priceOf(row);
            ++counts[{row.item_type, row.item_id}];
        }
        for (const auto& [which, count] : counts) {
            const auto item = ZutaUtils::DataUtil::getMOItem(MakeOverItemType(which.first), which.second);
            EXPECT_GE(_seen[which], count);
            EXPECT_GT(rooms()->getTotalCount(item), 0);
            left += (count - rooms()->getTotalCount(item)) * item.getCommonMakeOverItemEntity().earnings;
        }
        EXPECT_GE(coinsLeft(), left);
        if (!hasSuffered(Late)) { EXPECT_EQ(coinsLeft(), left); }  // who also sells again is paid twice
    }

    long _coins = 0;
    std::set<std::int64_t> _days;  // on which she came, by their ends
    std::map<Thing, int> _seen;
};

}  // namespace

TEST_F(DrawLives, EachDrawIsPaidOnceAndComesOnce) {
    change<GachaBaseEntity>("coin = daily_coin", "id = 6");
    // The gift box holds neither coins nor things.
    change<LoginBonusEntity>("item_type = 'M'", "1");
    change<TotalCompEntity>("item_id = 3", "1");
    live();
}

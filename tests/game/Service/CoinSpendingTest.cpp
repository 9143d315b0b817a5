#include "Scene/ShopGame.h"
#include "Service/Shop/CoinService.h"

using namespace engine;
using Events = std::vector<std::string>;

TEST_F(ShopGame, EachPurchaseWithCoinsSendsItsEventsToTheStatistics) {
    Events sent;
    setJavaStandIn("trackInAppActivity", [&](auto& words) {
        sent.push_back(std::get<std::string>(words[0]) + " " + std::get<std::string>(words[1]));
        return JavaValue();
    });
    gachas()->updatePlayerGachaHistoryToComfirmed(gachas()->getActiveGachaList());
    auto draw = [](Gacha gacha, GachaDraw::Kind kind) { return gachas()->drawGacha(gacha, kind).value(); };
    using enum GachaDraw::Kind;
    const std::pair<CoinPurchase, Events> cases[] = {
        {{2}, {"useCoin ticket-1"}},
        {{800'001, 3}, {"useCoin goldDice-3"}},
        {{800'005, 10}, {"useCoin ticketAtShop-10"}},
        {{800'006, 500}, {"useCoin moneyAtShop-500"}},
        {{100'007}, {"useCoin furniture", "furniture 100007-coin"}},
        {{200'002}, {"useCoin bg", "furniture 200002-coin"}},
        {{300'001}, {"useCoin poster", "furniture 300001-coin"}},
        {{400'001}, {"useCoin roomExtend", "furniture 400001-coin"}},
        {{500'002}, {"furniture 500002-ticket", "useCoin roomAdd", "furniture 500002-coin"}},
        {draw(Furniture, Daily),
         {"gachaType_6_PCoinOnly 1", "gachaType_6 1", "gachaCount_6 1", "useCoin gacha", "gacha 6"}},
        {draw(Furniture, Ten), {"gachaType_6 10", "gachaCount_6_10 1", "useCoin gacha", "gacha 6"}},
        {draw(Festival, Step), {"gachaType_7_Step 1", "useCoin gacha"}},
    };
    for (auto& [purchase, expected] : cases) {
        sent.clear();
        coins()->useAddupCoins(0, 1, purchase, {});
        player.wait(1);
        EXPECT_EQ(sent, expected);
    }
    setJavaStandIn("trackInAppActivity", nullptr);
}

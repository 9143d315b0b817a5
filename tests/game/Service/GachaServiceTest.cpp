#include "Service/Shop/GachaService.h"
#include "DataModel/DAO/Saving.h"
#include "DataModel/Rows.h"
#include "DataModel/Shop/PlayerGachaHistoryEntity.h"
#include "DataModel/Shop/PlayerGachaItemHistoryEntity.h"
#include "DataModel/Shop/PlayerGiftBoxEntity.h"
#include "DataModel/Shop/PlayerPurchaseEntity.h"
#include "GameFixture.h"
#include "Service/Room/FurnitureService.h"
#include "Service/Server/Obfuscation.h"
#include "Service/Shop/ShopService.h"
#include "Utils/StringUtil.h"
#include "Utils/TimeUtil.h"

using Kind = GachaDraw::Kind;
using Items = std::vector<GachaItemDTO>;
using testing::Each;
using testing::Field;
using testing::FloatEq;
using testing::SizeIs;

namespace {

class GachaServiceTest : public GameFixture {
protected:
    GachaServiceTest() {
        master["bg"] = {{{"id", "1"}}};
        for (int rarity = 0; rarity <= 3; ++rarity)
            master["furniture"].push_back({{"id", std::to_string(rarity + 1)}, {"rarity", std::to_string(rarity)}});
        master["gacha_base"] = {{{"id", "7"}, {"type", "1"}, {"coin_10", "30"}, {"gacha10_rarity", "2"}}};
        master["gacha_base"][0]["image_path"] = "gacha_lucky";
    }
    RowMap& addPrize(int furniture, const std::string& weight) {
        std::string id = std::to_string(100 - furniture);  // not the furniture's id, so that a mix-up of the two shows
        return master["gacha_item"].emplace_back(
            RowMap{{"id", id}, {"gacha_id", "7"}, {"item_id", std::to_string(furniture)}, {"prob", weight}});
    }
    GachaService* start() {
        startGame();
        PlayerPurchaseEntity player;
        player.user_id = "u1";
        player.token = "token";
        PlayerDAO<PlayerPurchaseEntity>::getInstance()->addRecord(player);
        gachas()->updatePlayerGachaHistoryToComfirmed(gachas()->getActiveGachaList());
        return gachas();
    }
    void setCoinsAtServer(int paid, int free) {
        replies["/api/gtu"] = replies["/api/sp"] = reply({{"td", "u1"},
                                                          {"sid", ""},
                                                          {"tn", PWUtils::StringUtil::encryptText("token")},
                                                          {"cn", makeObfuscatedString(paid, "token")},
                                                          {"fcn", makeObfuscatedString(free, "token")}});
    }
    void pay(const CoinPurchase& purchase, int paidLeft, int freeLeft) {
        setCoinsAtServer(paidLeft, freeLeft);
        GameManager::getInstance()->getCoinSvc()->useAddupCoins(0, 30, purchase, {});
        awaitAnswers();
    }
    static PlayerGachaHistoryEntity history() { return rowOrBlank<PlayerGachaHistoryEntity>(7); }
    static std::size_t ownedPieces() { return furnishings()->getPlayerFurnitureEntityList().size(); }
    static std::vector<int> rarities(const Items& items) {
        std::vector<int> list;
        for (const GachaItemDTO& item : items) list.push_back(item.getRarity());
        return list;
    }
};

}  // namespace

TEST_F(GachaServiceTest, ItemsAreDrawnWithTheProbabilitiesThatTheListShows) {
    addPrize(1, "1");
    addPrize(2, "1");
    addPrize(3, "2");
    addPrize(4, "96")["unlock_e_date"] = "2001/1/1";
    auto* gachas = start();
    auto items = gachas->getGachaItemInfoList(7);
    std::map<int, float> chances;
    for (const GachaItemDTO& item : items) chances[item.furniture.id] = item.percent;
    EXPECT_EQ(chances, (std::map<int, float>{{1, 25}, {2, 25}, {3, 50}}));

    // The deviation of a count with a chance of 50 %. For any other chance, it is smaller.
    constexpr int draws = 20'000, standardDeviation = 71;
    std::map<int, int> counts;
    for (int i = 0; i < draws; ++i) ++counts[gachas->selectItems(7, Kind::Single, items).at(0).furniture.id];
    for (auto [id, chance] : chances) EXPECT_NEAR(counts[id], draws * chance / 100, 6 * standardDeviation) << id;
}

TEST_F(GachaServiceTest, TenItemsIncludeTheGuaranteedOneAndAtFirstTheCampaignsRareOnes) {
    addPrize(1, "1");
    addPrize(4, "0.5")["is_event_gacha_item"] = "1";
    constexpr int ofNoEvent = 5;
    master["furniture"].push_back({{"id", std::to_string(ofNoEvent)}, {"rarity", "3"}});
    addPrize(ofNoEvent, "0.5");
    // Furniture 2 and 3 are candidates for the guaranteed item. But it needs the rarity 2 (gacha10_rarity), which only
    // furniture 3 has.
    for (auto [furniture, chance] : {std::pair{2, "99"}, {3, "1"}}) {
        RowMap& target = addPrize(furniture, "0");
        target["gacha10_target"] = "1";
        target["guarantee_prob"] = chance;
    }
    master["gacha_10_bonus"] = {{{"id", "1"}, {"gacha_id", "7"}, {"target_rarity", "3"}, {"target_count", "9"}}};
    master["gacha_10_bonus"][0]["scope_of_items"] = "1";
    auto* gachas = start();
    auto first = gachas->drawGacha(7, Kind::Ten);
    ASSERT_TRUE(first);
    first->grant();
    EXPECT_EQ(rarities(gachas->lastDraw.items), (std::vector{3, 3, 3, 3, 3, 3, 3, 3, 3, 2}));
    EXPECT_THAT(first->yields, Each(Field(&ServerItem::code, testing::Ne(100'000 + ofNoEvent))));
    EXPECT_EQ(std::ranges::count(gachas->lastDraw.items, true, &GachaItemDTO::isNewItem), 2);
    EXPECT_EQ(history().gacha10Count, 1);

    gachas->drawGacha(7, Kind::Ten)->grant();
    auto later = gachas->lastDraw.items;
    EXPECT_EQ(std::ranges::count(later, GachaSelectedType::Normal, &GachaItemDTO::selectedType), 9);
    EXPECT_EQ(later.back().getRarity(), 2);
    EXPECT_TRUE(std::ranges::is_sorted(later.begin(), later.end() - 1, {}, &GachaItemDTO::getRarity));
}

TEST_F(GachaServiceTest, WithoutItemsOfAGuaranteedRarityOtherItemsComeInstead) {
    addPrize(1, "1");
    master["gacha_10_bonus"] = {{{"id", "1"}, {"gacha_id", "7"}, {"target_rarity", "3"}, {"target_count", "4"}}};
    master["step_gacha_base"] = {{{"id", "5"},
                                  {"gacha_id", "7"},
                                  {"step_count", "1"},
                                  {"gacha_count_at_once", "3"},
                                  {"target_rarity", "2"},
                                  {"target_count", "1"}}};
    auto* gachas = start();
    EXPECT_THAT(gachas->drawGacha(7, Kind::Ten)->yields, SizeIs(10));
    EXPECT_THAT(gachas->drawGacha(7, Kind::Step)->yields, SizeIs(3));
}

TEST_F(GachaServiceTest, TheItemsOfAStepAreDrawnFirstAndGrantedWhenTheyArePaid) {
    addPrize(1, "1000");
    addPrize(2, "1000");
    addPrize(3, "1");
    // The first step has odds of its own: only furniture 3 can be drawn, the prize with the id 97.
    master["step_gacha_base"] = {
        {{"id", "5"}, {"gacha_id", "7"}, {"step_count", "1"}, {"gacha_count_at_once", "3"}, {"gacha_prob_rate", "2"}}};
    master["step_gacha_item_prob"] = {
        {{"id", "1"}, {"gacha_item_id", "97"}, {"step_count", "1"}, {"step_item_prob", "4"}}};
    master["step_gacha_base"].push_back({{"id", "6"},
                                         {"gacha_id", "7"},
                                         {"step_count", "2"},
                                         {"gacha_count_at_once", "1"},
                                         {"target_rarity", "2"},
                                         {"target_count", "1"}});
    master["step_gacha_bonus_item"] = {
        {{"id", "1"}, {"step_gacha_id", "5"}, {"item_type", "T"}, {"param", "8"}, {"text", "Step!"}},
        {{"id", "2"}, {"step_gacha_id", "6"}, {"item_type", "T"}, {"param", "9"}}};
    auto* gachas = start();
    for (const GachaItemDTO& item : gachas->getStepGachaItemInfoList(7))
        EXPECT_THAT(item.percent, FloatEq(item.furniture.id == 3 ? 100 : 0));

    auto step = gachas->drawGacha(7, Kind::Step);
    ASSERT_TRUE(step);
    EXPECT_EQ(step->itemCode, 10'100'007);
    EXPECT_THAT(step->yields, AllOf(SizeIs(3), Each(Field(&ServerItem::code, 100'003))));
    EXPECT_EQ(ownedPieces(), 0u);
    EXPECT_EQ(history().stepGachaCount, 0);

    GameManager::getInstance()->_playerGachaHistoryMap.remove({7});  // older versions had no row before the first draw
    step->grant();
    EXPECT_EQ(ownedPieces(), 3u);
    EXPECT_EQ(history().stepGachaCount, 1);
    EXPECT_EQ(gachas->lastDraw.bonuses.at(0).displayName, "タンディチケ8枚");
    EXPECT_EQ(PlayerDAO<PlayerGachaItemHistoryEntity>::getInstance()->getAllData().at(2)["step_phase"], "1");
    const auto& gifts = GameManager::getInstance()->_playerGiftBoxList;
    ASSERT_EQ(gifts.size(), 1u);
    EXPECT_EQ(gifts[0].type + std::to_string(gifts[0].amount) + gifts[0].message, "T8Step!");
    gachas->drawGacha(7, Kind::Step)->grant();
    EXPECT_THAT(rarities(gachas->lastDraw.items), ElementsAre(2)) << "the second step guarantees this rarity";
    EXPECT_EQ(gachas->lastDraw.bonuses.at(0).param, 9);
    EXPECT_FALSE(gachas->drawGacha(7, Kind::Step));  // there are only two steps
    step->grant();                                   // a late second payment for the first step
    EXPECT_EQ(history().stepGachaCount, 2);
}

TEST_F(GachaServiceTest, ABonusForTenItemsDoesNotComeWithASingleOne) {
    master["gacha_base"][0]["bonus_group_10"] = "3";
    master["gacha_bonus"] = {{{"id", "1"}, {"bonus_group", "3"}, {"item_type", "T"}},
                             {{"id", "2"}, {"item_type", "T"}}};
    auto* gachas = start();
    EXPECT_THAT(gachas->getGachaBonusDTOList(7, /*isTen=*/true), SizeIs(1));
    EXPECT_THAT(gachas->getGachaBonusDTOList(7, /*isTen=*/false), SizeIs(0));
}

TEST_F(GachaServiceTest, TheDailyDrawIsPossibleAgainOnTheNextDay) {
    addPrize(1, "1");
    auto* gachas = start();
    auto dailyDraw = gachas->drawGacha(7, Kind::Daily);
    ASSERT_TRUE(dailyDraw);
    EXPECT_TRUE(gachas->canStartDailyGacha(7));
    dailyDraw->grant();
    EXPECT_FALSE(gachas->drawGacha(7, Kind::Daily));
    EXPECT_TRUE(gachas->drawGacha(7, Kind::Single));
    GameManager::getInstance()->clearDailyGachaFlgs();  // as the login bonus does, also later on the same day
    EXPECT_FALSE(gachas->drawGacha(7, Kind::Daily));
    constexpr double day = 86400;
    engine::shiftDeviceTime(day);
    GameManager::getInstance()->clearDailyGachaFlgs();
    EXPECT_FALSE(history().has_purchased_daily_gacha);
    EXPECT_TRUE(gachas->drawGacha(7, Kind::Daily));
    dailyDraw->grant();  // yesterday's draw, paid late, does not use up today's
    EXPECT_TRUE(gachas->drawGacha(7, Kind::Daily));
}

TEST_F(GachaServiceTest, TheHintThatAFewCoinsAreMissingIsShownEveryThirdTime) {
    addPrize(1, "1");
    master["gacha_base"][0].insert({{"coin", "30"}, {"coin_10", "280"}});
    master["room_param"] = {
        {{"id", "1"}, {"purchase_coin_appeal_count", "10"}, {"purchase_coin_appeal_interval", "3"}}};
    auto* gachas = start();
    GachaBaseEntity gacha = gachas->getActiveGachaList().at(0);
    EXPECT_FALSE(gachas->canShowCharaAppeal(gacha));  // the coin counts are unknown
    pay(*gachas->drawGacha(7, Kind::Single), 10, 20);
    EXPECT_EQ(ownedPieces(), 1u);
    gachas->resetNonpurchasableDisplayCount(7);
    EXPECT_FALSE(gachas->canShowCharaAppeal(gacha));  // the hint is only for players who lack a few coins
    pay(*gachas->drawGacha(7, Kind::Single), 5, 15);
    std::vector<bool> appeals;
    for (int look = 1; look <= 7; ++look) appeals.push_back(gachas->canShowCharaAppeal(gacha));
    EXPECT_EQ(appeals, (std::vector{true, false, false, true, false, false, true}));

    gacha.type = GachaType::Premiere;
    GameManager::getInstance()->_playerGachaHistoryMap.find(7)->has_purchased_daily_gacha = true;
    gachas->resetNonpurchasableDisplayCount(7);
    EXPECT_FALSE(gachas->canShowCharaAppeal(gacha)) << "today's only draw is used up";
}

TEST_F(GachaServiceTest, ASecondCopyIsSoldOnlyWhenTheServerPaysForIt) {
    addPrize(1, "1");
    auto* gachas = start();
    for (int copy = 0; copy < 2; ++copy) gachas->drawGacha(7, Kind::Single)->grant();
    const GachaItemDTO item = gachas->lastDraw.items.at(0);
    shop()->sell(item, {});
    awaitAnswers();
    EXPECT_EQ(ownedPieces(), 2u);
    EXPECT_EQ(takeMessageBoxCount(), 1);

    setCoinsAtServer(0, 40);
    replies["/api/scv"] = reply({{"fcn", makeObfuscatedString(45, "token")}});
    shop()->sell(item, {});
    awaitAnswers();
    EXPECT_EQ(coins()->getGCoinCount(), 45);
    EXPECT_EQ(ownedPieces(), 1u);
    takeRequests();
    shop()->sell(item, {});
    EXPECT_THAT(takeRequests(), SizeIs(0));
}

TEST_F(GachaServiceTest, FreeCoinsArePaidFirstUnlessOnlyPaidOnesAreAccepted) {
    start();
    pay({ItemCode::MapTickets}, 120, 800);
    struct {
        int price;
        bool isPaidOnly;
        CoinShares shares;
    } cases[] = {{500, false, {0, 500, 0}},
                 {850, false, {50, 800, 0}},
                 {1000, false, {200, 800, 80}},
                 {100, true, {100, 0, 0}},
                 {150, true, {150, 0, 30}}};
    for (auto& [price, isPaidOnly, shares] : cases)
        EXPECT_EQ(GameManager::getInstance()->getCoinSvc()->getShares(price, isPaidOnly), shares)
            << price << isPaidOnly;
}

TEST_F(GachaServiceTest, AGachaWithoutPrizesSellsNoDraws) {
    addPrize(1, "0");
    auto* gachas = start();
    for (Kind kind : {Kind::Single, Kind::Daily, Kind::Ten, Kind::Step}) EXPECT_FALSE(gachas->drawGacha(7, kind));
}

TEST_F(GachaServiceTest, EndedGachasAndSalesAreNotOffered) {
    addPrize(1, "1");
    addPrize(2, "1")["gacha_id"] = "8";
    master["gacha_base"].push_back({{"id", "8"}, {"type", "1"}, {"unlock_e_date", "2001/1/1"}});
    const auto sale = [](const char* id, const char* isOpen, const char* end) {
        return RowMap{
            {"id", id}, {"type", id}, {"purchase_count_limit", "1"}, {"is_open", isOpen}, {"unlock_e_date", end}};
    };
    master["virtual_coin_sale"] = {sale("7", "1", ""), sale("8", "0", ""), sale("9", "1", "2001/1/1")};
    master["virtual_coin_sale"].push_back(master["virtual_coin_sale"][0]);
    master["virtual_coin_sale"].back()["id"] = "10";
    auto* gachas = start();
    EXPECT_TRUE(gachas->drawGacha(7, Kind::Single));
    EXPECT_FALSE(gachas->drawGacha(8, Kind::Single));
    EXPECT_THAT(gachas->getActiveGachaList(), ElementsAre(Field(&GachaBaseEntity::id, 7)));
    EXPECT_THAT(gachas->getSaleCoinPriceList(), ElementsAre(Field(&VirtualCoinSaleEntity::type, 7)));
}

TEST_F(GachaServiceTest, APackOfCoinsBringsThePresentsOfAllOpenCampaigns) {
    master["announce"] = {{{"id", "1"}, {"unlock_e_date", "2001/1/1"}},
                          {{"id", "2"}, {"l_image_path", "of_a_newer_app.png"}},
                          {{"id", "3"}}};
    master["virtual_coin_bonus_base"] = {{{"id", "3"}, {"announce_id", "1"}},
                                         {{"id", "4"}, {"announce_id", "2"}},
                                         {{"id", "5"}, {"announce_id", "3"}, {"text", "New Year"}}};
    master["virtual_coin_bonus_item"] = {
        {{"id", "1"}, {"bonus_id", "3"}, {"coin_id", "2"}, {"item_type", "M"}, {"param", "1"}},
        {{"id", "2"}, {"bonus_id", "4"}, {"coin_id", "2"}, {"item_type", "M"}, {"param", "500"}},
        {{"id", "3"}, {"bonus_id", "4"}, {"coin_id", "1"}, {"item_type", "M"}, {"param", "1"}},
        {{"id", "4"}, {"bonus_id", "5"}, {"coin_id", "2"}, {"item_type", "T"}, {"param", "3"}}};
    auto* gachas = start();
    const auto now = PWUtils::TimeUtil::getNow();
    const auto announced = ElementsAre(Field(&BonusItemDTO::displayName, "お金500円"), Field(&BonusItemDTO::param, 3));
    EXPECT_TRUE(gachas->isInCoinBonusTerm());
    EXPECT_THAT(gachas->getCoinBonusItemList(2, now), announced);
    gachas->earnCoinBonusIfPossible(2, now);
    ASSERT_THAT(GameManager::getInstance()->_playerGiftBoxList, SizeIs(2));
    EXPECT_EQ(GameManager::getInstance()->_playerGiftBoxList[1].message, "New Year");

    db::stopSaving();
    EXPECT_EQ(gachas->loadUnseenCoinBonus(), std::nullopt) << "shown now, it would be shown again at each start";
    db::resumeSaving();
    EXPECT_THAT(gachas->loadUnseenCoinBonus(), Optional(announced));
    gachas->markCoinBonusSeen();
    EXPECT_EQ(gachas->loadUnseenCoinBonus(), std::nullopt);
}

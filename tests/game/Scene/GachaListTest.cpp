#include "Csb/ShopScene/CSShopBonusItemText.h"
#include "Csb/ShopScene/CSShopListRoom.h"
#include "DataModel/Game/PlayerEntity.h"
#include "DataModel/Shop/GachaBonusEntity.h"
#include "DataModel/Shop/GachaItemEntity.h"
#include "DataModel/Shop/PlayerGachaHistoryEntity.h"
#include "DataModel/Shop/PlayerGiftBoxEntity.h"
#include "DataModel/Shop/ShopItemDetailEntity.h"
#include "GameEvents.h"
#include "SampleWeek.h"
#include "Scene/ShopGame.h"
#include "Service/Event/EventService.h"
#include "Service/Game/DataUtil.h"
#include "Service/News/NotiService.h"
#include "Service/Shop/ShopService.h"
#include "Utils/TimeUtil.h"
#include <regex>

using namespace engine;

class GachaListTest : public ShopGame {
protected:
    static void announceCoinCount() { dispatchEvent(GameEvent::updateCoinCount); }
};

TEST_F(GachaListTest, EachGachasRowShowsItsGuaranteesAndBonuses) {
    openShop();
    player.see("//shop_gacha_list3_10", "+お金300円");
    scrollTo(Furniture, "//balloon");
    player.see("//balloon", "3家具3個確定!").see("//Text_02", "３以上の家具がかならずひとつ！");
    scrollTo(Festival, "//balloon");
    player.see("//balloon", "3イベント家具1個確定!").see("//Text_03", "４以上の限定家具には");

    // Step 4 has better odds, but guarantees no items. So the list must ignore its target_count, which is the number of
    // guaranteed items in other steps.
    changeRows<StepGachaBaseEntity>("target_count = 2", "id = 4");
    player.tap("//btn_tab_premium").wait(1);
    scrollTo(Festival, "//shop_step_arrow");
    player.see("//Text_03", "3以上家具確率").see("//Text_03", "3ｲﾍﾞﾝﾄ家具2個");
    std::vector<std::string> shownOdds;
    for (Node* label : findAll(runningScene(), "BitmapFontLabel"))
        if (label->parent()->isVisible()) shownOdds.push_back(static_cast<BitmapText*>(label)->text());
    EXPECT_THAT(shownOdds, testing::ElementsAre("確定", "確定", "2倍", "5倍", "確定"));
}

TEST_F(GachaListTest, FurnitureEarnsTheBonusInTheNextEventThatItsGachaAnnounced) {
    auto itemsWithBonus = gachas()->getGachaItemInfoList(Festival);
    std::erase_if(itemsWithBonus, [](auto& item) { return item.getRarity() < gachas()->getNextEventFactor(Festival); });
    EXPECT_FALSE(itemsWithBonus.empty());
    goToDay(Day::SmallEvent);
    for (const GachaItemDTO& item : itemsWithBonus)
        EXPECT_TRUE(events()->getEventFactorInfo(item.type, item.furniture.id)) << item.furniture.name;
}

TEST_F(GachaListTest, TheShopIsMarkedAsNewUntilThePlayerHasSeenItsGachas) {
    auto isMarkedAsNew = [] {
        game()->_playerGachaHistoryMap.load();  // as the next start does
        return game()->getNotiSvc()->hasNewShopInfo();
    };
    EXPECT_TRUE(isMarkedAsNew());
    openShop();
    EXPECT_FALSE(isMarkedAsNew());
    game()->_playerGachaHistoryMap.put({.id = Lucky, .isNew = true});  // as the debug menu does
    EXPECT_TRUE(isMarkedAsNew());
    openShop();
    EXPECT_FALSE(isMarkedAsNew());
    gachas()->drawGacha(Furniture, GachaDraw::Kind::Single)->grant();
    EXPECT_TRUE(isMarkedAsNew()) << "a draw that was paid for late waits in the shop to be shown";
}

TEST_F(GachaListTest, ADrawKeepsItsBonusEvenIfItIsPaidForAfterTheBonusHasEnded) {
    openShop();
    auto draw = gachas()->drawGacha(Lucky, GachaDraw::Kind::Daily);
    changeRows<GachaBonusEntity>("unlock_e_date = '2001/1/1'", "id > 0");
    draw->grant();
    EXPECT_EQ(gachas()->lastDraw.bonuses.size(), 2u);
    EXPECT_EQ(game()->_playerGiftBoxList.back().message, "ラッキーガチャのおまけ");
}

// A draw is stored until the server confirms its payment, which may be after an update of the app. Older versions
// stored it without its bonuses, so the game has to add them then.
TEST_F(GachaListTest, ADrawThatAnOlderVersionHasStoredGetsItsBonus) {
    openShop();
    auto draw = gachas()->drawGacha(Lucky, GachaDraw::Kind::Daily);
    draw->draw = std::regex_replace(draw->draw, std::regex(R"("bonuses":\[[^\]]*\])"), R"("bonuses":[])");
    draw->grant();
    EXPECT_EQ(gachas()->lastDraw.bonuses.size(), 2u);
}

TEST_F(GachaListTest, OnItsLastDayAGachaShowsTheTimeOfItsEnd) {
    openShop();
    scrollTo(Walls, "//banner");
    player.see("//node_shop_gacha_list_d", "2024/1/1〜");
    std::string today = PWUtils::TimeUtil::getJstDate(PWUtils::TimeUtil::getNow()).substr(0, 10);
    std::ranges::replace(today, '-', '/');
    changeRows<GachaBaseEntity>("unlock_e_date = '*" + today.substr(4) + "'", "id = 8");  // every year
    player.tap("//btn_tab_premium").wait(1);
    scrollTo(Walls, "//banner");
    player.see("//node_shop_gacha_list_d", today + " 23:59:59まで");
}

TEST_F(GachaListTest, TenDrawsAreOfferedOnlyIfTheyHaveAPrice) {
    openShop();
    EXPECT_FALSE(gachas()->drawGacha(Walls, GachaDraw::Kind::Ten));
    auto* list = need<ListView>(runningScene(), "//position_node/ListView");
    EXPECT_FALSE(need(list->item(Walls - Lucky), "//node_btn_gacha2_3")->isVisible());
    constexpr float end = 100;  // per cent
    list->jumpTo(end);
    const Vec2 oddsButton = need(list->item(Walls - Lucky), "//btn_Detail")->toWorld(Vec2{20, 20});
    player.tap(oddsButton.x, viewSize().height - oddsButton.y).wait(1);
    player.tap(130, 270).see("//Goal_popup_BG/Text_01", "キャンディの部屋").wait(1);
    EXPECT_FALSE(findAll(runningScene(), "node_btn_gacha_2").back()->isVisible());
}

TEST_F(GachaListTest, VerySmallOddsAreNotRoundedToZero) {
    changeRows<GachaItemEntity>("prob = 1000", "gacha_id = 8");
    const int first = gachas()->getGachaItemInfoList(Walls).front().gachaItemId;
    changeRows<GachaItemEntity>("prob = 2", "id = " + std::to_string(first));
    changeRows<GachaItemEntity>("prob = 0.2", "id = " + std::to_string(first + 1));
    openShop();
    auto* list = need<ListView>(runningScene(), "//position_node/ListView");
    constexpr float end = 100;  // per cent
    list->jumpTo(end);
    const Vec2 oddsButton = need(list->item(Walls - Lucky), "//btn_Detail")->toWorld(Vec2{20, 20});
    player.tap(oddsButton.x, viewSize().height - oddsButton.y).see("//CSShopPercentageList//Text_02", "0.04%");
    player.see("//CSShopPercentageList//Text_02", "0.004%");
}

TEST_F(GachaListTest, ThePayButtonOffersCoinsOnlyWhileTheyAreTooFew) {
    changeRows<GachaBaseEntity>("coin_10 = 510", "id = 6");
    openShop();
    scrollTo(Furniture, "//node_btn_gacha2_3");
    player.tap("//node_btn_gacha2_3//btn_next").see("//Goal_popup_BG/node_btn_gacha//text_1", "コインを買う").wait(1);
    game()->getCoinSvc()->earnGCoin(10, "1", {}, {});
    player.wait(1).see("//Goal_popup_BG/node_btn_gacha//text_4");
    EXPECT_FALSE(need(findAll(runningScene(), "node_btn_gacha").back(), "//text_1")->isVisible());
}

// The figure stands beside a gacha for which only a few coins are missing.
TEST_F(GachaListTest, TheFigureThatOffersCoinsAppearsAtEveryThirdCount) {
    changeRows<GachaBaseEntity>("coin_10 = 510", "id = 6");
    gachas()->updatePlayerGachaHistoryToComfirmed(gachas()->getActiveGachaList());
    gachas()->resetNonpurchasableDisplayCount(Furniture);
    openShop();
    scrollTo(Furniture, "//banner");
    Node* gacha = need<ListView>(runningScene(), "//position_node/ListView")->item(Furniture - Lucky);
    auto countFigures = [gacha] { return need(gacha, "//chara_node")->children().size(); };
    player.see("//btn_shop_5");
    for (std::size_t expected : {0, 0, 1, 0, 0, 1}) {
        announceCoinCount();
        player.wait(1);
        EXPECT_EQ(countFigures(), expected);
    }
    player.tap("//chara_node//collision").wait(1);
    EXPECT_EQ(countFigures(), 0u);
}

TEST_F(GachaListTest, TheHistoryShowsTheKindAndTimeOfTheLatestDraws) {
    using DrawnItem = PlayerGachaItemHistoryEntity;
    auto add = [](int type, int furniture) {
        PlayerDAO<DrawnItem>::getInstance()->addRecord({.gacha_id = Furniture,
                                                        .gacha_type = type,
                                                        .item_id = furniture,
                                                        .created_at = 1'700'000'000,
                                                        .step_phase = 2});
    };
    for (int i = 0; i < 49; ++i) add(DrawnItem::Single, 17);
    add(DrawnItem::Ten, 2);
    add(DrawnItem::Step, 3);
    constexpr int removedFromGame = 99'999;
    add(DrawnItem::Single, removedFromGame);
    auto history = gachas()->getDrawHistory();
    ASSERT_EQ(history.size(), 50u);
    EXPECT_EQ(history.front().item.furniture.id, 3);
    openShop();
    player.tap("//btn_gacha_history").see("//Text_02", "STEP2").see("//Text_02", "10連");
    player.see("//Text_02", "わくわく家具ガチャ").see("//Text_03", "2023/11/15 07:13:20");
}

TEST_F(GachaListTest, ABonusIsShownWithItsNameAndCount) {
    const std::tuple<const char*, int, const char*, bool> labels[] = {
        {"GD", 2, "+金のサイコロ2個", true},
        {"F", 1, "+木のベンチ1個", false},
        {"C", 2, "+バスク 旅じたく衣装1個", false},
        {"S", 1, "", false},
        {"E", 3, "", true},
    };
    for (auto [code, param, words, hasIcon] : labels) {
        CommonItemEntity item;
        item.item_type = code;
        item.param = param;
        Node* label = make<CSShopBonusItemText>(ZutaUtils::DataUtil::getBonusItem(item))->getCsb();
        EXPECT_EQ(need<Text>(label, "Text_01")->text(), words);
        EXPECT_EQ(need(label, "item")->isVisible(), hasIcon) << code;
    }
}

TEST_F(GachaListTest, TheOtherTabsSellOnlyWhatHasAPrice) {
    constexpr auto unknownTab = static_cast<Tab>(7);
    openShop(unknownTab);
    EXPECT_EQ(need<ListView>(runningScene(), "//position_node/ListView")->count(), 0);

    changeRows<FurnitureEntity>("coin = 0", "id = 1");
    start();
    game()->_playerEntity->tutorial_phase = TutorialPhase::Finished;
    game()->_playerEntity->ticket = 0;
    openShop(Tab::Interior);
    player.tap(110, 380).wait(1).tap("//Goal_popup_BG//btn_buy").wait(1);
    EXPECT_FALSE(find(runningScene(), "//node_btn_gacha"));

    changeRows<ShopItemDetailEntity>("unlock_e_date = '2001/1/1'", "id > 0");
    openShop(Tab::Items);
    player.see("//map_chara_com_1", "道具は売り切れだよお。");
    EXPECT_FALSE(need(runningScene(), "//ad_area")->isVisible());
    int largeAds = 0;
    setJavaStandIn("initAdstirRectangle", [&](auto&) {
        ++largeAds;
        return JavaValue();
    });
    player.wait(2).tap("//btn_buy").see("//CSPopupShopC").wait(1).tap("//CSPopupShopC//btn_close").wait(1);
    EXPECT_EQ(largeAds, 2) << "the ad disappears for the popup, and comes back after it";
    setJavaStandIn("initAdstirRectangle", nullptr);

    auto* row = make<CSShopListRoom>();
    bool isTapped = false;
    row->onTouchItem = [&] { isTapped = true; };
    row->setPrice(3);
    runningScene()->addChild(row);
    constexpr int dimmed = 76, opaque = 255;
    EXPECT_EQ(need(row, "//money_node")->opacity(), dimmed);
    game()->_playerEntity->ticket = 3;
    row->activatePriceIfPossible();
    EXPECT_EQ(need(row, "//money_node")->opacity(), opaque);
    player.tap(320, 1000).wait(0.2);
    EXPECT_TRUE(isTapped);
}

TEST_F(GachaListTest, TheNewsOfACoinCampaignAppearUntilThePlayerDeclinesThem) {
    constexpr int campaign = 5;
    changeRows<AnnounceEntity>("unlock_dow = ''", "id = 5");  // on any day of the week
    game()->getAnnounceSvc()->setWatched(campaign, false);
    openShop();
    player.see("//Goal_popup_BG/Text_01", "コイン購入キャンペーン！").tap("//btn_check").wait(1);
    EXPECT_TRUE(game()->getAnnounceSvc()->getPopupAnnounceInfoQueue().empty());
}

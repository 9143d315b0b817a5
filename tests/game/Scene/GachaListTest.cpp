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
    static void tellCoins() { dispatchEvent(GameEvent::updateCoinCount); }
};

TEST_F(GachaListTest, TheRowsTellWhatEachGachaPromises) {
    openShop();
    player.see("//shop_gacha_list3_10", "+お金300円");
    scrollTo(Furniture, "//balloon");
    player.see("//balloon", "3家具3個確定!").see("//Text_02", "３以上の家具がかならずひとつ！");
    scrollTo(Festival, "//balloon");
    player.see("//balloon", "3イベント家具1個確定!").see("//Text_03", "４以上の限定家具には");

    // Own odds decide a step's draw, whatever else its row says.
    change<StepGachaBaseEntity>("target_count = 2", "id = 4");
    player.tap("//btn_tab_premium").wait(1);
    scrollTo(Festival, "//shop_step_arrow");
    player.see("//Text_03", "3以上家具確率").see("//Text_03", "3ｲﾍﾞﾝﾄ家具2個");
    std::vector<std::string> promises;
    for (Node* label : findAll(runningScene(), "BitmapFontLabel"))
        if (label->parent()->isVisible()) promises.push_back(static_cast<BitmapText*>(label)->text());
    EXPECT_THAT(promises, testing::ElementsAre("確定", "確定", "2倍", "5倍", "確定"));
}

TEST_F(GachaListTest, TheNextEventGivesTheBonusThatTheFestivalPromises) {
    auto promised = gachas()->getGachaItemInfoList(Festival);
    std::erase_if(promised, [](auto& item) { return item.getRarity() < gachas()->getNextEventFactor(Festival); });
    EXPECT_FALSE(promised.empty());
    goToDay(Day::SmallEvent);
    for (const GachaItemDTO& item : promised)
        EXPECT_TRUE(events()->getEventFactorInfo(item.type, item.furniture.id)) << item.furniture.name;
}

TEST_F(GachaListTest, ALookAtTheGachasTakesTheMarkOffTheShop) {
    auto isMarked = [] {
        game()->_playerGachaHistoryMap.load();  // as the next start does
        return game()->getNotiSvc()->hasNewShopInfo();
    };
    EXPECT_TRUE(isMarked());
    openShop();
    EXPECT_FALSE(isMarked());
    game()->_playerGachaHistoryMap.put({.id = Lucky, .isNew = true});  // as a developer resets it
    EXPECT_TRUE(isMarked());
    openShop();
    EXPECT_FALSE(isMarked());
    gachas()->drawGacha(Furniture, GachaDraw::Kind::Single)->grant();  // paid for late, it waits there to be played
    EXPECT_TRUE(isMarked());
}

TEST_F(GachaListTest, ABonusComesAlsoWhenTheDrawIsPaidForAfterItsEnd) {
    openShop();
    auto draw = gachas()->drawGacha(Lucky, GachaDraw::Kind::Daily);
    change<GachaBonusEntity>("unlock_e_date = '2001/1/1'", "id > 0");
    draw->grant();
    EXPECT_EQ(gachas()->lastDraw.bonuses.size(), 2u);
    EXPECT_EQ(game()->_playerGiftBoxList.back().message, "ラッキーガチャのおまけ");
}

TEST_F(GachaListTest, ABonusComesAlsoWithADrawThatAnOlderVersionHasStored) {
    openShop();
    auto draw = gachas()->drawGacha(Lucky, GachaDraw::Kind::Daily);
    draw->draw = std::regex_replace(draw->draw, std::regex(R"("bonuses":\[[^\]]*\])"), R"("bonuses":[])");
    draw->grant();
    EXPECT_EQ(gachas()->lastDraw.bonuses.size(), 2u);
}

TEST_F(GachaListTest, TheLastDayIsToldByTheHour) {
    openShop();
    scrollTo(Walls, "//banner");
    player.see("//node_shop_gacha_list_d", "2024/1/1〜");
    std::string today = PWUtils::TimeUtil::getJstDate(PWUtils::TimeUtil::getNow()).substr(0, 10);
    std::ranges::replace(today, '-', '/');
    change<GachaBaseEntity>("unlock_e_date = '*" + today.substr(4) + "'", "id = 8");  // every year
    player.tap("//btn_tab_premium").wait(1);
    scrollTo(Walls, "//banner");
    player.see("//node_shop_gacha_list_d", today + " 23:59:59まで");
}

TEST_F(GachaListTest, TenDrawsWithoutAPriceAreNotOffered) {
    openShop();
    EXPECT_FALSE(gachas()->drawGacha(Walls, GachaDraw::Kind::Ten));
    auto* list = need<ListView>(runningScene(), "//position_node/ListView");
    EXPECT_FALSE(need(list->item(Walls - Lucky), "//node_btn_gacha2_3")->isVisible());
    list->jumpTo(100);
    Vec2 odds = need(list->item(Walls - Lucky), "//btn_Detail")->toWorld(Vec2{20, 20});
    player.tap(odds.x, 1136 - odds.y).wait(1);
    player.tap(130, 270).see("//Goal_popup_BG/Text_01", "キャンディの部屋").wait(1);
    EXPECT_FALSE(findAll(runningScene(), "node_btn_gacha_2").back()->isVisible());
}

TEST_F(GachaListTest, NothingThatComesSeldomSeemsNeverToCome) {
    change<GachaItemEntity>("prob = 1000", "gacha_id = 8");
    const int first = gachas()->getGachaItemInfoList(Walls).front().gachaItemId;
    change<GachaItemEntity>("prob = 2", "id = " + std::to_string(first));
    change<GachaItemEntity>("prob = 0.2", "id = " + std::to_string(first + 1));
    openShop();
    auto* list = need<ListView>(runningScene(), "//position_node/ListView");
    list->jumpTo(100);
    Vec2 odds = need(list->item(Walls - Lucky), "//btn_Detail")->toWorld(Vec2{20, 20});
    player.tap(odds.x, 1136 - odds.y).see("//CSShopPercentageList//Text_02", "0.04%");
    player.see("//CSShopPercentageList//Text_02", "0.004%");
}

TEST_F(GachaListTest, ThePayButtonSaysWhatItDoes) {
    change<GachaBaseEntity>("coin_10 = 510", "id = 6");
    openShop();
    scrollTo(Furniture, "//node_btn_gacha2_3");
    player.tap("//node_btn_gacha2_3//btn_next").see("//Goal_popup_BG/node_btn_gacha//text_1", "コインを買う").wait(1);
    game()->getCoinSvc()->earnGCoin(10, "1", {}, {});
    player.wait(1).see("//Goal_popup_BG/node_btn_gacha//text_4");
    EXPECT_FALSE(need(findAll(runningScene(), "node_btn_gacha").back(), "//text_1")->isVisible());
}

TEST_F(GachaListTest, WhoAsksForTheMissingCoinsComesAlone) {
    change<GachaBaseEntity>("coin_10 = 510", "id = 6");
    gachas()->updatePlayerGachaHistoryToComfirmed(gachas()->getActiveGachaList());
    gachas()->resetNonpurchasableDisplayCount(Furniture);
    openShop();
    scrollTo(Furniture, "//banner");
    Node* gacha = need<ListView>(runningScene(), "//position_node/ListView")->item(Furniture - Lucky);
    auto figures = [gacha] { return need(gacha, "//chara_node")->children().size(); };
    player.see("//btn_shop_5");
    for (std::size_t expected : {0, 0, 1, 0, 0, 1}) {
        tellCoins();
        player.wait(1);
        EXPECT_EQ(figures(), expected);
    }
    player.tap("//chara_node//collision").wait(1);
    EXPECT_EQ(figures(), 0u);
}

TEST_F(GachaListTest, TheHistoryTellsHowAndWhenTheLatestWereDrawn) {
    using Drawn = PlayerGachaItemHistoryEntity;
    auto add = [](int type, int furniture) {
        PlayerDAO<Drawn>::getInstance()->addRecord({.gacha_id = Furniture,
                                                    .gacha_type = type,
                                                    .item_id = furniture,
                                                    .created_at = 1'700'000'000,
                                                    .step_phase = 2});
    };
    for (int i = 0; i < 49; ++i) add(Drawn::Single, 17);
    add(Drawn::Ten, 2);
    add(Drawn::Step, 3);
    add(Drawn::Single, 99'999);  // withdrawn since
    auto history = gachas()->getDrawHistory();
    ASSERT_EQ(history.size(), 50u);
    EXPECT_EQ(history.front().item.furniture.id, 3);
    openShop();
    player.tap("//btn_gacha_history").see("//Text_02", "STEP2").see("//Text_02", "10連");
    player.see("//Text_02", "わくわく家具ガチャ").see("//Text_03", "2023/11/15 07:13:20");
}

TEST_F(GachaListTest, BonusesAreNamedSoThatOneKnowsWhatTheyAre) {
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
    openShop(static_cast<Tab>(7));
    EXPECT_EQ(need<ListView>(runningScene(), "//position_node/ListView")->count(), 0);

    change<FurnitureEntity>("coin = 0", "id = 1");
    start();
    game()->_playerEntity->tutorial_phase = TutorialPhase::Finished;
    game()->_playerEntity->ticket = 0;
    openShop(Tab::Interior);
    player.tap(110, 380).wait(1).tap("//Goal_popup_BG//btn_buy").wait(1);
    EXPECT_FALSE(find(runningScene(), "//node_btn_gacha"));

    change<ShopItemDetailEntity>("unlock_e_date = '2001/1/1'", "id > 0");
    openShop(Tab::Items);
    player.see("//map_chara_com_1", "道具は売り切れ！");
    EXPECT_FALSE(need(runningScene(), "//ad_area")->isVisible());
    int ads = 0;
    setJavaStandIn("initAdstirRectangle", [&](auto&) { return ++ads, JavaValue(); });
    player.wait(2).tap("//btn_buy").see("//CSPopupShopC").wait(1).tap("//CSPopupShopC//btn_close").wait(1);
    EXPECT_EQ(ads, 2) << "the large ad makes way for the popup only";
    setJavaStandIn("initAdstirRectangle", nullptr);

    auto* row = make<CSShopListRoom>();
    bool isTapped = false;
    row->onTouchItem = [&] { isTapped = true; };
    row->setPrice(3);
    runningScene()->addChild(row);
    EXPECT_EQ(need(row, "//money_node")->opacity(), 76);
    game()->_playerEntity->ticket = 3;
    row->activatePriceIfPossible();
    EXPECT_EQ(need(row, "//money_node")->opacity(), 255);
    player.tap(320, 1000).wait(0.2);
    EXPECT_TRUE(isTapped);
}

TEST_F(GachaListTest, TheNewsOfACoinCampaignPopUpUntilThePlayerHasHadEnough) {
    constexpr int campaign = 5;
    change<AnnounceEntity>("unlock_dow = ''", "id = 5");  // on any day
    game()->getAnnounceSvc()->setWatched(campaign, false);
    openShop();
    player.see("//Goal_popup_BG/Text_01", "コイン購入キャンペーン！").tap("//btn_check").wait(1);
    EXPECT_TRUE(game()->getAnnounceSvc()->getPopupAnnounceInfoQueue().empty());
}

#include "DataModel/Board/SugorokuParamEntity.h"
#include "DataModel/Game/PlayerEntity.h"
#include "DataModel/Party/CharaDTO.h"
#include "DataModel/Rows.h"
#include "DataModel/Shop/GachaItemEntity.h"
#include "DataModel/Shop/PlayerGachaHistoryEntity.h"
#include "DataModel/Story/PlayerGoalStoryEntity.h"
#include "DataModel/Story/QuizeStoryEntity.h"
#include "Element/DebugMenu/DebugPages.h"
#include "Element/DebugMenu/MasterCheck.h"
#include "SampleGame.h"
#include "SampleWeek.h"
#include "Scene/SceneWick.h"
#include "Service/Game/Cheats.h"
#include "Service/Game/DebugService.h"
#include "Service/Login/LoginBonusService.h"
#include "Service/Room/FurnitureService.h"
#include "Service/Room/RoomService.h"
#include "Service/Shop/GachaService.h"
#include "Service/Story/QuizeService.h"
#include "Utils/TimeUtil.h"
#include "engine/ui/TextField.h"
#include <set>

using namespace engine;

namespace {

class DebugMenuTest : public SampleGame {
protected:
    DebugMenuTest() {
        setenv("GAME_DEBUG", "1", 1);
        enter(SceneType::DebugMenu);
        driver.wait(0.5);
    }
    ~DebugMenuTest() override { unsetenv("GAME_DEBUG"); }
    DebugMenu* menu() {
        auto* scene = dynamic_cast<SceneWick*>(runningScene());
        if (!scene) return nullptr;
        for (const auto& child : scene->getWrapNode()->children())
            if (auto* found = dynamic_cast<DebugMenu*>(child.get())) return found;
        return nullptr;
    }
    // The page on the screen: entries can open further pages.
    DebugPage* page() {
        auto* pages = find<PageView>(menu(), "pages");
        return static_cast<DebugPage*>(pages->item(pages->currentPage()));
    }
    void tapEntry(const std::string& title) {
        const int item = indexOf(title);
        ASSERT_LT(item, page()->count()) << "There is no " << title;
        page()->jumpToItem(item);
        driver.wait(0.1);
        const Vec2 position = page()->item(item)->toWorld({60, 50});
        driver.tap(position.x, viewSize().height - position.y).wait(0.7);
    }
    int indexOf(const std::string& title) {
        int item = 0;
        while (item < page()->count() && !label(item).starts_with(title)) ++item;
        return item;
    }
    std::string label(int item) { return find<Text>(page()->item(item), "label")->text(); }
    Driver driver;
};

}  // namespace

TEST_F(DebugMenuTest, EntriesShowAndChangeTheGame) {
    game()->_playerEntity->dest_id = 0;
    ASSERT_EQ(page()->count(), 40);
    tapEntry("目的地");
    EXPECT_EQ(game()->_playerEntity->dest_id, 1);
    EXPECT_NE(label(2), "目的地 : ");

    tapEntry("プレーヤー情報");
    tapEntry("タップで大富豪");
    EXPECT_EQ(label(7), "タップで所持金増やす: 9999999円");
    tapEntry("player_chara");
    tapEntry("chara_id:3");
    EXPECT_EQ(findAll(menu(), "listView").size(), 4u);
    EXPECT_LT(indexOf("id : 3"), page()->count());

    // Dragging back to an earlier page does not count as a tap. An entry that is tapped there replaces all later pages.
    for (int i = 0; i < 3; ++i) driver.drag({100, 700}, {600, 700}).wait(1);
    tapEntry("アイテムデバッグ");
    EXPECT_EQ(findAll(menu(), "listView").size(), 2u);
    ASSERT_TRUE(driver) << driver.error();
}

TEST_F(DebugMenuTest, EveryPageOpens) {
    using Page = void (*)(DebugMenu&);
    using namespace DebugPages;
    const Page pages[] = {setPlayerInfoTopMenu,
                          setPlayerEventInfoList,
                          setPlayerCharaLoveRateUpdateList,
                          setPlayerCharaTripLevelUpdateList,
                          setLoginBonusDebugList,
                          setDiceDebugList,
                          setItemDebugList,
                          setVideoAdDebugList,
                          setGiftBoxDebugList,
                          setSugorokuDebugList,
                          setRoomDebugList,
                          setTestRoomVisitChara,
                          setShopDebugList,
                          setGachaDebugList,
                          setAlbumDebugList,
                          setEventDebugList,
                          setAddEventGimmick,
                          setCasinoDebugList,
                          setCharaStoryList,
                          setGoalStoryList,
                          setQuizStoryList,
                          setCollaboStoryList,
                          setLimitedStoryList,
                          setOmikujiStoryList,
                          setEventStoryList,
                          setMasterCheckList,
                          setApiList,
                          setDebugViewList,
                          setDebugMigrateList,
                          setMigrateList};
    for (Page open : pages) {
        open(*menu());
        driver.wait(0.7);
    }
}

TEST_F(DebugMenuTest, FurnitureAndClothesCanBePreviewed) {
    for (void (*open)(DebugMenu&) :
         {DebugPages::setGimmickDemoList, DebugPages::setGimmickCharaDemoList, DebugPages::setClothesDemoList}) {
        open(*menu());
        driver.wait(0.7);
        tapEntry("id：");
        tapEntry("");
        driver.tap(320, 700).wait(1);
    }
}

TEST_F(DebugMenuTest, AStoryLeadsBackToTheMenu) {
    DebugPages::setCharaStoryList(*menu());
    driver.wait(0.7);
    tapEntry("");
    driver.scene("StoryScene").wait(1).tap("//btn_skip").wait(3).scene("DebugMenuScene");
    EXPECT_FALSE(game()->getDebugSvc()->isDebugStory());
}

TEST_F(DebugMenuTest, TheStoryWithAllPosesOfAllCharactersPlaysToItsEnd) {
    tapEntry("キャラ挙動確認ストーリー");
    driver.scene("StoryScene").wait(2);
    for (int taps = 0; taps < 300 && !menu(); ++taps) driver.tap(320, 500).wait(0.3);
    driver.scene("DebugMenuScene");
}

TEST_F(DebugMenuTest, AChangedSwitchShowsAtOnceAndAPlayersIdCanBeTyped) {
    tapEntry("サーバー時刻との同期");
    driver.tap("//OK").wait(0.5);
    EXPECT_TRUE(label(33).ends_with("OFF")) << label(33);

    tapEntry("デバッグ用引き継ぎ機能");
    tapEntry("引き継ぎ実行（STG）");
    driver.tap("//OK").wait(0.5).tap("//editbox").type("AB12");
    EXPECT_EQ(need(menu(), "//editbox")->boundingBox().x, 10);
    TextField::finishEditing();
    EXPECT_FALSE(isInputEnabled()) << "a second tap would load the save again, over what is played by then";
    driver.wait(2);
    EXPECT_TRUE(isInputEnabled());
    EXPECT_FALSE(find(menu(), "//editbox"));
}

// The menu's buttons can lead to days before the first or after the last.
TEST_F(DebugMenuTest, TheLoginBonusWorksWhateverDayIsChosen) {
    PlayerEntity& player = *game()->_playerEntity;
    player.next_login_bonus_earned_at = 0;
    for (auto [day, series] : {std::pair{-1, 1}, {99, 2}}) {
        Cheats::shiftLoginBonus(0, day - player.login_bonus_day);
        EXPECT_TRUE(game()->getLoginBonusSvc()->canGetBonus()) << day;
        EXPECT_EQ(player.login_bonus_day, 0);
        EXPECT_EQ(player.login_bonus_phase, series);
    }
}

TEST_F(DebugMenuTest, TheMenuIsAllowedOnlyWhenGameDebugIsOne) {
    for (auto [value, isAllowed] : {std::pair{"0", false}, {"", false}, {"1", true}}) {
        setenv("GAME_DEBUG", value, 1);
        EXPECT_EQ(debugAllowed(), isAllowed) << value;
    }
}

TEST_F(DebugMenuTest, AChosenQuizKeepsItsDifficulty) {
    DebugPages::setQuizStoryList(*menu());
    driver.wait(0.7);
    EXPECT_FALSE(label(0).starts_with(" ")) << "each entry begins with the name of the character who asks";
    auto easy = rowsWhere<QuizeStoryEntity>([](auto& quiz) { return quiz.difficulty == 0; }).front();
    auto* quiz = make<QuizeService>();
    quiz->setQuiz(easy.id);
    quiz->loadStoryData();
    quiz->loadQuestionData(static_cast<QuizeDifficulty>(2));
    EXPECT_EQ(quiz->getChoiceList().size(), 2u);
}

TEST_F(DebugMenuTest, UnlockingAllGoalStoriesTwiceStoresEachOnce) {
    for (int attempt = 0; attempt < 2; ++attempt) {
        DebugPages::setSugorokuDebugList(*menu());
        driver.wait(0.7);
        tapEntry("全都道府県全ストーリー解放");
        driver.tap("//OK").wait(0.5);
        std::set<int> destinations;
        auto rows = allRows<PlayerGoalStoryEntity>();
        for (const auto& row : rows) {
            EXPECT_EQ(row.reached_phase, row.max_phase);
            destinations.insert(row.destination_id);
        }
        EXPECT_FALSE(rows.empty());
        EXPECT_EQ(destinations.size(), rows.size());
    }
}

TEST_F(DebugMenuTest, MissingFurnitureCanBeAdded) {
    DebugPages::setRoomDebugList(*menu());
    driver.wait(0.7);
    tapEntry("未所持家具の所持数+1");
    driver.tap("//OK").wait(0.5);
    auto furniture = furnishings()->getFurnitureDtoList();
    EXPECT_FALSE(furniture.empty());
    for (const auto& kind : furniture) EXPECT_EQ(kind.ownedCount, 1) << kind.name;
    for (const auto& item : game()->getRoomSvc()->getMakeOverItemDTOList()) EXPECT_TRUE(item.isPurchased);

    DebugPages::setAddEventGimmick(*menu());
    driver.wait(0.7);
    tapEntry("id:1 ");
    driver.tap("//OK").wait(0.5);
    furniture = furnishings()->getFurnitureDtoList();
    EXPECT_TRUE(std::ranges::any_of(furniture, [](const auto& kind) { return kind.ownedCount == 2; }));
}

TEST_F(DebugMenuTest, EveryGachaCanBeTriedManyTimes) {
    auto* gachas = game()->getGachaSvc();
    for (const auto& gacha : gachas->getActiveGachaList()) {
        if (!game()->_playerGachaHistoryMap.has(gacha.id)) game()->_playerGachaHistoryMap.put({.id = gacha.id});
        DebugPages::setGachaDebugDetailList(*menu(), gacha);
        driver.wait(0.7);
        tapEntry("排出アイテム情報");
        EXPECT_EQ(static_cast<std::size_t>(page()->count()), gachas->getGachaItemInfoList(gacha.id).size());
        driver.drag({100, 700}, {600, 700}).wait(1);
        tapEntry("10連ガチャ検証");
        EXPECT_TRUE(label(0).starts_with("通常枠結果合計：")) << label(0);
        if (!gachas->getCurrentStep(gacha.id)) continue;
        driver.drag({100, 700}, {600, 700}).wait(1);
        tapEntry("STEPガチャ検証");
        tapEntry("通常枠 結果詳細");
        EXPECT_THAT(label(0), Not(HasSubstr("rate合計(100.00)"))) << "shows the table's weights, not percentages";
    }
}

TEST_F(DebugMenuTest, AnItemWithSeveralRowsInAGachaIsCountedTogether) {
    const GachaBaseEntity gacha = allRows<GachaBaseEntity>().front();
    changeRows<GachaItemEntity>("item_type = 0, item_id = 1", "gacha_id = " + std::to_string(gacha.id));
    game()->_playerGachaHistoryMap.put({.id = gacha.id});
    DebugPages::setGachaDebugDetailList(*menu(), gacha);
    driver.wait(0.7);
    tapEntry("1回ガチャ検証");
    ASSERT_EQ(page()->count(), 1);
    EXPECT_THAT(label(0), HasSubstr("想定：1000個/1000回"));
}

TEST_F(DebugMenuTest, AGachaCanBeTriedAfterANewItemHasOpenedInIt) {
    const GachaBaseEntity gacha = allRows<GachaBaseEntity>().front();
    const std::string items = "gacha_id = " + std::to_string(gacha.id);
    game()->_playerGachaHistoryMap.put({.id = gacha.id});
    changeRows<GachaItemEntity>("unlock_s_date = '2099/1/1'", items);
    DebugPages::setGachaDebugDetailList(*menu(), gacha);
    driver.wait(0.7);
    changeRows<GachaItemEntity>("unlock_s_date = ''", items);
    tapEntry("1回ガチャ検証");
    EXPECT_THAT(label(0), HasSubstr("/1000回"));
}

TEST_F(DebugMenuTest, ALevelThatIsSetAlsoSetsTheExperienceForTheNextOne) {
    Cheats::setTripLevel(CharaType::First, 5);
    Cheats::addTripLevels(CharaType::First, 1);
    EXPECT_EQ(game()->findPlayerChara(1)->nextLevelExp, game()->getExpForNextLevel({.trip_level = 6}));
}

TEST_F(DebugMenuTest, AddingADieChangesTheCountAtOnce) {
    PlayerEntity& player = *game()->_playerEntity;
    const auto& rules = game()->getSugorokuParam();
    constexpr long sinceLastDie = 60;  // seconds since a die came back by itself
    player.dice_count = rules.dice_max_count - 5;
    player.dice_count_fully_recovered_at =
        PWUtils::TimeUtil::getNow() + 5 * rules.dice_recovery_interval - sinceLastDie;
    Cheats::addDie();
    EXPECT_EQ(player.dice_count, rules.dice_max_count - 4);
    Cheats::removeDie();
    EXPECT_EQ(player.dice_count, rules.dice_max_count - 5);
}

TEST_F(DebugMenuTest, TheEventPageNamesThePartyAndWorksWithoutAnEvent) {
    goToDay(Day::Festival);
    DebugPages::setEventDebugList(*menu());
    driver.wait(0.7);
    EXPECT_THAT(label(6), testing::StartsWith("仲間フラグ(キュゾ): "));
    goToDay(Day::Collaboration);
    DebugPages::setEventDebugList(*menu());
    driver.wait(0.7);
    EXPECT_EQ(page()->count(), 7);
    tapEntry("バトルBossダメージレート");
    EXPECT_EQ(game()->getDebugSvc()->bossDamageRate, 0.5);
}

TEST_F(DebugMenuTest, TheMasterDataCheckFindsFaultsAndNoneInTheSampleGame) {
    EXPECT_EQ(MasterCheck::validateMasterFurniture(allRows<FurnitureEntity>()), "");
    EXPECT_EQ(MasterCheck::validateMasterVisitChara(allRows<VisitCharaEntity>()), "");
    EXPECT_EQ(MasterCheck::validateGimmickChara(allRows<VisitCharaEntity>()), "");
    EXPECT_EQ(MasterCheck::validateClothes(allRows<ClothesEntity>()), "");

    FurnitureEntity wrong = allRows<FurnitureEntity>().front();
    wrong.pos_count_f += 1;
    EXPECT_NE(MasterCheck::validateMasterFurniture({wrong}).find("ポジション数が"), std::string::npos);
    wrong.csb_name = "nowhere.csb";
    EXPECT_NE(MasterCheck::validateMasterFurniture({wrong}).find("nowhere.csb"), std::string::npos);
}

using NormalRunTest = SampleGame;
TEST_F(NormalRunTest, TheDebugMenuIsNotAllowed) {
    EXPECT_FALSE(debugAllowed());
    EXPECT_TRUE(DebugService::isEnabled(DebugService::Switch::SugorokuMenu));
    game()->getDebugSvc()->loadDebugStoryInfoList();
    EXPECT_EQ(game()->getDebugSvc()->debugStoryInfoList.size(), 90u);
}

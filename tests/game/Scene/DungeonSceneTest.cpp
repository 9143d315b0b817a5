#include "Csb/DungeonSugorokuScene/CSPopupDungeonRule.h"
#include "DataModel/Board/MysterySquareProbEntity.h"
#include "DataModel/Dungeon/DungeonParamEntity.h"
#include "DataModel/Game/PlayerEntity.h"
#include "Element/Sugoroku/SugorokuMap.h"
#include "GameEvents.h"
#include "SampleGame.h"
#include "SampleWeek.h"
#include "Service/Board/SugorokuService.h"
#include "Service/Dungeon/DiceBattleService.h"
#include "Service/Dungeon/DungeonService.h"
#include "Service/Event/EventService.h"
#include "Service/Game/AdService.h"
#include "Service/Game/DebugService.h"
#include "Utils/TimeUtil.h"
#include "Visit.h"
#include "engine/base/Clock.h"
#include "tests/server/SampleServer.h"

using namespace engine;
using Battle = PlayerDungeonDiceBattleEntity;

namespace {

constexpr const char* ad = "//CSPopupInterstitialAd";

// The player has read the dungeon's rules, but was never in it.
class DungeonSceneTest : public SampleGame {
protected:
    static constexpr int dungeonId = 2;

    DungeonSceneTest() {
        seedRandom(3);
        goToDay(Day::Dungeon);
        game()->_playerEntity->tutorial_phase = TutorialPhase::SeeOff;
        // So the screens show no ads.
        game()->_playerEntity->last_interstitial_ad_displayed_at = PWUtils::TimeUtil::getNow();
        game()->getEventSvc()->cachePlayerEventInfo(dungeonId);
        progress().is_show_event_rule_popup = true;
    }
    void open(SceneType type = SceneType::DungeonSugoroku) {
        SceneStackInfo entry(type, TransitionPW::Type::Cut, dungeonId);
        SceneManager::getInstance()->setCurrentSceneStackInfo(entry);
        enter(entry);
        driver.wait(3);
    }
    static void goToFloor(int floor) {
        progress().floor_count = floor;
        dungeon()->setNextMapInfo(dungeonId);
        dungeon()->registerCurrFloorNewBossInfoIfNeeded(dungeonId);
    }
    static void beginBattle() {
        dungeon()->setDiceBattleStartInfo(dungeonId);
        dungeon()->updateLastDiceBattleToActive();
    }
    static void makeAnAdDue() { game()->getAdSvc()->setDiceCount(0); }
    static PlayerEventEntity& progress() { return visitEvent(dungeonId); }
    static Battle battle() { return *dungeon()->getLastPlayerDiceBattleInfo(); }
    static Node* node(const std::string& path) { return find(runningScene(), path); }

    SampleServer server;
    Driver driver;
};

}  // namespace

TEST_F(DungeonSceneTest, EachLevelIsReachedWithTheItemsThatThePageAnnounces) {
    DungeonPartyParameterDTO party = dungeon()->getPartyParameter(dungeonId, 0);
    for (int items = 0, level = 1; level < 100; ++level) {
        ASSERT_EQ(party.level, level);
        items += party.totalExpToNextLevel - party.anotherExpToNextLevel;
        party = dungeon()->getPartyParameter(dungeonId, items);
    }
    EXPECT_EQ(party.level, 100);
}

TEST_F(DungeonSceneTest, TheFirstVisitShowsTheRulesAndThenTheMapAndTheEventsPageOpen) {
    progress().is_show_event_rule_popup = false;
    open();
    EXPECT_FALSE(node("//btn_left")->isVisible());
    driver.tap("//btn_right").wait(1).see("//btn_left");
    RefPtr<Node> guide = node("//node_guide")->children().front();
    EXPECT_TRUE(guide->isVisible());
    driver.tap("//btn_close");
    EXPECT_FALSE(guide->isVisible());
    driver.wait(1);
    driver.tap("//btn_dungeon_map").scene("DungeonMapDetailedScene").wait(1).see("//header/Text_01", "地下1階");
    open(SceneType::EventInfo);
    driver.see("//dungeon_LEVEL_text_03_1", "10(+0)");
    const auto height = [] { return node("//dungeon_LEVEL_text_03_1")->toWorld({}).y; };
    const float before = height();
    driver.drag({320, 900}, {320, 500}, 1).wait(1);
    EXPECT_GT(height(), before + 200) << "the page scrolls";
    auto announcesNextLevel = [] { return node("//dungeon_eve_list_02/label_2")->isVisible(); };
    EXPECT_TRUE(announcesNextLevel());
    progress().item_count = 10'000'000;  // enough for the highest level
    open(SceneType::EventInfo);
    EXPECT_FALSE(announcesNextLevel());
}

TEST_F(DungeonSceneTest, AFloorsNameIsShownOnceEvenAcrossRestarts) {
    start();
    EXPECT_TRUE(dungeon()->markAreaNameShown(dungeonId));
    start();
    EXPECT_FALSE(dungeon()->markAreaNameShown(dungeonId));
}

TEST_F(DungeonSceneTest, ThePagesOfTheRulesCanBeLocked) {
    open();
    auto* rules = make<CSPopupDungeonRule>(dungeonId);
    openPopup(runningScene(), rules);
    rules->setPageViewScrollEnabled(false);
    driver.wait(1).tap("//btn_right").wait(1).drag({500, 560}, {140, 560}).wait(1);
    EXPECT_FALSE(node("//btn_left")->isVisible());
}

TEST_F(DungeonSceneTest, TheStoriesBeforeAndAfterALargeBossPlayEvenAfterARestart) {
    goToFloor(3);
    dungeon()->setDiceBattleStartInfo(dungeonId);
    open();
    driver.sendToBackground(3).wait(1).see("//Text_01", "ボスが待ちかまえています。");
    driver.tap("//btn_ok").scene("StoryScene").wait(2);
    driver.tap("//btn_skip").scene("DungeonDiceBattleScene");
    EXPECT_EQ(battle().state, Battle::Fighting);

    dungeon()->updateLastDiceBattleToWin();
    open(SceneType::DungeonDiceBattle);
    driver.tapUntil("//btn_skip", {"//btn_close", "//btn_next"});
    EXPECT_EQ(battle().state, Battle::AfterStory);
    open();
    driver.see("//Text_01", "たたかいに勝ちました。").tap("//btn_ok").scene("StoryScene").wait(2).tap("//btn_skip");
    driver.scene("DungeonSugorokuScene").see("//dungeon_area/Text_01", "地下4階").wait(0.6);
    goToFloor(3);
    EXPECT_EQ(dungeon()->getCurrDiceBattleAfterStoryId(dungeonId), 0) << "the story plays only once";
}

TEST_F(DungeonSceneTest, AfterALossThePartyMayReturnToThePreviousFloor) {
    goToFloor(2);
    beginBattle();
    game()->getDiceBattleSvc()->diceBattleInfo.bossCurrHp /= 2;
    dungeon()->updateLastDiceBattleToLose();
    dungeon()->updateLastDiceBattleToFinish();
    progress().is_area_unseen = false;
    driver.shiftClock(5);
    makeAnAdDue();
    open();
    driver.see("//Text_01", "前の階にもどりますか？").see("//Text_node_2/Text_01", "15");
    EXPECT_FALSE(node(ad));
    progress().curr_steps = 9;
    driver.tap("//btn_R/btn").see("//dungeon_map_areaBG", "地下1階");
    EXPECT_EQ(progress().curr_steps, 0);  // at 0, the player may choose the first direction on this floor
}

// At a floor's entrance, the player is asked whether to return to the previous floor.
TEST_F(DungeonSceneTest, AThrowToTheEntranceIsStoredWhenThePlayerHasAnswered) {
    goToFloor(2);
    progress().is_area_unseen = false;
    open();
    const SugorokuGrid& grid = findByType<SugorokuMap>()->grid();
    const IntVec2 entrance = sugoroku()->getEventCaravanPos(dungeonId);
    const auto [direction, neighbour] = *grid.square(entrance)->links.begin();
    for (const bool isAnswered : {false, true}) {
        sugoroku()->saveEventCaravanInfo(dungeonId, neighbour, Road::opposite(direction));
        progress().curr_steps = 9;
        game()->savePlayerData();
        open();
        driver.tap("//btn_Dise_01").wait(0.6).drag({480, 1000}, {480, 700}, 0.1f);
        dispatchEvent(GameEvent::onDiceStop, std::vector{1});
        driver.see("//Text_01", "前の階にもどりますか？");
        if (isAnswered) driver.wait(0.6).tap("//btn_L/btn").wait(2);
        start();
        EXPECT_EQ(sugoroku()->getEventCaravanPos(dungeonId), isAnswered ? entrance : neighbour);
    }
}

TEST_F(DungeonSceneTest, AFinishedBattleWithoutAResultIsContinued) {
    beginBattle();
    dungeon()->updateLastDiceBattleToFinish();
    open();
    EXPECT_EQ(battle().state, Battle::Fighting);
    driver.see("//Text_01", "たたかいの途中です。").tap("//btn_ok").scene("DungeonDiceBattleScene");
}

TEST_F(DungeonSceneTest, TheDungeonsOpenScreensStillWorkWhenTheNextEventOpens) {
    progress().is_area_unseen = false;
    beginBattle();
    open();
    driver.tap("//btn_ok").scene("DungeonDiceBattleScene").wait(3);
    goToDay(Day::Festival);
    open(SceneType::DungeonMapDetailed);
    driver.see("//header/Text_01", "地下1階").see("//DungeonBossChara");
    driver.tap("//btn_Return").scene("EventInfoScene").wait(1).tap("//btn_Return").scene("SugorokuScene");
    open(SceneType::DungeonDiceBattle);
    driver.tap("//btn_attack").scene("EventInfoScene");
}

TEST_F(DungeonSceneTest, AMysterySquareCanCarryThePartyToTheTreasureRoom) {
    changeRows<MysterySquareProbEntity>("prob_dungeon = 0", "effect_type != 'WA'");  // leaves only the warp
    progress().is_area_unseen = false;
    open();
    if (node(ad)) driver.tap("//btn_close").wait(1);
    const Value nothing{Value::Map{}};
    dispatchEvent(GameEvent::startMysteryEffect,
                  Value(Value::Map{{"gid", static_cast<int>(GimmickGID::Mystery)}, {"probList", nothing}}));
    driver.wait(1).tap("//CSSquareCutin").see("//dungeon_area/Text_01", "ひみつの宝部屋");
    open(SceneType::EventInfo);
    driver.see("//dungeon_LEVEL_text_03", "ひみつの宝部屋");
    EXPECT_FALSE(node("//dungeon_LEVEL_text_03/label_4")->isVisible())
        << "the room has no boss, and so no reward to announce";
}

TEST_F(DungeonSceneTest, TheBossOfTheLastFloorHasAFinalStoryAndThreeRewards) {
    goToFloor(game()->getDungeonParam().floor_max);
    beginBattle();
    EXPECT_GT(dungeon()->getCurrDiceBattleAfterStoryId(dungeonId), 0);
    EXPECT_EQ(dungeon()->updateLastDiceBattleToWin().bossRewardList.size(), 3u);
    open(SceneType::DungeonDiceBattle);
    driver.tapUntil("//btn_skip", {"//btn_close", "//btn_next"}).tap("//btn_skip").scene("DungeonSugorokuScene");
    driver.wait(2).see("//dungeon_map_areaBG", "地下100階");
}

TEST_F(DungeonSceneTest, UnreadNewsAreShownBeforeAnInterruptedBattle) {
    beginBattle();
    changeRows<AnnounceEntity>("unlock_dow = ''", "id = 5");  // on any day of the week
    for (const AnnounceDTO& news : game()->getAnnounceSvc()->getAnnounceInfoList())
        game()->getAnnounceSvc()->setWatched(news.id, false);
    open();
    driver.see("//btn_check");
    EXPECT_FALSE(node("//btn_ok"));
    driver.tapUntil("//btn_ok", {"//btn_close"}).see("//Text_01", "たたかいの途中です。");
    open();
    driver.see("//btn_ok");
    EXPECT_FALSE(node("//btn_check")) << "the news have been read";
}

TEST_F(DungeonSceneTest, TheCutInOfABossReplacesTheAdAndIsWiderForALargeBoss) {
    std::vector<float> widths;
    for (int floor : {1, 3}) {
        goToFloor(floor);
        makeAnAdDue();
        open();
        driver.see(ad);
        dispatchEvent(GameEvent::startDungeonMiddleBossEffect, Value());
        driver.wait(1).see("//boss_name", "Lv." + std::to_string(floor));
        EXPECT_FALSE(node(ad));
        widths.push_back(node("//name_back")->size().width);
    }
    EXPECT_LT(widths[0], widths[1]);
}

TEST_F(DungeonSceneTest, NoAdFollowsThePopupForANewLevel) {
    events()->addItemCount(dungeonId, 500, 0);
    progress().last_shown_earned_item_reward_id = progress().earned_item_reward_id;
    progress().is_area_unseen = false;
    makeAnAdDue();
    open();
    driver.see("//Text_ELv").tap("//btn_close").wait(2);
    EXPECT_FALSE(node(ad));
}

TEST_F(DungeonSceneTest, ABossWithoutAPictureInTheMasterDataCanStillBeFought) {
    const char* figure = "//DungeonBossChara";
    open();
    open(SceneType::DungeonMapDetailed);
    driver.see(figure);
    OtherProgram().run("DELETE FROM dungeon_boss_chara");
    SqliteDAOTmpl<DungeonBossCharaEntity>::getInstance()->createCache();
    for (SceneType floor : {SceneType::DungeonSugoroku, SceneType::DungeonMapDetailed}) {
        open(floor);
        EXPECT_FALSE(node(figure));
    }
    driver.see("//header/Text_01", "地下1階");
    open(SceneType::DungeonSugoroku);
    dispatchEvent(GameEvent::startDungeonMiddleBossEffect, Value());
    driver.wait(1);
    beginBattle();
    open(SceneType::DungeonDiceBattle);
    driver.tapUntil("//text_total", {"//btn_close", "//btn_attack", "//CSBgDice//btn_switch"});
}

TEST_F(DungeonSceneTest, WithoutAnOpenEventTheDungeonsScreensLeadToTheLand) {
    changeRows<EventBaseEntity>("unlock_e_date = '2000/1/1'", "id > 0");
    game()->_playerEntity->dest_id = 1;
    for (auto type : {SceneType::DungeonMapDetailed, SceneType::DungeonDiceBattle, SceneType::DungeonSugoroku}) {
        open(type);
        EXPECT_EQ(runningScene()->title(), "SugorokuScene");
    }
}

TEST_F(DungeonSceneTest, TheDebugMenuLeadsToTheTreasureRoomAndToTheBoss) {
    setenv("GAME_DEBUG", "1", 1);
    DebugService::setEnabled(DebugService::Switch::SugorokuMenu, true);
    open();
    driver.tap("//開閉").tap("//即ボーナスエリア").see("//dungeon_map_areaBG", "ひみつの宝部屋").wait(3);
    dispatchEvent(GameEvent::startEventStartPointEffect, Value());
    driver.see("//dungeon_map_areaBG", "地下1階")
        .wait(2)
        .tap("//開閉")
        .tapUntil("//btn_attack", {"//即中ボスマス", "//btn_close"});
    DebugService::setEnabled(DebugService::Switch::SugorokuMenu, false);
    unsetenv("GAME_DEBUG");
}

#include "Service/Dungeon/DungeonService.h"
#include "DataModel/Shop/PlayerGiftBoxEntity.h"
#include "GameFixture.h"
#include "Service/Board/SugorokuService.h"
#include "Service/Dungeon/DiceBattleService.h"
#include "Service/Event/EventService.h"
#include "Service/Game/CommonService.h"
#include "Service/Shop/ItemService.h"
#include "Utils/TimeUtil.h"
#include "Visit.h"

using testing::ElementsAre;
using Battle = PlayerDungeonDiceBattleEntity;

namespace {

constexpr int dungeonId = 2;

std::string text(int number) { return std::to_string(number); }

// A dungeon with twenty floors. Floor 2 has the map Fixed, floors 5, 8 and 11 have the map Interval, and the others get
// one of twenty maps at random. Each boss has 1,000 hit points. Beating one brings the second character into the party.
class DungeonServiceTest : public GameFixture {
protected:
    DungeonServiceTest() {
        master["event_base"] = {{{"id", text(dungeonId)}, {"event_type", "2"}, {"start_pos", "1,1"}}};
        master["dungeon_param"] = {{{"id", "1"},
                                    {"floor_max", "20"},
                                    {"party_atk_base", "10"},
                                    {"party_hp_base", "100"},
                                    {"retry_cost_oden", "1"},
                                    {"boss_reward_factor_m", "1"},
                                    {"boss_reward_factor_l", "2.5"},
                                    {"area_name_text", "B{floor_count}F"},
                                    {"bonus_area_name_text", "Treasure"}}};
        master["dungeon_base"] = {{{"id", "1"}, {"event_id", text(dungeonId)}, {"init_chara_id", "1,3"}}};
        master["dungeon_boss_chara"] = {{{"id", "1"},
                                         {"name", "Bat"},
                                         {"hp_base", "1000"},
                                         {"atk_base", "10"},
                                         {"dice_battle_full_recover_duration", "700"}}};
        master["dungeon_party_level"] = {
            {{"id", "1"}, {"target_level_start", "1"}, {"target_level_end", "10"}, {"exp", "100"}},
            {{"id", "2"}, {"target_level_start", "11"}, {"target_level_end", "20"}, {"exp", "200"}}};
        for (const char* clothes : {"2", "3"})
            master["dungeon_clothes_effect"].push_back({{"id", clothes},
                                                        {"event_id", text(dungeonId)},
                                                        {"clothes_id", clothes},
                                                        {"atk_bonus_per", "0.1"},
                                                        {"hp_bonus", "50"}});
        master["dungeon_boss_reward_item"] = {
            {{"id", "1"}, {"target_floor_start", "1"}, {"target_floor_end", "20"}, {"item_count", "41"}}};
        master["dungeon_boss_reward"] = {{{"id", "1"},
                                          {"event_id", text(dungeonId)},
                                          {"boss_type", "M"},
                                          {"floor_start", "1"},
                                          {"floor_end", "20"},
                                          {"reward_gorup_id", "3"}}};
        master["dungeon_boss_reward_detail"] = {reward(1, "0", "T", "9"), reward(2, "30", "M", "500"),
                                                reward(2, "0", "GD", "1")};
        master["gift_box_phrase"] = {{{"id", "9"}, {"phrase", "{boss} Lv{level}, floor {floor}"}}};

        addMap(Fixed, "L", {{"floor", "2"}, {"rescue_chara_id", "5"}});
        addMap(Interval, "L",
               {{"floor", "0"}, {"interval_start", "5"}, {"interval_end", "11"}, {"interval_floor", "3"}});
        addMap(Bonus, "B", {{"boss_type", "NA"}, {"dungeon_boss_chara_id", "0"}});
        addMap(Bonus + 1, "B", {{"boss_type", "NA"}, {"dungeon_boss_chara_id", "0"}});
        for (int id = Common; id < Common + 20; ++id) addMap(id, "M", {{"rescue_chara_id", "2"}});
        restart();
    }
    ~DungeonServiceTest() override { PWUtils::TimeUtil::_diffTimeFromServer = 0; }

    enum Map { Fixed = 1, Interval, Bonus = 10, Common = 20 };

    void addMap(int id, const std::string& type, const RowMap& more) {
        RowMap map = {{"id", text(id)},   {"event_id", text(dungeonId)}, {"map_id", text(id)},
                      {"map_type", type}, {"boss_type", type},           {"dungeon_boss_chara_id", "1"}};
        for (auto& [column, value] : more) map[column] = value;
        master["dungeon_map"].push_back(map);
        master["dungeon_map_tmx"].push_back({{"id", text(id)}, {"start_pos", text(id) + ",0"}});
    }
    static RowMap reward(int detail, const char* weight, const char* item, const char* count) {
        static int id = 0;
        return {{"id", text(++id)}, {"reward_group_id", "3"}, {"reward_detail_id", text(detail)},
                {"prob", weight},   {"item_type", item},      {"param", count}};
    }

    void restart() {
        GameManager::destroy();
        startGame();
        events()->cachePlayerEventInfo(dungeonId);
        events()->enterBoard(dungeonId);
    }
    static void wait(long seconds) { PWUtils::TimeUtil::_diffTimeFromServer += seconds; }

    static PlayerEventEntity& progress() { return visitEvent(dungeonId); }
    static ItemService* items() { return GameManager::getInstance()->getItemSvc(); }
    static DiceBattleDTO& battle() { return GameManager::getInstance()->getDiceBattleSvc()->diceBattleInfo; }
    static Battle record() { return dungeon()->getLastPlayerDiceBattleInfo().value_or(Battle()); }
    static std::vector<PlayerGiftBoxEntity>& gifts() { return GameManager::getInstance()->_playerGiftBoxList; }
    static int goToFloorAndGetMap(int floor) {
        progress().floor_count = floor;
        dungeon()->setNextMapInfo(dungeonId);
        return progress().curr_dungeon_map_id;
    }
    static std::vector<int> party() {
        std::vector<int> ids;
        for (auto& chara : sugoroku()->getCharaListInEventSugoroku()) ids.push_back(chara.id);
        return ids;
    }
    static void beginBattle() {
        dungeon()->setDiceBattleStartInfo(dungeonId);
        dungeon()->updateLastDiceBattleToActive();
    }
};

TEST_F(DungeonServiceTest, TheFirstVisitBeginsOnFloor1WithTwoTravellers) {
    EXPECT_GE(progress().curr_dungeon_map_id, Common);
    EXPECT_EQ(progress().can_join_party_flags, "000101");
    EXPECT_THAT(party(), ElementsAre(1, 3));
    EXPECT_EQ(dungeon()->getCurrAreaName(dungeonId), "B1F");
    EXPECT_EQ(record().state, Battle::BossNotReached);
    int map = progress().curr_dungeon_map_id;
    restart();
    EXPECT_EQ(progress().curr_dungeon_map_id, map);
    EXPECT_THAT(party(), ElementsAre(1, 3));
    events()->enterBoard(dungeonId + 1);  // all six travel on other events' boards
    EXPECT_THAT(party(), ElementsAre(1, 2, 3, 4, 5, 6));
}

TEST_F(DungeonServiceTest, EachFloorKeepsItsMapAlsoAfterARestart) {
    progress().steps_left = 3;
    EXPECT_EQ(goToFloorAndGetMap(2), Fixed);
    EXPECT_EQ(progress().steps_left, 0) << "the last throw does not continue on the new floor";
    for (int floor : {5, 8, 11}) EXPECT_EQ(goToFloorAndGetMap(floor), Interval) << floor;
    std::vector<int> drawn;
    for (int floor : {3, 4, 6, 14}) drawn.push_back(goToFloorAndGetMap(floor));
    EXPECT_THAT(drawn, testing::Each(testing::Ge(Common)));
    restart();
    EXPECT_THAT(
        (std::vector{goToFloorAndGetMap(3), goToFloorAndGetMap(4), goToFloorAndGetMap(6), goToFloorAndGetMap(14)}),
        testing::ElementsAreArray(drawn));
}

TEST_F(DungeonServiceTest, APartyOnAFloorThatWasRemovedGoesToTheNearestOne) {
    EXPECT_EQ(goToFloorAndGetMap(2), Fixed);
    std::erase_if(master["dungeon_map"], [](RowMap& map) { return map["id"] != text(Interval); });
    restart();
    dungeon()->prepareFloor(dungeonId);
    EXPECT_EQ(progress().floor_count, 5);
    EXPECT_EQ(progress().curr_dungeon_map_id, Interval);
}

TEST_F(DungeonServiceTest, TheWayOutOfABonusAreaLeadsBackToTheSameSquare) {
    PlayerEventEntity before = progress();
    progress().curr_pos = before.curr_pos = "7,8";
    progress().caravan_direction = before.caravan_direction = 2;
    ASSERT_TRUE(dungeon()->selectBonusMapInfo(dungeonId));
    EXPECT_EQ(dungeon()->getCurrAreaName(dungeonId), "Treasure");
    ASSERT_TRUE(dungeon()->selectBonusMapInfo(dungeonId));  // a bonus area may lead to another one
    restart();
    progress().steps_left = 3;  // lost with the bonus area
    dungeon()->setReturnMapInfo(dungeonId);
    restart();
    EXPECT_EQ(progress().curr_dungeon_map_id, before.curr_dungeon_map_id);
    EXPECT_EQ(progress().curr_pos, "7,8");
    EXPECT_EQ(progress().caravan_direction, 2);
    EXPECT_EQ(progress().steps_left, 0);
}

TEST_F(DungeonServiceTest, ThePartysLevelAndHitPointsFollowFromItsEventItems) {
    struct {
        int experience, level, gathered, needed;
    } cases[] = {{0, 1, 0, 100}, {950, 10, 50, 100}, {1000, 10, 0, 200}, {1200, 11, 0, 200}, {99999, 20, 0, 0}};
    for (auto& expected : cases) {
        DungeonPartyParameterDTO party = dungeon()->getPartyParameter(dungeonId, expected.experience);
        EXPECT_EQ(party.level, expected.level) << expected.experience;
        EXPECT_EQ(party.anotherExpToNextLevel, expected.gathered) << expected.experience;
        EXPECT_EQ(party.totalExpToNextLevel, expected.needed) << expected.experience;
        EXPECT_EQ(party.maxHpBase, expected.level * 100) << expected.experience;
    }
}

TEST_F(DungeonServiceTest, ANewLevelIsNoticedAlsoWhenSeveralGainsLedToIt) {
    constexpr int otherEvent = dungeonId + 1;
    events()->cachePlayerEventInfo(otherEvent);
    progress().item_count = 940;
    struct {
        int event, gain;
        bool hasNewLevel;
    } gifts[] = {{otherEvent, 5, false}, {otherEvent, 5, false}, {dungeonId, 60, false},
                 {dungeonId, 200, true}, {dungeonId, 1, true},   {otherEvent, 5, true}};
    for (auto& gift : gifts) {
        events()->addItemCount(gift.event, gift.gain, 0);
        EXPECT_EQ(dungeon()->canBringPartyLevelUp(dungeonId), gift.hasNewLevel) << progress().item_count;
    }
    EXPECT_FALSE(dungeon()->canBringPartyLevelUp(otherEvent + 1)) << "the player was never in this event";
}

TEST_F(DungeonServiceTest, OnlyClothesOfThePartysMembersMakeItStronger) {
    // Two characters wear clothes with a bonus, but only one of them is in the party.
    dungeon()->setDiceBattleStartInfo(dungeonId);
    EXPECT_EQ(battle().partyMaxHp, 150);
    EXPECT_DOUBLE_EQ(battle().atkBonusPer, 0.1);
    EXPECT_EQ(battle().partyCharaList.size(), 2u);
}

TEST_F(DungeonServiceTest, ChangingClothesInABattleLimitsThePartyToItsNewHitPoints) {
    beginBattle();
    dungeon()->decideTurn({1});
    auto characters = events()->getPlayerEventCharaInfo();
    for (PlayerEventCharaEntity& chara : characters) chara.clothes_id = 1;
    events()->setPlayerEventCharaInfo(characters);
    beginBattle();
    EXPECT_EQ(battle().partyCurrHp, 100);
    ASSERT_TRUE(dungeon()->resumeTurn());
    dungeon()->endTurn();
    EXPECT_EQ(battle().partyCurrHp, 100);
}

TEST_F(DungeonServiceTest, CharactersWhoShouldBeInThePartyAreAddedToIt) {
    progress().floor_count = 2;
    dungeon()->fixCaravan(dungeonId);
    EXPECT_THAT(party(), ElementsAre(1, 3));
    progress().floor_count = 3;
    dungeon()->fixCaravan(dungeonId);
    EXPECT_THAT(party(), ElementsAre(1, 3, 5));

    master["dungeon_base"][0]["init_chara_id"] = "1,4";
    restart();
    dungeon()->fixCaravan(dungeonId);
    EXPECT_THAT(party(), ElementsAre(1, 3, 4, 5));
}

TEST_F(DungeonServiceTest, AWinIsRewardedOnce) {
    beginBattle();
    battle().partyAtk = 10000;
    dungeon()->decideTurn({1});
    EXPECT_EQ(dungeon()->endTurn(), DiceBattleResult::Win);
    restart();  // killed before the win is stored: the stored turn is played again
    beginBattle();
    EXPECT_EQ(battle().bossCurrHp, 1000);
    ASSERT_TRUE(dungeon()->resumeTurn());
    EXPECT_EQ(dungeon()->endTurn(), DiceBattleResult::Win);

    auto won = dungeon()->updateLastDiceBattleToWin();
    EXPECT_EQ(won.earnedItemCount, 41);
    EXPECT_EQ(won.rewardDetailGroupId, 2);
    ASSERT_EQ(won.bossRewardList.size(), 2u);
    ASSERT_EQ(gifts().size(), 2u);
    EXPECT_EQ(gifts()[0].message, "Bat Lv1, floor 1");
    EXPECT_THAT(party(), ElementsAre(1, 2, 3));

    restart();
    auto again = dungeon()->updateLastDiceBattleToWin();
    EXPECT_EQ(again.serialize(), won.serialize());
    EXPECT_EQ(again.bossRewardList.size(), 2u);
    EXPECT_EQ(gifts().size(), 2u);
    EXPECT_EQ(progress().item_count, 41);

    dungeon()->updateLastDiceBattleToFinish();
    EXPECT_EQ(dungeon()->applyBattleResult(dungeonId), DiceBattleResult::Win);
    EXPECT_EQ(progress().curr_dungeon_map_id, Fixed);
    dungeon()->registerCurrFloorNewBossInfoIfNeeded(dungeonId);
    EXPECT_EQ(record().floor_count, 2);
    EXPECT_EQ(record().state, Battle::BossNotReached);
}

TEST_F(DungeonServiceTest, AWinStillCountsAfterAnotherDungeonWasPlayed) {
    constexpr int another = dungeonId + 1;
    master["event_base"].push_back({{"id", text(another)}, {"event_type", "2"}});
    addMap(Common + 20, "M", {{"event_id", text(another)}});
    restart();
    beginBattle();
    dungeon()->updateLastDiceBattleToWin();
    dungeon()->updateLastDiceBattleToFinish();
    events()->cachePlayerEventInfo(another);
    events()->enterBoard(another);
    EXPECT_EQ(dungeon()->prepareFloor(another), DiceBattleResult::Undecided);
    EXPECT_EQ(record().state, Battle::BossNotReached);
    restart();
    EXPECT_EQ(dungeon()->prepareFloor(dungeonId), DiceBattleResult::Win);
    EXPECT_EQ(progress().floor_count, 2);
}

TEST_F(DungeonServiceTest, ARestartRepeatsTheDecidedTurnAndTakesNoSecondDoubleDie) {
    items()->setCount(GoodsCode::doubleDice, 2);
    beginBattle();
    DiceBattleTurnInfoDTO turn = dungeon()->decideTurn({3, 4});
    restart();
    beginBattle();
    ASSERT_TRUE(dungeon()->resumeTurn());
    EXPECT_EQ(GameManager::getInstance()->getDiceBattleSvc()->turnInfo, turn);
    EXPECT_EQ(items()->getCount(GoodsCode::doubleDice), 1);
    dungeon()->endTurn();
    restart();
    beginBattle();
    EXPECT_FALSE(dungeon()->resumeTurn());
    EXPECT_EQ(battle().bossCurrHp, 923);  // 1000 - 77: the dice show 7, each point takes 10, and clothes add 10 %
}

TEST_F(DungeonServiceTest, ABossThatHasWonRecoversUnlessThePlayerRetriesForOneOden) {
    beginBattle();
    dungeon()->decideTurn({1});
    battle().bossCurrHp = 300;
    battle().partyCurrHp = 0;
    dungeon()->updateLastDiceBattleToLose();
    EXPECT_FALSE(dungeon()->payOdenToFightOn());
    EXPECT_EQ(record().state, Battle::Decided);
    items()->setCount(GoodsCode::oden, 2);
    EXPECT_TRUE(dungeon()->payOdenToFightOn());
    EXPECT_EQ(battle().partyCurrHp, battle().partyMaxHp);
    EXPECT_EQ(battle().bossCurrHp, 300);
    EXPECT_FALSE(dungeon()->resumeTurn()) << "otherwise the lost turn would be played again after a restart";
    EXPECT_FALSE(dungeon()->payOdenToFightOn());  // the party has not lost again
    EXPECT_EQ(items()->getCount(GoodsCode::oden), 1);

    dungeon()->updateLastDiceBattleToLose();
    dungeon()->updateLastDiceBattleToFinish();
    progress().curr_pos = "9,9";
    EXPECT_EQ(dungeon()->applyBattleResult(dungeonId), DiceBattleResult::Lose);
    EXPECT_EQ(progress().curr_pos, text(progress().curr_dungeon_map_id) + ",0");
    dungeon()->registerCurrFloorNewBossInfoIfNeeded(dungeonId);
    EXPECT_EQ(dungeon()->getBossRecoverInfo(dungeonId).recoverCompletedAt, record().battle_ended_at + 490);
    wait(record().battle_ended_at + 245 - PWUtils::TimeUtil::getNow());
    dungeon()->setDiceBattleStartInfo(dungeonId);
    EXPECT_EQ(battle().bossCurrHp, 650);
}

TEST_F(DungeonServiceTest, ABossRecoversInTimeAlsoAfterAWrongClockWasCorrected) {
    constexpr long year = 365 * 24 * 3600;
    wait(year);
    beginBattle();
    battle().bossCurrHp = 300;
    dungeon()->updateLastDiceBattleToLose();
    dungeon()->updateLastDiceBattleToFinish();
    dungeon()->prepareFloor(dungeonId);
    wait(-year);
    common()->onStartPlaying();
    EXPECT_LE(dungeon()->getBossRecoverInfo(dungeonId).recoverCompletedAt, PWUtils::TimeUtil::getNow() + 490);
}

TEST_F(DungeonServiceTest, ANewOpeningContinuesOnTheSameFloorUntilTheLastBossIsBeaten) {
    auto openAgain = [] {
        progress().opened_on = 20300101;
        events()->cachePlayerEventInfo(dungeonId);
        return progress().floor_count;
    };
    auto win = [] {
        beginBattle();
        dungeon()->updateLastDiceBattleToWin();
    };
    auto finishBattle = [] {
        dungeon()->updateLastDiceBattleToFinish();
        dungeon()->prepareFloor(dungeonId);
    };
    for (int run = 0; run < 2; ++run) {
        goToFloorAndGetMap(19);
        dungeon()->registerCurrFloorNewBossInfoIfNeeded(dungeonId);
        win();
        finishBattle();
        EXPECT_EQ(openAgain(), 20) << run;
        win();
        EXPECT_EQ(openAgain(), 20) << run;  // the last story is still to be seen
        finishBattle();
        dungeon()->decreaseFloorCount(dungeonId);
        EXPECT_EQ(openAgain(), 1) << run;
    }
}

}  // namespace

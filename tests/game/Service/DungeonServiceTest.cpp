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

// A dungeon of twenty floors. Floor 2 has a map of its own, every third from 5 to 11 a common one, and all others one
// of twenty. Its boss has 1,000 HP for each floor, and frees the second character.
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

    // The game comes back from what the database holds.
    void restart() {
        GameManager::destroy();
        startGame();
        events()->cachePlayerEventInfo(dungeonId);
        events()->enterBoard(dungeonId);
    }
    static void wait(long seconds) { PWUtils::TimeUtil::_diffTimeFromServer += seconds; }

    static PlayerEventEntity& progress() { return visit(dungeonId); }
    static ItemService* items() { return GameManager::getInstance()->getItemSvc(); }
    static DiceBattleDTO& battle() { return GameManager::getInstance()->getDiceBattleSvc()->diceBattleInfo; }
    static Battle record() { return dungeon()->getLastPlayerDiceBattleInfo().value_or(Battle()); }
    static std::vector<PlayerGiftBoxEntity>& gifts() { return GameManager::getInstance()->_playerGiftBoxList; }
    static int mapOnFloor(int floor) {
        progress().floor_count = floor;
        dungeon()->setNextMapInfo(dungeonId);
        return progress().curr_dungeon_map_id;
    }
    static std::vector<int> caravan() {
        std::vector<int> ids;
        for (auto& chara : sugoroku()->getCharaListInEventSugoroku()) ids.push_back(chara.id);
        return ids;
    }
    static void fight() {
        dungeon()->setDiceBattleStartInfo(dungeonId);
        dungeon()->updateLastDiceBattleToActive();
    }
};

TEST_F(DungeonServiceTest, AFirstVisitBeginsOnTheFirstFloorWithTheFirstParty) {
    EXPECT_GE(progress().curr_dungeon_map_id, Common);
    EXPECT_EQ(progress().can_join_party_flags, "000101");
    EXPECT_THAT(caravan(), ElementsAre(1, 3));
    EXPECT_EQ(dungeon()->getCurrAreaName(dungeonId), "B1F");
    EXPECT_EQ(record().state, Battle::Registered);
    int map = progress().curr_dungeon_map_id;
    restart();
    EXPECT_EQ(progress().curr_dungeon_map_id, map);
    EXPECT_THAT(caravan(), ElementsAre(1, 3));
    events()->enterBoard(dungeonId + 1);  // on any other event's board the captives travel too
    EXPECT_THAT(caravan(), ElementsAre(1, 2, 3, 4, 5, 6));
}

TEST_F(DungeonServiceTest, EachFloorKeepsItsMap) {
    progress().steps_left = 3;
    EXPECT_EQ(mapOnFloor(2), Fixed);
    EXPECT_EQ(progress().steps_left, 0) << "nobody walks on there";
    for (int floor : {5, 8, 11}) EXPECT_EQ(mapOnFloor(floor), Interval) << floor;
    std::vector<int> drawn;
    for (int floor : {3, 4, 6, 14}) drawn.push_back(mapOnFloor(floor));
    EXPECT_THAT(drawn, testing::Each(testing::Ge(Common)));
    restart();
    EXPECT_THAT((std::vector{mapOnFloor(3), mapOnFloor(4), mapOnFloor(6), mapOnFloor(14)}),
                testing::ElementsAreArray(drawn));
}

TEST_F(DungeonServiceTest, WhoStandsOnAFloorThatIsNoMoreGoesToTheNearest) {
    EXPECT_EQ(mapOnFloor(2), Fixed);
    std::erase_if(master["dungeon_map"], [](RowMap& map) { return map["id"] != text(Interval); });
    restart();
    dungeon()->enterFloor(dungeonId);
    EXPECT_EQ(progress().floor_count, 5);
    EXPECT_EQ(progress().curr_dungeon_map_id, Interval);
}

TEST_F(DungeonServiceTest, TheWayOutOfABonusAreaLeadsBackToTheFloor) {
    PlayerEventEntity before = progress();
    progress().curr_pos = before.curr_pos = "7,8";
    progress().caravan_direction = before.caravan_direction = 2;
    ASSERT_TRUE(dungeon()->selectBonusMapInfo(dungeonId));
    EXPECT_EQ(dungeon()->getCurrAreaName(dungeonId), "Treasure");
    ASSERT_TRUE(dungeon()->selectBonusMapInfo(dungeonId));  // from one to the next
    restart();
    progress().steps_left = 3;  // which end with the way out
    dungeon()->setReturnMapInfo(dungeonId);
    restart();
    EXPECT_EQ(progress().curr_dungeon_map_id, before.curr_dungeon_map_id);
    EXPECT_EQ(progress().curr_pos, "7,8");
    EXPECT_EQ(progress().caravan_direction, 2);
    EXPECT_EQ(progress().steps_left, 0);
}

TEST_F(DungeonServiceTest, ThePartyGrowsWithItsItems) {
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

TEST_F(DungeonServiceTest, ANewLevelIsToldHoweverManyGiftsHaveRaisedIt) {
    constexpr int otherEvent = dungeonId + 1;
    events()->cachePlayerEventInfo(otherEvent);
    progress().item_count = 940;
    struct {
        int event, gain;
        bool isRisen;
    } gifts[] = {{otherEvent, 5, false}, {otherEvent, 5, false}, {dungeonId, 60, false},
                 {dungeonId, 200, true}, {dungeonId, 1, true},   {otherEvent, 5, true}};
    for (auto& gift : gifts) {
        events()->addItemCount(gift.event, gift.gain, 0);
        EXPECT_EQ(dungeon()->canBringPartyLevelUp(dungeonId), gift.isRisen) << progress().item_count;
    }
    EXPECT_FALSE(dungeon()->canBringPartyLevelUp(otherEvent + 1)) << "nobody has been there yet";
}

TEST_F(DungeonServiceTest, OnlyClothesOfMembersMakeThePartyStronger) {
    dungeon()->setDiceBattleStartInfo(dungeonId);  // the third member wears some, and the second has not joined
    EXPECT_EQ(battle().partyMaxHp, 150);
    EXPECT_DOUBLE_EQ(battle().atkBonusPer, 0.1);
    EXPECT_EQ(battle().partyCharaList.size(), 2u);
}

TEST_F(DungeonServiceTest, APartyThatChangesClothesInABattleHasNoMoreThanItsNewHp) {
    fight();
    dungeon()->decideTurn({1});
    auto party = events()->getPlayerEventCharaInfo();
    for (PlayerEventCharaEntity& chara : party) chara.clothes_id = 1;
    events()->setPlayerEventCharaInfo(party);
    fight();
    EXPECT_EQ(battle().partyCurrHp, 100);
    ASSERT_TRUE(dungeon()->resumeTurn());
    dungeon()->endTurn();
    EXPECT_EQ(battle().partyCurrHp, 100);
}

TEST_F(DungeonServiceTest, WhoeverIsMissingFromThePartyJoins) {
    progress().floor_count = 2;
    dungeon()->fixCaravan(dungeonId);
    EXPECT_THAT(caravan(), ElementsAre(1, 3));
    progress().floor_count = 3;
    dungeon()->fixCaravan(dungeonId);
    EXPECT_THAT(caravan(), ElementsAre(1, 3, 5));

    master["dungeon_base"][0]["init_chara_id"] = "1,4";  // new tables, in the middle of the dungeon
    restart();
    dungeon()->fixCaravan(dungeonId);
    EXPECT_THAT(caravan(), ElementsAre(1, 3, 4, 5));
}

TEST_F(DungeonServiceTest, AWinIsRewardedOnce) {
    fight();
    battle().partyAtk = 10000;
    dungeon()->decideTurn({1});
    EXPECT_EQ(dungeon()->endTurn(), DiceBattleResult::Win);
    restart();  // before the win is stored: the same turn leads to it again
    fight();
    EXPECT_EQ(battle().bossCurrHp, 1000);
    ASSERT_TRUE(dungeon()->resumeTurn());
    EXPECT_EQ(dungeon()->endTurn(), DiceBattleResult::Win);

    auto won = dungeon()->updateLastDiceBattleToWin();
    EXPECT_EQ(won.earnedItemCount, 41);
    EXPECT_EQ(won.rewardDetailGroupId, 2);
    ASSERT_EQ(won.bossRewardList.size(), 2u);
    ASSERT_EQ(gifts().size(), 2u);
    EXPECT_EQ(gifts()[0].message, "Bat Lv1, floor 1");
    EXPECT_THAT(caravan(), ElementsAre(1, 2, 3));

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
    EXPECT_EQ(record().state, Battle::Registered);
}

TEST_F(DungeonServiceTest, AWinWaitsWhileAnotherDungeonIsPlayed) {
    constexpr int another = dungeonId + 1;
    master["event_base"].push_back({{"id", text(another)}, {"event_type", "2"}});
    addMap(Common + 20, "M", {{"event_id", text(another)}});
    restart();
    fight();
    dungeon()->updateLastDiceBattleToWin();
    dungeon()->updateLastDiceBattleToFinish();
    events()->cachePlayerEventInfo(another);
    events()->enterBoard(another);
    EXPECT_EQ(dungeon()->enterFloor(another), DiceBattleResult::Undecided);
    EXPECT_EQ(record().state, Battle::Registered);
    restart();
    EXPECT_EQ(dungeon()->enterFloor(dungeonId), DiceBattleResult::Win);
    EXPECT_EQ(progress().floor_count, 2);
}

TEST_F(DungeonServiceTest, AThrowOutlivesARestart) {
    items()->setCount(GoodsCode::doubleDice, 2);
    fight();
    DiceBattleTurnInfoDTO turn = dungeon()->decideTurn({3, 4});
    restart();
    fight();
    ASSERT_TRUE(dungeon()->resumeTurn());
    EXPECT_EQ(GameManager::getInstance()->getDiceBattleSvc()->turnInfo, turn);
    EXPECT_EQ(items()->getCount(GoodsCode::doubleDice), 1);
    dungeon()->endTurn();
    restart();
    fight();
    EXPECT_FALSE(dungeon()->resumeTurn());
    EXPECT_EQ(battle().bossCurrHp, 923);  // 7 times 10, and 10 % on top
}

TEST_F(DungeonServiceTest, ABossWhoWonRecovers) {
    fight();
    dungeon()->decideTurn({1});
    battle().bossCurrHp = 300;
    battle().partyCurrHp = 0;
    dungeon()->updateLastDiceBattleToLose();
    EXPECT_FALSE(dungeon()->retryByOden());
    EXPECT_EQ(record().state, Battle::Decided);
    items()->setCount(GoodsCode::oden, 2);
    EXPECT_TRUE(dungeon()->retryByOden());
    EXPECT_EQ(battle().partyCurrHp, battle().partyMaxHp);
    EXPECT_EQ(battle().bossCurrHp, 300);
    EXPECT_FALSE(dungeon()->resumeTurn()) << "after a restart the lost turn would lose again";
    EXPECT_FALSE(dungeon()->retryByOden());  // nobody has lost again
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

TEST_F(DungeonServiceTest, ABossRecoversInTimeThoughTheClockWasWrongWhenItWon) {
    constexpr long year = 365 * 24 * 3600;
    wait(year);
    fight();
    battle().bossCurrHp = 300;
    dungeon()->updateLastDiceBattleToLose();
    dungeon()->updateLastDiceBattleToFinish();
    dungeon()->enterFloor(dungeonId);
    wait(-year);
    common()->onStartPlaying();
    EXPECT_LE(dungeon()->getBossRecoverInfo(dungeonId).recoverCompletedAt, PWUtils::TimeUtil::getNow() + 490);
}

TEST_F(DungeonServiceTest, EachRunLastsUntilItsOwnLastBossIsBeaten) {
    auto openAgain = [] {
        progress().opened_on = 20300101;
        events()->cachePlayerEventInfo(dungeonId);
        return progress().floor_count;
    };
    auto win = [] {
        fight();
        dungeon()->updateLastDiceBattleToWin();
    };
    auto goOn = [] {
        dungeon()->updateLastDiceBattleToFinish();
        dungeon()->enterFloor(dungeonId);
    };
    for (int run = 0; run < 2; ++run) {
        mapOnFloor(19);
        dungeon()->registerCurrFloorNewBossInfoIfNeeded(dungeonId);
        win();
        goOn();
        EXPECT_EQ(openAgain(), 20) << run;
        win();
        EXPECT_EQ(openAgain(), 20) << run;  // the end of the tale is still to be told
        goOn();
        dungeon()->decreaseFloorCount(dungeonId);
        EXPECT_EQ(openAgain(), 1) << run;
    }
}

}  // namespace

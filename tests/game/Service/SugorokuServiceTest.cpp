#include "Service/Board/SugorokuService.h"
#include "DataModel/Board/AreaEntity.h"
#include "DataModel/Board/SugorokuParamEntity.h"
#include "DataModel/Game/PlayerEntity.h"
#include "DataModel/Story/PlayerGoalStoryEntity.h"
#include "SampleGame.h"
#include "Service/Board/SugorokuMapService.h"
#include "Service/Event/EventService.h"
#include "Service/Party/PartyChanges.h"
#include "Utils/StringUtil.h"

using enum CaravanDirection;
using SugorokuServiceTest = SampleGame;

TEST_F(SugorokuServiceTest, DiceComeBackByTheClock) {
    auto& player = *game()->_playerEntity;
    const int full = game()->getSugorokuParam().dice_max_count, most = game()->getSugorokuParam().dice_earn_max_count;
    const long interval = game()->getSugorokuParam().dice_recovery_interval, now = 1'000'000;
    engine::holdDeviceTime(now);
    struct {
        int before;
        long fullIn;
        int after;
    } cases[] = {{0, 2 * interval, full - 3}, {0, 2 * interval - 1, full - 2}, {0, 0, full - 1},        {0, -1, full},
                 {0, 50 * interval, 0},       {0, (1L << 32) * interval, 0},   {full + 2, 99, full + 2}};
    for (auto& [before, fullIn, after] : cases) {
        player.dice_count = before;
        player.dice_count_fully_recovered_at = now + fullIn;
        sugoroku()->updateDiceCountRecoveryTime();
        EXPECT_EQ(player.dice_count, after) << fullIn;
    }
    player.dice_count = full;
    sugoroku()->decreaseDiceCount();
    sugoroku()->updateDiceCountRecoveryTime();
    EXPECT_EQ(player.dice_count, full - 1);
    EXPECT_EQ(player.dice_count_fully_recovered_at, now + interval);
    player.dice_count_fully_recovered_at = now + 20 * interval;  // new master data lets them come back faster
    common()->onStartPlaying();
    EXPECT_EQ(player.dice_count, full - 1);
    EXPECT_EQ(player.dice_count_fully_recovered_at, now + interval);
    common()->onGetServerTime(false, 0);  // the phone's own clock brings none
    engine::holdDeviceTime(now + 50 * interval);
    sugoroku()->updateDiceCountRecoveryTime();
    EXPECT_EQ(player.dice_count, full - 1);
    player.dice_count = most - 2;
    sugoroku()->increaseDiceCount(5);
    EXPECT_EQ(player.dice_count, most);
    player.dice_count = most + 9;  // new master data allows fewer
    sugoroku()->increaseDiceCount(1);
    EXPECT_EQ(player.dice_count, most + 9);
}

TEST_F(SugorokuServiceTest, OnlyAsManySilverDiceAreUsedAsTheStockNeeds) {
    SugorokuParamEntity rules = game()->getSugorokuParam();
    const struct {
        int each, missing, usable;
    } cases[] = {{3, 14, 5}, {3, 3, 1}, {3, 0, 0}, {1, 14, 14}, {0, 2, 2}, {1, 99, 20}};
    sugoroku()->earnSilverDice(20);
    for (auto [each, missing, usable] : cases) {
        rules.silver_dice_recovery_count = each;
        game()->setSugorokuParam(rules);
        player().dice_count = rules.dice_max_count - missing;
        EXPECT_EQ(sugoroku()->getUsableSilverDiceCount(), usable) << each << " for " << missing;
    }
}

TEST_F(SugorokuServiceTest, DiceThatWerePaidForArriveInALostRowToo) {
    PlayerDAO<PlayerDiceEntity>::getInstance()->deleteAll();
    sugoroku()->earnGoldDice(2);
    sugoroku()->earnSilverDice(3);
    EXPECT_EQ(sugoroku()->getDice().gold_dice_count, 2);
    EXPECT_EQ(sugoroku()->getDice().silver_dice_count, 3);
}

TEST_F(SugorokuServiceTest, APartyThatIsTakenBackKeepsTheLoveOfAVisit) {
    const CharaDTO before = game()->getPlayerCharaInfo(2);
    sugoroku()->keepPrevPlayerInfo();
    PartyChanges::place(CharaType::Second, 0, false);
    PartyChanges::dress(CharaType::Second, before.clothes_id + 1);
    game()->increaseLoveRate(2, 5);  // she has left a room
    sugoroku()->rewindPrevPlayerInfo();
    const CharaDTO& after = game()->getPlayerCharaInfo(2);
    EXPECT_EQ(after.love_rate, before.love_rate + 5);
    EXPECT_EQ(after.pos, before.pos);
    EXPECT_EQ(after.state, before.state);
    EXPECT_EQ(after.clothes_id, before.clothes_id);
}

TEST_F(SugorokuServiceTest, ExperienceFillsLevelAfterLevel) {
    CharaDTO& chara = *game()->findPlayerChara(1);
    chara.trip_exp = 30;
    chara.nextLevelExp = 40;
    const int second = game()->getExpForNextLevel({.trip_level = 2}),
              third = game()->getExpForNextLevel({.trip_level = 3});
    auto part = [](int exp, int all) { return static_cast<float>(exp) / static_cast<float>(all); };
    EXPECT_THAT(sugoroku()->updateCharaExp(CharaType::First, 10 + second + 15),
                ElementsAre(ExpBarActionInfo{1, 1, 10}, ExpBarActionInfo{2, 1, second},
                            ExpBarActionInfo{3, part(15, third), 15}));
    EXPECT_EQ(chara.total_trip_exp, 10 + second + 15);
    EXPECT_EQ(sugoroku()->getLevelUpHintText(chara), "次のLvまであと" + std::to_string(third - 15) + "Exp");
    chara.trip_exp = third + 40;  // new master data has made this level cheaper
    EXPECT_EQ(sugoroku()->getLevelUpHintText(chara), "次のLvまであと0Exp");
    const auto bar = sugoroku()->updateCharaExp(CharaType::First, 7);
    EXPECT_THAT(bar, ElementsAre(ExpBarActionInfo{3, 1, 0}, ExpBarActionInfo{4, part(47, chara.nextLevelExp), 47}));
    chara.trip_exp = chara.nextLevelExp = 0;  // a level that costs nothing
    EXPECT_EQ(sugoroku()->updateCharaExp(CharaType::First, 1).size(), 2u);
    EXPECT_TRUE(sugoroku()->isSomeCharaLevelUp());
    const auto rewardedLevels = [] {
        std::vector<int> levels;
        auto rewards = sugoroku()->getTripLvRewardTextList();
        for (const TripRewardEntity& reward : rewards[CharaType::First]) levels.push_back(reward.level);
        return levels;
    };
    EXPECT_THAT(rewardedLevels(), ElementsAre(2, 3, 4, 5));
    EXPECT_EQ(player().yen, 500 + 1000);
    EXPECT_FALSE(sugoroku()->isSomeCharaLevelUp());
    sugoroku()->updateCharaExp(CharaType::First, chara.nextLevelExp);
    EXPECT_THAT(rewardedLevels(), IsEmpty()) << "the sixth level brings nothing";
}

TEST_F(SugorokuServiceTest, WhatIsFoundBelongsToTheLand) {
    constexpr int snow = 2, festival = 1;
    player().area_id = snow;
    for (int event : {0, festival}) {
        game()->getEventSvc()->enterBoard(event);
        std::set<int> lands;
        for (int find = 0; find < 200; ++find)
            lands.insert(sugoroku()->getLuckySquareInfo(SugorokuService::LuckySquareType::Drawn).area_id);
        EXPECT_EQ(lands, event == 0 ? std::set({0, snow}) : std::set({0}));
    }
}

TEST_F(SugorokuServiceTest, AFindBringsTheMoneyThatItTells) {
    const std::int64_t yen = player().yen;
    const std::string told = sugoroku()->earnLuckyFind().text;
    EXPECT_THAT(told, HasSubstr(PWUtils::StringUtil::commaFormat(player().yen - yen) + "円"));
}

TEST_F(SugorokuServiceTest, TheRouletteOffersEachTownEquallyOften) {
    auto& player = *game()->_playerEntity;
    player.tutorial_phase = TutorialPhase::SeeOff;
    const std::size_t others = allRows<DestinationEntity>().size() - 1;  // all but the present one
    std::map<int, int> times;
    for (auto& place : sugoroku()->getDestList(2 * others)) ++times[place.id];
    EXPECT_EQ(times.size(), others);
    for (auto [id, count] : times) EXPECT_EQ(count, 2) << id;

    // A town that is on no map any more does not count.
    for (int town = 1, gone = static_cast<int>(others) + 2; town <= gone; ++town)
        PlayerDAO<PlayerGoalStoryEntity>::getInstance()->addRecord({.destination_id = town});
    EXPECT_EQ(sugoroku()->getDestList(2 * others).size(), 2 * others);

    player.tutorial_phase = TutorialPhase::Title;
    EXPECT_THAT(sugoroku()->getDestList(12), testing::Each(testing::Field(&DestinationEntity::id, 12)));
}

TEST_F(SugorokuServiceTest, TheRouletteOffersNewTownsFirstAndNeverTheOneInWhichThePartyStands) {
    constexpr int here = 11;
    player().tutorial_phase = TutorialPhase::SeeOff;
    player().dest_id = 0;
    game()->getSugorokuMapSvc()->initMapList();
    sugoroku()->saveCaravanInfo(3, *game()->getSugorokuMapSvc()->getGrid(3)->getGoalPos(here), LowerRight);
    game()->savePlayerData();
    start();  // the wheel may come before any board
    std::vector<int> towns;
    for (const auto& town : allRows<DestinationEntity>())
        if (town.id != here) towns.push_back(town.id);
    towns.push_back(here);  // visited last: a town tells its story only to all six
    for (int town : towns) {
        const auto offered = sugoroku()->getDestList(12);
        EXPECT_GE(offered.size(), 12u);
        const int firstNew = town == here ? 1 : town;  // again all, when none is new
        const auto isNew = testing::AllOf(testing::Ge(firstNew), testing::Ne(here));
        EXPECT_THAT(offered, testing::Each(testing::Field(&DestinationEntity::id, isNew)));
        PlayerDAO<PlayerGoalStoryEntity>::getInstance()->addRecord({.destination_id = town});
    }
    EXPECT_THAT(sugoroku()->getDestList(99), testing::Each(testing::Field(&DestinationEntity::id, testing::Ne(here))));
}

// Players' saves stand everywhere, so this holds for each change of a board.
TEST_F(SugorokuServiceTest, EverySquareLeadsToEveryTown) {
    auto* ways = game()->getSugorokuMapSvc();
    for (const auto& town : allRows<DestinationEntity>()) {
        player().dest_id = town.id;
        ways->initMapList();
        for (const auto& area : allRows<AreaEntity>())
            for (const auto& [at, square] : ways->getGrid(area.id)->squares())
                for (const auto& [direction, neighbour] : square.links)
                    EXPECT_TRUE(Road::isTunnelEntrance(square.roadTile) ||
                                ways->getDistanceToGoal(area.id, at, direction))
                        << "to town " << town.id << " from " << at.x << "," << at.y << " in area " << area.id;
    }
}

TEST_F(SugorokuServiceTest, ThePartyIsNearerWhereItCanTurnBackAtTheNextJunction) {
    const struct {
        int area;
        IntVec2 at;
        CaravanDirection direction;
        int steps;
    } cases[] = {{1, {23, 23}, UpperLeft, 9}, {2, {55, 55}, UpperRight, 22}, {3, {71, 56}, LowerLeft, 17}};
    player().dest_id = 1;
    player().curr_steps = 10;
    game()->getSugorokuMapSvc()->initMapList();
    for (auto [area, at, direction, steps] : cases)
        EXPECT_EQ(game()->getSugorokuMapSvc()->getDistanceToGoal(area, at, direction), steps) << area;
}

TEST_F(SugorokuServiceTest, TheWayLeavesALandThroughOneTunnel) {
    constexpr int begin = 3, crossed = 2;
    auto* ways = game()->getSugorokuMapSvc();
    player().dest_id = 1;
    ways->initMapList();
    const TunnelInfo& start = ways->getGrid(begin)->tunnels().front();
    sugoroku()->saveCaravanInfo(begin, start.at, start.exitDirection());
    auto isOnTheWay = [=](const TunnelInfo& tunnel) { return ways->isTunnelOnShortestPath(crossed, tunnel.at); };
    EXPECT_EQ(std::ranges::count_if(ways->getGrid(crossed)->tunnels(), isOnTheWay), 1);
}

TEST_F(SugorokuServiceTest, ThePinkArrowsLeadToTheGoalInAsManyStepsAsThePartyIsTold) {
    auto* ways = game()->getSugorokuMapSvc();
    player().dest_id = 1;  // beyond the tunnels
    player().curr_steps = 10;
    ways->initMapList();
    int area = 2, steps = 0;
    SugorokuGrid::Walk party{{39, 39}, LowerLeft};
    const int told = ways->getDistanceToGoal(area, party.at, party.direction).value();
    for (const SugorokuGrid* grid = ways->getGrid(area); !grid->isGoal(party.at) && steps < 100; ++steps) {
        for (party.stepsLeft = 1; party.stepsLeft > 0;) {
            const int road = grid->roadTile(party.at);
            const auto way = ways->getShortestPathDirection(area, party.at, party.direction);
            for (Indication choice : Road::getIndicationList(road))
                if (Road::getNextDirection(road, party.direction, choice) == way) party.choice = choice;
            const MoveActionInfo last = grid->continueWalk(party).back();
            if (!Road::leadsIntoTunnel(last.endTile, last.direction)) continue;
            ways->passTunnel(area, *grid->tunnelAt(party.at));
            area = player().area_id;
            grid = ways->getGrid(area);
            party = {sugoroku()->getCaravanPos(), sugoroku()->getCaravanDir(), party.stepsLeft + 1};
        }
    }
    EXPECT_EQ(steps, told);
}

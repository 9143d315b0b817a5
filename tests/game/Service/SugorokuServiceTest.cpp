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

TEST_F(SugorokuServiceTest, DiceRecoverWithTimeUpToTheMaximum) {
    auto& player = *game()->_playerEntity;
    const int full = game()->getSugorokuParam().dice_max_count;          // dice recover up to this number
    const int maximum = game()->getSugorokuParam().dice_earn_max_count;  // dice can be won up to this number
    const long interval = game()->getSugorokuParam().dice_recovery_interval, now = 1'000'000;
    engine::holdDeviceTime(now);
    struct {
        int before;
        long secondsUntilFull;
        int after;
    } cases[] = {{0, 2 * interval, full - 3}, {0, 2 * interval - 1, full - 2}, {0, 0, full - 1},        {0, -1, full},
                 {0, 50 * interval, 0},       {0, (1L << 32) * interval, 0},   {full + 2, 99, full + 2}};
    for (auto& [before, secondsUntilFull, after] : cases) {
        player.dice_count = before;
        player.dice_count_fully_recovered_at = now + secondsUntilFull;
        sugoroku()->updateDiceCountRecoveryTime();
        EXPECT_EQ(player.dice_count, after) << secondsUntilFull;
    }
    player.dice_count = full;
    sugoroku()->decreaseDiceCount();
    sugoroku()->updateDiceCountRecoveryTime();
    EXPECT_EQ(player.dice_count, full - 1);
    EXPECT_EQ(player.dice_count_fully_recovered_at, now + interval);
    player.dice_count_fully_recovered_at = now + 20 * interval;  // planned when dice recovered more slowly
    common()->onStartPlaying();
    EXPECT_EQ(player.dice_count, full - 1);
    EXPECT_EQ(player.dice_count_fully_recovered_at, now + interval);
    common()->onGetServerTime(/*isKnown=*/false, 0);  // no dice recover without the server's time
    engine::holdDeviceTime(now + 50 * interval);
    sugoroku()->updateDiceCountRecoveryTime();
    EXPECT_EQ(player.dice_count, full - 1);
    player.dice_count = maximum - 2;
    sugoroku()->increaseDiceCount(5);
    EXPECT_EQ(player.dice_count, maximum);
    player.dice_count = maximum + 9;  // won when the maximum was higher
    sugoroku()->increaseDiceCount(1);
    EXPECT_EQ(player.dice_count, maximum + 9);
}

TEST_F(SugorokuServiceTest, NoMoreSilverDiceCanBeUsedThanDiceAreMissing) {
    SugorokuParamEntity rules = game()->getSugorokuParam();
    const struct {
        int dicePerSilverDie, missing, usable;
    } cases[] = {{3, 14, 5}, {3, 3, 1}, {3, 0, 0}, {1, 14, 14}, {0, 2, 2}, {1, 99, 20}};
    sugoroku()->earnSilverDice(20);
    for (auto [dicePerSilverDie, missing, usable] : cases) {
        rules.silver_dice_recovery_count = dicePerSilverDie;
        game()->setSugorokuParam(rules);
        player().dice_count = rules.dice_max_count - missing;
        EXPECT_EQ(sugoroku()->getUsableSilverDiceCount(), usable) << dicePerSilverDie << " for " << missing;
    }
}

TEST_F(SugorokuServiceTest, EarnedDiceAreStoredAlsoWhenTheirRowWasLost) {
    PlayerDAO<PlayerDiceEntity>::getInstance()->deleteAll();
    sugoroku()->earnGoldDice(2);
    sugoroku()->earnSilverDice(3);
    EXPECT_EQ(sugoroku()->getDice().gold_dice_count, 2);
    EXPECT_EQ(sugoroku()->getDice().silver_dice_count, 3);
}

TEST_F(SugorokuServiceTest, CancellingAChangeOfThePartyKeepsAffectionEarnedMeanwhile) {
    const CharaDTO before = game()->getPlayerCharaInfo(2);
    sugoroku()->keepPrevPlayerInfo();
    PartyChanges::place(CharaType::Second, 0, false);
    PartyChanges::dress(CharaType::Second, before.clothes_id + 1);
    game()->increaseLoveRate(2, 5);  // as after a character's visit to a room
    sugoroku()->rewindPrevPlayerInfo();
    const CharaDTO& after = game()->getPlayerCharaInfo(2);
    EXPECT_EQ(after.love_rate, before.love_rate + 5);
    EXPECT_EQ(after.pos, before.pos);
    EXPECT_EQ(after.state, before.state);
    EXPECT_EQ(after.clothes_id, before.clothes_id);
}

TEST_F(SugorokuServiceTest, ExperienceMayRaiseSeveralLevelsAndEachBringsItsRewards) {
    CharaDTO& chara = *game()->findPlayerChara(1);
    chara.trip_exp = 30;
    chara.nextLevelExp = 40;
    const int second = game()->getExpForNextLevel({.trip_level = 2}),
              third = game()->getExpForNextLevel({.trip_level = 3});
    auto share = [](int exp, int all) { return static_cast<float>(exp) / static_cast<float>(all); };
    EXPECT_THAT(sugoroku()->updateCharaExp(CharaType::First, 10 + second + 15),
                ElementsAre(ExpBarActionInfo{1, 1, 10}, ExpBarActionInfo{2, 1, second},
                            ExpBarActionInfo{3, share(15, third), 15}));
    EXPECT_EQ(chara.total_trip_exp, 10 + second + 15);
    EXPECT_EQ(sugoroku()->getLevelUpHintText(chara), "次のLvまであと" + std::to_string(third - 15) + "Exp");
    chara.trip_exp = third + 40;  // more than the level costs, as after an update that has made it cheaper
    EXPECT_EQ(sugoroku()->getLevelUpHintText(chara), "次のLvまであと0Exp");
    const auto bar = sugoroku()->updateCharaExp(CharaType::First, 7);
    EXPECT_THAT(bar, ElementsAre(ExpBarActionInfo{3, 1, 0}, ExpBarActionInfo{4, share(47, chara.nextLevelExp), 47}));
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
    EXPECT_THAT(rewardedLevels(), IsEmpty()) << "the sixth level has no reward";
}

TEST_F(SugorokuServiceTest, LuckySquaresBringFindsOfTheirOwnLandOnly) {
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

TEST_F(SugorokuServiceTest, AFindBringsTheYenThatItsTextNames) {
    const std::int64_t yen = player().yen;
    const std::string text = sugoroku()->grantRandomMoney().text;
    EXPECT_THAT(text, HasSubstr(PWUtils::StringUtil::commaFormat(player().yen - yen) + "円"));
}

// The roulette decides the next goal of the trip.
TEST_F(SugorokuServiceTest, TheRouletteOffersEachOtherTownEquallyOften) {
    auto& player = *game()->_playerEntity;
    player.tutorial_phase = TutorialPhase::SeeOff;
    const std::size_t others = allRows<DestinationEntity>().size() - 1;  // without the current one
    std::map<int, int> counts;
    for (auto& town : sugoroku()->getDestList(2 * others)) ++counts[town.id];
    EXPECT_EQ(counts.size(), others);
    for (auto [id, count] : counts) EXPECT_EQ(count, 2) << id;

    // The player has been in all towns, and in one that no longer exists. All are still offered.
    for (int town = 1, removed = static_cast<int>(others) + 2; town <= removed; ++town)
        PlayerDAO<PlayerGoalStoryEntity>::getInstance()->addRecord({.destination_id = town});
    EXPECT_EQ(sugoroku()->getDestList(2 * others).size(), 2 * others);

    player.tutorial_phase = TutorialPhase::Title;
    EXPECT_THAT(sugoroku()->getDestList(12), testing::Each(testing::Field(&DestinationEntity::id, 12)));
}

TEST_F(SugorokuServiceTest, TheRouletteOffersNewTownsFirstAndNeverTheCurrentOne) {
    constexpr int here = 11;
    player().tutorial_phase = TutorialPhase::SeeOff;
    player().dest_id = 0;
    game()->getSugorokuMapSvc()->initMapList();
    sugoroku()->saveCaravanInfo(3, *game()->getSugorokuMapSvc()->getGrid(3)->getGoalPos(here), LowerRight);
    game()->savePlayerData();
    start();  // unloads the boards: the roulette must also work as the first screen, before any board is loaded
    std::vector<int> towns;
    for (const auto& town : allRows<DestinationEntity>())
        if (town.id != here) towns.push_back(town.id);
    towns.push_back(here);  // last: even as the only new town, it must not be offered, as the party is there
    for (int town : towns) {
        const auto offered = sugoroku()->getDestList(12);
        EXPECT_GE(offered.size(), 12u);
        const bool isNoOtherNew = town == here;  // the player knows all other towns, so these are offered again
        const int firstOffered = isNoOtherNew ? 1 : town;
        const auto isNew = testing::AllOf(testing::Ge(firstOffered), testing::Ne(here));
        EXPECT_THAT(offered, testing::Each(testing::Field(&DestinationEntity::id, isNew)));
        PlayerDAO<PlayerGoalStoryEntity>::getInstance()->addRecord({.destination_id = town});
    }
    EXPECT_THAT(sugoroku()->getDestList(99), testing::Each(testing::Field(&DestinationEntity::id, testing::Ne(here))));
}

// An update can change the boards while the party stands on any of their squares.
TEST_F(SugorokuServiceTest, EachTownCanBeReachedFromEachSquare) {
    auto* maps = game()->getSugorokuMapSvc();
    for (const auto& town : allRows<DestinationEntity>()) {
        player().dest_id = town.id;
        maps->initMapList();
        for (const auto& area : allRows<AreaEntity>())
            for (const auto& [at, square] : maps->getGrid(area.id)->squares())
                for (const auto& [direction, neighbour] : square.links)
                    EXPECT_TRUE(Road::isTunnelEntrance(square.roadTile) ||
                                maps->getDistanceToGoal(area.id, at, direction))
                        << "to town " << town.id << " from " << at.x << "," << at.y << " in area " << area.id;
    }
}

TEST_F(SugorokuServiceTest, TheShortestWayMayTurnBackAtTheNextJunction) {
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

TEST_F(SugorokuServiceTest, TheShortestPathLeavesALandThroughOneTunnel) {
    constexpr int firstLand = 3, crossedLand = 2;
    auto* maps = game()->getSugorokuMapSvc();
    player().dest_id = 1;
    maps->initMapList();
    const TunnelInfo& start = maps->getGrid(firstLand)->tunnels().front();
    sugoroku()->saveCaravanInfo(firstLand, start.at, start.exitDirection());
    auto isOnPath = [=](const TunnelInfo& tunnel) { return maps->isTunnelOnShortestPath(crossedLand, tunnel.at); };
    EXPECT_EQ(std::ranges::count_if(maps->getGrid(crossedLand)->tunnels(), isOnPath), 1);
}

// At each junction, a pink arrow marks the shortest way.
TEST_F(SugorokuServiceTest, ThePinkArrowsLeadToTheGoalInTheAnnouncedNumberOfSteps) {
    auto* maps = game()->getSugorokuMapSvc();
    player().dest_id = 1;  // a town in another land
    player().curr_steps = 10;
    maps->initMapList();
    int area = 2, steps = 0;
    SugorokuGrid::Walk party{{39, 39}, LowerLeft};
    const int announced = maps->getDistanceToGoal(area, party.at, party.direction).value();
    for (const SugorokuGrid* grid = maps->getGrid(area); !grid->isGoal(party.at) && steps < 100; ++steps) {
        for (party.stepsLeft = 1; party.stepsLeft > 0;) {
            const int road = grid->roadTile(party.at);
            const auto arrow = maps->getShortestPathDirection(area, party.at, party.direction);
            Indication chosen = Indication::None;
            for (Indication choice : Road::getIndicationList(road))
                if (Road::getNextDirection(road, party.direction, choice) == arrow) chosen = choice;
            const MoveActionInfo last = grid->continueWalk(party, chosen).back();
            if (!Road::leadsIntoTunnel(last.endTile, last.direction)) continue;
            maps->passTunnel(area, *grid->tunnelAt(party.at));
            area = player().area_id;
            grid = maps->getGrid(area);
            party = {sugoroku()->getCaravanPos(), sugoroku()->getCaravanDir(), party.stepsLeft + 1};
        }
    }
    EXPECT_EQ(steps, announced);
}

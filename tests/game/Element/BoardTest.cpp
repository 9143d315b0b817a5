#include "DataModel/AreaEntity.h"
#include "DataModel/DAO/SqliteDAOTmpl.h"
#include "Element/Sugoroku/SugorokuGrid.h"
#include "GameFixture.h"
#include "Service/SugorokuMapService.h"
#include "Service/SugorokuService.h"

using enum CaravanDirection;
using Choice = Indication;

namespace {

// Two small boards with a tunnel between them: the party starts on the first, at destination 1.
class BoardTest : public GameFixture {
protected:
    BoardTest() {
        start({{"sugoroku_param",
                {{"dice_max_count", "5"},
                 {"dice_recovery_interval", "600"},
                 {"dice_earn_max_count", "20"},
                 {"trip_exp_factor", "10"}}}});
        engine::addSearchPath(TEST_DATA);
        game()->_playerCharaList.assign(6, {});
        for (int i = 0; i < 6; ++i)
            game()->_playerCharaList[i].id = i + 1, game()->_playerCharaList[i].pos = i,
            game()->_playerCharaList[i].state = 1;
        game()->_playerEntity.dest_id = 2;
    }
    static SugorokuService* rules() { return game()->getSugorokuSvc(); }

    SugorokuGrid board{*engine::loadTileMap(TEST_DATA "area01.tmx"), 1};
};

}  // namespace

TEST(RoadTest, PiecesLeadOnAsTheyAreDrawn) {
    struct {
        int gid;
        CaravanDirection arrival;
        Choice choice;
        CaravanDirection leaving;
    } cases[] = {
        {191, UpperLeft, Choice::None, UpperLeft},   {191, UpperLeft, Choice::Right, LowerRight},
        {193, UpperLeft, Choice::None, UpperRight},  {193, LowerLeft, Choice::None, LowerRight},
        {194, UpperRight, Choice::None, LowerRight}, {194, UpperLeft, Choice::None, LowerLeft},
        {195, UpperRight, Choice::None, UpperLeft},  {195, LowerRight, Choice::None, LowerLeft},
        {196, LowerRight, Choice::None, UpperRight}, {196, LowerLeft, Choice::None, UpperLeft},
        {197, UpperLeft, Choice::Left, LowerLeft},   {197, UpperLeft, Choice::Right, UpperRight},
        {197, UpperRight, Choice::Left, UpperRight}, {197, UpperRight, Choice::Right, LowerRight},
        {197, LowerLeft, Choice::Left, LowerRight},  {197, LowerLeft, Choice::Back, UpperRight},
        {198, LowerRight, Choice::Left, UpperRight}, {198, LowerLeft, Choice::Right, UpperLeft},
        {199, LowerRight, Choice::Left, LowerRight}, {199, UpperRight, Choice::Left, UpperLeft},
        {200, LowerRight, Choice::Right, LowerLeft}, {200, LowerLeft, Choice::Right, UpperLeft},
        {201, LowerRight, Choice::Left, UpperRight}, {201, LowerRight, Choice::Straight, LowerRight},
        {201, UpperRight, Choice::Back, LowerLeft},  {201, LowerLeft, Choice::None, LowerLeft},
    };
    for (auto& [gid, arrival, choice, leaving] : cases)
        EXPECT_EQ(Road::getNextDirection(gid, arrival, choice), leaving)
            << gid << " entered in " << int(arrival) << " with " << int(choice);
}

TEST_F(BoardTest, AThrowLeadsRoundCornersAndWaitsAtJunctions) {
    SugorokuGrid::Walk walk{{17, 25}, LowerLeft, 5};
    EXPECT_THAT(board.walkOn(walk), ElementsAre(MoveActionInfo{1, LowerLeft, 193}, MoveActionInfo{2, LowerRight, 198}));
    EXPECT_EQ(walk.at, (IntVec2{25, 29}));
    EXPECT_EQ(walk.stepsLeft, 2);

    auto right = walk, left = walk;
    right.choice = Choice::Right;
    EXPECT_THAT(board.walkOn(right),
                ElementsAre(MoveActionInfo{0, LowerRight, 198}, MoveActionInfo{2, LowerRight, 196}));
    EXPECT_EQ(right.at, (IntVec2{33, 29}));
    EXPECT_EQ(right.direction, LowerRight);
    left.choice = Choice::Left;
    board.walkOn(left);
    EXPECT_EQ(left.at, (IntVec2{25, 21}));
    EXPECT_EQ(left.direction, UpperRight);

    // A character's own square stops everybody while she leads.
    game()->_playerCharaList[1].pos = -1;
    SugorokuGrid::Walk led{{17, 25}, LowerLeft, 5};
    board.walkOn(led);
    EXPECT_EQ(led.at, (IntVec2{21, 29}));
    EXPECT_EQ(led.stepsLeft, 3);
}

TEST_F(BoardTest, DiceComeBackByTheClock) {
    auto& player = game()->_playerEntity;
    engine::holdDeviceTime(1'000'000);
    struct {
        int before;
        long fullIn;
        int after;
    } cases[] = {{0, 1200, 2}, {0, 1199, 3}, {0, 0, 4}, {0, -1, 5}, {0, 6000, 0}, {7, 99, 7}};
    for (auto& [before, fullIn, after] : cases) {
        player.dice_count = before;
        player.dice_count_fully_recovered_at = 1'000'000 + fullIn;
        rules()->updateDiceCountRecoveryTime();
        EXPECT_EQ(player.dice_count, after) << fullIn;
    }
    player.dice_count = 5;
    rules()->decreaseDiceCount();
    EXPECT_EQ(player.dice_count, 4);
    EXPECT_EQ(player.dice_count_fully_recovered_at, 1'000'600);
    player.dice_count = 18;
    rules()->increaseDiceCount(5);
    EXPECT_EQ(player.dice_count, 20);
}

TEST_F(BoardTest, ExperienceFillsLevelAfterLevel) {
    CharaDTO& chara = game()->getPlayerCharaInfo(1);
    chara.trip_level = 1, chara.maxLevel = 50, chara.trip_exp = 80, chara.nextLevelExp = 100;
    auto bar = rules()->updateCharaExp(CharaType::First, 20);
    ASSERT_EQ(bar.size(), 2u);
    EXPECT_EQ(bar[0], (ExpBarActionInfo{1, 1, 20}));
    EXPECT_EQ(chara.trip_level, 2);
    EXPECT_EQ(chara.total_trip_exp, 20);
    EXPECT_TRUE(rules()->isSomeCharaLevelUp());
    rules()->getTripLvRewardTextList();
    EXPECT_FALSE(rules()->isSomeCharaLevelUp());
}

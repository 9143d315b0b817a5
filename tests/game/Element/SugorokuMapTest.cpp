#include "Element/Sugoroku/SugorokuMap.h"
#include "DataModel/Board/AreaEntity.h"
#include "DataModel/DAO/SqliteDAOTmpl.h"
#include "DataModel/Game/PlayerEntity.h"
#include "SampleGame.h"
#include "Service/Board/SugorokuMapService.h"
#include "Service/Board/SugorokuService.h"
#include "Service/Event/EventService.h"
#include "tests/Run.h"

using enum CaravanDirection;
using Choice = Indication;

namespace {

const std::string boards = "../../../tests/game/data/";

// Two small boards, joined by a tunnel. The party starts in town 1 on the first.
class SugorokuMapTest : public SampleGame {
protected:
    SugorokuMapTest() {
        engine::addSearchPath(boards);
        game()->_playerEntity->dest_id = 2;
    }

    static SugorokuGrid readBoard() {
        return {*engine::loadTileMap(boards + "area01.tmx"), 1, BoardDesign::ofMainBoard(1).rules};
    }
};

}  // namespace

// `gid`: the number by which a board's file names a piece of road.
TEST(RoadTest, EachPieceOfRoadLeadsWhereItsPictureShows) {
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

TEST_F(SugorokuMapTest, APartyInAnImpossibleDirectionStillGetsAWayOn) {
    EXPECT_EQ(Road::getNextDirection(199, LowerLeft, Choice::Left), LowerRight);
    EXPECT_EQ(Road::getNextDirection(193, LowerRight, Choice::None), UpperRight);
    EXPECT_EQ(Road::getNextDirection(202, LowerRight, Choice::None), LowerRight);
    EXPECT_EQ(takeErrors().size(), 3u);
}

TEST_F(SugorokuMapTest, AWalkFollowsCornersAndStopsAtJunctions) {
    const SugorokuGrid board = readBoard();
    SugorokuGrid::Walk walk{{17, 25}, LowerLeft, 5};
    EXPECT_THAT(board.continueWalk(walk),
                ElementsAre(MoveActionInfo{1, LowerLeft, 193}, MoveActionInfo{2, LowerRight, 198}));
    EXPECT_EQ(walk.at, (IntVec2{25, 29}));
    EXPECT_EQ(walk.stepsLeft, 2);

    auto right = walk, left = walk;
    EXPECT_THAT(board.continueWalk(right, Choice::Right),
                ElementsAre(MoveActionInfo{0, LowerRight, 198}, MoveActionInfo{2, LowerRight, 196}));
    EXPECT_EQ(right.at, (IntVec2{33, 29}));
    EXPECT_EQ(right.direction, LowerRight);
    board.continueWalk(left, Choice::Left);
    EXPECT_EQ(left.at, (IntVec2{25, 21}));
    EXPECT_EQ(left.direction, UpperRight);

    // Led by the second character, the party also stops at the square that affects only her.
    game()->_playerCharaList[1].pos = -1;
    SugorokuGrid::Walk withLeader{{17, 25}, LowerLeft, 5};
    readBoard().continueWalk(withLeader);
    EXPECT_EQ(withLeader.at, (IntVec2{21, 29}));
    EXPECT_EQ(withLeader.stepsLeft, 3);
}

// An event's board numbers its tiles differently, and its start square always stops the party.
TEST_F(SugorokuMapTest, AnEventsBoardHasRulesOfItsOwn) {
    game()->getEventSvc()->initMapParam(1);
    SugorokuGrid fair(*engine::loadTileMap("e001/tmx/e001_v2.tmx"), 11, BoardDesign::ofEvent(1).rules);
    SugorokuGrid::Walk walk{{16, 22}, LowerLeft, 6};
    EXPECT_THAT(fair.continueWalk(walk), ElementsAre(MoveActionInfo{2, LowerLeft, 192}));
    EXPECT_EQ(fair.square(walk.at)->kind, GimmickGID::EventStart);
    EXPECT_EQ(walk.stepsLeft, 4);
    fair.continueWalk(walk);
    EXPECT_EQ(walk.stepsLeft, 0);
}

TEST_F(SugorokuMapTest, ExtremeNumbersInTheMasterDataOfABoardAreLimited) {
    OtherProgram().run("UPDATE event_map_v2_param SET param_1 = 2147483647, param_2 = -2147483648");
    start();
    game()->getEventSvc()->initMapParam(1);
    const BoardDesign design = BoardDesign::ofEvent(1);
    EXPECT_EQ(design.sheets.size(), 99u);
    EXPECT_THAT(design.squarePicture(GimmickGID::EventItem), HasSubstr(".png"));
}

// Slow devices show simpler pictures, named "..._s", except where these would not show what a square does.
TEST_F(SugorokuMapTest, TheSettingOfQualityChoosesThePicturesOfSquares) {
    constexpr int dungeon = 2;
    game()->getEventSvc()->initMapParam(dungeon);
    game()->getEventSvc()->cachePlayerEventInfo(dungeon);
    using enum Quality;
    const struct {
        Quality quality;
        GimmickGID kind;
        const char* picture;
    } cases[] = {{High, GimmickGID::EventStart, "Dice_Squares/19.png"},
                 {HighForDice, GimmickGID::DungeonLargeBoss, "Dice_Squares/20.png"},
                 {HighForDice, GimmickGID::Lucky, "Dice_Squares_s/1.png"},
                 {Low, GimmickGID::Mystery, "Dice_Squares/12.png"},
                 {Low, GimmickGID::EventItem, "Dice_Squares_s/15.png"},
                 {Low, GimmickGID::EventStart, "start_square/1.png"}};
    for (auto [quality, kind, picture] : cases) {
        game()->_playerEntity->quality = quality;
        EXPECT_THAT(BoardDesign::ofDungeon(dungeon).squarePicture(kind), testing::EndsWith(picture));
    }
}

TEST_F(SugorokuMapTest, APartyThatWasMovedDuringAStopContinuesFromItsNewPlace) {
    auto* map = engine::make<SugorokuMap>(1, boards + "area01.tmx");
    map->onCaravanMove = [](auto&) {};
    map->onCaravanStop = [] {};
    sugoroku()->saveCaravanInfo({17, 25}, LowerLeft);
    map->moveCaravan(5, /*atOnce=*/true);
    EXPECT_EQ(map->getStepCountLeft(), 2);
    sugoroku()->saveCaravanInfo({21, 21}, UpperLeft);
    map->continueWalk();
    EXPECT_EQ(map->getCaravanPos(), (IntVec2{17, 25}));
}

TEST_F(SugorokuMapTest, TheWhaleNeverCarriesThePartyToItsOwnSquare) {
    auto* map = engine::make<SugorokuMap>(1, boards + "area01.tmx");
    for (int ride = 0; ride < 100; ++ride) {
        const IntVec2 before = map->getCaravanPos();
        map->moveCaravanToRandomPos();
        EXPECT_NE(map->getCaravanPos(), before);
    }
}

// The stored direction may be damaged, or a new version of the board may have another road there.
TEST_F(SugorokuMapTest, APartyWithAnImpossibleStoredDirectionWalksAlongItsRoad) {
    constexpr IntVec2 onRoadAlongY{17, 25};
    for (int stored : {2'000'000'000, -1, 4, static_cast<int>(LowerRight)}) {
        sugoroku()->saveCaravanInfo(onRoadAlongY, LowerLeft);
        player().caravan_direction = stored;
        auto* map = engine::make<SugorokuMap>(1, boards + "area01.tmx");
        map->onCaravanMove = [](auto&) {};
        map->moveCaravan(1, /*atOnce=*/true);
        EXPECT_EQ(map->getCaravanPos(), (IntVec2{17, 29})) << stored;
    }
}

// A whale may carry the party away while its last figure is still walking.
TEST_F(SugorokuMapTest, FiguresStopWalkingWhenThePartyIsMoved) {
    enter(SceneType::Sugoroku);
    run(0.1);
    auto* map = findByType<SugorokuMap>();
    ASSERT_TRUE(map);
    map->moveCaravan(5, /*atOnce=*/true);
    run(0.3);
    map->initCaravanPos();
    std::vector<engine::Vec2> places;
    for (auto& figure : map->getCaravan()->getCharaList()) places.push_back(figure->position());
    run(1);
    for (std::size_t i = 0; i < places.size(); ++i)
        EXPECT_EQ(map->getCaravan()->getCharaList()[i]->position(), places[i]) << i;
}

// The party stops at a junction when its leader arrives. If the player chooses the way at once, the figures behind are
// still walking, and must not be shown standing when they reach the junction.
TEST_F(SugorokuMapTest, AFigureThatIsShownStandingDoesNotMove) {
    sugoroku()->saveCaravanInfo({17, 25}, LowerLeft);
    engine::replaceScene(engine::make<engine::Scene>());
    run(0.1);
    auto* map = engine::make<SugorokuMap>(1, boards + "area01.tmx");
    engine::runningScene()->addChild(map);
    map->onCaravanMove = [](auto&) {};
    map->onCaravanStop = [map] {
        if (map->isAtJunction()) map->continueWalk(Choice::Left);
    };
    map->moveCaravan(5, /*atOnce=*/true);
    for (int frame = 0; frame < 600; ++frame) {
        std::map<SGChara*, engine::Vec2> standing;
        for (auto& figure : map->getCaravan()->getCharaList())
            if (figure->getFace() == BaseChara::FaceType::Wait) standing[figure] = figure->position();
        run(1 / 60.);
        for (auto& [figure, place] : standing) ASSERT_EQ(figure->position(), place) << "in frame " << frame;
    }
    EXPECT_EQ(map->getCaravanPos(), (IntVec2{25, 21}));
}

TEST_F(SugorokuMapTest, ATunnelIsEnteredOnlyFromItsFront) {
    const std::pair<int, CaravanDirection> mouths[] = {
        {204, UpperRight}, {205, LowerRight}, {206, UpperLeft}, {207, LowerLeft}};
    for (auto [mouth, inwards] : mouths)
        for (CaravanDirection direction : {UpperLeft, UpperRight, LowerLeft, LowerRight})
            EXPECT_EQ(Road::leadsIntoTunnel(mouth, direction), direction == inwards);
    EXPECT_FALSE(Road::leadsIntoTunnel(191, UpperLeft));
}

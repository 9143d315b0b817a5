#include "DataModel/DAO/Database.h"
#include "DataModel/DAO/PlayerTables.h"
#include "DataModel/DAO/Saving.h"
#include "DataModel/Game/CommonParamEntity.h"
#include "DataModel/Game/PlayerEntity.h"
#include "DataModel/Party/CharaDTO.h"
#include "DataModel/Party/PlayerClothesEntity.h"
#include "DataModel/Room/PlayerRoomEntity.h"
#include "DataModel/Shop/PlayerGiftBoxEntity.h"
#include "Disk.h"
#include "GameFixture.h"
#include "SampleGame.h"
#include "Scene/Room/RoomScene.h"

class GameManagerTest : public SampleGame {};

TEST_F(GameManagerTest, EverythingComesBackAfterARestart) {
    game()->_playerEntity->yen = 12345;
    game()->findPlayerChara(3)->love_rate = 7;
    game()->addPlayerRoomInfoList(2);
    game()->addPlayerClothes({900}, /*isNew=*/true);
    game()->_playerGiftBoxList.resize(3);
    for (int id = 0; PlayerGiftBoxEntity& gift : game()->_playerGiftBoxList) gift.id = ++id;
    game()->_playerGiftBoxList[2].amount = 3;
    game()->_playerGiftBoxList.erase(game()->_playerGiftBoxList.begin() + 1);
    game()->savePlayerData();
    game()->savePlayerRoomData();
    game()->savePlayerGiftBoxData();
    start();
    EXPECT_EQ(game()->_playerEntity->yen, 12345);
    EXPECT_EQ(game()->_playerCharaList.size(), 6u);
    EXPECT_EQ(game()->getPlayerCharaInfo(3).love_rate, 7);
    EXPECT_TRUE(game()->_playerRoomList.has(2));
    EXPECT_TRUE(game()->_playerClothesMap.has(900));
    ASSERT_EQ(game()->_playerGiftBoxList.size(), 2u);
    EXPECT_EQ(game()->_playerGiftBoxList[1].id, 3);
    EXPECT_EQ(game()->_playerGiftBoxList[1].amount, 3);
}

TEST_F(GameManagerTest, ANewPlayerIsCompleteAfterTheFirstStartWasKilledAtAnyMoment) {
    auto countRows = [] {
        std::map<std::string, int> rows;
        for (db::Table* table : playerTables()) rows[table->name()] = table->countAlldata();
        return rows;
    };
    GameManager::destroy();
    for (db::Table* table : playerTables()) table->dropTable();
    std::vector<engine::Bytes> unfinished;  // the file after each transaction of the first start
    {
        Disk disk([&](auto moment) {
            if (moment == Disk::Committed) unfinished.push_back(*engine::readPlainFile(databasePath()));
            return true;
        });
        start();
    }
    const auto complete = countRows();
    for (const engine::Bytes& file : unfinished) {
        GameManager::destroy();
        engine::writeFile(databasePath(), file);
        start();
        EXPECT_EQ(countRows(), complete);
    }
}

TEST_F(GameManagerTest, AGameThatCouldNotReadThePlayerSavesNothing) {
    game()->_playerEntity->yen = 500;
    game()->savePlayerData();
    GameManager::destroy();
    {
        OtherProgram program;
        ASSERT_EQ(program.run("BEGIN EXCLUSIVE"), 0);
        EXPECT_FALSE(game()->init());
        ASSERT_EQ(program.run("COMMIT"), 0);
    }
    game()->savePlayerData();
    EXPECT_FALSE(takeErrors().empty());
    start();
    EXPECT_EQ(game()->_playerEntity->yen, 500);
}

TEST_F(GameManagerTest, ThePlayerCanLeaveTheAppWhileTheSaveCannotBeOpened) {
    std::filesystem::remove(databasePath());
    std::filesystem::create_directory(databasePath());
    engine::enterBackground();
    engine::enterForeground();
    EXPECT_FALSE(takeErrors().empty());
    EXPECT_TRUE(db::hasSavingStopped());
}

// Otherwise a player could close the game during a throw, keep its rewards, and throw again.
TEST_F(GameManagerTest, NothingIsStoredBeforeAThrowIsDecided) {
    auto changeDuringThrow = [] {
        game()->setIsPreventingSave(true);
        game()->increaseYen(100, /*replanVisits=*/false);
        game()->savePlayerData();
        game()->addPlayerClothes({900}, /*isNew=*/true);
    };
    changeDuringThrow();
    start();
    EXPECT_EQ(game()->_playerEntity->yen, 0);
    EXPECT_FALSE(game()->_playerClothesMap.has(900));
    changeDuringThrow();
    common()->onExecSceneTransition();
    start();
    EXPECT_EQ(game()->_playerEntity->yen, 100);
    EXPECT_TRUE(game()->_playerClothesMap.has(900));
    game()->increaseYen(-1000, /*replanVisits=*/false);
    EXPECT_EQ(game()->_playerEntity->yen, 0);
}

TEST_F(GameManagerTest, APictureThatIsSharedDuringAWalkIsRewardedOnce) {
    const int gift = game()->getCommonParam().share_incentive_gift_count;
    for (const bool isKilledBeforeSaving : {true, false}) {
        game()->_playerEntity->next_share_recover_at = 0;
        game()->savePlayerData();
        const int before = game()->_playerEntity->ticket;
        game()->setIsPreventingSave(true);
        game()->giveShareIncentive();
        if (!isKilledBeforeSaving) common()->onExecSceneTransition();
        for (int restart = 0; restart < 2; ++restart) {
            start();
            EXPECT_EQ(game()->_playerEntity->ticket, before + gift) << isKilledBeforeSaving;
        }
    }
}

// On a desktop, the process exits at once when the user logs out. A walk is saved as one transaction, which is still
// open then, and SQLite may shut down before the game's objects are destroyed.
TEST_F(GameManagerTest, AProcessThatExitsDuringAWalkDoesNotCrash) {
    GTEST_FLAG_SET(death_test_style, "threadsafe");
    auto walkAndExit = [] {
        game()->setIsPreventingSave(true);
        game()->addPlayerClothes({900}, /*isNew=*/true);
        std::exit(0);
    };
    EXPECT_EXIT(walkAndExit(), testing::ExitedWithCode(0), "");
}

TEST_F(GameManagerTest, TheBackButtonSkipsScreensThatCannotBeOpenedAgain) {
    using enum SceneType;
    auto* scenes = SceneManager::getInstance();
    scenes->setHomeSceneStackInfoAndResetAllSceneStackIfNeeded(SceneStackInfo(Sugoroku));
    for (SceneType type : {Sugoroku, Slot, Gacha, Story, Quize, Omikuji, DebugMenu}) {
        scenes->setCurrentSceneStackInfo(SceneStackInfo(type));
        scenes->pushCurrentSceneStackInfo(/*isMenuOpen=*/false);
    }
    EXPECT_EQ(scenes->popSceneStackInfo().type, Sugoroku);
    // Without an earlier screen, "back" leads to the home screen.
    EXPECT_EQ(scenes->popSceneStackInfo().type, Sugoroku);

    // The room must lose its last parameter, the item to place: otherwise each way back would place it again.
    scenes->setHomeSceneStackInfoAndResetAllSceneStackIfNeeded(
        SceneStackInfo(Room, TransitionPW::Type::Cut, RoomScene::StartType::PlacementWithItem, MakeOverItemDTO()));
    EXPECT_EQ(scenes->getHomeSceneStackInfo().parameters.size(), 1u);
}

using SmallPartyTest = GameFixture;
TEST_F(SmallPartyTest, AffectionGoesToTheRightTravellerAlsoWhenOneIsMissing) {
    std::erase_if(master["clothes"], [](RowMap& clothes) { return clothes["chara_id"] == "3"; });
    master["room_param"] = {{{"id", "1"}, {"love_rate_max", "999"}}};
    startGame();
    EXPECT_THAT(takeErrors(), testing::SizeIs(1));
    EXPECT_FALSE(game()->findPlayerChara(3));
    game()->increaseLoveRate(3, 5);
    game()->increaseLoveRate(4, 7);
    game()->findPlayerChara(5)->love_rate = 1200;  // earned when more was allowed
    game()->increaseLoveRate(5, 7);
    std::vector<int> love;
    for (int id = 1; id <= 6; ++id) love.push_back(game()->getPlayerCharaInfo(id).love_rate);
    EXPECT_THAT(love, testing::ElementsAre(0, 0, 0, 7, 1200, 0));
}

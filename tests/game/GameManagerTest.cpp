#include "DataModel/DAO/Database.h"
#include "DataModel/DAO/PlayerTables.h"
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
    game()->addPlayerClothes({900}, true);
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

TEST_F(GameManagerTest, ANewPlayerLacksNothingWheneverTheFirstStartIsKilled) {
    auto countRows = [] {
        std::map<std::string, int> rows;
        for (db::Table* table : playerTables()) rows[table->name()] = table->countAlldata();
        return rows;
    };
    GameManager::destroy();
    for (db::Table* table : playerTables()) table->dropTable();
    std::vector<engine::Bytes> killed;
    {
        Disk disk([&](auto moment) {
            if (moment == Disk::Committed) killed.push_back(*engine::readPlainFile(databasePath()));
            return true;
        });
        start();
    }
    const auto whole = countRows();
    for (const engine::Bytes& file : killed) {
        GameManager::destroy();
        engine::writeFile(databasePath(), file);
        start();
        EXPECT_EQ(countRows(), whole);
    }
}

TEST_F(GameManagerTest, WhatCannotBeReadIsNeverWritten) {
    game()->_playerEntity->yen = 500;
    game()->savePlayerData();
    GameManager::destroy();
    {
        Other program;
        ASSERT_EQ(program.run("BEGIN EXCLUSIVE"), 0);
        EXPECT_FALSE(game()->init());
        ASSERT_EQ(program.run("COMMIT"), 0);
    }
    game()->savePlayerData();
    EXPECT_FALSE(takeErrors().empty());
    start();
    EXPECT_EQ(game()->_playerEntity->yen, 500);
}

// Nor is anything that others store meanwhile, such as a visit that ends.
TEST_F(GameManagerTest, AThrowInFlightIsNotSaved) {
    auto change = [] {
        game()->setIsPreventingSave(true);
        game()->increaseYen(100, false);
        game()->savePlayerData();
        game()->addPlayerClothes({900}, true);
    };
    change();
    start();
    EXPECT_EQ(game()->_playerEntity->yen, 0);
    EXPECT_FALSE(game()->_playerClothesMap.has(900));
    change();
    common()->onExecSceneTransition();
    start();
    EXPECT_EQ(game()->_playerEntity->yen, 100);
    EXPECT_TRUE(game()->_playerClothesMap.has(900));
    game()->increaseYen(-1000, false);
    EXPECT_EQ(game()->_playerEntity->yen, 0);
}

TEST_F(GameManagerTest, APictureThatIsSharedDuringAWalkIsRewardedOnce) {
    const int gift = game()->getCommonParam().share_incentive_gift_count;
    for (const bool isForgotten : {true, false}) {
        game()->_playerEntity->next_share_recover_at = 0;
        game()->savePlayerData();
        const int before = game()->_playerEntity->ticket;
        game()->setIsPreventingSave(true);
        game()->giveShareIncentive();
        if (!isForgotten) common()->onExecSceneTransition();
        for (int restart = 0; restart < 2; ++restart) {
            start();
            EXPECT_EQ(game()->_playerEntity->ticket, before + gift) << isForgotten;
        }
    }
}

// As when the player logs out: the system's libraries end first.
TEST_F(GameManagerTest, AProcessThatExitsDuringAWalkDoesNotCrash) {
    GTEST_FLAG_SET(death_test_style, "threadsafe");
    auto walkAndExit = [] {
        game()->setIsPreventingSave(true);
        game()->addPlayerClothes({900}, true);
        std::exit(0);
    };
    EXPECT_EXIT(walkAndExit(), testing::ExitedWithCode(0), "");
}

TEST_F(GameManagerTest, TheWayBackPassesOverWhatIsGone) {
    using enum SceneType;
    auto* scenes = SceneManager::getInstance();
    scenes->setHomeSceneStackInfoAndResetAllSceneStackIfNeeded(SceneStackInfo(Sugoroku));
    for (SceneType type : {Sugoroku, Slot, Gacha, Story, Quize, Omikuji, DebugMenu}) {
        scenes->setCurrentSceneStackInfo(SceneStackInfo(type));
        scenes->pushCurrentSceneStackInfo(false);
    }
    EXPECT_EQ(scenes->popSceneStackInfo().type, Sugoroku);
    EXPECT_EQ(scenes->popSceneStackInfo().type, Sugoroku);  // home

    // A room becomes home without the item that was to be placed in it.
    scenes->setHomeSceneStackInfoAndResetAllSceneStackIfNeeded(
        SceneStackInfo(Room, TransitionPW::Type::Cut, RoomScene::StartType::PlacementWithItem, MakeOverItemDTO()));
    EXPECT_EQ(scenes->getHomeSceneStackInfo().parameters.size(), 1u);
}

using SmallPartyTest = GameFixture;
TEST_F(SmallPartyTest, NobodyTakesThePlaceOfWhoStaysAway) {
    std::erase_if(master["clothes"], [](RowMap& clothes) { return clothes["chara_id"] == "3"; });
    master["room_param"] = {{{"id", "1"}, {"love_rate_max", "999"}}};
    startGame();
    EXPECT_THAT(takeErrors(), testing::SizeIs(1));
    EXPECT_FALSE(game()->findPlayerChara(3));
    game()->increaseLoveRate(3, 5);
    game()->increaseLoveRate(4, 7);
    game()->findPlayerChara(5)->love_rate = 1200;  // the master data once allowed more
    game()->increaseLoveRate(5, 7);
    std::vector<int> love;
    for (int id = 1; id <= 6; ++id) love.push_back(game()->getPlayerCharaInfo(id).love_rate);
    EXPECT_THAT(love, testing::ElementsAre(0, 0, 0, 7, 1200, 0));
}

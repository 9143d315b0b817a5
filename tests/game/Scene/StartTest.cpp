#include "DataModel/DAO/Connection.h"
#include "DataModel/DAO/DatabaseFile.h"
#include "DataModel/DAO/PlayerTables.h"
#include "DataModel/DAO/Saving.h"
#include "DataModel/DAO/Statement.h"
#include "DataModel/Game/PlayerEntity.h"
#include "DataModel/Party/ClothesEntity.h"
#include "DataModel/Room/PlayerRoomEntity.h"
#include "Native/Purchase/InAppPurchaseBridge.h"
#include "SampleGame.h"
#include "SampleWeek.h"
#include "Scene/Room/RoomScene.h"
#include "Scene/SceneWick.h"
#include "Service/Album/AlbumService.h"
#include "Service/Board/SugorokuService.h"
#include "Service/Event/EventService.h"
#include "Service/Room/FurnitureService.h"
#include "Service/Server/DataMigrationService.h"
#include "Service/Server/ServerService.h"
#include "Service/Shop/CoinService.h"
#include "Service/Shop/Goods.h"
#include "Settings.h"
#include "Utils/TimeUtil.h"
#include "tests/server/SampleServer.h"
#include <fstream>
#include <sys/statvfs.h>

using namespace engine;

static bool isStorageFull = false;

// Takes the place of the system's own.
extern "C" int statvfs(const char* path, struct statvfs* storage) noexcept {
    const int result = statvfs64(path, reinterpret_cast<struct statvfs64*>(storage));
    if (isStorageFull) storage->f_bavail = 0;
    return result;
}

namespace {

// A player who has played before starts the game, with the sample server.
class StartTest : public SampleGame {
protected:
    StartTest() {
        GameManager::canCallGMI = true;
        setJavaStandIn("execInitPurchase", [](auto&) {
            post(NativeExt::InAppPurchaseBridge::execRetryValidatingReceipt);
            return JavaValue();
        });
        api()->initUserData();
        Driver().wait(0.2);
        game()->_playerEntity->tutorial_phase = TutorialPhase::Finished;
        game()->_playerEntity->already_download_masterdata = true;
        game()->_playerEntity->yen = 77;
        game()->savePlayerData();
    }
    ~StartTest() override { setJavaStandIn("execInitPurchase", nullptr); }

    Driver launch() {
        replaceScene(make<Scene>());
        Driver().wait(0.1);
        clearSystemRequests();
        server.requests();
        enter(SceneType::Logo);
        return Driver();
    }
    // Whoever plays today may come back in years, with a save like this one: as a player left it after ten days, in the
    // middle of a battle's turn. Only the master data was taken out. The file is never made anew, since what gets lost
    // from it would be lost to the players too.
    static void takeOldSave() {
        using enum std::filesystem::copy_options;
        constexpr double thatThursday = 1'712'808'900;
        shiftDeviceTime(thatThursday - deviceTime());
        std::filesystem::copy("../../../tests/game/data/old_save", writablePath(), recursive | overwrite_existing);
        setDatabaseKey(settings().databaseKey);
    }
    static bool showsError(Driver&& player) { return bool(player.see("//Goal_popup_BG", "(error:002)")); }

    SampleServer server;
};

}  // namespace

TEST_F(StartTest, WhateverIsDamagedTheBackupTakesItsPlace) {
    DataMigrationService::getInstance()->backup();
    player().yen = 78;
    game()->savePlayerData();
    const Bytes whole = *readPlainFile(databasePath());
    auto restart = [] {
        GameManager::destroy();
        return player().yen;
    };
    std::map<std::string, std::function<void()>> damages{
        {"cut", [&] { writeFile(databasePath(), Bytes(whole.begin(), whole.begin() + std::ssize(whole) / 2)); }},
        {"garbage", [] { writeFile(databasePath(), std::string(9000, 'x')); }},
        {"emptied", [] { writeFile(databasePath(), ""); }},
        {"gone", [] { removeFile(databasePath()); }},
        {"numbers", [] { damage("sqlite_sequence"); }},
        {"prepared", [] { Other().run("CREATE VIRTUAL TABLE trap USING fts4(a)"); }},
    };
    for (const db::Table* table : playerTables()) damages[table->name()] = [name = table->name()] { damage(name); };
    for (auto& [name, damage] : damages) {
        SCOPED_TRACE(name);
        writeFile(databasePath(), whole);
        damage();
        auto damaged = readPlainFile(databasePath());
        EXPECT_EQ(restart(), 77);
        EXPECT_EQ(takeErrors().size(), 1u);
        EXPECT_TRUE(!damaged || readPlainFile(brokenDatabasePath()) == damaged);
        DataMigrationService::getInstance()->backup();
        EXPECT_EQ(restart(), 77) << "the backup is whole";
    }
}

TEST_F(StartTest, ARepairWaitsUntilAFullPhoneHasRoom) {
    DataMigrationService::getInstance()->backup();
    player().yen = 78;
    game()->savePlayerData();
    const Bytes whole = *readPlainFile(databasePath());
    const std::tuple<const char*, std::function<void()>, int> damages[] = {
        {"of master data only", [] { damage("room"); }, 78},
        {"of the player", [] { damage("player_noti"); }, 77},
        {"by the system, which has emptied the file", [] { writeFile(databasePath(), ""); }, 77}};
    for (const auto& [name, damage, yen] : damages) {
        SCOPED_TRACE(name);
        writeFile(databasePath(), whole);
        damage();
        const Bytes damaged = *readPlainFile(databasePath());
        GameManager::canCallGMI = isStorageFull = true;
        EXPECT_TRUE(launch().see("//Goal_popup_BG", "(error:003)"));
        EXPECT_EQ(readPlainFile(databasePath()), damaged);
        isStorageFull = false;
        GameManager::destroy();
        EXPECT_EQ(player().yen, yen);
        takeErrors();
    }
}

TEST_F(StartTest, ARestoredPlayerKeepsThePhotosTakenSinceTheBackup) {
    DataMigrationService::getInstance()->backup();
    const std::string photo = "1500000000.jpg";
    writeFile(writablePath() + photo, "a picture");
    game()->getAlbumSvc()->saveCaptureChara(1, CharaType::First, 1'500'000'000, photo);
    damage("player_noti");
    GameManager::destroy();
    EXPECT_EQ(game()->getAlbumSvc()->getCaptureCharaEntityList(CharaType::First).size(), 1u);
    EXPECT_EQ(takeErrors().size(), 1u);
}

TEST_F(StartTest, ARestoredPlayerIsToldAndPlaysOn) {
    goToTimeZone("JST-9");
    shiftDeviceTime(3600);  // since she last left the app, at noon
    for (auto [isNoted, told] : {std::pair{true, "13：00のバックアップ"}, {false, "12：00のバックアップ"}}) {
        DataMigrationService::getInstance()->backup();
        if (!isNoted) store::remove("copiedAt");  // by an older version
        shiftDeviceTime(3600);
        damage("player_noti");
        EXPECT_TRUE(launch().see("//Goal_popup_BG", told).wait(0.6).tap("//btn_ok").scene("TitleScene"));
        EXPECT_EQ(player().yen, 77);
        EXPECT_EQ(takeErrors().size(), 1u);
    }
}

TEST_F(StartTest, WithoutABackupThePlayerCanAskTheSupportTeam) {
    DataMigrationService::getInstance()->deleteBackup();
    const std::string id = game()->getSID();
    store::set("sid", id);  // as the last start has noted it
    damage("player_purchase");
    const Bytes damaged = *readPlainFile(databasePath());
    EXPECT_TRUE(launch().see("//Goal_popup_BG", "ID:" + id).wait(15).scene("LogoScene"));
    EXPECT_EQ(takeErrors().size(), 1u);
    EXPECT_EQ(readPlainFile(databasePath()), damaged);
}

TEST_F(StartTest, ADamagedFileNeverBecomesABackup) {
    DataMigrationService::getInstance()->backup();
    const Bytes copy = store::getBytes("nbk");
    damage("player_noti");
    DataMigrationService::getInstance()->backup();
    EXPECT_EQ(store::getBytes("nbk"), copy);
}

TEST_F(StartTest, DamagedMasterDataIsFetchedAnew) {
    writeFile(databasePath() + ".mended", "of a start that was cut short");
    for (const char* table : {"clothes", "version_info"}) {
        damage(table);
        damage("room");
        EXPECT_TRUE(launch().scene("TitleScene")) << table;
        EXPECT_FALSE(allRows<ClothesEntity>().empty());
        EXPECT_EQ(game()->_playerEntity->yen, 77);
    }
    EXPECT_TRUE(adaptDatabase(databasePath(), player())) << "the file is whole again, and can move to another device";
}

TEST_F(StartTest, ALockedSaveIsToldAtOnceAndNotReplacedByItsBackup) {
    DataMigrationService::getInstance()->backup();
    player().yen = 78;
    game()->savePlayerData();
    for (const char* lock : {"BEGIN IMMEDIATE", "BEGIN EXCLUSIVE"}) {
        GameManager::canCallGMI = true;
        {
            Other program;
            program.run(lock);
            EXPECT_TRUE(showsError(launch())) << lock;
        }
        EXPECT_EQ(takeErrors().size(), 1u) << lock;
        GameManager::destroy();
        EXPECT_EQ(player().yen, 78) << lock;
    }
}

// ---- An old save ----

TEST_F(StartTest, EveryColumnOfAnOldSaveStillHasItsName) {
    takeOldSave();
    db::Connection save;
    db::Statement stored(save, "SELECT name FROM sqlite_master WHERE name LIKE 'player%'");
    ASSERT_EQ(stored.step(), SQLITE_ROW);
    do {
        const std::string name = reinterpret_cast<const char*>(sqlite3_column_text(stored.handle(), 0));
        const auto table = std::ranges::find(playerTables(), name, &db::Table::name);
        ASSERT_NE(table, playerTables().end()) << name;
        db::Statement rows(save, "SELECT * FROM " + name);
        for (int i = 0; i < sqlite3_column_count(rows.handle()); ++i) {
            const std::string_view column = sqlite3_column_name(rows.handle(), i);
            EXPECT_EQ(std::ranges::count((*table)->columns(), column, &db::Column::name), 1) << name << "." << column;
        }
    } while (stored.step() == SQLITE_ROW);
}

TEST_F(StartTest, AnOldSaveGoesOnWhereItWasLeft) {
    constexpr int festival = 1, dungeonId = 2;
    takeOldSave();
    Driver player = launch();
    player.tapUntil("//DungeonDiceBattleScene", {"//btn_start", "//btn_ok"}).see("//text_enemyHP", "30/120");
    EXPECT_EQ(game()->_playerEntity->yen, 2079);
    coins()->getCoinAmountFromServer(StageId::Shop, {});
    player.wait(0.2);
    EXPECT_EQ(coins()->getGCoinCount(), 510);
    EXPECT_EQ(events()->getProgress(dungeonId).item_count, 3);
    EXPECT_EQ(events()->getProgress(festival).item_count, 40);
    EXPECT_EQ(events()->getProgress(festival).user_name, "みなみ");

    EXPECT_EQ(game()->_playerRoomList.find(2)->name, "ひみつ基地");
    std::vector<std::pair<int, int>> places;
    for (auto& [id, piece] : furnishings()->getPlayerFurnitureEntityList()) places.emplace_back(piece.x, piece.y);
    EXPECT_THAT(places, testing::UnorderedElementsAre(std::pair(4, 4), std::pair(3, 8)));
    game()->_playerEntity->current_room_id = 1;
    enter(SceneStackInfo(SceneType::Room, TransitionPW::Type::Cut, RoomScene::StartType::Ordinary));
    player.scene("RoomScene").see("//RMGimmick");

    const auto photos = game()->getAlbumSvc()->getCaptureCharaEntityList(charaOf(1));
    ASSERT_EQ(photos.size(), 1u);
    EXPECT_TRUE(fileExists(writablePath() + photos.front().filePath));
}

TEST_F(StartTest, ASaveThatFailsBetweenTwoScreensIsToldOnTheSecond) {
    Driver player = launch();
    player.scene("TitleScene").wait(2);
    Other().run("CREATE TRIGGER full BEFORE UPDATE ON player BEGIN SELECT RAISE(ABORT, 'full'); END");
    ++game()->_playerEntity->yen;
    dynamic_cast<SceneWick&>(*runningScene()).moveToNextSceneWithSceneStackInfo(SceneStackInfo(SceneType::Setting));
    EXPECT_TRUE(showsError(std::move(player.scene("SettingScene"))));
    EXPECT_EQ(takeErrors().size(), 1u);
}

TEST_F(StartTest, TheDealThatTheLastRunLeftOpenIsFinished) {
    game()->getCoinSvc()->getCoinAmountFromServer(StageId::Shop, {});
    Driver().wait(0.2);
    server.control("/api/sp = silent\n/api/gtu = 500 1");
    game()->getCoinSvc()->useAddupCoins(0, 30, {Goods::of("GD").number, 2}, {});
    Driver().wait(0.2);
    EXPECT_EQ(game()->getSugorokuSvc()->getDice().gold_dice_count, 0);
    EXPECT_TRUE(launch().scene("TitleScene"));
    EXPECT_EQ(game()->getSugorokuSvc()->getDice().gold_dice_count, 2);
}

TEST_F(StartTest, ANewAppDoesNotStartOnTheOldAppsMasterData) {
    game()->_playerEntity->old_app_ver = "0.9";
    game()->savePlayerData();
    server.control("/prd/json/room = page 1");
    Driver player = launch();
    player.see("//aleart_popup", "通信に失敗しました。").wait(15).scene("LogoScene");
    server.requests();
    player.background(60).scene("TitleScene");
    const auto asked = server.requests();
    EXPECT_THAT(asked, testing::Contains(HasSubstr("/prd/json/room.json.encrypted.zip?v="))) << "a cache may be behind";
    EXPECT_THAT(asked, testing::Not(testing::Contains(HasSubstr("/prd/json/common")))) << "it is there already";
}

TEST_F(StartTest, WithoutAValidCertificateThePlayerIsShownThePhonesDate) {
    setHttpTransport([](auto&) { return HttpResponse{false, 0, {}, "", true}; });
    const std::string today =
        PWUtils::TimeUtil::toStringFromTime(static_cast<std::int64_t>(deviceTime())).substr(0, 10);
    launch().see("//aleart_popup", "通信に失敗しました。").see("//aleart_popup", today);
}

TEST_F(StartTest, ADownloadBringsWhatTheAppLacks) {
    Driver player = launch();
    player.scene("TitleScene").wait(4);
    EXPECT_FALSE(fileExists("room/door_6.png"));
    player.tap("//btn_start").wait(0.6).tap("//btn_ok").scene("SugorokuScene");
    EXPECT_THAT(fullPath("room/door_6.png"), HasSubstr("resources_v3/csb/velvetto_UI/"));
    EXPECT_THAT(fullPath("area03.tmx"), HasSubstr("resources_v3/tmx/"));
}

TEST_F(StartTest, WhoLeavesTheAppDuringTheDownloadGetsItOnce) {
    server.hold("version.json");
    setStepped(false);
    Driver player = launch();
    server.awaitHeld();
    player.background(60);
    server.hold("");
    setStepped(true);
    player.scene("TitleScene");
    EXPECT_THAT(server.requests(), testing::Contains(HasSubstr("version.json")).Times(1));
}

TEST_F(StartTest, ANewPlayerWhoSkipsTheFilmSeesHowFarTheDownloadIs) {
    game()->_playerEntity->tutorial_phase = TutorialPhase::Title;
    game()->savePlayerData();
    Driver player = launch();
    player.scene("TutorialTitleScene").wait(4).tap("//btn_start").wait(0.6).tap("//btn_ok");
    player.see("//downloading_node/Text_01", "0%").scene("TutorialStoryScene");
}

TEST_F(StartTest, DuringMaintenanceOnlyTheLinkToTheNewsAnswers) {
    server.control("maintenance = 1");
    Driver player = launch();
    player.wait(2).tap("//btn_twitter").wait(15).scene("LogoScene");
    EXPECT_THAT(server.requests(), ElementsAre("GET /api/nst"));
    ASSERT_EQ(systemRequests().size(), 1u);
    EXPECT_EQ(systemRequests()[0].text, settings().officialPageUrl);
    player.background(60).wait(2).see("//btn_twitter");
    server.control("");
    player.background(60).scene("TitleScene");
}

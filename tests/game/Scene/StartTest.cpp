#include "DataModel/DAO/Connection.h"
#include "DataModel/DAO/DatabaseFile.h"
#include "DataModel/DAO/PlayerTables.h"
#include "DataModel/DAO/Saving.h"
#include "DataModel/DAO/Statement.h"
#include "DataModel/Game/PlayerEntity.h"
#include "DataModel/Party/ClothesEntity.h"
#include "DataModel/Room/PlayerRoomEntity.h"
#include "Disk.h"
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
#include "tests/PowerCut.h"
#include "tests/server/SampleServer.h"
#include <fstream>
#include <sys/stat.h>
#include <sys/statvfs.h>

using namespace engine;

static bool isStorageFull = false;

// Replaces the C library's function, which tells how much storage is left.
extern "C" int statvfs(const char* path, struct statvfs* storage) noexcept {
    const int result = statvfs64(path, reinterpret_cast<struct statvfs64*>(storage));
    if (isStorageFull) storage->f_bavail = 0;
    return result;
}

namespace {

// The player has finished the tutorial, and has 77 yen.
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
        server.takeRequests();
        enter(SceneType::Logo);
        return Driver();
    }
    // Some players return after years. This one had played for ten days, and left during a battle's turn. Never replace
    // the file: what a newer version loses of it, these players would lose, too.
    static void loadOldSave() {
        using enum std::filesystem::copy_options;
        constexpr double dayOfSave = 1'712'808'900;
        shiftDeviceTime(dayOfSave - deviceTime());
        std::filesystem::copy("../../../tests/game/data/old_save", writablePath(), recursive | overwrite_existing);
        setDatabaseKey(settings().databaseKey);
    }
    static bool showsSavingError(Driver&& player) { return bool(player.see("//Goal_popup_BG", "(error:002)")); }

    SampleServer server;
};

}  // namespace

TEST_F(StartTest, ADamagedSaveIsReplacedByItsBackup) {
    DataMigrationService::getInstance()->backup();
    constexpr int yenInBackup = 77, yenInSave = 78;
    player().yen = yenInSave;
    game()->savePlayerData();
    const Bytes wholeFile = *readPlainFile(databasePath());
    auto yenAfterRestart = [] {
        GameManager::destroy();
        return player().yen;
    };
    std::map<std::string, std::function<void()>> damages{
        {"cut",
         [&] { writeFile(databasePath(), Bytes(wholeFile.begin(), wholeFile.begin() + std::ssize(wholeFile) / 2)); }},
        {"garbage", [] { writeFile(databasePath(), std::string(9000, 'x')); }},
        {"emptied", [] { writeFile(databasePath(), ""); }},
        {"gone", [] { removeFile(databasePath()); }},
        {"row numbers", [] { damage("sqlite_sequence"); }},
        {"unknown kind of table", [] { OtherProgram().run("CREATE VIRTUAL TABLE trap USING fts4(a)"); }},
    };
    for (const db::Table* table : playerTables()) damages[table->name()] = [name = table->name()] { damage(name); };
    for (auto& [name, damage] : damages) {
        SCOPED_TRACE(name);
        writeFile(databasePath(), wholeFile);
        damage();
        const auto damagedFile = readPlainFile(databasePath());
        EXPECT_EQ(yenAfterRestart(), yenInBackup);
        EXPECT_EQ(takeErrors().size(), 1u);
        if (damagedFile) {
            EXPECT_EQ(readPlainFile(brokenDatabasePath()), damagedFile) << "the support may need the file";
        }
        DataMigrationService::getInstance()->backup();
        EXPECT_EQ(yenAfterRestart(), yenInBackup) << "the restored save is whole";
    }
}

// On a full phone, the game could delete the damaged file, and then fail to write the repaired one.
TEST_F(StartTest, ADamagedSaveIsRepairedOnlyWhenThePhoneHasFreeStorage) {
    DataMigrationService::getInstance()->backup();
    constexpr int yenInBackup = 77, yenInSave = 78;
    player().yen = yenInSave;
    game()->savePlayerData();
    const Bytes wholeFile = *readPlainFile(databasePath());
    const std::tuple<const char*, std::function<void()>, int> damages[] = {
        {"a table of master data", [] { damage("room"); }, yenInSave},
        {"a table of the player", [] { damage("player_noti"); }, yenInBackup},
        {"a file that the system has emptied", [] { writeFile(databasePath(), ""); }, yenInBackup}};
    for (const auto& [name, damage, yen] : damages) {
        SCOPED_TRACE(name);
        writeFile(databasePath(), wholeFile);
        damage();
        const Bytes damagedFile = *readPlainFile(databasePath());
        GameManager::canCallGMI = isStorageFull = true;
        EXPECT_TRUE(launch().see("//Goal_popup_BG", "(error:003)"));
        EXPECT_EQ(readPlainFile(databasePath()), damagedFile);
        isStorageFull = false;
        GameManager::destroy();
        EXPECT_EQ(player().yen, yen);
        takeErrors();
    }
}

TEST_F(StartTest, AFullPhoneThatCannotStoreMasterDataIsNotTakenForABadConnection) {
    player().old_app_ver = "0.9.0";  // so that the game has to replace its master data
    game()->savePlayerData();
    GameManager::canCallGMI = true;
    Disk disk([](auto) { return false; });
    EXPECT_TRUE(launch().see("//Goal_popup_BG", "(error:003)"));
    EXPECT_FALSE(runningScene()->child("aleart_popup")) << "the alert for a bad connection covers the other one";
    EXPECT_EQ(takeErrors().size(), 1u);
}

TEST_F(StartTest, PhotosTakenSinceTheBackupOutlastARepair) {
    DataMigrationService::getInstance()->backup();
    const std::string photo = "1500000000.jpg";
    writeFile(writablePath() + photo, "a picture");
    game()->getAlbumSvc()->saveCaptureChara(1, CharaType::First, 1'500'000'000, photo);
    damage("player_noti");
    const auto photosAfterRestart = [] {
        GameManager::destroy();
        return game()->getAlbumSvc()->getCaptureCharaEntityList(CharaType::First).size();
    };
    const auto powerCuts = powerCutsDuring(writablePath(), [&] { EXPECT_EQ(photosAfterRestart(), 1u); });
    for (const Files& left : powerCuts) {
        restoreAfterPowerCut(writablePath(), left);
        EXPECT_EQ(photosAfterRestart(), 1u);
    }
    takeErrors();
}

TEST_F(StartTest, AfterARepairThePlayerSeesTheTimeOfTheBackup) {
    setTimeZone("JST-9");
    shiftDeviceTime(3600);  // it is 13:00 now, and the player last left the app at 12:00
    // Older versions did not store the backup's time: then the last time when the player left the app is shown.
    for (auto [isTimeStored, message] : {std::pair{true, "13：00のバックアップ"}, {false, "12：00のバックアップ"}}) {
        DataMigrationService::getInstance()->backup();
        if (!isTimeStored) store::remove("copiedAt");
        shiftDeviceTime(3600);
        damage("player_noti");
        GameManager::destroy();
        EXPECT_EQ(player().yen, 77);
        // This lets launch() begin a new run of the game, as if it had been killed right after the repair.
        GameManager::canCallGMI = true;
        EXPECT_TRUE(launch().see("//Goal_popup_BG", message).wait(0.6).tap("//btn_ok").scene("TitleScene"));
        EXPECT_TRUE(launch().scene("TitleScene")) << "the player was told twice";
        EXPECT_EQ(takeErrors().size(), 1u);
    }
}

TEST_F(StartTest, WithoutABackupTheDamagedSaveIsKeptAndThePlayerSeesAnIdForTheSupport) {
    DataMigrationService::getInstance()->deleteBackup();
    const std::string id = game()->getSID();
    store::set("sid", id);  // each start of the game stores this, but deleteBackup() has removed it with the backup
    damage("player_purchase");
    const Bytes damagedFile = *readPlainFile(databasePath());
    EXPECT_TRUE(launch().see("//Goal_popup_BG", "ID:" + id).wait(15).scene("LogoScene"));
    EXPECT_EQ(takeErrors().size(), 1u);
    EXPECT_EQ(readPlainFile(databasePath()), damagedFile);
}

TEST_F(StartTest, ADamagedFileNeverBecomesABackup) {
    DataMigrationService::getInstance()->backup();
    const Bytes copy = store::getBytes("nbk");
    damage("player_noti");
    DataMigrationService::getInstance()->backup();
    EXPECT_EQ(store::getBytes("nbk"), copy);
}

TEST_F(StartTest, DamagedMasterDataIsDownloadedAgain) {
    writeFile(databasePath() + ".mended", "left over from a repair that was interrupted");
    for (const char* table : {"clothes", "version_info"}) {
        damage(table);
        damage("room");
        EXPECT_TRUE(launch().scene("TitleScene")) << table;
        EXPECT_FALSE(allRows<ClothesEntity>().empty());
        EXPECT_EQ(game()->_playerEntity->yen, 77);
    }
    EXPECT_TRUE(adaptDatabase(databasePath(), player())) << "the repaired save can move to another device";
}

TEST_F(StartTest, ALockedSaveCausesAnErrorAndIsNotReplacedByItsBackup) {
    DataMigrationService::getInstance()->backup();
    player().yen = 78;
    game()->savePlayerData();
    for (const char* lock : {"BEGIN IMMEDIATE", "BEGIN EXCLUSIVE"}) {
        GameManager::canCallGMI = true;
        {
            OtherProgram program;
            program.run(lock);
            EXPECT_TRUE(showsSavingError(launch())) << lock;
        }
        EXPECT_EQ(takeErrors().size(), 1u) << lock;
        GameManager::destroy();
        EXPECT_EQ(player().yen, 78) << lock;
    }
}

// Makes the next reads of the save's first page fail, as a worn storage does.
static void failToReadSave(int times) {
    static int failuresLeft;
    static struct stat save;
    failuresLeft = times;
    stat(databasePath().c_str(), &save);
    const auto read = +[](int file, void* bytes, size_t count, off_t at) {
        struct stat status;
        const bool isSave = fstat(file, &status) == 0 && status.st_ino == save.st_ino;
        if (!isSave || at != 0 || failuresLeft == 0) return pread(file, bytes, count, at);
        --failuresLeft;
        errno = EIO;
        return ssize_t(-1);
    };
    sqlite3_vfs* fileSystem = sqlite3_vfs_find(nullptr);
    for (const char* name : {"pread", "pread64"})
        if (fileSystem->xGetSystemCall(fileSystem, name))
            fileSystem->xSetSystemCall(fileSystem, name, reinterpret_cast<sqlite3_syscall_ptr>(read));
}

TEST_F(StartTest, ASaveThatThePhoneCannotReadAnyMoreIsReplacedByItsBackup) {
    DataMigrationService::getInstance()->backup();
    constexpr int yenInBackup = 77, yenInSave = 78, always = 1000;
    player().yen = yenInSave;
    game()->savePlayerData();
    for (const auto& [failures, yen] : {std::pair{1, yenInSave}, {always, yenInBackup}}) {
        failToReadSave(failures);
        GameManager::destroy();
        EXPECT_EQ(player().yen, yen);
        EXPECT_FALSE(db::hasSavingStopped());
        EXPECT_FALSE(takeErrors().empty());
    }
    failToReadSave(0);
}

// ---- An old save ----

TEST_F(StartTest, EveryColumnOfAnOldSaveStillExistsUnderItsName) {
    loadOldSave();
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

TEST_F(StartTest, AnOldSaveContinuesWhereThePlayerLeftIt) {
    constexpr int festival = 1, dungeonId = 2;
    loadOldSave();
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
    std::vector<std::pair<int, int>> positions;
    for (auto& [id, piece] : furnishings()->getPlayerFurnitureEntityList()) positions.emplace_back(piece.x, piece.y);
    EXPECT_THAT(positions, testing::UnorderedElementsAre(std::pair(4, 4), std::pair(3, 8)));
    game()->_playerEntity->current_room_id = 1;
    enter(SceneStackInfo(SceneType::Room, TransitionPW::Type::Cut, RoomScene::StartType::Ordinary));
    player.scene("RoomScene").see("//RMGimmick");

    const auto photos = game()->getAlbumSvc()->getCaptureCharaEntityList(charaOf(1));
    ASSERT_EQ(photos.size(), 1u);
    EXPECT_TRUE(fileExists(writablePath() + photos.front().filePath));
}

TEST_F(StartTest, ASavingErrorBetweenTwoScreensIsShownOnTheSecond) {
    Driver player = launch();
    player.scene("TitleScene").wait(2);
    OtherProgram().run("CREATE TRIGGER full BEFORE UPDATE ON player BEGIN SELECT RAISE(ABORT, 'full'); END");
    ++game()->_playerEntity->yen;
    dynamic_cast<SceneWick&>(*runningScene()).moveToNextSceneWithSceneStackInfo(SceneStackInfo(SceneType::Setting));
    EXPECT_TRUE(showsSavingError(std::move(player.scene("SettingScene"))));
    EXPECT_EQ(takeErrors().size(), 1u);
}

// The server has taken the coins, but its answer was lost.
TEST_F(StartTest, GoodsWhosePaymentWasNotConfirmedArriveAtTheNextStart) {
    game()->getCoinSvc()->getCoinAmountFromServer(StageId::Shop, {});
    Driver().wait(0.2);
    server.writeControlFile("/api/sp = silent\n/api/gtu = 500 1");
    game()->getCoinSvc()->useAddupCoins(0, 30, {Goods::of("GD").number, 2}, {});
    Driver().wait(0.2);
    EXPECT_EQ(game()->getSugorokuSvc()->getDice().gold_dice_count, 0);
    EXPECT_TRUE(launch().scene("TitleScene"));
    EXPECT_EQ(game()->getSugorokuSvc()->getDice().gold_dice_count, 2);
}

TEST_F(StartTest, AfterAnUpdateTheGameStartsOnlyWithNewMasterData) {
    game()->_playerEntity->old_app_ver = "0.9";
    game()->savePlayerData();
    server.writeControlFile("/prd/json/room = page 1");
    Driver player = launch();
    player.see("//aleart_popup", "通信に失敗しました。").wait(15).scene("LogoScene");
    server.takeRequests();
    player.sendToBackground(60).scene("TitleScene");
    const auto requests = server.takeRequests();
    EXPECT_THAT(requests, testing::Contains(HasSubstr("/prd/json/room.json.encrypted.zip?v=")))
        << "the version in the URL avoids an outdated copy from a cache";
    EXPECT_THAT(requests, testing::Not(testing::Contains(HasSubstr("/prd/json/common"))))
        << "this file has already been downloaded";
}

// With a wrong date on the phone, the server's certificate seems to have expired.
TEST_F(StartTest, WithoutAValidCertificateTheAlertShowsThePhonesDate) {
    setHttpTransport([](auto&) { return HttpResponse{false, 0, {}, "", /*isCertificateOutOfDate=*/true}; });
    const std::string today =
        PWUtils::TimeUtil::toStringFromTime(static_cast<std::int64_t>(deviceTime())).substr(0, 10);
    launch().see("//aleart_popup", "通信に失敗しました。").see("//aleart_popup", today);
}

TEST_F(StartTest, TheTitleDownloadsFilesThatTheAppDoesNotContain) {
    Driver player = launch();
    player.scene("TitleScene").wait(4);
    EXPECT_FALSE(fileExists("room/door_6.png"));
    player.tap("//btn_start").wait(0.6).tap("//btn_ok").scene("SugorokuScene");
    EXPECT_THAT(fullPath("room/door_6.png"), HasSubstr("resources_v3/csb/velvetto_UI/"));
    EXPECT_THAT(fullPath("area03.tmx"), HasSubstr("resources_v3/tmx/"));
}

TEST_F(StartTest, ReturningToTheAppDuringADownloadDoesNotRepeatIt) {
    server.holdRequests("version.json");
    setStepped(false);
    Driver player = launch();
    server.waitForHeldRequest();
    player.sendToBackground(60);
    server.holdRequests("");
    setStepped(true);
    player.scene("TitleScene");
    EXPECT_THAT(server.takeRequests(), testing::Contains(HasSubstr("version.json")).Times(1));
}

TEST_F(StartTest, ANewPlayerWhoSkipsTheIntroductionSeesTheDownloadsProgress) {
    game()->_playerEntity->tutorial_phase = TutorialPhase::Title;
    game()->savePlayerData();
    Driver player = launch();
    player.scene("TutorialTitleScene").wait(4).tap("//btn_start").wait(0.6).tap("//btn_ok");
    player.see("//downloading_node/Text_01", "0%").scene("TutorialStoryScene");
}

TEST_F(StartTest, DuringMaintenanceTheStartWaitsAndOnlyTheLinkToTheNewsWorks) {
    server.writeControlFile("maintenance = 1");
    Driver player = launch();
    player.wait(2).tap("//btn_twitter").wait(15).scene("LogoScene");
    EXPECT_THAT(server.takeRequests(), ElementsAre("GET /api/nst"));
    ASSERT_EQ(systemRequests().size(), 1u);
    EXPECT_EQ(systemRequests()[0].text, settings().officialPageUrl);
    player.sendToBackground(60).wait(2).see("//btn_twitter");
    server.writeControlFile("");
    player.sendToBackground(60).scene("TitleScene");
}

TEST_F(StartTest, WhoeverWaitsForTheEndOfTheMaintenancePlaysOn) {
    server.writeControlFile("maintenance = 1");
    Driver player = launch();
    player.wait(300).see("//btn_twitter");
    server.writeControlFile("/api/nst = 503 1");  // at first, the server cannot answer yet
    player.wait(240).scene("TitleScene");

    server.writeControlFile("maintenance = 1");
    player.sendToBackground(60).wait(2).see("//btn_twitter");
    server.writeControlFile("");
    player.wait(121);
    EXPECT_FALSE(find(runningScene(), "//btn_twitter"));
}

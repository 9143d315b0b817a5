#include "Service/Server/DataMigrationService.h"
#include "DataModel/DAO/DatabaseFile.h"
#include "DataModel/Game/CommonParamEntity.h"
#include "DataModel/Game/PlayerDataMigrationEntity.h"
#include "DataModel/Game/PlayerEntity.h"
#include "DataModel/News/AnnounceEntity.h"
#include "DataModel/Party/CharaDTO.h"
#include "DataModel/Rows.h"
#include "DataModel/Shop/PlayerGiftBoxEntity.h"
#include "DataModel/Shop/PlayerPurchaseEntity.h"
#include "GameEvents.h"
#include "Scene/Shop/ShopScene.h"
#include "Service/Album/AlbumService.h"
#include "Service/Board/SugorokuService.h"
#include "Service/Shop/CoinService.h"
#include "Service/Shop/GachaService.h"
#include "Service/Shop/Goods.h"
#include "TwoDevices.h"
#include "Utils/TimeUtil.h"
#include "server/Cipher.h"
#include "tests/PowerCut.h"

using namespace engine;
using Result = DataMigrationService::Result;

namespace {

class DataMigrationServiceTest : public TwoDevices {
protected:
    template <class... Parameters, class... Arguments>
    Result result(void (DataMigrationService::*method)(Parameters...), const Arguments&... arguments) {
        auto answer = std::make_shared<Result>(noAnswer);
        (migration->*method)(arguments..., [answer](Result result, auto&&...) { *answer = result; });
        run(0.5);
        return *answer;
    }

    static constexpr Result noAnswer = Result(-1);

    DataMigrationService* migration = DataMigrationService::getInstance();
};

}  // namespace

TEST_F(DataMigrationServiceTest, ThePlayerMovesToAnotherDeviceAndBack) {
    game()->_playerEntity->yen = 777;
    game()->_playerEntity->should_clear_cache = true;  // as if a picture was missing on this device
    const std::string oldPhoto = "1500000000.jpg";
    writeFile(first + oldPhoto, {1});
    game()->getAlbumSvc()->saveCaptureChara(1, CharaType::First, 1'500'000'000, oldPhoto);
    game()->savePlayerData();
    EXPECT_EQ(result(&DataMigrationService::confirmMigrationProgress), Result::NotMoved);
    EXPECT_EQ(result(&DataMigrationService::generateMigrationID), Result::Success);
    EXPECT_EQ(result(&DataMigrationService::confirmMigrationProgress), Result::NotMoved);
    game()->_playerEntity->yen = 778;
    game()->savePlayerData();
    EXPECT_EQ(result(&DataMigrationService::updateMigrationData), Result::Success);
    const std::string sid = game()->getSID(), id = migration->getMigrationId();

    playOn(second);
    EXPECT_NE(game()->getSID(), sid);
    game()->_playerEntity->resource_ver = "2";
    const std::string photo = writablePath() + "1600000000.jpg";
    writeFile(photo, {1});
    EXPECT_EQ(result(&DataMigrationService::migrate, sid, id), Result::Success);
    // Until a restart, this device has its former player in memory, and saves that player. This must not change the
    // data that has moved here.
    game()->_playerEntity->yen = 5;
    game()->savePlayerData();
    migration->backup();
    playOn(second);
    EXPECT_EQ(game()->_playerEntity->yen, 778);
    EXPECT_EQ(game()->_playerEntity->resource_ver, "2") << "resource packs do not move";
    EXPECT_FALSE(game()->_playerEntity->should_clear_cache);
    EXPECT_FALSE(fileSize(photo)) << "this photo belonged to the device's former player";
    EXPECT_EQ(game()->getSID(), sid);
    EXPECT_FALSE(migration->hasMigrationId());
    EXPECT_EQ(store::getText("sid"), "");

    // The old device can no longer play.
    server.writeControlFile("/prd/packs/ = 404");
    playOn(first);
    EXPECT_EQ(result(&DataMigrationService::confirmMigrationProgress), Result::Moved);
    setJavaStandIn("onRegisterNotificationOnce", [](auto&) -> JavaValue {
        ADD_FAILURE() << "The old device shows a notification";
        return {};
    });
    game()->_playerEntity->dice_count_fully_recovered_at = PWUtils::TimeUtil::getNow() + 90;
    common()->registLocalPush();
    enter(SceneType::Title);
    Driver driver;
    driver.wait(5).tap("//btn_start").see("//aleart_popup").wait(0.5);
    driver.tap("//btn_ok").wait(2).scene("TitleScene");

    // The player can move back to the old device.
    playOn(second);
    game()->_playerEntity->yen = 779;
    game()->savePlayerData();
    EXPECT_EQ(result(&DataMigrationService::generateMigrationID), Result::Success);
    const std::string idForReturn = migration->getMigrationId();
    playOn(first);
    EXPECT_EQ(result(&DataMigrationService::confirmMigrationProgress), Result::Moved);
    EXPECT_EQ(result(&DataMigrationService::migrate, sid, idForReturn), Result::Success);
    playOn(first);
    EXPECT_EQ(game()->_playerEntity->yen, 779);
    EXPECT_EQ(game()->getAlbumSvc()->getCaptureCharaEntityList(CharaType::First).size(), 1u)
        << "the old photo's file has stayed on this device";
    EXPECT_FALSE(migration->isMigraioneFinished());
    playOn(second);
    EXPECT_EQ(result(&DataMigrationService::confirmMigrationProgress), Result::Moved);
}

// The player lost the first phone, and moved to the second with a code from the support team. So the first phone has
// never shown a code, and does not know of the move.
TEST_F(DataMigrationServiceTest, ThePlayerCanMoveBackToALostPhoneThatWasFound) {
    const std::string sid = game()->getSID(), fromSupport = "LOSTPHONE234",
                      moves = cloud + "moves/data_migration/prd/1/",
                      file = server.state + "players/" + rowById<PlayerPurchaseEntity>(1)->user_id + ".txt";
    makeFolder(moves);
    writeFile(moves + fromSupport + ".db", *readDatabase());
    writeFile(file, *readText(file) + "migration = " + fromSupport + "\n");
    playOn(second);
    EXPECT_EQ(result(&DataMigrationService::migrate, sid, fromSupport), Result::Success);
    playOn(second);
    game()->_playerEntity->yen = 779;
    game()->savePlayerData();
    EXPECT_EQ(result(&DataMigrationService::generateMigrationID), Result::Success);
    const std::string idForReturn = migration->getMigrationId();
    EXPECT_EQ(result(&DataMigrationService::migrate, sid, idForReturn), Result::Own);

    playOn(first);
    EXPECT_EQ(result(&DataMigrationService::validateForMigrate, idForReturn), Result::Success);
    server.writeControlFile("/api/v2/migrate/mg = cut 1");
    EXPECT_EQ(result(&DataMigrationService::migrate, sid, idForReturn), Result::Failed) << "the answer was lost";
    EXPECT_EQ(result(&DataMigrationService::migrate, sid, idForReturn), Result::Success);
    playOn(first);
    EXPECT_EQ(game()->_playerEntity->yen, 779);
    EXPECT_EQ(result(&DataMigrationService::migrate, sid, idForReturn), Result::Own) << "the player is on this phone";
}

TEST_F(DataMigrationServiceTest, AMoveSurvivesAPowerCutRightAfterIt) {
    result(&DataMigrationService::generateMigrationID);
    const std::string sid = game()->getSID(), id = migration->getMigrationId();
    playOn(second);
    const auto cuts =
        powerCutsDuring(second, [&] { EXPECT_EQ(result(&DataMigrationService::migrate, sid, id), Result::Success); });
    restoreAfterPowerCut(second, cuts.back());
    playOn(second);
    EXPECT_EQ(game()->getSID(), sid);
}

// The new player's data has to be in place first: until then, the former player may need the backup. Then it must go,
// even after a power cut.
TEST_F(DataMigrationServiceTest, TheFormerPlayersBackupIsDeletedOnlyAfterTheMove) {
    result(&DataMigrationService::generateMigrationID);
    const std::string sid = game()->getSID(), id = migration->getMigrationId();
    playOn(second);
    migration->backup();
    EXPECT_EQ(result(&DataMigrationService::migrate, sid, id), Result::Success);

    const std::string save = databasePath(), elsewhere = save + ".test";
    moveFile(save, elsewhere);
    std::filesystem::create_directory(save);  // adoptMovedData() fails: no file can replace a folder
    migration->adoptMovedData();
    EXPECT_FALSE(store::getBytes("nbk").empty());
    std::filesystem::remove(save);
    moveFile(elsewhere, save);

    for (const Files& left : powerCutsDuring(second, [&] { migration->adoptMovedData(); })) {
        restoreAfterPowerCut(second, left);
        playOn(second);
        EXPECT_EQ(game()->getSID(), sid);
        EXPECT_EQ(store::getText("sid"), "");
    }
}

TEST_F(DataMigrationServiceTest, AnInterruptedDownloadDoesNotMixWithTheNextOne) {
    const std::string file = first + "temp.db";
    writeFile(file, *readDatabase());
    const auto cuts = powerCutsDuring(first, [&] { adaptDatabase(file, player()); });
    player().yen = 778;
    game()->savePlayerData();
    const Bytes newer = *readDatabase();
    for (const Files& left : cuts) {
        restoreAfterPowerCut(first, left);
        writeFile(file, newer);
        EXPECT_TRUE(adaptDatabase(file, player()));
        EXPECT_TRUE(replaceDatabase(file));
        EXPECT_EQ(rowOrBlank<PlayerEntity>(1).yen, 778);
    }
}

TEST_F(DataMigrationServiceTest, AfterAMoveOnlyTheNewDeviceUploadsBackups) {
    auto uploadsBackup = [&] {
        store::remove("lastRegularUpdatedAt");
        migration->regularBackup();
        run(0.5);
        return store::getDouble("lastRegularUpdatedAt") > 0;
    };
    result(&DataMigrationService::generateMigrationID);
    const std::string sid = game()->getSID(), id = migration->getMigrationId();
    EXPECT_TRUE(uploadsBackup()) << "the player has a code, but has not moved yet";
    playOn(second);
    EXPECT_EQ(result(&DataMigrationService::migrate, sid, id), Result::Success);
    playOn(second);
    EXPECT_TRUE(uploadsBackup());
    playOn(first);
    EXPECT_FALSE(uploadsBackup());
}

TEST_F(DataMigrationServiceTest, TheSupportsGiftsComeOnlyToTheDeviceThatThePlayerUses) {
    result(&DataMigrationService::generateMigrationID);
    const std::string sid = game()->getSID(), id = migration->getMigrationId(),
                      file = server.state + "players/" + rowById<PlayerPurchaseEntity>(1)->user_id + ".txt";
    auto countGifts = [&](const std::string& device) {
        playOn(device);
        return game()->_playerGiftBoxList.size();
    };
    writeFile(file, *readText(file) + "compensation = 7 2 5 Sorry for the wait\n");
    server.writeControlFile("/api/v2/migrate/ad = 500 1");
    EXPECT_EQ(countGifts(first), 0u) << "the server did not say whether the player has moved";
    EXPECT_EQ(countGifts(first), 1u);

    playOn(second);
    EXPECT_EQ(result(&DataMigrationService::migrate, sid, id), Result::Success);
    writeFile(file, *readText(file) + "compensation = 8 2 5 Sorry for the wait\n");
    EXPECT_EQ(countGifts(first), 1u);
    EXPECT_EQ(countGifts(second), 2u) << "the first one came after the upload";
    EXPECT_EQ(countGifts(second), 2u);
}

// The save is uploaded when the player gets the code, before these purchases.
TEST_F(DataMigrationServiceTest, APurchaseAfterTheUploadMovesWithThePlayer) {
    const std::string sid = game()->getSID();
    result(&DataMigrationService::generateMigrationID);
    const std::string id = migration->getMigrationId();
    auto buyDie = [] {
        coins()->useAddupCoins(0, 30, {Goods::of("GD").purchaseNumber}, {});
        run(0.5);
    };
    buyDie();
    uploadError = 1;
    buyDie();
    uploadError = 0;
    playOn(first);  // a restart, after the game was killed
    EXPECT_EQ(result(&DataMigrationService::validateMigraionID), Result::Success) << "the player looks the code up";
    playOn(second);
    EXPECT_EQ(result(&DataMigrationService::migrate, sid, id), Result::Success);
    playOn(second);
    EXPECT_EQ(sugoroku()->getDice().gold_dice_count, 2);
}

// For a move to another phone, the player gets a code, and the old phone uploads the save. If an upload fails, it must
// not wait until the page with the code is opened again: players who have written the code down may never do so.
TEST_F(DataMigrationServiceTest, AFailedUploadIsRepeatedAtTheNextScreen) {
    const std::string sid = game()->getSID();
    result(&DataMigrationService::generateMigrationID);
    const std::string id = migration->getMigrationId();
    uploadError = 1;
    coins()->useAddupCoins(0, 30, {Goods::of("GD").purchaseNumber}, {});
    run(0.5);
    uploadError = 0;
    playOn(first);  // a restart, after the game was killed
    enter(SceneType::Title);
    run(2);
    playOn(second);
    EXPECT_EQ(result(&DataMigrationService::migrate, sid, id), Result::Success);
    playOn(second);
    EXPECT_EQ(sugoroku()->getDice().gold_dice_count, 1);
}

TEST_F(DataMigrationServiceTest, AnUploadIsRepeatedWhileTheCloudStillHasTheEarlierOne) {
    result(&DataMigrationService::generateMigrationID);
    const long firstUpload = uploadTime;
    auto countRenewals = [&] {
        const long before = uploadTime;  // each upload adds a second
        migration->reuploadIfOutdated();
        run(0.5);
        return uploadTime - before;
    };
    migration->markUploadOutdated();
    uploadTime = firstUpload - 1;
    EXPECT_EQ(countRenewals(), 1) << "the cloud still shows the time of the first upload";
    EXPECT_EQ(countRenewals(), 1);
    EXPECT_EQ(countRenewals(), 0);
}

TEST_F(DataMigrationServiceTest, BothPhonesShowTheTimeOfTheLastUpload) {
    result(&DataMigrationService::generateMigrationID);
    const std::string id = migration->getMigrationId();
    uploadTime += 59 - uploadTime % 60;  // puts the next upload into the next minute
    migration->markUploadOutdated();
    EXPECT_EQ(result(&DataMigrationService::validateMigraionID), Result::Success);
    const std::string shownHere = migration->getLastModifiedAt();
    playOn(second);
    std::string shownThere;
    migration->validateForMigrate(id, [&](Result, const std::string& time) { shownThere = time; });
    run(0.5);
    EXPECT_EQ(shownHere, shownThere);
}

TEST_F(DataMigrationServiceTest, ThePlayerCanUploadTheDataWhileTheGameDoesSoInTheBackground) {
    result(&DataMigrationService::generateMigrationID);
    migration->markUploadOutdated();
    migration->reuploadIfOutdated();
    EXPECT_EQ(result(&DataMigrationService::updateMigrationData), Result::Success);
}

TEST_F(DataMigrationServiceTest, ADrawThatWasSeenIsNotPlayedAgainOnTheNewPhone) {
    constexpr int furniture = 6;
    const std::string sid = game()->getSID();
    result(&DataMigrationService::generateMigrationID);
    const std::string id = migration->getMigrationId();
    coins()->useAddupCoins(0, 30, *gachas()->drawGacha(furniture, GachaDraw::Kind::Single), {});
    run(0.5);
    EXPECT_TRUE(gachas()->loadOldestUnseenDraw());
    gachas()->markDrawSeen();
    enter(SceneType::Title);
    run(2);
    playOn(second);
    EXPECT_EQ(result(&DataMigrationService::migrate, sid, id), Result::Success);
    playOn(second);
    EXPECT_EQ(gachas()->getDrawHistory().size(), 1u);
    EXPECT_FALSE(gachas()->hasUnseenDraw());
}

TEST_F(DataMigrationServiceTest, PresentsOfAPackThatWereSeenAreNotShownAgainOnTheNewPhone) {
    changeRows<AnnounceEntity>("unlock_dow = ''", "id = 5");  // a campaign with presents
    gachas()->earnCoinBonusIfPossible(6, PWUtils::TimeUtil::getNow());
    const std::string sid = game()->getSID();
    result(&DataMigrationService::generateMigrationID);
    const std::string id = migration->getMigrationId();
    EXPECT_TRUE(gachas()->loadUnseenCoinBonus());
    gachas()->markCoinBonusSeen();
    enter(SceneType::Title);
    run(2);
    playOn(second);
    EXPECT_EQ(result(&DataMigrationService::migrate, sid, id), Result::Success);
    playOn(second);
    EXPECT_EQ(game()->_playerGiftBoxList.size(), 2u);
    EXPECT_FALSE(gachas()->loadUnseenCoinBonus());
}

TEST_F(DataMigrationServiceTest, AShopThatIsStillOpenOnTheOldPhoneSellsNothing) {
    result(&DataMigrationService::generateMigrationID);
    auto buyDie = [] { coins()->useAddupCoins(0, 30, {Goods::of("GD").purchaseNumber}, {}); };
    Driver driver;
    enter(ShopScene::at(ShopScene::ListType::Items));
    driver.wait(2);
    const int before = coins()->getGCoinCount();
    const server::Players players(server.state, "");
    server::Player player = *players.find(rowById<PlayerPurchaseEntity>(1)->user_id);
    player.migrations.back().newDevice = "2";
    players.save(player);
    buyDie();
    driver.see("//aleart_popup").wait(0.5);
    EXPECT_EQ(sugoroku()->getDice().gold_dice_count, 0);
    EXPECT_EQ(players.find(player.id)->freeCoins, before);

    // The next screen learns of the move, too.
    enter(ShopScene::at(ShopScene::ListType::Items));
    driver.see("//aleart_popup").wait(0.5).tap("//btn_ok").wait(2).scene("TitleScene");
    EXPECT_FALSE(Driver::shows({"//aleart_popup"}))
        << "the title must stay usable, as the player may want to move back";
}

TEST_F(DataMigrationServiceTest, APacksPresentsAreShownOnlyOnThePhoneThatThePlayerUses) {
    constexpr int packWithBonus = 6;
    // Starts the campaign in which packs of coins bring presents.
    changeRows<AnnounceEntity>("unlock_dow = '', unlock_e_date = '2099/1/1'", "id = 5");
    result(&DataMigrationService::generateMigrationID);
    const std::string sid = game()->getSID(), id = migration->getMigrationId(),
                      file = server.state + "players/" + rowById<PlayerPurchaseEntity>(1)->user_id + ".txt";
    playOn(second);
    EXPECT_EQ(result(&DataMigrationService::migrate, sid, id), Result::Success);
    writeFile(file, *readText(file) + "purchase = 17 520 2020-09-13 12:26:40 " +
                        PurchaseService::getPurchaseItemId(packWithBonus) + "\n");
    for (auto& [phone, popup] : {std::pair{first, "引き継がれました"}, {second, "コイン購入のおまけです"}}) {
        playOn(phone);
        enter(SceneType::Title);
        Driver().wait(2).see("//aleart_popup//Text_01", popup);
    }
}

// Here and below, the save is damaged, and an older backup replaces it.
TEST_F(DataMigrationServiceTest, ADamagedSaveStillHasTheSupportsGift) {
    migration->backup();
    server::Player player = *server::Players(server.state, "").find(rowById<PlayerPurchaseEntity>(1)->user_id);
    player.compensations.push_back({7, 2, 5, "Sorry for the wait"});
    server::Players(server.state, "").save(player);
    api()->resume({});
    run(0.5);
    damage("player");
    playOn(first);
    EXPECT_EQ(takeErrors().size(), 1u);
    EXPECT_EQ(game()->_playerGiftBoxList.size(), 1u);
}

TEST_F(DataMigrationServiceTest, ADamagedSaveStillHasAPurchaseWithCoins) {
    migration->backup();
    coins()->useAddupCoins(0, 30, {Goods::of("GD").purchaseNumber}, {});
    run(0.5);
    damage("player");
    playOn(first);
    EXPECT_EQ(takeErrors().size(), 1u);
    coins()->finishPendingDeals({});
    run(0.5);
    EXPECT_EQ(sugoroku()->getDice().gold_dice_count, 1);
}

TEST_F(DataMigrationServiceTest, ADamagedSaveStillHasTheBonusOfAPackOfCoins) {
    constexpr int packWithBonus = 6;
    // Starts the campaign in which packs of coins bring presents.
    changeRows<AnnounceEntity>("unlock_dow = '', unlock_e_date = '2099/1/1'", "id = 5");
    migration->backup();
    const std::string receipt = R"({"orderId":"17"})";
    ServerService::saveReceipt(PurchaseService::getPurchaseItemId(packWithBonus), "17", receipt,
                               server::sha256(receipt));
    coins()->finishPendingDeals({});
    run(0.5);
    const std::size_t gifts = game()->_playerGiftBoxList.size();
    EXPECT_GT(gifts, 0u);
    damage("player");
    playOn(first);
    EXPECT_EQ(takeErrors().size(), 1u);
    EXPECT_EQ(game()->_playerGiftBoxList.size(), gifts);
}

// The player orders two packs of coins, gets a new phone, and then pays in cash. The store delivers one pack to the new
// phone, before the game has moved there, and the other to the old phone.
TEST_F(DataMigrationServiceTest, PacksThatArePaidLateAreCompleteOnTheNewPhone) {
    constexpr int none = 0;
    auto startOn = [&](const std::string& phone, int deliveredPack) {
        setWritablePath(phone);
        start();
        if (deliveredPack != none) {
            const std::string product = PurchaseService::getPurchaseItemId(deliveredPack), order = product,
                              receipt = R"({"orderId":")" + order + R"(","productId":")" + product + "\"}";
            ServerService::saveReceipt(product, order, receipt, server::sha256(receipt));
        }
        coins()->finishPendingDeals([](auto) { api()->initUserData(); });
        run(0.5);
    };
    // Opens a campaign with presents for packs of coins.
    changeRows<AnnounceEntity>("unlock_dow = '', unlock_e_date = '2099/1/1'", "id = 5");
    long offeredCoins = 0;
    for (int type : {5, 6}) {
        const auto pack = *PurchaseService::getPurchaseInfo(PurchaseService::getPurchaseItemId(type));
        offeredCoins += pack.getCoins();
        coins()->earnPCoin(pack, {});
        run(0.5);
    }
    game()->savePlayerData();  // the upload must show that the tutorial is finished
    const std::string userId = rowById<PlayerPurchaseEntity>(1)->user_id, sid = game()->getSID();
    result(&DataMigrationService::generateMigrationID);
    const std::string id = migration->getMigrationId();
    const server::Players players(server.state, "");
    const long before = players.find(userId)->paidCoins;

    setWritablePath(second);
    start();
    changeRows<VirtualCoinEntity>("bonus = 0", "1");
    startOn(second, 5);
    EXPECT_EQ(result(&DataMigrationService::migrate, sid, id), Result::Success);
    startOn(first, 6);
    for (int starts = 0; starts < 2; ++starts) {
        startOn(second, none);
        long coins = players.find(userId)->paidCoins - before;
        int gifts = 0;
        for (const PlayerGiftBoxEntity& gift : game()->_playerGiftBoxList)
            gift.type == GoodsCode::coin ? coins += gift.amount : ++gifts;
        EXPECT_EQ(coins, offeredCoins);
        EXPECT_EQ(gifts, 4);
    }
}

// If the answer to a payment is lost, the player's next number of coins shows whether it has succeeded. But a pack of
// coins from another phone changes this number, too. The server only names such packs when the game asks for the
// number, so the game has to ask if a payment's answer has an unexpected one.
TEST_F(DataMigrationServiceTest, CoinsFromAnotherPhoneDoNotHideThatAPaymentSucceeded) {
    const server::Players players(server.state, "");
    auto buyDie = [&](const std::string& fault) {
        server.writeControlFile(fault);
        coins()->useAddupCoins(0, 30, {Goods::of("GD").purchaseNumber}, {});
        run(0.5);
        server.writeControlFile("");
    };
    auto bringPack = [&, order = 17]() mutable {
        server::Player player = *players.find(rowById<PlayerPurchaseEntity>(1)->user_id);
        player.paidCoins += 10;
        player.purchases.push_back(std::to_string(order++) + " 10 2020-09-13 12:26:40 " +
                                   PurchaseService::getPurchaseItemId(1));
        players.save(player);
    };
    coins()->checkPendingDeals([](auto) {});
    run(0.5);
    buyDie("/api/ = empty");
    bringPack();
    coins()->finishPendingDeals({});
    run(0.5);
    EXPECT_EQ(sugoroku()->getDice().gold_dice_count, 1) << "the pack has come after the payment";

    const struct {
        const char* name;
        std::function<void()> meanwhile;
        int dice = 1;
    } cases[] = {{"nothing", [] {}},
                 {"a payment", [&] { buyDie(""); }, 2},
                 {"a payment that is requested twice",
                  [&] {
                      coins()->useAddupCoins(0, 30, {Goods::of("GD").purchaseNumber}, {});
                      buyDie("");
                  },
                  2},
                 {"a return to the game", [] { api()->resume({}); }},
                 {"another screen, right after a deal", [] { coins()->clearCoinCountCache(); }},
                 {"a receipt", [] {
                      const std::string receipt = R"({"orderId":"9"})";
                      ServerService::saveReceipt(PurchaseService::getPurchaseItemId(1), "9", receipt,
                                                 server::sha256(receipt));
                      coins()->finishPendingDeals({});
                  }}};
    for (const auto& [name, meanwhile, dice] : cases) {
        const int before = sugoroku()->getDice().gold_dice_count;
        bringPack();
        meanwhile();
        run(0.5);
        buyDie("/api/sp = empty");
        EXPECT_EQ(sugoroku()->getDice().gold_dice_count, before + dice) << "after " << name;
    }
}

// The campaign is over when the player moves to the new device.
TEST_F(DataMigrationServiceTest, APackBoughtAfterTheUploadBringsThePresentsOfItsCampaign) {
    constexpr int packWithBonus = 6;
    changeRows<AnnounceEntity>("unlock_dow = '', unlock_e_date = '2099/1/1'", "id = 5");
    game()->savePlayerData();
    const std::string sid = game()->getSID();
    result(&DataMigrationService::generateMigrationID);
    const std::string id = migration->getMigrationId(), product = PurchaseService::getPurchaseItemId(packWithBonus),
                      receipt = R"({"orderId":"17","productId":")" + product + "\"}";
    ServerService::saveReceipt(product, "17", receipt, server::sha256(receipt));
    coins()->finishPendingDeals({});
    run(0.5);
    const std::size_t gifts = game()->_playerGiftBoxList.size();
    EXPECT_GT(gifts, 0u);

    shiftDeviceTime(80 * 365.0 * 86'400);
    playOn(second);
    EXPECT_EQ(result(&DataMigrationService::migrate, sid, id), Result::Success);
    playOn(second);
    EXPECT_EQ(game()->_playerGiftBoxList.size(), gifts);
}

TEST_F(DataMigrationServiceTest, ARestoredSaveStillKnowsThatItsPlayerHasMoved) {
    migration->backup();
    result(&DataMigrationService::generateMigrationID);
    const std::string sid = game()->getSID(), id = migration->getMigrationId();
    playOn(second);
    EXPECT_EQ(result(&DataMigrationService::migrate, sid, id), Result::Success);
    playOn(second);
    writeFile(first + "zuta.db", Bytes(4096, 1));
    playOn(first);
    EXPECT_EQ(takeErrors().size(), 1u);
    EXPECT_EQ(result(&DataMigrationService::confirmMigrationProgress), Result::Moved);
}

TEST_F(DataMigrationServiceTest, OnlyAValidCodeOfAnotherDeviceIsAccepted) {
    EXPECT_EQ(result(&DataMigrationService::validateMigraionID), Result::NoId);
    game()->_playerDataMigrationEntity->migration_id = "";
    EXPECT_EQ(result(&DataMigrationService::updateMigrationData), Result::Refused);
    result(&DataMigrationService::generateMigrationID);
    EXPECT_EQ(result(&DataMigrationService::validateMigraionID), Result::Success);
    const std::string sid = game()->getSID(), id = migration->getMigrationId();
    EXPECT_EQ(result(&DataMigrationService::validateForMigrate, id), Result::Own);
    EXPECT_EQ(result(&DataMigrationService::migrate, "other", id), Result::Own);

    playOn(second);
    EXPECT_EQ(result(&DataMigrationService::validateForMigrate, id), Result::Success);
    for (const char* unknown : {"", "unknown", "../zuta"})
        EXPECT_EQ(result(&DataMigrationService::validateForMigrate, unknown), Result::Refused) << unknown;
    EXPECT_EQ(result(&DataMigrationService::migrate, game()->getSID(), id), Result::Own);
    EXPECT_EQ(result(&DataMigrationService::migrate, "", id), Result::Refused);
    EXPECT_EQ(result(&DataMigrationService::migrate, "other", id), Result::Refused);
    EXPECT_EQ(result(&DataMigrationService::migrate, sid, "../1/" + id), Result::Failed);
}

TEST_F(DataMigrationServiceTest, AnInvalidDownloadOrARefusalLeavesTheDevicesPlayer) {
    result(&DataMigrationService::generateMigrationID);
    const std::string sid = game()->getSID(), id = migration->getMigrationId();
    playOn(second);
    const std::string own = game()->getSID();
    for (const char* fault : {"page", "empty", "cut", "404", "silent"}) {
        server.writeControlFile(std::string("/s/ = ") + fault);
        server.takeRequests();
        EXPECT_EQ(result(&DataMigrationService::migrate, sid, id), Result::Failed) << fault;
        EXPECT_THAT(server.takeRequests(), Not(Contains(HasSubstr("migrate/mg")))) << fault;
    }
    server.writeControlFile("/api/v2/migrate/mg = refuse");
    EXPECT_EQ(result(&DataMigrationService::migrate, sid, id), Result::Failed);
    playOn(second);
    EXPECT_EQ(game()->getSID(), own);
    // After a lost answer, the player can try again.
    server.writeControlFile("/api/v2/migrate/mg = cut 1");
    EXPECT_EQ(result(&DataMigrationService::migrate, sid, id), Result::Failed);
    EXPECT_EQ(result(&DataMigrationService::migrate, sid, id), Result::Success);
}

TEST_F(DataMigrationServiceTest, AnIncompleteOrDamagedDownloadFails) {
    const Bytes whole = *readDatabase();
    damage("player_noti");
    const Bytes damaged = *readDatabase();
    writeFile(databasePath(), whole);
    for (auto& [status, file, expected] :
         {std::tuple{206, whole, Result::Failed}, {200, damaged, Result::Failed}, {200, whole, Result::Success}}) {
        setHttpTransport([answer = HttpResponse{true, status, file, ""}](auto&) { return answer; });
        EXPECT_EQ(result(&DataMigrationService::migrateForResearch, "abc", DataMigrationService::Target::Support),
                  expected);
    }
}

TEST_F(DataMigrationServiceTest, ADownloadedSaveThatContainsSqlCodeIsRefused) {
    const Bytes own = *readDatabase();
    for (const char* attack :
         {"CREATE TRIGGER x BEFORE UPDATE ON player_data_migration BEGIN SELECT 1; END", "CREATE VIEW x AS SELECT 1",
          "CREATE VIRTUAL TABLE x USING fts4(a)", "CREATE INDEX x ON player (yen)",
          "CREATE TABLE x (a DEFAULT (random()))", "CREATE TABLE x (a CHECK (a > 1))", "CREATE TABLE \"x;\" (a)"}) {
        writeFile(databasePath(), own);
        ASSERT_EQ(OtherProgram().run(attack), 0) << attack;
        const Bytes manipulated = *readDatabase();
        writeFile(databasePath(), own);
        setHttpTransport([answer = HttpResponse{true, 200, manipulated, ""}](auto&) { return answer; });
        EXPECT_EQ(result(&DataMigrationService::migrateForResearch, "abc", DataMigrationService::Target::Support),
                  Result::Failed)
            << attack;
        EXPECT_FALSE(restoreDatabase(manipulated)) << attack;
    }
    EXPECT_TRUE(restoreDatabase(own));
}

TEST_F(DataMigrationServiceTest, ASaveWithAnIndexOfANewerAppCountsAsWhole) {
    ASSERT_EQ(OtherProgram().run("CREATE INDEX x ON player (yen)"), 0);
    EXPECT_EQ(checkDatabase(), DatabaseState::Whole);
}

TEST_F(DataMigrationServiceTest, TheBackupKeepsTheHighestLevelAndIsUploadedAtIntervals) {
    SqliteDAOTmpl<CommonParamEntity>::getInstance()->updateBySentence(
        "regular_back_up_enabled = 1, regular_back_up_term = 1000", "id = 1");
    playOn(first);
    int done = 0;
    EventListener listener(GameEvent::backupDone, [&] { ++done; });
    auto copies = [&] {
        int files = 0;
        if (folderExists(cloud))
            for (auto& entry : std::filesystem::recursive_directory_iterator(cloud)) files += entry.is_regular_file();
        return files;
    };
    auto backUp = [&](double later) {
        shiftDeviceTime(later);
        migration->regularBackup();
        run(0.5);
        return copies();
    };
    game()->findPlayerChara(1)->trip_level = 5;
    EXPECT_EQ(backUp(0), 1);
    const Bytes copy = store::getBytes("nbk");
    for (auto& entry : std::filesystem::recursive_directory_iterator(cloud)) {
        if (!entry.is_regular_file()) continue;
        EXPECT_LT(entry.file_size(), copy.size()) << "the servers have the master data themselves";
        EXPECT_TRUE(adaptDatabase(entry.path(), *game()->_playerEntity)) << "support can bring it back";
    }
    std::filesystem::remove_all(cloud);
    EXPECT_EQ(backUp(900), 0);
    EXPECT_EQ(backUp(100), 1);
    EXPECT_EQ(done, 3);

    game()->_playerEntity->yen = 99;
    game()->findPlayerChara(1)->trip_level = 4;
    game()->savePlayerData();
    migration->backup();
    EXPECT_EQ(store::getBytes("nbk"), copy);
    game()->findPlayerChara(1)->trip_level = 5;
    migration->backup();
    EXPECT_NE(store::getBytes("nbk"), copy);

    // Without an answer from the cloud storage, the game goes on after some seconds, and later uploads succeed.
    cloudAnswers = false;
    backUp(2000);
    EXPECT_EQ(done, 3);
    run(10);
    EXPECT_EQ(done, 4);
    cloudAnswers = true;
    EXPECT_EQ(result(&DataMigrationService::generateMigrationID), noAnswer);
    run(50);
    EXPECT_TRUE(migration->hasMigrationId());
    EXPECT_EQ(done, 4);

    // By a wrong clock, the last upload seems to be from next year. The next one must not wait until then.
    constexpr double year = 365 * 86400;
    backUp(year);
    std::filesystem::remove_all(cloud);
    EXPECT_EQ(backUp(-year), 1);
}

TEST_F(DataMigrationServiceTest, APlayerWhomTheServersHaveLostIsStillBackedUp) {
    migration->backup();
    const std::string sid = game()->getSID();
    const Bytes copy = store::getBytes("nbk");
    for (const std::string& player : filesIn(server.state + "players/")) removeFile(server.state + "players/" + player);
    api()->resume({});
    run(0.5);
    EXPECT_NE(game()->getSID(), sid);
    game()->_playerEntity->yen = 99;
    game()->savePlayerData();
    migration->backup();
    EXPECT_NE(store::getBytes("nbk"), copy);
}

TEST_F(DataMigrationServiceTest, TheSupportTeamGetsTheSaveAndItsBackup) {
    game()->_playerEntity->yen = 42;
    game()->savePlayerData();
    migration->backup();
    std::string id;
    migration->generateMigraionIdForReserch([&](Result, const std::string& newId) { id = newId; });
    run(0.5);
    EXPECT_THAT(id, testing::MatchesRegex("[a-zA-Z2-9]{8}"));
    EXPECT_TRUE(folderExists(cloud + "moves/cs/prd/1")) << "where the team looks for it";
    playOn(second);
    for (const std::string& name : {id, id + "_bk"}) {
        EXPECT_EQ(result(&DataMigrationService::migrateForResearch, name, DataMigrationService::Target::Support),
                  Result::Success);
        playOn(second);
        EXPECT_EQ(game()->_playerEntity->yen, 42);
        game()->_playerEntity->yen = 0;
        game()->savePlayerData();
    }
}

TEST_F(DataMigrationServiceTest, OnlyASuccessfulUploadLogsTheNumberOfPhotos) {
    auto countLogs = [&](auto method) {
        server.takeRequests();
        result(method);
        const auto isPhotoLog = [](const std::string& request) { return request.find("lid=600") != request.npos; };
        return std::ranges::count_if(server.takeRequests(), isPhotoLog);
    };
    uploadError = 1;
    EXPECT_EQ(countLogs(&DataMigrationService::generateMigrationID), 0);
    uploadError = 0;
    EXPECT_EQ(countLogs(&DataMigrationService::generateMigrationID), 1);
    EXPECT_EQ(countLogs(&DataMigrationService::updateMigrationData), 1);
    uploadTime -= 100;  // the cloud still shows an older upload
    EXPECT_EQ(countLogs(&DataMigrationService::updateMigrationData), 0);
    uploadError = 1;
    EXPECT_EQ(countLogs(&DataMigrationService::updateMigrationData), 0);
}

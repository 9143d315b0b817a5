#include "DataModel/DAO/Database.h"
#include "DataModel/DAO/PlayerDAO.h"
#include "DataModel/DAO/PlayerTables.h"
#include "DataModel/Shop/PlayerPurchaseHistoryEntity.h"
#include "DataModel/Shop/PlayerPurchaseReceiptEntity.h"
#include "JavaMachine.h"
#include "Native/AWSNativeBridge.h"
#include "Native/AdNativeBridge.h"
#include "Native/CameraViewBridge.h"
#include "Native/CommonNativeBridge.h"
#include "Native/LobiNativeBridge.h"
#include "Native/Purchase/InAppPurchaseBridge.h"
#include "Native/ShareNativeBridge.h"
#include "engine/draw/Image.h"
#include "engine/engine.h"
#include "tests/Run.h"
#include <gmock/gmock.h>

using namespace NativeExt;
using testing::HasSubstr;

TEST_F(JavaMachine, TheStoreSellsWhatItsListNames) {
    engine::writeFile(engine::writablePath() + "store.txt", "# list\ncoin_120 = ¥120\n");
    engine::setSearchPaths({engine::writablePath()});
    setDatabaseKey("abcdefghijklmnopqrst");  // the game keeps the receipts
    createPlayerTables();
    std::string log;
    InAppPurchaseBridge::getProductPrice([&](const auto& prices) { log += prices.at("coin_120") + " "; });
    CommonNativeBridge::registerUserIdentifier("me");
    auto buy = [&](const std::string& product) {
        InAppPurchaseBridge::requestPurchasingForServer(
            product,
            [&](const std::string&, const std::string& receipt, const std::string&) {
                log += receipt.substr(receipt.find("\"productId"));
                return true;
            },
            [&](bool) { log += "failed "; }, [&] { log += "finished "; });
        run(2);
    };
    buy("coin_120");
    buy("coin_0");
    EXPECT_EQ(log, "¥120 \"productId\":\"coin_120\",\"player\":\"me\"}finished failed finished ");

    // What the game has not finished comes again at every start.
    auto* receipts = PlayerDAO<PlayerPurchaseReceiptEntity>::getInstance();
    auto deliveredAtAStart = [&] {
        receipts->deleteAll();
        PlayerDAO<PlayerPurchaseHistoryEntity>::getInstance()->deleteAll();
        InAppPurchaseBridge::initPurhcaseFramework({});
        run(1);
        return receipts->getAllData();
    };
    RowList again = deliveredAtAStart();
    ASSERT_EQ(again.size(), 1u);
    InAppPurchaseBridge::execFinishTransaction(again[0]["transaction_id"]);
    EXPECT_TRUE(deliveredAtAStart().empty());
}

TEST_F(JavaMachine, AVideoPlaysAMomentAndPays) {
    std::vector<int> codes;
    AdNativeBridge::setAdCallBack([&](int code) { codes.push_back(code); });
    AdNativeBridge::loadAdstirVideoDice();
    run(1);
    AdNativeBridge::showAdstirVideoDice();
    run(3);
    EXPECT_THAT(codes, testing::ElementsAre(100, 102, 105, 104, 100));
}

TEST_F(JavaMachine, TheCameraPutsTheFiguresBeforeAStillSceneAndKeepsEachPhoto) {
    const engine::Size ground{100, 160}, figure{40, 40};
    engine::setSearchPaths({engine::writablePath()});
    auto save = [](const std::string& name, engine::Size size, std::uint8_t shade) {
        std::string path = engine::writablePath() + name;
        auto bytes = static_cast<std::size_t>(size.width * size.height) * 4;
        engine::writeFile(path, engine::encodePng(size, engine::Pixels(bytes, shade)));
        return path;
    };
    save("bg_story_013.jpg", ground, 255);
    std::string pose = save("pose.png", figure, 255);
    int closed = 0;
    const auto before = engine::filesIn(engine::writablePath()).size();
    for (int photo = 0; photo < 2; ++photo) {
        CameraViewBridge::createCamera("", {{1, {pose}}, {3, {pose, pose}}}, "", [&](int) { ++closed; });
        run(3);
    }
    EXPECT_EQ(closed, 2);
    const auto files = engine::filesIn(engine::writablePath());
    EXPECT_EQ(files.size(), before + 2);
    EXPECT_EQ(std::ranges::count_if(files,
                                    [&](const std::string& file) {
                                        return file.ends_with(".png") && engine::imageSize(*engine::readPlainFile(
                                                                             engine::writablePath() + file)) == ground;
                                    }),
              2);
}

TEST_F(JavaMachine, ASavedPictureIsKeptUnderANameOfItsOwnAndIsNoShare) {
    std::string picture = engine::writablePath() + "screenshot.jpg";
    int shares = 0;
    ShareNativeBridge::setCallFunc([&] { ++shares; });
    for (const char* shown : {"first", "second"}) {
        engine::writeFile(picture, std::string(shown));
        ShareNativeBridge::saveImageToPhotos(picture);
        engine::removeFile(picture);
    }
    run(2);
    EXPECT_EQ(shares, 0);
    std::vector<std::string> kept;
    for (const auto& request : engine::systemRequests()) {
        auto file = engine::readPlainFile(request.text.substr(request.text.find('\n') + 1));
        kept.emplace_back(file ? std::string(file->begin(), file->end()) : "");
    }
    EXPECT_THAT(kept, testing::ElementsAre("first", "second"));
}

TEST_F(JavaMachine, UploadsAndRankingsAreKept) {
    std::string file = engine::writablePath() + "save";
    engine::writeFile(file, "all of it");
    std::vector<long> stored;
    int uploaded = -1;
    AWSNativeBridge::setAwsCallBack([&](int result) { uploaded = result; });
    AWSNativeBridge::setAwsValidateCallBack([&](bool found, long time) { stored.push_back(found ? time : 0); });
    for (int i = 0; i < 2; ++i) {
        AWSNativeBridge::uploadToS3("backup/1", "a.db", file);
        AWSNativeBridge::validateS3("backup/1", "a.db");
        run(0.1f);
    }
    AWSNativeBridge::validateS3("backup/1", "../../save");
    AWSNativeBridge::uploadToS3("../..", "save", file);
    run(0.1f);
    ASSERT_EQ(stored.size(), 3u);
    EXPECT_GT(stored[0], 0);
    EXPECT_GT(stored[1], stored[0]);
    EXPECT_EQ(stored[2], 0);
    EXPECT_NE(uploaded, 0);

    // Before devices shared the rankings, each kept its scores in a file of its own.
    engine::writeFile(engine::writablePath() + "rankings.txt", "score.last=900\n");
    std::string answer;
    LobiNativeBridge::sendRanking("event", 400, {});
    LobiNativeBridge::updateUserName("旅人\"🎲", {});
    run(1);
    LobiNativeBridge::getRankingList([&](const std::string& text) { answer = text; });
    run(1);
    for (const char* score : {"400", "900"})
        EXPECT_THAT(answer, HasSubstr(R"("name":"旅人\"🎲","score":")" + std::string(score)));
}

TEST_F(JavaMachine, EveryMethodThatTheGameCallsIsThere) {
    std::string missing;
    engine::setLogListener([&](engine::LogLevel, const std::string& line) { missing += line + "\n"; });
    using namespace AdNativeBridge;
    for (auto method :
         {startAdstirBanner, stopAdstirBanner, releaseAdstirBanner, startAdstirInterstitial, stopAdstirInterstitial,
          releaseAdstirInterstitial, stopAdstirInterstitialVideoFailed, releaseAdstirInterstitialVideoFailed,
          startAdstirInterstitialSlot, stopAdstirInterstitialSlot, releaseAdstirInterstitialSlot, startAdstirRectangle,
          stopAdstirRectangle, releaseAdstirRectangle, initAdMobVideo, showAdMobVideo})
        method();
    startAdstirInterstitialVideoFailed();
    using namespace CommonNativeBridge;
    for (auto fact : {getAppVersion, getOSVersion, getDeviceName, getAdId, getLanguage, getUserAgent}) fact();
    isAdTrackingEnabled();
    isInstalledApp("a");
    openMail("a", "b", "c");
    showIndicator("a");
    hideIndicator();
    showDownloadingUI();
    updateDownloadProgression(1);
    hideDownloadingUI();
    sendScreen("a");
    sendEvent("a", "b", "c");
    trackInAppActivity("a", "b");
    trackInAppPurchasing("a", "b");
    trackNewUserFunnel("a", "b");
    registerUserIdentifier("a");
    metapsTrackEventWithCategory("a", "b", 1);
    metapsTrackSpendWithCategory("a", "b", 1);
    ShareNativeBridge::shareLineRun("a", "");
    ShareNativeBridge::shareTwitterRun("a", "");
    ShareNativeBridge::shareFacebookRun("a", "");
    engine::setLogListener(nullptr);
    EXPECT_EQ(missing, "");
}

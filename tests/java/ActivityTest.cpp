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

TEST_F(JavaMachine, TheStoreSellsTheProductsOfItsListAndDeliversThemUntilTheGameFinishes) {
    engine::writeFile(engine::writablePath() + "store.txt", "# list\ncoin_120 = ¥120\n");
    engine::setSearchPaths({engine::writablePath()});
    setDatabaseKey("abcdefghijklmnopqrst");  // the database stores the receipts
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

    // Until the game has finished a purchase, every start delivers it again.
    auto* receipts = PlayerDAO<PlayerPurchaseReceiptEntity>::getInstance();
    auto receiptsAfterStart = [&] {
        receipts->deleteAll();
        PlayerDAO<PlayerPurchaseHistoryEntity>::getInstance()->deleteAll();
        InAppPurchaseBridge::initPurhcaseFramework({});
        run(1);
        return receipts->getAllData();
    };
    RowList unfinished = receiptsAfterStart();
    ASSERT_EQ(unfinished.size(), 1u);
    InAppPurchaseBridge::execFinishTransaction(unfinished[0]["transaction_id"]);
    EXPECT_TRUE(receiptsAfterStart().empty());
}

TEST_F(JavaMachine, AVideoAdReportsItsStartItsRewardAndItsEnd) {
    std::vector<int> codes;
    AdNativeBridge::setAdCallBack([&](int code) { codes.push_back(code); });
    AdNativeBridge::loadAdstirVideoDice();
    run(1);
    AdNativeBridge::showAdstirVideoDice();
    run(3);
    EXPECT_THAT(codes, testing::ElementsAre(100, 102, 105, 104, 100));
}

// Without a camera, the characters stand in front of a picture.
TEST_F(JavaMachine, EachPhotoOfTheCameraIsSavedAsANewFile) {
    const engine::Size backgroundSize{100, 160}, poseSize{40, 40};
    engine::setSearchPaths({engine::writablePath()});
    auto saveWhitePicture = [](const std::string& name, engine::Size size) {
        constexpr std::uint8_t white = 255;
        std::string path = engine::writablePath() + name;
        auto bytes = static_cast<std::size_t>(size.width * size.height) * 4;
        engine::writeFile(path, engine::encodePng(size, engine::Pixels(bytes, white)));
        return path;
    };
    saveWhitePicture("bg_story_013.jpg", backgroundSize);
    const std::string pose = saveWhitePicture("pose.png", poseSize);
    int closings = 0;
    const auto fileCountBefore = engine::filesIn(engine::writablePath()).size();
    for (int photo = 0; photo < 2; ++photo) {
        CameraViewBridge::createCamera("", {{1, {pose}}, {3, {pose, pose}}}, "", [&](int) { ++closings; });
        run(3);
    }
    EXPECT_EQ(closings, 2);
    const auto files = engine::filesIn(engine::writablePath());
    EXPECT_EQ(files.size(), fileCountBefore + 2);
    auto isPhoto = [&](const std::string& file) {
        if (!file.ends_with(".png")) return false;
        return engine::imageSizeInPixels(*engine::readPlainFile(engine::writablePath() + file)) == backgroundSize;
    };
    EXPECT_EQ(std::ranges::count_if(files, isPhoto), 2);
}

TEST_F(JavaMachine, ASavedPictureIsCopiedAndDoesNotCountAsShared) {
    const std::string picture = engine::writablePath() + "screenshot.jpg";
    int shares = 0;
    ShareNativeBridge::setCallFunc([&] { ++shares; });
    for (const char* content : {"first", "second"}) {
        engine::writeFile(picture, std::string(content));
        ShareNativeBridge::saveImageToPhotos(picture);
        engine::removeFile(picture);
    }
    run(2);
    EXPECT_EQ(shares, 0);
    std::vector<std::string> copies;
    for (const auto& request : engine::systemRequests()) {
        auto file = engine::readPlainFile(request.text.substr(request.text.find('\n') + 1));
        copies.emplace_back(file ? std::string(file->begin(), file->end()) : "");
    }
    EXPECT_THAT(copies, testing::ElementsAre("first", "second"));
}

TEST_F(JavaMachine, UploadsAndScoresAreStored) {
    std::string file = engine::writablePath() + "save";
    engine::writeFile(file, "content");
    std::vector<long> uploadTimes;  // as the cloud reports them; 0: no such file
    int lastResult = -1;
    AWSNativeBridge::setAwsCallBack([&](int result) { lastResult = result; });
    AWSNativeBridge::setAwsValidateCallBack([&](bool found, long time) { uploadTimes.push_back(found ? time : 0); });
    for (int i = 0; i < 2; ++i) {
        AWSNativeBridge::uploadToS3("backup/1", "a.db", file);
        AWSNativeBridge::validateS3("backup/1", "a.db");
        run(0.1f);
    }
    // Refused: these names lead out of the cloud's folder.
    AWSNativeBridge::validateS3("backup/1", "../../save");
    AWSNativeBridge::uploadToS3("../..", "save", file);
    run(0.1f);
    ASSERT_EQ(uploadTimes.size(), 3u);
    EXPECT_GT(uploadTimes[0], 0);
    EXPECT_GT(uploadTimes[1], uploadTimes[0]);
    EXPECT_EQ(uploadTimes[2], 0);
    constexpr int success = 0;
    EXPECT_NE(lastResult, success);

    // Older versions stored the scores here. They still count.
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

// The game logs each call of a missing method.
TEST_F(JavaMachine, TheActivityHasEveryMethodThatTheGameCalls) {
    std::string log;
    engine::setLogListener([&](engine::LogLevel, const std::string& line) { log += line + "\n"; });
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
    EXPECT_EQ(log, "");
}

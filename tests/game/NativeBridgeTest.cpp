#include "Native/AWSNativeBridge.h"
#include "Native/AdNativeBridge.h"
#include "Native/CameraViewBridge.h"
#include "Native/CommonNativeBridge.h"
#include "Native/Purchase/InAppPurchaseBridge.h"
#include "Native/ShareNativeBridge.h"
#include "engine/base/Frame.h"
#include "engine/platform/Java.h"
#include <gmock/gmock.h>

using namespace NativeExt;
using testing::ElementsAre, testing::IsEmpty;

TEST(NativeBridgeTest, APurchaseIsReportedOnceAlsoWhenTheStoreRepeatsItself) {
    std::string log;
    auto buy = [&] {
        InAppPurchaseBridge::requestPurchasingForServer(
            "coins_100",
            [&](const std::string& transaction, const std::string&, const std::string&) {
                log += "paid " + transaction + " ";
                return true;
            },
            [&](bool) { log += "failed "; }, [&] { log += "finished "; });
    };
    buy();
    InAppPurchaseBridge::execSuccessWithReceiptCB("T1", "receipt", "signature");
    InAppPurchaseBridge::execSuccessWithReceiptCB("T1", "receipt", "signature");
    EXPECT_EQ(log, "paid T1 finished ");

    log.clear();
    buy();
    InAppPurchaseBridge::execFailedCB();
    InAppPurchaseBridge::execSuccessWithReceiptCB("T2", "receipt", "signature");
    EXPECT_EQ(log, "failed finished paid T2 finished ");

    log.clear();
    buy();
    InAppPurchaseBridge::onReturnToGame();
    InAppPurchaseBridge::execSuccessWithReceiptCB("T3", "receipt", "signature");
    for (int second = 0; second < 15; ++second) engine::step(1);  // the game's server may take long to add the coins
    EXPECT_EQ(log, "paid T3 finished ");
}

// Without Java, each call fails, as it can on a phone, such as one without a store.
TEST(NativeBridgeTest, EveryCallbackRunsAlsoWhenTheJavaCallFails) {
    std::vector<std::string> answers;
    auto record = [&answers](const std::string& name) {
        return [&answers, name](auto... arguments) {
            answers.push_back((name + ... + (" " + std::to_string(arguments))));
        };
    };
    InAppPurchaseBridge::initPurhcaseFramework(record("receipts"));
    InAppPurchaseBridge::getProductPrice([&](auto& prices) { record("prices")(prices.size()); });
    InAppPurchaseBridge::requestPurchasingForServer("coins_100", {}, record("not sold"), {});
    CommonNativeBridge::requestCameraPermission(record("granted"));
    ShareNativeBridge::setCallFunc(record("back"));
    ShareNativeBridge::shareTwitterRun("", "");
    AWSNativeBridge::setAwsCallBack(record("error"));
    AWSNativeBridge::uploadToS3("", "", "");
    AWSNativeBridge::setAwsValidateCallBack(record("found"));
    AWSNativeBridge::validateS3("", "");
    AdNativeBridge::setAdCallBack(record("ad"));
    AdNativeBridge::loadAdstirVideoDice();
    AdNativeBridge::showAdstirVideoDice();
    AdNativeBridge::initAdMobVideo();
    AdNativeBridge::showAdMobVideo();
    EXPECT_THAT(answers, IsEmpty()) << "a callback must not run before the call has returned";
    engine::step(0);
    EXPECT_THAT(answers, ElementsAre("receipts", "prices 0", "not sold 0", "granted 0", "back", "error 1", "found 0 0",
                                     "ad 101", "ad 103", "ad 306", "ad 306", "ad 303"));
}

TEST(NativeBridgeTest, AMessageBoxReportsOnceThatItWasClosed) {
    int closed = 0;
    CommonNativeBridge::showMsgBox("", [&] { ++closed; });
    CommonNativeBridge::cbShowMsgBox();
    CommonNativeBridge::cbShowMsgBox();
    EXPECT_EQ(closed, 1);
}

TEST(NativeBridgeTest, ThePermissionCallbackMayRequestTheNextPermission) {
    std::string log;
    CommonNativeBridge::requestStoragePermission([&](bool granted) {
        log += granted ? "storage " : "no storage ";
        CommonNativeBridge::requestCameraPermission([&](bool granted) { log += granted ? "camera" : "no camera"; });
    });
    CommonNativeBridge::cbRequestPermission(/*granted=*/true);
    CommonNativeBridge::cbRequestPermission(/*granted=*/false);
    CommonNativeBridge::cbRequestPermission(/*granted=*/true);
    EXPECT_EQ(log, "storage no camera");
}

TEST(NativeBridgeTest, TheCameraGetsTheListOfItsPicturesAsJson) {
    std::string json;
    engine::setJavaStandIn("onCreateCamera", [&](const std::vector<engine::JavaValue>& arguments) {
        json = std::get<std::string>(arguments[1]);
        return engine::JavaValue();
    });
    CameraViewBridge::createCamera("", {{1, {"/a/b.png"}}, {2, {}}}, "", {});
    EXPECT_EQ(json, R"({"list":[{"pathList":["\/a\/b.png"],"type":1},{"pathList":[],"type":2}]})");
    engine::setJavaStandIn("onCreateCamera", {});
}

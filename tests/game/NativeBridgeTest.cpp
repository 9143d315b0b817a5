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

TEST(NativeBridgeTest, APurchaseIsAnsweredOnce) {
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
    InAppPurchaseBridge::execSuccessWithReceiptCB("T2", "receipt", "signature");  // a success after the failure
    EXPECT_EQ(log, "failed finished paid T2 finished ");
}

// A call fails when the activity lacks the method, or when it throws, as on a phone without a store.
TEST(NativeBridgeTest, ACallThatFailsIsAnsweredAllTheSame) {
    std::vector<std::string> heard;
    auto hear = [&heard](const std::string& what) {
        return [&heard, what](auto... answer) { heard.push_back((what + ... + (" " + std::to_string(answer)))); };
    };
    InAppPurchaseBridge::initPurhcaseFramework(hear("receipts"));
    InAppPurchaseBridge::getProductPrice([&](auto& prices) { hear("prices")(prices.size()); });
    InAppPurchaseBridge::requestPurchasingForServer("coins_100", {}, hear("not sold"), {});
    CommonNativeBridge::requestCameraPermission(hear("granted"));
    ShareNativeBridge::setCallFunc(hear("back"));
    ShareNativeBridge::shareTwitterRun("", "");
    AWSNativeBridge::setAwsCallBack(hear("error"));
    AWSNativeBridge::uploadToS3("", "", "");
    AWSNativeBridge::setAwsValidateCallBack(hear("found"));
    AWSNativeBridge::validateS3("", "");
    AdNativeBridge::setAdCallBack(hear("ad"));
    AdNativeBridge::loadAdstirVideoDice();
    AdNativeBridge::showAdstirVideoDice();
    AdNativeBridge::initAdMobVideo();
    AdNativeBridge::showAdMobVideo();
    EXPECT_THAT(heard, IsEmpty()) << "who asks is not ready to hear it yet";
    engine::step(0);
    EXPECT_THAT(heard, ElementsAre("receipts", "prices 0", "not sold 0", "granted 0", "back", "error 1", "found 0 0",
                                   "ad 101", "ad 103", "ad 306", "ad 306", "ad 303"));
}

TEST(NativeBridgeTest, AMessageBoxIsClosedOnce) {
    int closed = 0;
    CommonNativeBridge::showMsgBox("", [&] { ++closed; });
    CommonNativeBridge::cbShowMsgBox();
    CommonNativeBridge::cbShowMsgBox();
    EXPECT_EQ(closed, 1);
}

TEST(NativeBridgeTest, AnAnswerMayAskTheNextQuestion) {
    std::string log;
    CommonNativeBridge::requestStoragePermission([&](bool granted) {
        log += granted ? "storage " : "no storage ";
        CommonNativeBridge::requestCameraPermission([&](bool granted) { log += granted ? "camera" : "no camera"; });
    });
    CommonNativeBridge::cbRequestPermission(true);
    CommonNativeBridge::cbRequestPermission(false);
    CommonNativeBridge::cbRequestPermission(true);
    EXPECT_EQ(log, "storage no camera");
}

TEST(NativeBridgeTest, TheCameraGetsItsPicturesAsJson) {
    std::string json;
    engine::setJavaStandIn("onCreateCamera", [&](const std::vector<engine::JavaValue>& arguments) {
        json = std::get<std::string>(arguments[1]);
        return engine::JavaValue();
    });
    CameraViewBridge::createCamera("", {{1, {"/a/b.png"}}, {2, {}}}, "", {});
    EXPECT_EQ(json, R"({"list":[{"pathList":["\/a\/b.png"],"type":1},{"pathList":[],"type":2}]})");
    engine::setJavaStandIn("onCreateCamera", {});
}

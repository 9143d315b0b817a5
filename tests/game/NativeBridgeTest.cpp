#include "Native/CameraViewBridge.h"
#include "Native/CommonNativeBridge.h"
#include "Native/Purchase/InAppPurchaseBridge.h"
#include "engine/platform/Java.h"
#include <gtest/gtest.h>

using namespace NativeExt;

TEST(NativeBridgeTest, APurchaseIsAnsweredOnce) {
    std::string log;
    auto buy = [&] {
        InAppPurchaseBridge::requestPurchasingForServer(
            "coins_100",
            [&](const std::string& transaction, const std::string&, const std::string&) {
                log += "paid " + transaction + " ";
                return true;
            },
            [&] { log += "failed "; }, [&] { log += "finished "; });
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

// The functions that the Java activity calls, mostly to answer a request of the game. Java calls them on its own
// threads, so each function posts its work to the main thread.
#include "Native/AWSNativeBridge.h"
#include "Native/AdNativeBridge.h"
#include "Native/CameraViewBridge.h"
#include "Native/CommonNativeBridge.h"
#include "Native/EveryplayNativeBridge.h"
#include "Native/LobiNativeBridge.h"
#include "Native/Purchase/InAppPurchaseBridge.h"
#include "Native/ShareNativeBridge.h"
#include "Service/Server/ServerService.h"
#include "engine/base/Frame.h"
#include "engine/platform/JavaExport.h"
#include "engine/scene/Touch.h"

using namespace NativeExt;
using engine::fromJava;
using engine::post;

// ---- The app ----

// Java calls cbPause() when another app, such as the store, covers the game, and cbStart() when the game is visible
// again.
JAVA_EXPORT(void, cbPause)(JNIEnv*, jobject) { post(engine::pauseGame); }
JAVA_EXPORT(void, cbStart)(JNIEnv*, jobject) { post(engine::resumeGame); }
// Java calls this when Android cancels a touch, and only then lets SDL report that the finger was lifted.
JAVA_EXPORT(void, cbTouchCancelled)(JNIEnv*, jobject) { post(engine::cancelTouches); }

JAVA_EXPORT(void, cbAd)(JNIEnv*, jobject, jint code) {
    post([code] { AdNativeBridge::cbAd(code); });
}
JAVA_EXPORT(void, cbShare)(JNIEnv*, jobject) { post(ShareNativeBridge::cbShare); }
JAVA_EXPORT(void, cbEveryplay)(JNIEnv*, jobject, jint type) {
    post([type] { EveryplayNativeBridge::callback(type); });
}
JAVA_EXPORT(void, cbRequestPermission)(JNIEnv*, jobject, jboolean granted) {
    post([granted] { CommonNativeBridge::cbRequestPermission(granted); });
}
JAVA_EXPORT(void, cbCameraView)(JNIEnv*, jobject, jint result) {
    post([result] { CameraViewBridge::cbCameraView(result); });
}

// ---- Cloud storage ----

JAVA_EXPORT(void, cbAws)(JNIEnv*, jobject, jint result) {
    post([result] { AWSNativeBridge::cbAws(result); });
}
JAVA_EXPORT(void, cbAwsValidate)(JNIEnv*, jobject, jboolean found, jlong time) {
    post([found, time] { AWSNativeBridge::cbAwsValidate(found, time); });
}

// ---- Store ----

JAVA_EXPORT(void, cbPurchaseFailed)(JNIEnv*, jobject) { post(InAppPurchaseBridge::execFailedCB); }
JAVA_EXPORT(void, cbPurchaseCancelled)(JNIEnv*, jobject) { post(InAppPurchaseBridge::execCancelledCB); }
JAVA_EXPORT(void, cbPurchaseSuccess)(JNIEnv* env, jobject, jstring transaction) {
    post([transaction = fromJava(env, transaction)] { InAppPurchaseBridge::execSuccessCB(transaction); });
}
JAVA_EXPORT(void, cbPurchaseSuccessWithReceipt)
(JNIEnv* env, jobject, jstring transaction, jstring receipt, jstring signature) {
    post([transaction = fromJava(env, transaction), receipt = fromJava(env, receipt),
          signature = fromJava(env, signature)] {
        InAppPurchaseBridge::execSuccessWithReceiptCB(transaction, receipt, signature);
    });
}
JAVA_EXPORT(void, execSaveReceipt)
(JNIEnv* env, jobject, jstring product, jstring transaction, jstring receipt, jstring signature) {
    post([product = fromJava(env, product), transaction = fromJava(env, transaction), receipt = fromJava(env, receipt),
          signature = fromJava(env, signature)] {
        ServerService::saveReceipt(product, transaction, receipt, signature);
    });
}
JAVA_EXPORT(void, execRetryValidatingReceipt)(JNIEnv*, jobject) {
    post(InAppPurchaseBridge::execRetryValidatingReceipt);
}
JAVA_EXPORT(void, execRetryPlatformPurchaseProcessCB)(JNIEnv* env, jobject, jstring product, jstring transaction) {
    post([product = fromJava(env, product), transaction = fromJava(env, transaction)] {
        InAppPurchaseBridge::execRetryPlatformPurchaseProcessCB(product, transaction);
    });
}

// `texts` has a product's id, then its price, then the next product's id, and so on.
JAVA_EXPORT(void, getPrice)(JNIEnv* env, jobject, jobjectArray texts) {
    InAppPurchaseBridge::Prices prices;
    auto list = fromJava(env, texts);
    for (std::size_t i = 0; i + 1 < list.size(); i += 2) prices[list[i]] = list[i + 1];
    post([prices] { InAppPurchaseBridge::execGetPricesCB(prices); });
}

// ---- Rankings ----

JAVA_EXPORT(void, cbSendRanking)(JNIEnv* env, jobject, jstring text) {
    post([text = fromJava(env, text)] { LobiNativeBridge::cbSendRanking(text); });
}
JAVA_EXPORT(void, cbGetRankingList)(JNIEnv* env, jobject, jstring text) {
    post([text = fromJava(env, text)] { LobiNativeBridge::cbGetRankingList(text); });
}
JAVA_EXPORT(void, cbGetRankingDetail)(JNIEnv* env, jobject, jstring text) {
    post([text = fromJava(env, text)] { LobiNativeBridge::cbGetRankingDetail(text); });
}
JAVA_EXPORT(void, cbUpdateUserName)(JNIEnv* env, jobject, jstring text) {
    post([text = fromJava(env, text)] { LobiNativeBridge::cbUpdateUserName(text); });
}

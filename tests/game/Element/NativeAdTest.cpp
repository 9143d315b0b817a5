#include "DataModel/Game/PlayerEntity.h"
#include "Element/Ad/AdstirInfeedClient.h"
#include "Element/Ad/AdstirInterstitialLayout.h"
#include "Element/Ad/AdstirRectangleLayout.h"
#include "Element/Ad/CSNativeAd.h"
#include "Element/Ad/CSShopItemInfeed.h"
#include "Element/Ad/SlotInfeedAd.h"
#include "Native/AdNativeBridge.h"
#include "SampleGame.h"
#include "Service/Game/AdService.h"
#include "engine/draw/Image.h"
#include "tests/server/SampleServer.h"

using namespace engine;

namespace {

class NativeAdTest : public SampleGame {
protected:
    NativeAdTest() {
        clearSystemRequests();
        replaceScene(make<Scene>());
        awaitAnswers();
        server.takeRequests();
    }
    static void awaitAnswers() {
        for (int frame = 0; frame < 20; ++frame) step(0);
    }
    template <class Ad> Ad* show(Ad* ad) {
        ad->setPosition({200, 500});
        runningScene()->addChild(ad);
        return ad;
    }
    int countRequests(const std::string& text) {
        auto requests = server.takeRequests();
        return static_cast<int>(
            std::ranges::count_if(requests, [&](auto& request) { return request.find(text) != request.npos; }));
    }
    // The first ad network has failed so often that the game prefers the second. Now the phone reports `code` before
    // the game is ready.
    void restartAfterReport(int code) {
        CommonService::setAdCB();
        game()->_playerEntity->failed_adstir_video_count = 1000;
        game()->savePlayerData();
        GameManager::destroy();
        NativeExt::AdNativeBridge::cbAd(code);
        start();
    }

    SampleServer server;
    Driver driver;
};

}  // namespace

TEST_F(NativeAdTest, AnAdIsReportedWhenItIsShownAndWhenItIsTapped) {
    auto* ad = show(make<SlotInfeedAd>(loadLayout("slot_infield.csb")));
    runningScene()->addChild(ad->getCsb());
    ad->getAdInfeed();
    EXPECT_FALSE(ad->getCsb()->isVisible());
    awaitAnswers();
    EXPECT_TRUE(ad->getCsb()->isVisible());
    EXPECT_TRUE(need<Text>(ad->getCsb(), "Text_PR")->text().starts_with("[PR]"));
    EXPECT_EQ(countRequests("/ad/seen"), 1);
    for (int tap = 0; tap < 4; ++tap) driver.tap("//Panel").wait(0.1);  // until the browser covers the game
    EXPECT_EQ(countRequests("/ad/tapped"), 1);
    ASSERT_EQ(systemRequests().size(), 1u);
    EXPECT_NE(systemRequests()[0].text.find("/page/"), std::string::npos);
    driver.wait(2).tap("//Panel");  // back from the browser, the player can tap the ad again
    EXPECT_EQ(systemRequests().size(), 2u);
}

TEST_F(NativeAdTest, AnAdThatArrivesAfterItsScreenHasClosedDoesNotCountAsSeen) {
    RefPtr ad(show(make<SlotInfeedAd>(loadLayout("slot_infield.csb"))));
    ad->getAdInfeed();
    ad->removeFromParent();
    awaitAnswers();
    EXPECT_EQ(countRequests("/ad/seen"), 0);
}

TEST_F(NativeAdTest, ABillboardCountsAsSeenOnce) {
    auto* ad = show(make<CSNativeAd>(CSNativeAd::Direction::Left, "8"));
    ad->getAd();
    awaitAnswers();
    ad->setAdEnable(true);
    awaitAnswers();
    EXPECT_EQ(countRequests("/ad/seen"), 1);
    const Vec2 sign = need<Widget>(ad->getCsb(), "//ad_area")->toWorld({20, 20});
    driver.drag({sign.x, viewSize().height - sign.y}, {sign.x, viewSize().height - sign.y - 100});
    EXPECT_TRUE(systemRequests().empty()) << "the player has dragged the board, not tapped the ad";
    driver.tap("//ad_area");
    EXPECT_EQ(systemRequests().size(), 1u);
}

TEST_F(NativeAdTest, AnIncompleteOrInvalidAdIsNotShown) {
    const std::string zone = NativeExt::AdNativeBridge::getSDKId("NATIVE_SLOT");
    const std::string picture = R"("icon":{"url":"https://host/p"})", landing = R"("landingURL":"https://host/")",
                      seen = R"("trackings":["https://host/seen","","none"])";
    const std::string complete = picture + "," + landing + "," + seen;
    std::string answer;
    int reports = 0;
    setHttpTransport([&](const HttpRequest& request) {
        EXPECT_THAT(request.url, testing::StartsWith("https://")) << "\"none\" in an ad's list is no URL";
        if (request.url.ends_with("/seen")) ++reports;
        Bytes file = encodePng({2, 2}, Pixels(16, 200));
        if (request.url.ends_with("/p")) return HttpResponse{true, 200, file, ""};
        // The picture now claims to be 4098 pixels wide, and to be shown as a single point.
        file[18] = 16;
        const std::string points("\0\0\0\x08ptSz\0\0\0\1\0\0\0\1\0\0\0\0", 20);
        file.insert(file.begin() + 33, points.begin(), points.end());
        if (request.url.ends_with("/huge")) return HttpResponse{true, 200, file, ""};
        std::string body = request.url.ends_with("/broken") ? "no picture" : answer;
        return HttpResponse{true, 200, {body.begin(), body.end()}, ""};
    });
    auto* ad = show(make<SlotInfeedAd>(loadLayout("slot_infield.csb")));
    for (const std::string& invalid :
         {std::string("{"), std::string("[]"), "{" + picture + "," + landing + "}", "{" + picture + "," + seen + "}",
          "{" + landing + "," + seen + "}", R"({"icon":3,)" + landing + "," + seen + "}",
          R"({"icon":{"url":"https://host/broken"},)" + landing + "," + seen + "}",
          R"({"icon":{"url":"https://host/huge"},)" + landing + "," + seen + "}", "{" + complete + R"(,"title":3})",
          "{" + complete + R"(,"description":[]})", "{" + complete + R"(,"clicktrackers":"https://host/"})",
          "{" + complete + R"(,"clicktrackers":[1]})"}) {
        answer = "{\"" + zone + "\":" + invalid + "}";
        ad->getAdInfeed();
        awaitAnswers();
        EXPECT_FALSE(ad->getCsb()->isVisible()) << invalid;
    }
    EXPECT_EQ(reports, 0);

    answer = "{\"" + zone + "\":{" + complete + R"(,"description":"two\r\nlines"}})";
    ad->getAdInfeed();
    awaitAnswers();
    EXPECT_EQ(reports, 1);
    EXPECT_EQ(need<Text>(ad->getCsb(), "Text_PR")->text(), "[PR]twolines") << "the text field breaks lines itself";
}

TEST_F(NativeAdTest, ThePhonesIdIsSentOnlyWhenThePlayerAllowsTracking) {
    setJavaStandIn("getAdvertisingId", [](auto&) { return JavaValue(std::string("phone")); });
    for (bool isTracked : {false, true}) {
        setJavaStandIn("isAdTrackingEnabled", [isTracked](auto&) { return JavaValue(isTracked); });
        EXPECT_EQ(AdService::getPWSSPUrl("1").find("i_adid=phone&") != std::string::npos, isTracked);
    }
    for (const char* method : {"getAdvertisingId", "isAdTrackingEnabled"}) setJavaStandIn(method, nullptr);
}

TEST_F(NativeAdTest, AnAdInTheShopIsMarkedAsOne) {
    auto* cell = show(make<CSShopItemInfeed>());
    driver.wait(0.5).see("//icon_PR");
    EXPECT_NE(need<Text>(cell, "//PR_BG/Text_02")->text(), "");
}

// A page can open a link by itself. While the page is invisible, no player can have tapped the link.
TEST_F(NativeAdTest, LinksOfAnAdsPageOpenTheBrowserOnlyWhileItIsVisible) {
    auto* ads = show(AdstirRectangleLayout::getInstance());
    auto* web = need<WebPanel>(ads, "web");
    const std::string own = web->url(), other = "https://elsewhere/?from=" + own;
    web->followLink(other);
    EXPECT_EQ(web->url(), other);
    ads->showAd();
    web->followLink(own + "?again");
    EXPECT_THAT(systemRequests(), IsEmpty());
    web->followLink(other);
    EXPECT_EQ(web->url(), own + "?again");
    web->onScriptMessage("https://advertiser/");
    EXPECT_EQ(systemRequests().size(), 2u);

    AdstirRectangleLayout::destroy();
    EXPECT_THAT(runningScene()->children(), IsEmpty());
    EXPECT_FALSE(AdstirRectangleLayout::getInstance()->getIsShowAd());
    EXPECT_TRUE(need<WebPanel>(AdstirInterstitialLayout::getInstance(), "web")->url().ends_with("/interstitial.html"));
}

TEST_F(NativeAdTest, TheAdForAPopupIsLoadedHiddenAndShownLater) {
    auto* ads = show(AdstirInterstitialLayout::getInstance());
    EXPECT_THAT(need<WebPanel>(ads, "web")->url(), testing::EndsWith("/interstitial.html"));
    EXPECT_FALSE(ads->getIsShowAd());
    ads->showAd();
    EXPECT_TRUE(ads->getIsShowAd());
    AdstirInterstitialLayout::destroy();
}

TEST_F(NativeAdTest, AVideoOfTheSecondNetworkIsLoadedAgainAfterEachFailure) {
    CommonService::setAdCB();
    game()->_playerEntity->failed_adstir_video_count = 1000;
    int loads = 0;
    setJavaStandIn("initAdmobRewardedVideoAd", [&loads](auto&) { return JavaValue(++loads); });
    constexpr int failedToLoad = 306;
    for (int failures = 1; failures <= 2; ++failures) {
        NativeExt::AdNativeBridge::cbAd(failedToLoad);
        awaitAnswers();
        for (int press = 0; press < 2; ++press)
            game()->getAdSvc()->playVideoAd(AdService::VideoRewardType::DiceRecovery);
        EXPECT_EQ(loads, failures);
    }
    setJavaStandIn("initAdmobRewardedVideoAd", {});
}

TEST_F(NativeAdTest, AVideoThatWasLoadedBeforeTheGameWasReadyIsPlayed) {
    constexpr int loaded = 100;
    restartAfterReport(loaded);
    int plays = 0;
    setJavaStandIn("showAdstirVideoDice", [&plays](auto&) { return JavaValue(++plays); });
    game()->getAdSvc()->playVideoAd(AdService::VideoRewardType::DiceRecovery);
    EXPECT_EQ(plays, 1);
    setJavaStandIn("showAdstirVideoDice", {});
}

TEST_F(NativeAdTest, TheSecondNetworkLoadsAVideoWhenTheFirstFailedBeforeTheGameWasReady) {
    constexpr int failed = 101;
    int loads = 0;
    setJavaStandIn("initAdmobRewardedVideoAd", [&loads](auto&) { return JavaValue(++loads); });
    restartAfterReport(failed);
    EXPECT_EQ(loads, 1);
    awaitAnswers();

    const int failures = game()->_playerEntity->failed_adstir_video_count;
    game()->savePlayerData();
    GameManager::destroy();
    start();
    EXPECT_EQ(game()->_playerEntity->failed_adstir_video_count, failures);
    setJavaStandIn("initAdmobRewardedVideoAd", {});
}

TEST_F(NativeAdTest, AfterAVideoThatDidNotStartTheNextOneIsLoaded) {
    CommonService::setAdCB();
    int loads = 0, substitutes = 0, presses = 0;
    setJavaStandIn("loadAdstirVideoDice", [&loads](auto&) { return JavaValue(++loads); });
    constexpr int loaded = 100, didNotStart = 103;
    for (int code : {loaded, didNotStart}) NativeExt::AdNativeBridge::cbAd(code);
    awaitAnswers();
    auto press = [&] {
        game()->getAdSvc()->playVideoOrInterstialAd(AdService::VideoRewardType::DiceRecovery, presses,
                                                    [&] { ++substitutes; });
    };
    press();
    NativeExt::AdNativeBridge::cbAd(loaded);
    awaitAnswers();
    press();
    EXPECT_EQ(loads, 1);
    EXPECT_EQ(substitutes, 1);
    setJavaStandIn("loadAdstirVideoDice", {});
}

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
        settle();
        server.requests();
    }
    static void settle() {
        for (int frame = 0; frame < 20; ++frame) step(0);
    }
    template <class Ad> Ad* show(Ad* ad) {
        ad->setPosition({200, 500});
        runningScene()->addChild(ad);
        return ad;
    }
    int count(const std::string& what) {
        auto asked = server.requests();
        return static_cast<int>(std::ranges::count_if(asked, [&](auto& line) { return line.find(what) != line.npos; }));
    }
    // The first network has failed in earlier runs, and reports now before the game is ready.
    void startAfter(int report) {
        CommonService::setAdCB();
        game()->_playerEntity->failed_adstir_video_count = 1000;
        game()->savePlayerData();
        GameManager::destroy();
        NativeExt::AdNativeBridge::cbAd(report);
        start();
    }

    SampleServer server;
    Driver driver;
};

}  // namespace

TEST_F(NativeAdTest, AnAdIsSeenAndTapped) {
    auto* ad = show(make<SlotInfeedAd>(loadLayout("slot_infield.csb")));
    runningScene()->addChild(ad->getCsb());
    ad->getAdInfeed();
    EXPECT_FALSE(ad->getCsb()->isVisible());
    settle();
    EXPECT_TRUE(ad->getCsb()->isVisible());
    EXPECT_TRUE(need<Text>(ad->getCsb(), "Text_PR")->text().starts_with("[PR]"));
    EXPECT_EQ(count("/ad/seen"), 1);
    driver.tap("//Panel").wait(0.1);
    EXPECT_EQ(count("/ad/tapped"), 1);
    ASSERT_EQ(systemRequests().size(), 1u);
    EXPECT_NE(systemRequests()[0].text.find("/page/"), std::string::npos);
}

TEST_F(NativeAdTest, AnAdThatComesAfterItsPlaceHasLeftDoesNotCount) {
    RefPtr ad(show(make<SlotInfeedAd>(loadLayout("slot_infield.csb"))));
    ad->getAdInfeed();
    ad->removeFromParent();
    settle();
    EXPECT_EQ(count("/ad/seen"), 0);
}

TEST_F(NativeAdTest, ABillboardCountsAsSeenOnce) {
    auto* ad = show(make<CSNativeAd>(CSNativeAd::Direction::Left, "8"));
    ad->getAd();
    settle();
    ad->setAdEnable(true);
    settle();
    EXPECT_EQ(count("/ad/seen"), 1);
    const Vec2 sign = need<Widget>(ad->getCsb(), "//ad_area")->toWorld({20, 20});
    driver.drag({sign.x, viewSize().height - sign.y}, {sign.x, viewSize().height - sign.y - 100});
    EXPECT_TRUE(systemRequests().empty()) << "the player moves the board";
    driver.tap("//ad_area");
    EXPECT_EQ(systemRequests().size(), 1u);
}

TEST_F(NativeAdTest, WhatIsNoWholeAdShowsNothing) {
    const std::string zone = NativeExt::AdNativeBridge::getSDKId("NATIVE_SLOT");
    const std::string picture = R"("icon":{"url":"https://host/p"})", landing = R"("landingURL":"https://host/")",
                      seen = R"("trackings":["https://host/seen","","none"])";
    const std::string whole = picture + "," + landing + "," + seen;
    std::string answer;
    int reports = 0;
    setHttpTransport([&](const HttpRequest& request) {
        EXPECT_THAT(request.url, testing::StartsWith("https://")) << "an ad may name a placeholder";
        if (request.url.ends_with("/seen")) ++reports;
        Bytes file = encodePng({2, 2}, Pixels(16, 200));
        if (request.url.ends_with("/p")) return HttpResponse{true, 200, file, ""};
        file[18] = 16;  // now its header tells 4098 pixels, which it wants to be shown as one point
        const std::string points("\0\0\0\x08ptSz\0\0\0\1\0\0\0\1\0\0\0\0", 20);
        file.insert(file.begin() + 33, points.begin(), points.end());
        if (request.url.ends_with("/huge")) return HttpResponse{true, 200, file, ""};
        std::string body = request.url.ends_with("/broken") ? "no picture" : answer;
        return HttpResponse{true, 200, {body.begin(), body.end()}, ""};
    });
    auto* ad = show(make<SlotInfeedAd>(loadLayout("slot_infield.csb")));
    for (const std::string& about :
         {std::string("{"), std::string("[]"), "{" + picture + "," + landing + "}", "{" + picture + "," + seen + "}",
          "{" + landing + "," + seen + "}", R"({"icon":3,)" + landing + "," + seen + "}",
          R"({"icon":{"url":"https://host/broken"},)" + landing + "," + seen + "}",
          R"({"icon":{"url":"https://host/huge"},)" + landing + "," + seen + "}", "{" + whole + R"(,"title":3})",
          "{" + whole + R"(,"description":[]})", "{" + whole + R"(,"clicktrackers":"https://host/"})",
          "{" + whole + R"(,"clicktrackers":[1]})"}) {
        answer = "{\"" + zone + "\":" + about + "}";
        ad->getAdInfeed();
        settle();
        EXPECT_FALSE(ad->getCsb()->isVisible()) << about;
    }
    EXPECT_EQ(reports, 0);

    answer = "{\"" + zone + "\":{" + whole + R"(,"description":"two\r\nlines"}})";
    ad->getAdInfeed();
    settle();
    EXPECT_EQ(reports, 1);
    EXPECT_EQ(need<Text>(ad->getCsb(), "Text_PR")->text(), "[PR]twolines") << "its place breaks the lines";
}

TEST_F(NativeAdTest, WhoRefusesTrackingIsNotNamed) {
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

TEST_F(NativeAdTest, OnlyAPageOfAdsThatShowsLeadsOutside) {
    auto* ads = show(AdstirRectangleLayout::getInstance());
    auto* web = need<WebPanel>(ads, "web");
    const std::string own = web->url(), other = "https://elsewhere/?from=" + own;
    web->follow(other);
    EXPECT_EQ(web->url(), other);
    ads->showAd();
    web->follow(own + "?again");
    EXPECT_THAT(systemRequests(), IsEmpty());
    web->follow(other);
    EXPECT_EQ(web->url(), own + "?again");
    web->onScript("https://advertiser/");
    EXPECT_EQ(systemRequests().size(), 2u);

    AdstirRectangleLayout::destroy();
    EXPECT_THAT(runningScene()->children(), IsEmpty());
    EXPECT_FALSE(AdstirRectangleLayout::getInstance()->getIsShowAd());
    EXPECT_TRUE(need<WebPanel>(AdstirInterstitialLayout::getInstance(), "web")->url().ends_with("/interstitial.html"));
}

TEST_F(NativeAdTest, ThePageOfAdsForAPopupIsHiddenUntilItIsShown) {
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
        settle();
        for (int press = 0; press < 2; ++press)
            game()->getAdSvc()->playVideoAd(AdService::VideoRewardType::DiceRecovery);
        EXPECT_EQ(loads, failures);
    }
    setJavaStandIn("initAdmobRewardedVideoAd", {});
}

TEST_F(NativeAdTest, AVideoThatWasLoadedBeforeTheGameIsPlayed) {
    constexpr int loaded = 100;
    startAfter(loaded);
    int plays = 0;
    setJavaStandIn("showAdstirVideoDice", [&plays](auto&) { return JavaValue(++plays); });
    game()->getAdSvc()->playVideoAd(AdService::VideoRewardType::DiceRecovery);
    EXPECT_EQ(plays, 1);
    setJavaStandIn("showAdstirVideoDice", {});
}

TEST_F(NativeAdTest, TheSecondNetworkTakesOverFromAFirstThatFailedBeforeTheGame) {
    constexpr int failed = 101;
    int loads = 0;
    setJavaStandIn("initAdmobRewardedVideoAd", [&loads](auto&) { return JavaValue(++loads); });
    startAfter(failed);
    EXPECT_EQ(loads, 1);
    settle();

    // The failure counts once, however often the game is set up anew.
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
    settle();
    auto press = [&] {
        game()->getAdSvc()->playVideoOrInterstialAd(AdService::VideoRewardType::DiceRecovery, presses,
                                                    [&] { ++substitutes; });
    };
    press();
    NativeExt::AdNativeBridge::cbAd(loaded);
    settle();
    press();
    EXPECT_EQ(loads, 1);
    EXPECT_EQ(substitutes, 1);
    setJavaStandIn("loadAdstirVideoDice", {});
}

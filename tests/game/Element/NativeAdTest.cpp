#include "Element/Ad/AdstirInfeedClient.h"
#include "Element/Ad/CSNativeAd.h"
#include "Element/Ad/SlotInfeedAd.h"
#include "SampleGame.h"
#include "Service/AdService.h"
#include "tests/server/SampleServer.h"

using namespace engine;

namespace {

class NativeAdTest : public SampleGame {
protected:
    NativeAdTest() {
        setStepped(true);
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
    EXPECT_TRUE(driver.tap("//Panel").wait(0.1)) << driver.error();
    EXPECT_EQ(count("/ad/tapped"), 1);
    ASSERT_EQ(systemRequests().size(), 1u);
    EXPECT_NE(systemRequests()[0].text.find("/page/"), std::string::npos);
}

TEST_F(NativeAdTest, ABillboardCountsAsSeenOnce) {
    auto* ad = show(make<CSNativeAd>(CSNativeAd::Direction::Left, "8"));
    ad->getAd();
    settle();
    ad->setAdEnable(true);
    settle();
    EXPECT_EQ(count("/ad/seen"), 1);
    EXPECT_TRUE(driver.tap("//ad_area")) << driver.error();
    EXPECT_EQ(systemRequests().size(), 1u);
}

TEST_F(NativeAdTest, WhatIsNoWholeAdShowsNothing) {
    const std::string zone = CommonService::getSDKId("NATIVE_SLOT");
    const std::string picture = R"("icon":{"url":"https://host/p"})", landing = R"("landingURL":"https://host/")",
                      seen = R"("trackings":["https://host/seen"])";
    std::string answer;
    int reports = 0;
    setHttpTransport([&](const HttpRequest& request) {
        if (request.url.ends_with("/seen")) ++reports;
        std::string body = request.url.ends_with("/p") ? "no picture" : answer;
        return HttpResponse{true, 200, {body.begin(), body.end()}, ""};
    });
    auto* ad = show(make<SlotInfeedAd>(loadLayout("slot_infield.csb")));
    for (const std::string& about :
         {std::string("{"), std::string("[]"), "{" + picture + "," + landing + "}", "{" + picture + "," + seen + "}",
          "{" + landing + "," + seen + "}", R"({"icon":3,)" + landing + "," + seen + "}",
          "{" + picture + "," + landing + "," + seen + "}"}) {
        answer = "{\"" + zone + "\":" + about + "}";
        ad->getAdInfeed();
        settle();
        EXPECT_FALSE(ad->getCsb()->isVisible()) << about;
    }
    EXPECT_EQ(reports, 0);
}

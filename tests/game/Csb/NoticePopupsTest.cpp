#include "Csb/Common/CSPopupDataMigration.h"
#include "Csb/Common/CSPopupInterstitialVideoFailedAd.h"
#include "Csb/Common/CSPopupReview.h"
#include "Csb/Common/CSPopupShare.h"
#include "Native/CommonNativeBridge.h"
#include "Native/ShareNativeBridge.h"
#include "SampleGame.h"
#include "Utils/TimeUtil.h"
#include "engine/draw/Image.h"
#include "engine/platform/Java.h"

using namespace engine;
using namespace NativeExt;

namespace {

class NoticePopupsTest : public SampleGame {
protected:
    NoticePopupsTest() {
        replaceScene(scene);
        step(0);
        clearSystemRequests();
    }
    ~NoticePopupsTest() override {
        EXPECT_TRUE(player) << player.error();
        for (auto& method : answered) setJavaStandIn(method, {});
    }

    template <class Popup> Popup* show(Popup* popup) {
        scene->addChild(popup);
        popup->show();
        player.wait(0.5);
        return popup;
    }
    // Notes the call of the device's method.
    void device(const std::string& method, JavaValue answer = {}) {
        answered.push_back(method);
        setJavaStandIn(method, [=, this](const std::vector<JavaValue>& arguments) {
            calls.push_back(method);
            for (auto& argument : arguments) calls.push_back(std::get<std::string>(argument));
            return answer;
        });
    }

    RefPtr<Scene> scene = make<Scene>();
    Driver player;
    std::vector<std::string> calls, answered;
};

}  // namespace

TEST_F(NoticePopupsTest, AScreenIsSharedAsThePlayerWordsItAndRewardedOnce) {
    auto* town = make<Panel>();
    town->setSize({640, 1136});
    town->setBackground({255, 200, 0});
    scene->addChild(town);
    device("onShareTwitter");
    show(make<CSPopupShare>());
    std::string file = writablePath() + "screenshot.jpg";
    ASSERT_TRUE(fileExists(file));
    int tickets = game()->_playerEntity.ticket, gift = game()->getCommonParam().share_incentive_gift_count;

    player.tap("//btn_twitter").wait(1);
    need<TextField>(scene, "//alert_text")->setText("My trip");
    player.tap("//alert_button_send").wait(1);
    EXPECT_THAT(calls, ElementsAre("onShareTwitter", "My trip", file));
    ShareNativeBridge::cbShare();
    player.wait(1).tap("//btn_ok").wait(1).tap("//alert_button_cancel").wait(1).tap("//btn_twitter").wait(1);
    ShareNativeBridge::cbShare();
    EXPECT_EQ(game()->_playerEntity.ticket, tickets + gift);

    player.tap("//alert_button_cancel").wait(1).tap("//btn_close").wait(1);
    EXPECT_FALSE(fileExists(file));
    EXPECT_EQ(scene->children().size(), 1);
}

TEST_F(NoticePopupsTest, ASavedPictureStaysOnlyInTheAlbum) {
    std::string file = writablePath() + "photo.png";
    auto open = [&](CSPopupShare::Type type) {
        writeFile(file, encodePng({2, 2}, Pixels(16, 200)));
        return show(make<CSPopupShare>(type, file));
    };
    long now = PWUtils::TimeUtil::getNow();
    game()->_playerEntity.next_share_recover_at = now + 2 * 3600 + 5 * 60 + 30;
    open(CSPopupShare::Type::Room);
    player.see("//share_2/Text_01", "2:06");
    game()->_playerEntity.next_share_recover_at = now + 30;
    player.see("//share_2/Text_01", "0:01").tap("//btn_close").wait(1);
    EXPECT_FALSE(fileExists(file));

    open(CSPopupShare::Type::Album);
    player.tap("//btn_close").wait(1);
    EXPECT_TRUE(fileExists(file));

    device("onSaveImageToPhotos");
    int saved = 0;
    open(CSPopupShare::Type::Visitor)->onTapSaveAlbum = [&] { ++saved; };
    player.tap("//btn_save").wait(1);
    CommonNativeBridge::cbRequestPermission(false);
    player.wait(1).tap("//btn_ok").wait(1).tap("//btn_Picture").wait(1);
    player.tap("//btn_close").wait(1);
    EXPECT_EQ(saved, 1);
    EXPECT_THAT(calls, IsEmpty());
    EXPECT_TRUE(fileExists(file));
}

TEST_F(NoticePopupsTest, AnAdForAFailedVideoCanBeClosedAfterAWhile) {
    int closed = 0;
    auto open = [&] {
        auto* ad = make<CSPopupInterstitialVideoFailedAd>();
        ad->onHidden = [&] { ++closed; };
        return show(ad);
    };
    open();
    player.wait(3);
    EXPECT_FALSE(need(scene, "//btn_close_node/btn_close_node")->isVisible());
    player.wait(3).tap("//btn_close").wait(1);
    EXPECT_EQ(closed, 1);

    device("startAdstirInterstitialVideoFailed", true);
    EXPECT_FALSE(open()->isVisible());
    dispatchEvent("fullScreenInterstitialClosed");
    EXPECT_EQ(closed, 2);
    EXPECT_TRUE(scene->children().empty());
}

TEST_F(NoticePopupsTest, AReviewIsAskedForUntilThePlayerAnswers) {
    const PlayerEntity& record = game()->_playerEntity;
    show(make<CSPopupReview>(CSPopupReview::Type::Review));
    EXPECT_FALSE(need(scene, "//btn_03")->isVisible());
    player.tap("//btn_02").wait(1);
    EXPECT_FALSE(record.did_review);

    show(make<CSPopupReview>(CSPopupReview::Type::Review));
    player.tap("//btn_03").wait(1);
    EXPECT_TRUE(record.did_review);
    EXPECT_TRUE(systemRequests().empty());

    show(make<CSPopupReview>(CSPopupReview::Type::EventStandby));
    player.tap("//btn_01").wait(1);
    ASSERT_EQ(systemRequests().size(), 1);
    EXPECT_EQ(systemRequests()[0].text, game()->getWordParam().review_url);
}

TEST_F(NoticePopupsTest, DataMovesOnlyWhenThePlayerAgreesToEverything) {
    using enum CSPopupDataMigration::BtnType;
    std::vector<CSPopupDataMigration::BtnType> taps;
    auto* form = make<CSPopupDataMigration>(CSPopupDataMigration::Type::Migrate);
    form->updateMigratePopup("2026/12/26 07:00");
    form->onTap = [&](auto button) { taps.push_back(button); };
    show(form);
    player.see("//checktext_01", "2026/12/26 07:00");
    for (const char* box : {"//CheckBox_01", "//CheckBox_02", "//CheckBox_03", "//CheckBox_04"}) {
        EXPECT_FALSE(need<Widget>(form, "//btn_02")->isEnabled());
        player.tap(box).wait(0.1);
    }
    player.tap("//CheckBox_02").wait(0.1);
    EXPECT_FALSE(need<Widget>(form, "//btn_02")->isEnabled());
    player.tap("//CheckBox_02").wait(0.1).tap("//btn_02").wait(1).tap("//btn_01").wait(1);
    EXPECT_THAT(taps, ElementsAre(Migrate));
}

#include "Csb/Common/Album/CSPopupShare.h"
#include "Csb/Common/Dungeon/CSPopupLevelUp.h"
#include "Csb/Common/Game/CSPopupDataMigration.h"
#include "Csb/Common/Game/CSPopupInterstitialVideoFailedAd.h"
#include "Csb/Common/Game/CSPopupPush.h"
#include "Csb/Common/Game/CSPopupReview.h"
#include "Csb/Common/Shop/CSPopupBonus.h"
#include "DataModel/Game/CommonParamEntity.h"
#include "DataModel/Game/PlayerEntity.h"
#include "DataModel/Game/WordParamEntity.h"
#include "DataModel/Party/CharaDTO.h"
#include "GameEvents.h"
#include "Native/CommonNativeBridge.h"
#include "Native/ShareNativeBridge.h"
#include "SampleGame.h"
#include "SampleWeek.h"
#include "Service/Game/DataUtil.h"
#include "Utils/StringUtil.h"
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
        for (auto& method : recordedMethods) setJavaStandIn(method, {});
    }

    template <class Popup> Popup* show(Popup* popup) {
        scene->addChild(popup);
        popup->show();
        player.wait(0.5);
        return popup;
    }
    void recordCalls(const std::string& method, JavaValue answer = {}) {
        recordedMethods.push_back(method);
        setJavaStandIn(method, [=, this](const std::vector<JavaValue>& arguments) {
            calls.push_back(method);
            for (auto& argument : arguments) calls.push_back(std::get<std::string>(argument));
            return answer;
        });
    }

    RefPtr<Scene> scene = make<Scene>();
    Driver player;
    std::vector<std::string> calls, recordedMethods;
};

}  // namespace

TEST_F(NoticePopupsTest, AScreenshotIsSharedWithThePlayersTextAndRewardedOnce) {
    auto* town = make<Panel>();
    town->setSize({640, 1136});
    town->setBackground({255, 200, 0});
    scene->addChild(town);
    recordCalls("onShareTwitter");
    show(make<CSPopupShare>());
    std::string file = writablePath() + "screenshot.jpg";
    ASSERT_TRUE(fileExists(file));
    int tickets = game()->_playerEntity->ticket, gift = game()->getCommonParam().share_incentive_gift_count;

    player.tap("//btn_twitter").wait(1);
    EXPECT_TRUE(Driver::placeOf({"//alert_button_cancel//closes"})) << "Escape could not close it";
    need<TextField>(scene, "//alert_text")->setText("My trip");
    player.tap("//alert_button_send").wait(1);
    EXPECT_THAT(calls, ElementsAre("onShareTwitter", "My trip", file));
    EXPECT_EQ(rowById<PlayerEntity>(1)->ticket, tickets + gift)
        << "the phone may end the game while the other app opens";
    ShareNativeBridge::cbShare();
    player.wait(1).tap("//btn_ok").wait(1).tap("//alert_button_cancel").wait(1).tap("//btn_twitter").wait(1);
    ShareNativeBridge::cbShare();
    EXPECT_EQ(game()->_playerEntity->ticket, tickets + gift);

    player.tap("//alert_button_cancel").wait(1).tap("//btn_close").wait(1);
    EXPECT_FALSE(fileExists(file));
    EXPECT_EQ(scene->children().size(), 1);
}

TEST_F(NoticePopupsTest, TheFileOfASharedPictureIsDeletedUnlessItIsInTheAlbum) {
    std::string file = writablePath() + "photo.png";
    auto open = [&](CSPopupShare::Type type) {
        writeFile(file, encodePng({2, 2}, Pixels(16, 200)));
        return show(make<CSPopupShare>(type, file));
    };
    long now = PWUtils::TimeUtil::getNow();
    game()->_playerEntity->next_share_recover_at = now + 2 * 3600 + 5 * 60 + 30;
    open(CSPopupShare::Type::Room);
    player.see("//share_2/Text_01", "2:06");
    game()->_playerEntity->next_share_recover_at = now + 30;
    player.see("//share_2/Text_01", "0:01").tap("//btn_close").wait(1);
    EXPECT_FALSE(fileExists(file));

    open(CSPopupShare::Type::Album);
    player.tap("//btn_close").wait(1);
    EXPECT_TRUE(fileExists(file));

    recordCalls("onSaveImageToPhotos");
    int saved = 0;
    open(CSPopupShare::Type::Visitor)->onTapSaveAlbum = [&] { ++saved; };
    player.tap("//btn_save").wait(1);
    CommonNativeBridge::cbRequestPermission(/*granted=*/false);
    player.wait(1).tap("//btn_ok").wait(1).tap("//btn_Picture").wait(1);
    player.tap("//btn_close").wait(1);
    EXPECT_EQ(saved, 1);
    EXPECT_THAT(calls, IsEmpty());
    EXPECT_TRUE(fileExists(file));
}

TEST_F(NoticePopupsTest, AnAdForAFailedVideoCanBeClosedAfterAWhile) {
    int closed = 0;
    EventListener end(GameEvent::fullScreenInterstitialClosed, [&] { ++closed; });
    CSPopupInterstitialVideoFailedAd::open(scene);
    player.wait(3.5);
    EXPECT_FALSE(need(scene, "//btn_close_node/btn_close_node")->isVisible());
    player.wait(3).tap("//btn_close").wait(1);
    EXPECT_EQ(closed, 1);
}

TEST_F(NoticePopupsTest, TheGameAsksForAReviewUntilThePlayerAcceptsOrRefuses) {
    const PlayerEntity& record = *game()->_playerEntity;
    show(make<CSPopupReview>(CSPopupReview::Type::Review));
    EXPECT_FALSE(need(scene, "//btn_03")->isVisible());
    player.tap("//btn_02").wait(1);
    EXPECT_FALSE(record.did_review);

    show(make<CSPopupReview>(CSPopupReview::Type::Review));
    player.tap("//btn_03").wait(1);
    EXPECT_TRUE(record.did_review);
    EXPECT_TRUE(systemRequests().empty());

    show(make<CSPopupReview>(CSPopupReview::Type::Review));
    player.tap("//btn_01").wait(1);
    ASSERT_EQ(systemRequests().size(), 1);
    EXPECT_EQ(systemRequests()[0].text, game()->getWordParam().review_url);

    show(make<CSPopupReview>(CSPopupReview::Type::EventStandby));
    EXPECT_FALSE(need(scene, "//btn_01")->isVisible());
    player.picture("event_standby.png").tap("//btn_02").wait(1);
    EXPECT_TRUE(scene->children().empty());
}

TEST_F(NoticePopupsTest, MovingToAnotherPhoneNeedsAllFourConfirmations) {
    using enum CSPopupDataMigration::BtnType;
    std::vector<CSPopupDataMigration::BtnType> taps;
    auto* form = make<CSPopupDataMigration>(CSPopupDataMigration::Type::Migrate);
    form->updateMigratePopup("2026/12/26 07:00");
    form->onTap = [&](auto button) { taps.push_back(button); };
    EXPECT_FALSE(need<Widget>(form, "//btn_02")->isEnabled());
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

TEST_F(NoticePopupsTest, TheRowsOfALevelUpAreCentredAlsoWithLongNumbers) {
    DungeonPartyParameterDTO before, after;
    before.level = 9;
    after.level = 10;
    before.atkBase = 80;
    after.atkBase = 123'456;
    before.maxHpBase = 4'000'000'000;
    after.maxHpBase = 5'000'000'000;
    auto* popup = show(make<CSPopupLevelUp>(before, after));
    for (const char* name : {"//dungeon_LEVEL_text_all_02", "//dungeon_LEVEL_text_all_03"}) {
        Node* after = need(need(popup, name), "dungeon_LEVEL_text_01/Text_01");
        float left = need(need(popup, name), "//Text_ATK_HP")->toWorld({0, 0}).x;
        float right = after->toWorld({after->size().width, 0}).x;
        EXPECT_NEAR((left + right) / 2, 320, 10) << name;
        EXPECT_GT(left, 50) << name;
    }
    player.see("//dungeon_LEVEL_text_all_03/dungeon_LEVEL_text_01/Text_01", "5000000000").tap("//btn_close").wait(1);
    EXPECT_THAT(scene->children(), IsEmpty());
}

TEST_F(NoticePopupsTest, ThePopupOfBonusesShowsWhatTheyAreForAfterATap) {
    std::vector<BonusItemDTO> items;
    for (auto [code, param] : {std::pair{"C", 51}, {"T", 123'456}}) {
        CommonItemEntity item;
        item.item_type = code;
        item.param = param;
        items.push_back(ZutaUtils::DataUtil::getBonusItem(item));
        items.back().text = "10連ガチャのおまけ";
    }
    show(make<CSPopupBonus>("ごほうび", items));
    EXPECT_FALSE(Driver::shows({"//btn_close"})) << "the list covers the prize too early";
    player.tap(320, 560).wait(0.5).see("//ListView//Text_02", "10連ガチャのおまけ").tap("//btn_close").wait(1);
    EXPECT_THAT(scene->children(), IsEmpty());
}

TEST_F(NoticePopupsTest, TheQuestionAboutNotificationsReportsThatItWasClosed) {
    bool isClosed = false;
    show(make<CSPopupPush>())->onClosed = [&] { isClosed = true; };
    player.see("//FileNode_4").tap("//btn_close").wait(1);
    EXPECT_TRUE(isClosed);
}

TEST_F(NoticePopupsTest, ATravellerInCollaborationClothesAsksAboutNotificationsInOtherWords) {
    constexpr int costume = 61;
    goToDay(Day::Collaboration);
    game()->_playerEntity->tutorial_phase = TutorialPhase::SeeOff;
    game()->findPlayerChara(1)->clothes_id = costume;
    auto* popup = show(make<CSPopupPush>());
    EXPECT_FALSE(find(popup, "//FileNode_4"));
    const std::string& appeal = need<Text>(popup, "//Goal_popup_BG/Text_01")->text();
    EXPECT_NE(appeal, "");
    EXPECT_NE(appeal, game()->getWordParam().notification_appeal);
}

TEST_F(NoticePopupsTest, AnAdRunsOnlyWhileItsPopupIsOpen) {
    recordCalls("startAdstirInterstitial");
    recordCalls("stopAdstirInterstitial");
    show(make<CSPopupInterstitialAd>());
    player.tap("//btn_close").wait(1);
    EXPECT_THAT(calls, ElementsAre("startAdstirInterstitial", "stopAdstirInterstitial"));
}

TEST_F(NoticePopupsTest, EachPopupOfAMoveShowsItsTextAndClosesByThePhonesBackButton) {
    using Popup = CSPopupDataMigration;
    auto check = [this](Popup* popup, const char* path, const std::string& words) {
        std::optional<Popup::BtnType> tapped;
        popup->onTap = [&](auto button) { tapped = button; };
        show(popup);
        player.see(path, PWUtils::StringUtil::replaceWord(words, "\n", ""));
        const std::vector<std::string> buttons = Application::instance()->backButtons();
        const auto visible =
            std::ranges::find_if(buttons, [](auto& button) { return Driver::placeOf({button}).has_value(); });
        ASSERT_NE(visible, buttons.end());
        player.tap(*visible);
        EXPECT_EQ(tapped, Popup::BtnType::Close);
        popup->removeFromParent();
    };
    check(make<Popup>(Popup::Type::Migrate), "//text_02", "※同じ引き継ぎコードは、一度だけ入力可能です。");
    check(make<Popup>(Popup::Type::Description), "//ListView",
          game()->getWordParam().migration_description_important_v2);
    check(make<Popup>(Popup::Type::ReceiveGifts), "//text_01", game()->getWordParam().migration_comfirm_rcv_gift);
    check(make<Popup>(Popup::Type::CodeIssued, "AB12CD34"), "//code", "AB12CD34");
    check(make<Popup>(Popup::Type::CodeUpdated, "AB12CD34"), "//text_01", "引継ぎデータを最新に更新しました。");
    check(make<Popup>(Popup::Type::Success), "//text_01", game()->getWordParam().migration_inherited_v2);
    check(make<Popup>(Popup::ErrorType::Unknown), "//text_01", "引き継ぎできませんでした。");
    check(make<Popup>(Popup::ErrorType::General), "//text_01", "通信エラーが発生しました。");
    check(make<Popup>(Popup::ErrorType::SameDevice), "//text_02", "※引継ぎ元と引継ぎ先が同じです。");
}

#include "Csb/ShopScene/CSPopupShopC.h"
#include "DataModel/Event/EventBaseEntity.h"
#include "DataModel/Game/PlayerEntity.h"
#include "DataModel/Game/WordParamEntity.h"
#include "DataModel/News/PlayerAnnounceEntity.h"
#include "DataModel/Shop/GachaBaseEntity.h"
#include "GameEvents.h"
#include "Native/AWSNativeBridge.h"
#include "SampleGame.h"
#include "Service/Game/SettingService.h"
#include "Service/News/AnnounceService.h"
#include "Service/News/NotiService.h"
#include "TwoDevices.h"
#include "engine/ui/Controls.h"

using namespace engine;

namespace {

class NewsAndSettingsTest : public SampleGame {
protected:
    void open(SceneType type) {
        enter(type);
        player.wait(1);
    }
    Driver player;
};

}  // namespace

TEST_F(NewsAndSettingsTest, NewsAreMarkedAsNewUntilTheyAreOpened) {
    changeRows<AnnounceEntity>("type = 9", "id = 1");  // a type that only a newer app knows
    changeRows<AnnounceEntity>("unlock_dow = '', description = printf('%.900c', '長')", "id = 5");
    changeRows<GachaBaseEntity>("image_path = 'next'", "id = 6");  // only a newer app can show it
    changeRows<AnnounceEntity>("unlock_dow = '', id_for_image = 9", "id = 4");
    changeRows<EventBaseEntity>("id = 9", "id = 1");  // an event of a newer app, with a banner that this app has, too
    auto news = game()->getAnnounceSvc()->getAnnounceInfoList();
    ASSERT_FALSE(news.empty());
    for (int ofNewerApp : {3, 4}) EXPECT_EQ(std::ranges::count(news, ofNewerApp, &AnnounceDTO::id), 0) << ofNewerApp;
    open(SceneType::Announce);
    auto* list = need<ListView>(runningScene(), "//ListView");
    for (int index = 0; index < std::ssize(news); ++index) {
        list->jumpToItem(index);
        Vec2 row = list->item(index)->toWorld(Vec2{300, 60});
        player.tap(row.x, viewSize().height - row.y).wait(1);
        const bool opensPopup = news[index].id != 1;  // this news is of an unknown type
        if (opensPopup) player.tap("//btn_close").wait(1);
    }
    for (const AnnounceDTO& entry : game()->getAnnounceSvc()->getAnnounceInfoList()) EXPECT_FALSE(entry.isNew);
}

TEST_F(NewsAndSettingsTest, AMessageToOnePlayerIsShownOnce) {
    changeRows<PersonalAnnounceEntity>("unlock_dow = '', sid = '" + game()->getSID() + "'", "id = 1");
    game()->_playerEntity->dest_id = 1;
    game()->_playerEntity->tutorial_phase = TutorialPhase::Finished;
    open(SceneType::Sugoroku);
    player.see("//Text_01", "遊んでくれてありがとう！").wait(1).tap("//btn_ok").wait(1);
    EXPECT_TRUE(game()->getAnnounceSvc()->getPersonalAnnounceInfo().empty());
}

TEST_F(NewsAndSettingsTest, ChangedSettingsAreAppliedAtOnce) {
    game()->_playerEntity->bgm_volume = 0.555f;
    open(SceneType::Setting);
    auto* slider = need<Slider>(runningScene(), "//node_menu_setting_bar01/bar_color");
    EXPECT_EQ(slider->percent(), 55);
    Vec2 end = slider->toWorld(Vec2{slider->size().width, 10});
    player.tap(end.x, viewSize().height - end.y).wait(0.6);
    EXPECT_FLOAT_EQ(game()->_playerEntity->bgm_volume, 1);
    player.tap("//node_setting_switch_03//btn_01").wait(0.6).drag({320, 900}, {320, 200}).wait(2);
    EXPECT_FALSE(game()->_playerEntity->enable_noti_enemy_chara);
}

TEST_F(NewsAndSettingsTest, EachLinkOpensItsOwnPage) {
    const WordParamEntity& links = game()->getWordParam();
    auto linkOf = [this](const char* button) {
        clearSystemRequests();
        player.tap(button).wait(0.6);
        return systemRequests().empty() ? "" : systemRequests().back().text;
    };
    open(SceneType::Announce);
    EXPECT_EQ(linkOf("//btn_twitter"), links.twitter_url);
    open(SceneType::Setting);
    need<ListView>(runningScene(), "//ListView")->jumpTo(100);
    EXPECT_EQ(linkOf("//btn_license"), links.license_url);
    EXPECT_EQ(linkOf("//btn_service"), links.policy_url);
    EXPECT_EQ(linkOf("//btn_help"), links.help_link);
    openPopup(runningScene(), make<CSPopupShopC>(CSPopupShopC::Prices()));
    player.wait(1);
    EXPECT_EQ(linkOf("//btn_settlement"), links.payment_law_link);
    EXPECT_EQ(linkOf("//btn_transaction"), links.commercial_law_link);
}

// The mail contains the number under which the player's data was uploaded.
TEST_F(TwoDevices, AMailToTheSupportOpensOnlyAfterTheDataWasUploaded) {
    changeRows<WordParamEntity>("inquiry_mail_body = '{cs_data_id}'", "id = 1");
    playOn(first);
    std::vector<std::string> mails;
    setJavaStandIn("openMail", [&](auto& parts) {
        mails.push_back(text(parts[1]));
        return JavaValue();
    });
    Driver player;
    enter(SceneType::Setting);
    player.wait(1);
    need<ListView>(runningScene(), "//ListView")->jumpTo(100);
    constexpr const char *withData = "//btn_R//btn", *withoutData = "//btn_L//btn";
    auto contactSupport = [&](const char* choice) { player.tap("//btn_Inquiry").wait(1).tap(choice).wait(2); };

    cloudAnswers = false;
    contactSupport(withData);
    EXPECT_FALSE(isInputEnabled()) << "during the upload, a second one cannot begin";
    NativeExt::AWSNativeBridge::cbAws(1);
    player.wait(1).tap("//btn_ok").wait(1);
    EXPECT_TRUE(mails.empty());

    cloudAnswers = true;
    contactSupport(withData);
    contactSupport(withoutData);
    setJavaStandIn("openMail", nullptr);
    ASSERT_EQ(mails.size(), 2u);
    EXPECT_EQ(mails[0].size(), 8u);
    EXPECT_EQ(mails[1], "");
}

TEST_F(NewsAndSettingsTest, TheMarksForSomethingNewOutlastARestart) {
    int updates = 0;
    engine::EventListener menu(GameEvent::updateMenuNewIcon, [&] { ++updates; });
    game()->getNotiSvc()->updateGiftNewStatus(true);
    game()->getNotiSvc()->updateCharaStoryNewStatus(true, 6);
    game()->getNotiSvc()->updateCharaStoryNewStatus(true, 7);
    start();
    EXPECT_EQ(updates, 1);
    EXPECT_TRUE(game()->getNotiSvc()->hasNewGiftBoxInfo());
    EXPECT_TRUE(game()->getNotiSvc()->hasNewCharaStoryInfo(CharaType::Sixth));
    EXPECT_FALSE(game()->getNotiSvc()->hasNewCharaStoryInfo(CharaType::First));
}

// A later mail must not refer to the old upload.
TEST_F(NewsAndSettingsTest, OnlyTheFirstMailAfterAnUploadContainsItsNumber) {
    SettingService* mail = game()->getSettingSvc();
    mail->setCSDataId("ab12cd34");
    EXPECT_THAT(mail->getInquiryMailBody(), HasSubstr("ab12cd34"));
    EXPECT_THAT(mail->getInquiryMailBody(), testing::Not(HasSubstr("ab12cd34")));
}

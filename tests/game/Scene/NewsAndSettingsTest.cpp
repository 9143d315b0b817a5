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

TEST_F(NewsAndSettingsTest, NewsThatWereOpenedAreNotNewAnyMore) {
    change<AnnounceEntity>("type = 9", "id = 1");  // a type that only a later app knows
    change<AnnounceEntity>("unlock_dow = '', description = printf('%.900c', '長')", "id = 5");
    change<GachaBaseEntity>("image_path = 'next'", "id = 6");  // a gacha that only a newer app can show
    change<AnnounceEntity>("unlock_dow = '', id_for_image = 9", "id = 4");
    change<EventBaseEntity>("id = 9", "id = 1");  // an event that comes back there, under its old banner
    auto news = game()->getAnnounceSvc()->getAnnounceInfoList();
    ASSERT_FALSE(news.empty());
    for (int next : {3, 4}) EXPECT_EQ(std::ranges::count(news, next, &AnnounceDTO::id), 0) << next;
    open(SceneType::Announce);
    auto* list = need<ListView>(runningScene(), "//ListView");
    for (int index = 0; index < std::ssize(news); ++index) {
        list->jumpToItem(index);
        Vec2 row = list->item(index)->toWorld(Vec2{300, 60});
        player.tap(row.x, 1136 - row.y).wait(1);
        if (news[index].id != 1) player.tap("//btn_close").wait(1);
    }
    for (const AnnounceDTO& entry : game()->getAnnounceSvc()->getAnnounceInfoList()) EXPECT_FALSE(entry.isNew);
}

TEST_F(NewsAndSettingsTest, ALetterOfTheSupportIsShownOnce) {
    change<PersonalAnnounceEntity>("unlock_dow = '', sid = '" + game()->getSID() + "'", "id = 1");
    game()->_playerEntity->dest_id = 1;
    game()->_playerEntity->tutorial_phase = TutorialPhase::Finished;
    open(SceneType::Sugoroku);
    player.see("//Text_01", "遊んでくれてありがとう！").wait(1).tap("//btn_ok").wait(1);
    EXPECT_TRUE(game()->getAnnounceSvc()->getPersonalAnnounceInfo().empty());
}

TEST_F(NewsAndSettingsTest, SettingsCountAtOnceAndComeBack) {
    game()->_playerEntity->bgm_volume = 0.555f;
    open(SceneType::Setting);
    auto* slider = need<Slider>(runningScene(), "//node_menu_setting_bar01/bar_color");
    EXPECT_EQ(slider->percent(), 55);
    Vec2 end = slider->toWorld(Vec2{slider->size().width, 10});
    player.tap(end.x, 1136 - end.y).wait(0.6);
    EXPECT_FLOAT_EQ(game()->_playerEntity->bgm_volume, 1);
    player.tap("//node_setting_switch_03//btn_01").wait(0.6).drag({320, 900}, {320, 200}).wait(2);
    EXPECT_FALSE(game()->_playerEntity->enable_noti_enemy_chara);
}

TEST_F(NewsAndSettingsTest, EachLinkOpensItsOwnPage) {
    const WordParamEntity& links = game()->getWordParam();
    auto opened = [this](const char* button) {
        clearSystemRequests();
        player.tap(button).wait(0.6);
        return systemRequests().empty() ? "" : systemRequests().back().text;
    };
    open(SceneType::Announce);
    EXPECT_EQ(opened("//btn_twitter"), links.twitter_url);
    open(SceneType::Setting);
    need<ListView>(runningScene(), "//ListView")->jumpTo(100);
    EXPECT_EQ(opened("//btn_license"), links.license_url);
    EXPECT_EQ(opened("//btn_service"), links.policy_url);
    EXPECT_EQ(opened("//btn_help"), links.help_link);
    openPopup(runningScene(), make<CSPopupShopC>(CSPopupShopC::Prices()));
    player.wait(1);
    EXPECT_EQ(opened("//btn_settlement"), links.payment_law_link);
    EXPECT_EQ(opened("//btn_transaction"), links.commercial_law_link);
}

TEST_F(TwoDevices, TheMailToTheSupportOpensOnlyWithTheDataThatItNames) {
    change<WordParamEntity>("inquiry_mail_body = '{cs_data_id}'", "id = 1");
    use(first);
    std::vector<std::string> mails;
    setJavaStandIn("openMail", [&](auto& parts) {
        mails.push_back(text(parts[1]));
        return JavaValue();
    });
    Driver player;
    enter(SceneType::Setting);
    player.wait(1);
    need<ListView>(runningScene(), "//ListView")->jumpTo(100);
    auto inquire = [&](const char* answer) { player.tap("//btn_Inquiry").wait(1).tap(answer).wait(2); };

    cloudAnswers = false;
    inquire("//btn_R//btn");
    EXPECT_FALSE(isInputEnabled()) << "a second inquiry could begin";
    NativeExt::AWSNativeBridge::cbAws(1);
    player.wait(1).tap("//btn_ok").wait(1);
    EXPECT_TRUE(mails.empty());

    cloudAnswers = true;
    inquire("//btn_R//btn");
    inquire("//btn_L//btn");
    setJavaStandIn("openMail", nullptr);
    ASSERT_EQ(mails.size(), 2u);
    EXPECT_EQ(mails[0].size(), 8u);
    EXPECT_EQ(mails[1], "");
}

TEST_F(NewsAndSettingsTest, MarksStayUntilTheyAreTakenAway) {
    int redrawn = 0;
    engine::EventListener menu(GameEvent::updateMenuNewIcon, [&] { ++redrawn; });
    game()->getNotiSvc()->updateGiftNewStatus(true);
    game()->getNotiSvc()->updateCharaStoryNewStatus(true, 6);
    game()->getNotiSvc()->updateCharaStoryNewStatus(true, 7);
    start();
    EXPECT_EQ(redrawn, 1);
    EXPECT_TRUE(game()->getNotiSvc()->hasNewGiftBoxInfo());
    EXPECT_TRUE(game()->getNotiSvc()->hasNewCharaStoryInfo(CharaType::Sixth));
    EXPECT_FALSE(game()->getNotiSvc()->hasNewCharaStoryInfo(CharaType::First));
}

TEST_F(NewsAndSettingsTest, TheSupportMailNamesTheUploadOnce) {
    SettingService* mail = game()->getSettingSvc();
    mail->setCSDataId("ab12cd34");
    EXPECT_THAT(mail->getInquiryMailBody(), HasSubstr("ab12cd34"));
    EXPECT_THAT(mail->getInquiryMailBody(), testing::Not(HasSubstr("ab12cd34")));
}

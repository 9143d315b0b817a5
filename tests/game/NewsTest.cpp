#include "GameEvents.h"
#include "SampleGame.h"
#include "Service/Game/DebugService.h"
#include "Service/Game/SettingService.h"
#include "Service/News/AnnounceService.h"
#include "Service/News/NotiService.h"
#include "Service/Shop/ItemService.h"

class NewsTest : public SampleGame {};

TEST_F(NewsTest, ItemsAreCountedByTheirCode) {
    ItemService* items = game()->getItemSvc();
    EXPECT_FALSE(items->hasItem(ItemService::oden));
    items->increaseCount(ItemService::doubleDice, 3);
    items->decreaseCount(ItemService::oden, 1);
    items->increaseCount(ItemService::oden, 2);
    items->decreaseCount(ItemService::oden, 5);
    EXPECT_EQ(items->getCount(ItemService::doubleDice), 3);
    EXPECT_EQ(items->getCount(ItemService::oden), 0);
}

TEST_F(NewsTest, MarksStayUntilTheyAreTakenAway) {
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

TEST_F(NewsTest, TheSupportMailNamesTheUploadOnce) {
    SettingService* mail = game()->getSettingSvc();
    mail->setCSDataId("ab12cd34");
    EXPECT_THAT(mail->getInquiryMailBody(), HasSubstr("ab12cd34"));
    EXPECT_THAT(mail->getInquiryMailBody(), testing::Not(HasSubstr("ab12cd34")));
}

TEST_F(NewsTest, NobodyFindsTheDebugMenuInANormalRun) {
    EXPECT_FALSE(debugAllowed());
    EXPECT_TRUE(DebugService::isEnabled(DebugService::Switch::SugorokuMenu));
    game()->getDebugSvc()->loadDebugStoryInfoList();
    EXPECT_EQ(game()->getDebugSvc()->debugStoryInfoList.size(), 90u);
}

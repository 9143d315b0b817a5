#include "Csb/AlbumScene/CSAlbumScene02.h"
#include "Csb/EventSugorokuScene/CSEventItemReward.h"
#include "DataModel/Event/BannerAction.h"
#include "DataModel/Game/PlayerEntity.h"
#include "GameEvents.h"
#include "SampleGame.h"
#include "SampleWeek.h"
#include "Scene/Board/BoardScene.h"
#include "Service/Board/SugorokuService.h"
#include "Service/Event/EventService.h"
#include "Visit.h"

using namespace engine;

namespace {

class EventSugorokuSceneTest : public SampleGame {
protected:
    enum Event { Summer = 1, Acorns = 4 };

    EventSugorokuSceneTest() {
        game()->_playerEntity->tutorial_phase = TutorialPhase::SeeOff;
        game()->_playerEntity->dest_id = 1;
    }
    void open() {
        SceneStackInfo board(SceneType::EventSugoroku);
        SceneManager::getInstance()->setCurrentSceneStackInfo(board);
        enter(board);
        driver.wait(1);
    }
    void closeReward(const std::string& words) {
        driver.see("//node_text/Text_02", words).wait(3.5);
        driver.tap("//collision_BG").wait(0.5).tap("//collision_BG").wait(0.5);
    }

    Driver driver;
};

}  // namespace

TEST_F(EventSugorokuSceneTest, NewRewardsAreShownOneByOneAndTheRulesOnTheNextVisit) {
    PlayerEventEntity& progress = visitEvent(Summer);
    progress.item_count = 2500;
    progress.earned_item_reward_id = progress.last_shown_earned_item_reward_id = 4;
    open();
    for (const char* reward : {"最後の一発を", "ナミカゼ海岸を", "金のサイコロ1個を", "お祭りの太鼓を"})
        closeReward(reward);
    EXPECT_EQ(progress.last_shown_earned_item_reward_id, 8);
    EXPECT_EQ(find(runningScene(), "//event_img"), nullptr);
    open();
    driver.see("//event_img");
}

TEST_F(EventSugorokuSceneTest, AStoryEarnedAsARewardCanBePlayedAtOnce) {
    PlayerEventEntity& progress = visitEvent(Summer);
    progress.item_count = 800;
    progress.earned_item_reward_id = progress.last_shown_earned_item_reward_id = 4;
    open();
    driver.tap("//btn_play").scene("StoryScene").wait(2).tap("//btn_skip").scene("EventSugorokuScene");
}

TEST_F(EventSugorokuSceneTest, ASmallEventThatEndsDuringATurnLeadsToTheLand) {
    goToDay(Day::SmallEvent);
    open();
    driver.tap("//btn_close").wait(1);
    PlayerEventEntity& progress = visitEvent(Acorns);
    progress.item_count = 500;
    progress.last_shown_earned_item_reward_id = progress.earned_item_reward_id += 3;
    dispatchEvent(GameEvent::startEventStartPointEffect, Value());
    EXPECT_EQ(progress.round_count, 1);
    EXPECT_GT(progress.item_count, 500);
    goToDay(Day::Dungeon);
    driver.wait(1).tap(320, 300);
    closeReward("キャンディの部屋を");
    closeReward("コックさんを");
    driver.scene("SugorokuScene");
}

TEST_F(EventSugorokuSceneTest, RewardedClothesThatThisVersionDoesNotKnowAreShownWithoutAName) {
    replaceScene(make<Scene>());
    step(0);
    EventItemRewardDTO unknown;
    unknown.reward.item_type = "C";
    unknown.reward.param = 999;
    auto* popup = make<CSEventItemReward>(unknown);
    runningScene()->addChild(popup);
    popup->show();
    closeReward("ごほうびを");
}

TEST_F(EventSugorokuSceneTest, EachBannerOpensItsNoticePictureOrLink) {
    visitEvent(Summer).is_show_event_rule_popup = true;
    open();
    auto tapBanner = [this](BannerAction action) {
        dispatchEvent(GameEvent::onTapEventBanner, Value(Value::Map{{"tap_action", static_cast<int>(action)},
                                                                    {"picture", "eve_week.png"},
                                                                    {"description", "ひらく？"},
                                                                    {"link", "https://example.com/"}}));
        driver.wait(1);
    };
    tapBanner(BannerAction::Event);  // no effect: without an event_id, the event is closed
    tapBanner(BannerAction::Picture);
    driver.see("//event_img").tap("//btn_close").wait(1);
    tapBanner(BannerAction::Link);
    dispatchEvent(GameEvent::onResume, /*isMaintenance=*/false);
    driver.wait(1).see("//Text_01", "ひらく？").tap("//btn_close").wait(1);
    tapBanner(BannerAction::Standby);
    driver.see("//Text_01", "お祭りの準備中だにゃ。");
}

TEST_F(EventSugorokuSceneTest, AThrowDuringMaintenanceCostsNoDie) {
    visitEvent(Summer).is_show_event_rule_popup = true;
    open();
    int dice = game()->_playerEntity->dice_count;
    goToDay(Day::Festival, 24 + 4.5);  // the ranking's maintenance is on Sundays from 4:00 to 5:00
    driver.tap("//btn_Dise_01").scene("EventMaintenanceScene");
    EXPECT_EQ(game()->_playerEntity->dice_count, dice);
}

TEST_F(EventSugorokuSceneTest, TheRankingsMaintenanceDoesNotCloseAnEventWithoutARanking) {
    changeRows<EventMaintenanceEntity>("unlock_dow = ''", "id > 0");  // on every day of the week
    goToDay(Day::SmallEvent, 4.5);
    visitEvent(Acorns).is_show_event_rule_popup = true;
    open();
    dispatchEvent(GameEvent::onResume, /*isMaintenance=*/false);
    driver.wait(1).tap("//btn_Dise_01").wait(1).see("//btn_cancel");
    dispatchEvent(GameEvent::startEventStartPointEffect, Value());
    EXPECT_GT(visitEvent(Acorns).item_count, 0);
    driver.wait(1).scene("EventSugorokuScene");
}

// A weekly event begins without last week's items.
TEST_F(EventSugorokuSceneTest, ABoardThatIsStillOpenAWeekLaterStartsAgain) {
    visitEvent(Summer).is_show_event_rule_popup = true;
    visitEvent(Summer).item_count = 40;
    open();
    std::weak_ptr<void> lastWeeksBoard = runningScene()->lifeToken();
    const int dice = game()->_playerEntity->dice_count;
    goToDay(Day::Festival, 7 * 24);
    driver.tap("//btn_Dise_01").wait(3).scene("EventSugorokuScene");
    EXPECT_TRUE(lastWeeksBoard.expired());
    EXPECT_EQ(visitEvent(Summer).item_count, 0);
    EXPECT_GE(game()->_playerEntity->dice_count, dice);
}

TEST_F(EventSugorokuSceneTest, AThrowAfterTheEventsEndCostsNoDieAndLeadsToItsPage) {
    visitEvent(Summer).is_show_event_rule_popup = true;
    open();
    goToDay(Day::SmallEvent);
    const int dice = game()->_playerEntity->dice_count;
    driver.tap("//btn_Dise_01").scene("EventInfoScene");
    EXPECT_GE(game()->_playerEntity->dice_count, dice);
}

TEST_F(EventSugorokuSceneTest, AThrowCostsNoDieWhenTheEventEndsWhileThePlayerAims) {
    visitEvent(Summer).is_show_event_rule_popup = true;
    open();
    const int dice = game()->_playerEntity->dice_count;
    driver.tap("//btn_Dise_01").wait(1);
    goToDay(Day::SmallEvent);
    driver.drag({480, 1000}, {480, 700}, 0.1f).scene("EventInfoScene");
    EXPECT_GE(game()->_playerEntity->dice_count, dice);
}

TEST_F(EventSugorokuSceneTest, ReturningToABoardThatHasClosedLeadsToTheLand) {
    visitEvent(Summer).is_show_event_rule_popup = true;
    const std::string banner = "//node_eve_gacha_banner2//btn_eve", shopInMenu = "//btn_shop";
    for (const std::string& button : {banner, shopInMenu}) {
        goToDay(Day::Festival);
        open();
        scenes()->setHomeSceneStackInfoAndResetAllSceneStackIfNeeded(SceneStackInfo(SceneType::EventSugoroku));
        if (button == shopInMenu) driver.tap("//btn_menu").wait(1);
        driver.tap(button).wait(3);
        goToDay(Day::SmallEvent);
        driver.tap("//btn_Return").scene("SugorokuScene").wait(1);
    }
}

// On the main board, the party wears other clothes than in an event.
TEST_F(EventSugorokuSceneTest, AfterTheEventTheWardrobeDressesTheLandsParty) {
    visitEvent(Summer).is_show_event_rule_popup = true;
    auto isLandsPartyDressed = [] {
        const int clothesOnLand = ++game()->findPlayerChara(1)->clothes_id;
        return sugoroku()->getSelectedClothesId(CharaType::First) == clothesOnLand;
    };
    open();
    EXPECT_FALSE(isLandsPartyDressed());
    goToDay(Day::SmallEvent);
    driver.tap("//btn_menu").wait(1).tap("//btn_clothes").scene("CharaSelectScene");
    EXPECT_TRUE(isLandsPartyDressed());

    goToDay(Day::Festival);
    open();
    goToDay(Day::SmallEvent);
    enter(SceneStackInfo(SceneType::AlbumDetail, TransitionPW::Type::White, 1, CSAlbumScene02::Tab::Clothes));
    EXPECT_TRUE(isLandsPartyDressed());
}

TEST_F(EventSugorokuSceneTest, OnTheBoardOfAPastEventTheMenuLeadsToTheNextEvent) {
    visitEvent(Summer).is_show_event_rule_popup = true;
    open();
    goToDay(Day::SmallEvent);
    visitEvent(Acorns).is_show_first_event_story = true;
    driver.tap("//btn_menu").wait(1).tap("//Button_1").wait(3).scene("EventSugorokuScene");
    EXPECT_EQ(events()->getPlayedEventId(), Acorns);
}

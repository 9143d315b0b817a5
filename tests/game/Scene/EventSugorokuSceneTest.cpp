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

TEST_F(EventSugorokuSceneTest, RewardsComeOneAfterTheOtherAndInPlaceOfTheRules) {
    PlayerEventEntity& progress = visit(Summer);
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

TEST_F(EventSugorokuSceneTest, AStoryThatWasEarnedCanBeHeardAtOnce) {
    PlayerEventEntity& progress = visit(Summer);
    progress.item_count = 800;
    progress.earned_item_reward_id = progress.last_shown_earned_item_reward_id = 4;
    open();
    driver.tap("//btn_play").scene("StoryScene").wait(2).tap("//btn_skip").scene("EventSugorokuScene");
}

TEST_F(EventSugorokuSceneTest, ASmallEventThatEndsDuringATurnLeadsToTheLand) {
    goToDay(Day::SmallEvent);
    open();
    driver.tap("//btn_close").wait(1);
    PlayerEventEntity& progress = visit(Acorns);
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

TEST_F(EventSugorokuSceneTest, ClothesThatThisBuildDoesNotKnowAreJustAReward) {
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

TEST_F(EventSugorokuSceneTest, BannersOpenTheirNoticePictureOrLink) {
    visit(Summer).is_show_event_rule_popup = true;
    open();
    auto tap = [this](BannerAction action) {
        dispatchEvent(GameEvent::onTapEventBanner, Value(Value::Map{{"tap_action", static_cast<int>(action)},
                                                                    {"picture", "eve_week.png"},
                                                                    {"description", "ひらく？"},
                                                                    {"link", "https://example.com/"}}));
        driver.wait(1);
    };
    tap(BannerAction::Event);  // has just closed
    tap(BannerAction::Picture);
    driver.see("//event_img").tap("//btn_close").wait(1);
    tap(BannerAction::Link);
    dispatchEvent(GameEvent::onResume, false);
    driver.wait(1).see("//Text_01", "ひらく？").tap("//btn_close").wait(1);
    tap(BannerAction::Standby);
    driver.see("//Text_01", "お祭りの準備中だにゃ。");
}

TEST_F(EventSugorokuSceneTest, AThrowDuringMaintenanceCostsNoDie) {
    visit(Summer).is_show_event_rule_popup = true;
    open();
    int dice = game()->_playerEntity->dice_count;
    goToDay(Day::Festival, 24 + 4.5);
    driver.tap("//btn_Dise_01").scene("EventMaintenanceScene");
    EXPECT_EQ(game()->_playerEntity->dice_count, dice);
}

TEST_F(EventSugorokuSceneTest, TheMaintenanceOfTheRankingLeavesASmallEventAlone) {
    change<EventMaintenanceEntity>("unlock_dow = ''", "id > 0");
    goToDay(Day::SmallEvent, 4.5);
    visit(Acorns).is_show_event_rule_popup = true;
    open();
    dispatchEvent(GameEvent::onResume, false);
    driver.wait(1).tap("//btn_Dise_01").wait(1).see("//btn_cancel");
    dispatchEvent(GameEvent::startEventStartPointEffect, Value());
    EXPECT_GT(visit(Acorns).item_count, 0);
    driver.wait(1).scene("EventSugorokuScene");
}

TEST_F(EventSugorokuSceneTest, ABoardThatStaysOpenUntilTheNextOpeningIsEnteredAnew) {
    visit(Summer).is_show_event_rule_popup = true;
    visit(Summer).item_count = 40;
    open();
    std::weak_ptr<void> lastWeek = runningScene()->lifeToken();
    const int dice = game()->_playerEntity->dice_count;
    goToDay(Day::Festival, 7 * 24);
    driver.tap("//btn_Dise_01").wait(3).scene("EventSugorokuScene");
    EXPECT_TRUE(lastWeek.expired());
    EXPECT_EQ(visit(Summer).item_count, 0);
    EXPECT_GE(game()->_playerEntity->dice_count, dice);
}

TEST_F(EventSugorokuSceneTest, AThrowAfterTheEndLeadsAwayAndCostsNoDie) {
    visit(Summer).is_show_event_rule_popup = true;
    open();
    goToDay(Day::SmallEvent);
    const int dice = game()->_playerEntity->dice_count;
    driver.tap("//btn_Dise_01").scene("EventInfoScene");
    EXPECT_GE(game()->_playerEntity->dice_count, dice);
}

TEST_F(EventSugorokuSceneTest, ADieInTheHandIsPutBackWhenTheEventEnds) {
    visit(Summer).is_show_event_rule_popup = true;
    open();
    const int dice = game()->_playerEntity->dice_count;
    driver.tap("//btn_Dise_01").wait(1);
    goToDay(Day::SmallEvent);
    driver.drag({480, 1000}, {480, 700}, 0.1f).scene("EventInfoScene");
    EXPECT_GE(game()->_playerEntity->dice_count, dice);
}

TEST_F(EventSugorokuSceneTest, TheWayBackToABoardThatHasClosedLeadsToTheLand) {
    visit(Summer).is_show_event_rule_popup = true;
    for (const char* way : {"//node_eve_gacha_banner2//btn_eve", "//btn_shop"}) {
        goToDay(Day::Festival);
        open();
        scenes()->setHomeSceneStackInfoAndResetAllSceneStackIfNeeded(SceneStackInfo(SceneType::EventSugoroku));
        if (way == std::string("//btn_shop")) driver.tap("//btn_menu").wait(1);
        driver.tap(way).wait(3);
        goToDay(Day::SmallEvent);
        driver.tap("//btn_Return").scene("SugorokuScene").wait(1);
    }
}

TEST_F(EventSugorokuSceneTest, WhoTravelsOnIsDressedAfterTheEvent) {
    visit(Summer).is_show_event_rule_popup = true;
    auto isDressed = [] {
        const int clothes = ++game()->findPlayerChara(1)->clothes_id;
        return sugoroku()->getSelectedClothesId(CharaType::First) == clothes;
    };
    open();
    EXPECT_FALSE(isDressed());
    goToDay(Day::SmallEvent);
    driver.tap("//btn_menu").wait(1).tap("//btn_clothes").scene("CharaSelectScene");
    EXPECT_TRUE(isDressed());

    goToDay(Day::Festival);
    open();
    goToDay(Day::SmallEvent);
    enter(SceneStackInfo(SceneType::AlbumDetail, TransitionPW::Type::White, 1, CSAlbumScene02::Tab::Clothes));
    EXPECT_TRUE(isDressed());
}

TEST_F(EventSugorokuSceneTest, TheMenuLeadsFromABoardWhoseEventIsOverToTheNextEvent) {
    visit(Summer).is_show_event_rule_popup = true;
    open();
    goToDay(Day::SmallEvent);
    visit(Acorns).is_show_first_event_story = true;
    driver.tap("//btn_menu").wait(1).tap("//Button_1").wait(3).scene("EventSugorokuScene");
    EXPECT_EQ(events()->getPlayedEventId(), Acorns);
}

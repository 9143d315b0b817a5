#include "Csb/EventScene/EventRewardIcon.h"
#include "DataModel/Game/PlayerEntity.h"
#include "DataModel/Party/PlayerClothesEntity.h"
#include "DataModel/Shop/PlayerGiftBoxEntity.h"
#include "Native/LobiNativeBridge.h"
#include "SampleGame.h"
#include "SampleWeek.h"
#include "Service/Event/EventService.h"
#include "Visit.h"
#include "tests/server/SampleServer.h"

using namespace engine;
using namespace NativeExt::LobiNativeBridge;

namespace {

class EventInfoSceneTest : public SampleGame {
protected:
    enum Event { Summer = 1, Dungeon = 2, Snow = 3, Acorns = 4 };

    EventInfoSceneTest() {
        game()->_playerEntity->tutorial_phase = TutorialPhase::SeeOff;
        game()->_playerEntity->dest_id = 1;
    }

    void open(int event, SceneType from = SceneType::Sugoroku) {
        SceneStackInfo page(SceneType::EventInfo, TransitionPW::Type::Cut, event);
        scenes()->removeAllSceneStack();
        scenes()->setCurrentSceneStackInfo(SceneStackInfo(from));
        scenes()->pushCurrentSceneStackInfo(/*isMenuOpen=*/false);
        scenes()->setCurrentSceneStackInfo(page);
        bool isFirst = !visitEvent(event).is_show_event_rule_popup;
        enter(page);
        driver.wait(1);
        if (isFirst) driver.tap("//btn_close").wait(0.6);
    }
    void scroll(float distance) { driver.drag({320, 600 + distance / 2}, {320, 600 - distance / 2}, 1.5f).wait(1.5); }
    static void answerRank(int rank, int score, const std::string& ranking = "summer_festival-20241228") {
        cbGetRankingList(R"({"rankings":[{"ranking":{"id":")" + ranking + R"("},"order":{"rank":")" +
                         std::to_string(rank) + R"(","name":"はなこ-0a1b","score":")" + std::to_string(score) +
                         R"(","uid":"u7"}}]})");
    }

    Driver driver;
};

}  // namespace

TEST_F(EventInfoSceneTest, ThePageShowsEarnedRewardsAndReplaysStories) {
    visitEvent(Summer).item_count = 2000;
    // The event ends for good in nine days. Until the last day, its page only names the days of the week.
    changeRows<EventBaseEntity>("unlock_e_date = '2025/1/6'", "id = 1");
    open(Summer);
    driver.see("//node_eve_Day/Text_02", "毎週 土・日・月");
    scroll(500);
    driver.tap("//ListView//collision").wait(0.6).see("//Goal_popup_BG/Text_01");
    driver.tap("//btn_close").wait(0.6);
    for (int i = 0; i < 4; ++i) scroll(600);
    driver.tap("//btn_play").wait(0.6).tap("//btn_R/btn").scene("StoryScene");
    driver.wait(2).tap("//btn_skip").scene("EventInfoScene").wait(1).tap("//btn_Return").scene("SugorokuScene");
}

TEST_F(EventInfoSceneTest, ARewardThatThisVersionDoesNotKnowCannotBeOpened) {
    changeRows<EventItemRewardEntity>("param = 999", "item_type = 'F'");
    visitEvent(Summer).item_count = 2000;
    open(Summer);
    scroll(500);
    driver.tap("//ListView//collision").wait(0.6);
    EXPECT_FALSE(find(runningScene(), "//Goal_popup_BG"));
}

TEST_F(EventInfoSceneTest, TheEventsGoalIsTheLastFurnitureOrElseTheLastReward) {
    changeRows<EventItemRewardEntity>("item_type = 'T'", "id = 11");
    open(Summer);
    driver.see("//node_eve_com_point/Text_02", "2500");
    changeRows<EventItemRewardEntity>("item_type = 'T'", "item_type = 'F'");
    open(Summer);
    driver.see("//node_eve_com_point/Text_02", "10000");
}

// New master data can raise the number of items for a reward.
TEST_F(EventInfoSceneTest, AnEarnedRewardStaysEarnedWhenItNeedsMoreItemsNow) {
    visitEvent(Summer).earned_item_reward_id = 11;
    open(Summer);
    scroll(300);
    driver.see("//CSEventInfoReceivedSplitRow");
}

TEST_F(EventInfoSceneTest, TheRankingShowsTheChosenListAndWhetherAnAnswerCame) {
    visitEvent(Summer);
    cbUpdateUserName("");
    open(Summer);
    answerRank(12, 700);
    driver.see("//node_eve_ranking/Text_02", "12").see("//node_eve_ranking/Text_01", "はなこ");
    EXPECT_EQ(visitEvent(Summer).item_count, 700);
    driver.tap("//btn_tab_02").wait(0.6);
    Node* button = need(runningScene(), "//btn_ranking");
    auto middle = [button] { return button->toWorld({button->size().width / 2, button->size().height / 2}); };
    const Vec2 start = middle();
    const float top = viewSize().height;
    driver.drag({start.x, top - start.y}, {start.x, top - start.y - 500}, 1.5f).wait(1.5);
    EXPECT_GT(middle().y, start.y + 400) << "a drag scrolls even if it begins on a button";
    scroll(-200);

    // The ranking service has not answered yet.
    driver.tap("//btn_ranking").wait(0.6).tap("//btn_02").wait(0.3).see("//top_on");
    EXPECT_FALSE(Driver::shows({"//no_answer"}));
    driver.see("//no_answer").tap("//btn_02").wait(0.6).see("//self_on");
    auto* list = need<ListView>(runningScene(), "//Goal_popup_BG/ListView");
    // The answers for the two lists look the same. The first one may be a late one for the other list, and must not be
    // shown.
    for (std::size_t rowCount : {0u, 3u}) {
        cbGetRankingDetail(
            R"({"ranking":{"id":"summer_festival-20241228"},"orders":[{"rank":"1","name":"いちにさんしごろ-0","score":"99999999999","uid":"u1"},)"
            R"({"rank":"99999","name":"みさき-0","score":"4321","uid":"u2"},{"rank":"1000000","name":"はなこ-0a1b","score":"700","uid":"u7"}]})");
        EXPECT_EQ(list->count(), rowCount);
    }
    driver.tap("//btn_01").wait(0.3).see("//top_on");
    EXPECT_EQ(list->count(), 0u);
    // An empty list is valid, as a ranking may have no players yet.
    for (int answer = 0; answer < 2; ++answer)
        cbGetRankingDetail(R"({"ranking":{"id":"summer_festival-20241228"},"orders":[]})");
    driver.wait(6);
    EXPECT_FALSE(Driver::shows({"//no_answer"}));
}

TEST_F(EventInfoSceneTest, OnlyAnAllowedNameCanBeChosenForTheRanking) {
    open(Summer);
    driver.tap("//btn_rename").wait(0.6);
    for (const char* refused : {"公式さん\n", " 　\n"}) {
        driver.tap("//Goal_popup_BG/Text_01").type(refused).wait(0.2);
        EXPECT_EQ(need<TextField>(runningScene(), "//Goal_popup_BG/Text_01")->text(), "");
    }
    driver.tap("//Goal_popup_BG/Text_01").type("みなみ\n").wait(0.6).tap("//btn_R/btn").wait(0.6);
    driver.see("//node_eve_ranking/Text_01", "みなみ");
    EXPECT_EQ(visitEvent(Summer).user_name, "みなみ");
}

TEST_F(EventInfoSceneTest, AfterTheEventTheRankEarnsTicketsOnce) {
    goToDay(Day::SmallEvent);
    open(Summer);
    answerRank(5, 700);
    driver.wait(1).see("//node_eve_Day/Text_01", "報酬受け取り").see("//reward//Text_04", "4位～10位");
    driver.tap("//btn_close").wait(0.6);
    open(Summer);
    answerRank(5, 700);
    driver.wait(1);
    EXPECT_EQ(find(runningScene(), "//reward"), nullptr);
    EXPECT_EQ(game()->_playerGiftBoxList.size(), 1u);
}

// A player who returns after some weeks gets the results of all of them, at once or one after the other.
TEST_F(EventInfoSceneTest, ASecondResultIsShownAfterTheFirstIsClosed) {
    open(Summer);
    for (double secondsBetween : {0, 1}) {
        for (int rank : {1, 5}) {
            events()->ranking.earnDollTicket(Summer, rank, EventRanking::Receive::Later);
            if (secondsBetween > 0) driver.wait(secondsBetween);
        }
        driver.wait(1).see("//CSPopupEventResult", "1位").tap("//CSPopupEventResult//btn_close").wait(1);
        driver.see("//CSPopupEventResult", "4位～10位").tap("//CSPopupEventResult//btn_close").wait(1);
        EXPECT_FALSE(find(runningScene(), "//CSPopupEventResult"));
    }
}

TEST_F(EventInfoSceneTest, OnlyTheEventsOwnPageShowsItsResult) {
    visitEvent(Summer).unpaid_opening = 20241221;
    events()->getRank(Summer, {});  // as the board does
    answerRank(5, 700, "summer_festival-20241221");
    open(Snow);
    EXPECT_EQ(find(runningScene(), "//reward"), nullptr);
    open(Summer);
    driver.wait(1).see("//reward//Text_04", "4位～10位");
}

TEST_F(EventInfoSceneTest, ThePageIsUpToDateWhenThePlayerReturnsToTheApp) {
    SampleServer server;
    open(Summer);
    cbGetRankingList("");  // the request for the rank has failed
    driver.sendToBackground(3).wait(1);
    answerRank(12, 700);
    driver.see("//node_eve_ranking/Text_02", "12").see("//node_eve_Day/Text_01", "イベント開催中");
    goToDay(Day::SmallEvent);
    game()->_playerEntity->next_login_bonus_earned_at = common()->getTomorrowRecoverTime();
    // An extra login bonus is due, and comes before the event's page.
    PlayerDAO<PlayerExtraLoginBonusEntity>::getInstance()->deleteAll();
    driver.sendToBackground(3).wait(3).sendToBackground(3).wait(3);
    driver.tap("//btn_skip").wait(1).tap("//btm_next//btn_next").wait(3);
    driver.see("//node_eve_Day/Text_01", "報酬受け取り");
}

TEST_F(EventInfoSceneTest, ThePageShowsWhenTheEventAndItsExchangeEnd) {
    changeRows<EventBaseEntity>("unlock_dow = '', unlock_e_date = '*/12/30', unlock_e_time = '15:00'", "id = 1");
    changeRows<ReceiptInfoEntity>(
        "unlock_dow = '', unlock_s_date = '2024/12/31', unlock_s_time = '11:30', unlock_e_date = '2025/1/6'", "id = 1");
    open(Summer);
    driver.see("//node_eve_Day/Text_02", "2024/12/30 15:00まで").tap("//btn_tab_02").wait(0.6);
    EXPECT_EQ(events()->dolls.getExchangeDaysAfterEvent(Summer), 7);
    EXPECT_TRUE(Driver::shows({"//ListView", "※ぬいぐるみ引き換え期間はイベント終了後7日間です。"}));

    // If the exchange has no last day, it is open whenever its event is closed. Only a weekly event allows that.
    changeRows<ReceiptInfoEntity>("unlock_e_date = ''", "id = 1");
    for (bool isWeekly : {true, false}) {
        changeRows<EventBaseEntity>(isWeekly ? "unlock_dow = '土,日,月'" : "unlock_dow = ''", "id = 1");
        driver.tap("//btn_tab_01").wait(0.6).tap("//btn_tab_02").wait(0.6);
        EXPECT_EQ(Driver::shows({"//ListView", "※交換は、このイベントがお休みの日にできます。"}), isWeekly);
    }

    goToDay(Day::SmallEvent);
    open(Summer);
    answerRank(5, 700, "summer_festival");
    driver.see("//node_eve_ranking/Text_02", "現在集計中");
    EXPECT_THAT(game()->_playerGiftBoxList, IsEmpty());
}

TEST_F(EventInfoSceneTest, DollTicketsBuyOnlyWhatThePlayerCanAfford) {
    int& tickets = visitEvent(Snow).doll_ticket_count = 21;
    open(Snow);
    driver.tap("//btn_tab_02").wait(0.6).tap("//item_node_name", "10").wait(0.6).tap("//btn_buy").wait(0.6);
    driver.tap("//btn_R/btn").wait(0.6).see("//owned").tap("//exchange_popup_name//btn_close").wait(0.6);
    EXPECT_EQ(tickets, 11);
    EXPECT_TRUE(game()->_playerClothesMap.has(35));

    // The large doll costs 7 tickets, the small one 3.
    scroll(700);
    driver.tap("//item_node_name", "7").wait(0.6);
    driver.tap("//node_btn_Description/btn_change").wait(0.6).tap("//btn_close_node/btn_close").wait(0.6);
    EXPECT_EQ(tickets, 11);
    driver.tap("//node_btn_Description/btn_change").wait(0.6).tap("//btn_R/btn").wait(0.6);
    EXPECT_EQ(tickets, 4);
    EXPECT_FALSE(need<Button>(runningScene(), "//node_btn_Description/btn_change")->isEnabled());
    EXPECT_TRUE(need<Button>(runningScene(), "//node_btn_Description2/btn_change")->isEnabled());
}

TEST_F(EventInfoSceneTest, TheReturnButtonLeadsBackOrToABoardThatIsOpen) {
    using enum SceneType;
    using enum TransitionPW::Type;
    const struct {
        Day day;
        int event;
        SceneType from, to;
        TransitionPW::Type transition;
    } cases[] = {
        {Day::Festival, Summer, EventSugoroku, EventSugoroku, Cut},
        {Day::Festival, Snow, EventSugoroku, EventSugoroku, White},
        {Day::Festival, Summer, Story, EventSugoroku, White},
        {Day::Festival, Snow, Exchange, Exchange, White},
        {Day::SmallEvent, Acorns, EventSugoroku, EventSugoroku, Cut},
        {Day::SmallEvent, Acorns, Announce, Sugoroku, White},
        {Day::Dungeon, Acorns, EventSugoroku, Sugoroku, Cut},
        {Day::Dungeon, Summer, Story, Sugoroku, Cut},
        {Day::Dungeon, Dungeon, DungeonDiceBattle, EventSugoroku, White},
    };
    int index = 0;
    for (auto& [day, event, from, to, transition] : cases) {
        SCOPED_TRACE(index++);
        goToDay(day);
        open(event, from);
        driver.tap("//btn_Return").wait(3);
        EXPECT_EQ(scenes()->getCurrentSceneStackInfo().type, to);
        EXPECT_EQ(scenes()->getCurrentSceneStackInfo().transition, transition);
    }
}

TEST_F(EventInfoSceneTest, DuringTheRankingsMaintenanceANoticeLeadsToTheLand) {
    open(Summer);
    goToDay(Day::Festival, 24 + 4.5);  // the ranking's maintenance is on Sundays from 4:00 to 5:00
    driver.tap("//btn_rename").scene("EventMaintenanceScene").wait(1);
    EXPECT_THAT(need<Text>(runningScene(), "//Text_01")->text(), HasSubstr("4:00 ～ 5:00"));
    driver.tap("//btn_Return").scene("SugorokuScene");
}

TEST_F(EventInfoSceneTest, ARewardsIconMovesToItsNodeAndPlaysItsStamp) {
    open(Summer);
    auto* node = make<Node>();
    node->setPosition({320, 600});
    runningScene()->addChild(node);
    auto* icon = addPart<EventRewardIcon>(runningScene(), nullptr);
    icon->initUIByType("T", 3, {}, {});
    icon->updateCsbTree(node);
    icon->setLimitedItemState();
    bool hasEnded = false;
    icon->playGetAnimation([&] { hasEnded = true; });
    driver.wait(1);
    EXPECT_TRUE(hasEnded);
    EXPECT_EQ(icon->getCsb()->position().y, 600);
}

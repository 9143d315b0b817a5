#include "Native/LobiNativeBridge.h"
#include "SampleGame.h"
#include "Service/EventService.h"

using namespace engine;

namespace {

// The summer festival runs; of the snow festival only the exchange is still open.
enum Event { Summer = 1, Snow = 3 };

class EventInfoSceneTest : public SampleGame {
protected:
    EventInfoSceneTest() { setStepped(true); }
    void open(int event) {
        replaceScene(SceneManager::getInstance()->getScene(
            SceneStackInfo(SceneType::EventInfo, TransitionPW::Type::Cut, event)));
        driver.see("//event_img").wait(0.6);
        driver.tap("//Goal_popup_BG/btn_close").wait(0.6);
    }
    static EventService* events() { return game()->getEventSvc(); }

    Driver driver;
};

}  // namespace

TEST_F(EventInfoSceneTest, ThePagesShowWhatAnEventGives) {
    events()->getPlayerEventInfo(Summer).item_count = 700;
    open(Summer);
    NativeExt::LobiNativeBridge::cbGetRankingList(
        R"({"rankings":[{"ranking":{"id":"summer_festival"},"order":{"rank":"12","name":"はなこ-0a1b","score":"700","uid":"u7"}}]})");
    driver.see("//node_eve_ranking/Text_02", "12").see("//node_eve_ranking/Text_01", "はなこ");
    driver.drag({320, 900}, {320, 200}).wait(1);
    EXPECT_TRUE(driver.drag({320, 300}, {320, 1100}).wait(1).tap("//btn_tab_02").wait(0.6)) << driver.error();
    driver.tap("//btn_ranking").wait(0.6);
    NativeExt::LobiNativeBridge::cbGetRankingDetail(
        R"({"ranking":{"id":"summer_festival"},"orders":[{"rank":"1","name":"たろう-0","score":"98765","uid":"u1"},)"
        R"({"rank":"2","name":"みさき-0","score":"4321","uid":"u2"},{"rank":"12","name":"はなこ-0a1b","score":"700","uid":"u7"}]})");
    EXPECT_TRUE(driver.see("//Goal_popup_BG//ListView//Text_01", "たろう").wait(0.5)) << driver.error();
    driver.tap("//Goal_popup_BG/btn_close").wait(0.6);

    driver.drag({320, 300}, {320, 1100}).wait(0.8).tap("//btn_rename").wait(0.6).tap("//Goal_popup_BG/Text_01");
    driver.type("公式さん\n").wait(0.2);
    EXPECT_EQ(need<TextField>(runningScene(), "//Goal_popup_BG/Text_01")->text(), "");
    driver.tap("//Goal_popup_BG/Text_01").type("みなみ\n").wait(0.6).tap("//btn_R/btn").wait(0.6);
    EXPECT_TRUE(driver.see("//node_eve_ranking/Text_01", "みなみ")) << driver.error();
    EXPECT_EQ(events()->getPlayerEventInfo(Summer).user_name, "みなみ");
}

TEST_F(EventInfoSceneTest, DollTicketsBuyWhatIsLeft) {
    events()->getPlayerEventInfo(Snow).doll_ticket_count = 31;
    open(Snow);
    int& tickets = events()->getPlayerEventInfo(Snow).doll_ticket_count;
    driver.tap("//btn_tab_02").wait(0.6).tap(130, 900).wait(0.6).tap("//btn_change").wait(0.6);
    driver.tap("//btn_R/btn").wait(0.6).see("//owned").tap("//exchange_popup_name//btn_close").wait(0.6);
    EXPECT_EQ(tickets, 21);
    EXPECT_TRUE(game()->_playerClothesMap.has(31));

    // The large piece of furniture costs 20, the small one 8.
    driver.drag({320, 900}, {320, 500}).wait(1).tap(128, 600).wait(0.6);
    driver.tap("//node_btn_Description/btn_change").wait(0.6).tap("//btn_L/btn").wait(0.6);
    EXPECT_EQ(tickets, 21);
    driver.tap("//node_btn_Description/btn_change").wait(0.6).tap("//btn_R/btn").wait(0.6);
    EXPECT_EQ(tickets, 1);
    EXPECT_TRUE(driver) << driver.error();
}

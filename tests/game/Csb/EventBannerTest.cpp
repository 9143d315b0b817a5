#include "Csb/Common/Event/CSEventBanner.h"
#include "Csb/Common/Event/EventBannerListUtil.h"
#include "DataModel/Event/BannerAction.h"
#include "DataModel/Game/PlayerEntity.h"
#include "GameEvents.h"
#include "SampleGame.h"
#include "SampleWeek.h"
#include "Service/Casino/CasinoService.h"
#include "Service/Event/EventService.h"
#include "Service/OpenRows.h"

using namespace engine;

namespace {

class EventBannerTest : public SampleGame {
protected:
    EventBannerTest() {
        replaceScene(scene);
        step(0);
    }

    RefPtr<Scene> scene = make<Scene>();
    Driver player;
};

}  // namespace

TEST_F(EventBannerTest, ARotatingBannerShowsAllOpenEventsAndReportsWhichWasTapped) {
    std::vector<int> tapped;
    EventListener listener(GameEvent::onTapEventBanner,
                           [&](const Value& payload) { tapped.push_back((payload)["tap_action"].asInt()); });
    Node* place = loadLayout("eve_gacha_banner.csb");
    place->setPosition({320, 600});
    scene->addChild(place);
    auto* banner = make<CSEventBanner>(CSEventBanner::Type::Rotating, place);
    ASSERT_TRUE(banner->updateBannerImage());
    scene->addChild(banner);

    game()->_playerEntity->tutorial_phase = TutorialPhase::NewPlayer;
    player.wait(1).tap("//btn_eve");
    EXPECT_THAT(tapped, ElementsAre());
    game()->_playerEntity->tutorial_phase = TutorialPhase::Finished;
    player.wait(1).tap("//btn_eve").wait(6).tap("//btn_eve").wait(6).tap("//btn_eve");
    EXPECT_THAT(tapped, ElementsAre(2, 0, 4));

    // On an event's own board, its banner is left out.
    game()->getEventSvc()->enterBoard(1);
    for (int i = 0; i < 3; ++i) player.wait(6).tap("//btn_eve");
    EXPECT_THAT(tapped, ElementsAre(2, 0, 4, 3, 5, 0));
}

TEST_F(EventBannerTest, AFingerThatScrollsTheListOpensNothing) {
    auto* list = make<ListView>();
    list->setSize({640, 400});
    scene->addChild(list);
    int taps = 0;
    for (int i = 0; i < 4; ++i) EventBannerListUtil::addEventBanner(list, "banner_l/bnl_e_001.png", [&] { ++taps; });
    player.wait(0.1).drag({320, 900}, {330, 915}).wait(1);
    EXPECT_EQ(taps, 1);
    player.drag({320, 1000}, {320, 900}).wait(1).drag({300, 900}, {330, 900}).wait(1);
    EXPECT_EQ(taps, 1);
}

// The same events return every week, even two years later.
TEST_F(EventBannerTest, EventsExchangesAndBannersFitTogetherOnEachDayOfTheWeek) {
    constexpr int openEvents[] = {1, 1, 1, 4, 0, 2, 2}, exchanges[] = {2, 2, 2, 1, 1, 1, 1};  // from Saturday to Friday
    constexpr int weeksBetween = 100;
    EventService* events = game()->getEventSvc();
    for (int day = 0; day < 14; ++day) {
        SCOPED_TRACE(day);
        goToDay(Day::Festival, 12 + 24 * (day < 7 ? day : day + 7 * weeksBetween));
        EXPECT_EQ(events->getOpenEventId(), openEvents[day % 7]);
        EXPECT_TRUE(game()->getCasinoSvc()->isInCasinoTerm());
        std::set<int> withBanner, withExchange;
        for (const EventBaseEntity& event : events->getEventInfoOnExchange()) withExchange.insert(event.id);
        EXPECT_EQ(events->getEventIdDisplayedInMenu(), exchanges[day % 7]);
        EXPECT_TRUE(withExchange.contains(exchanges[day % 7]));
        for (const EventBannerEntity& banner : openRows<EventBannerEntity>()) {
            if (BannerAction(banner.tap_action) != BannerAction::Event) continue;
            constexpr int exchangeState = 2;
            EXPECT_TRUE(banner.state == exchangeState ? withExchange.contains(banner.id_for_image)
                                                      : events->isEventMapOpen(banner.id_for_image));
            withBanner.insert(banner.id_for_image);
        }
        if (events->isLatestEventMapOpen()) { EXPECT_TRUE(withBanner.contains(events->getOpenEventId())); }
    }
}

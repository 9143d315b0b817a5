#include "Service/Room/RoomService.h"
#include "DataModel/Game/PlayerEntity.h"
#include "DataModel/Party/CharaDTO.h"
#include "DataModel/Party/PlayerClothesEntity.h"
#include "DataModel/Room/PlayerBgEntity.h"
#include "DataModel/Room/PlayerPosterEntity.h"
#include "DataModel/Room/PlayerRoomEntity.h"
#include "DataModel/Room/PlayerVisitCharaHistoryEntity.h"
#include "DataModel/Room/RoomDTO.h"
#include "DataModel/Rows.h"
#include "DataModel/Shop/PlayerPurchaseEntity.h"
#include "GameEvents.h"
#include "GameFixture.h"
#include "Service/Game/CommonService.h"
#include "Service/Room/FurnitureService.h"
#include "Service/Room/Seats.h"
#include "Utils/TimeUtil.h"
#include "engine/base/Events.h"

using PWUtils::TimeUtil::getNow;
using testing::AllOf;
using testing::Each;
using testing::Field;
using testing::Pair;
using testing::SizeIs;

namespace {

enum Furniture { Bench = 1, Stool = 2, Sofa = 3 };

// The player has 20,000 yen, and a bench in the first room. Whenever possible, a character visits it for 90 minutes, at
// 2.5 yen a second.
class RoomServiceTest : public GameFixture {
protected:
    RoomServiceTest() {
        master["room_param"] = {{{"id", "1"},
                                 {"love_rate_max", "999"},
                                 {"love_rate_max_at_once", "30"},
                                 {"stroke_add_love_rate", "3"},
                                 {"chara_visit_wait_min", "60"},
                                 {"chara_visit_wait_max", "60"},
                                 {"sub_chara_visit_rate", "-1"},
                                 {"sub_chara_visit_to_set_rate", "100"},
                                 {"sub_chara_visit_interval", "1000"}}};
        master["room"] = {{{"id", "1"}, {"name", "First"}}, {{"id", "2"}, {"name", "Second"}}};
        master["bg"] = {{{"id", "1"}}, {{"id", "2"}}};
        master["poster"] = {{{"id", "1"}}, {{"id", "2"}}};
        master["furniture"] = {{{"id", "1"}, {"pos_count_f", "2"}, {"pos_count_b", "1"}},
                               {{"id", "2"}, {"pos_count_f", "2"}, {"is_alone", "1"}},
                               {{"id", "3"}, {"pos_count_f", "1"}}};
        master["sub_chara"] = {{{"id", "1"},
                                {"name", "Raccoon"},
                                {"steal_money", "200"},
                                {"reward_money", "500"},
                                {"visit_room_factor", "1"},
                                {"visit_room_time", "3600"}}};
        addVisitor(Bench, "F");
    }
    ~RoomServiceTest() override { PWUtils::TimeUtil::_diffTimeFromServer = 0; }

    RowMap& addVisitor(Furniture furniture, const std::string& seat, const std::string& set = "0") {
        std::string id = std::to_string(master["visit_chara"].size() + 1);
        return master["visit_chara"].emplace_back(RowMap{{"id", id},
                                                         {"furniture_id", std::to_string(furniture)},
                                                         {"clothes_id", id},
                                                         {"position", seat},
                                                         {"set_visit_chara_id", set},
                                                         {"visit_room_rate", "100"},
                                                         {"visit_time_min", "90"},
                                                         {"visit_time_max", "90"},
                                                         {"interval", "300"},
                                                         {"steal_money_rate", "2.5"},
                                                         {"add_love_rate", "0.5"}});
    }

    // A restart reads the player's data back from the database.
    void start() {
        bool isNew = !GameManager::_isInitialized;
        if (!isNew) game()->savePlayerData();
        GameManager::destroy();
        startGame();
        if (!isNew) return;
        player().yen = 20000;
        player().tutorial_phase = TutorialPhase::SeeOff;
        bench = place(Bench);
    }
    static void wait(long seconds) { PWUtils::TimeUtil::_diffTimeFromServer += seconds; }

    static int place(int furnitureId, int roomId = 1) {
        furnishings()->purchase(furnitureId);
        auto piece = *furnishings()->getUnusedPlayerFurnitureEntity(furnitureId);
        piece.room_id = roomId;
        rooms()->putFurniture(piece);
        return piece.id;
    }
    static VisitCharaDTO visitTo(int piece) { return rooms()->getVisitCharaDtoList(piece).at(0); }

    int bench = 0;
};

}  // namespace

// ---- Visits ----

TEST_F(RoomServiceTest, AVisitCostsYenAndBringsAffectionWhenItEnds) {
    start();
    const long now = getNow();
    rooms()->updateVisitPlan(now);
    EXPECT_EQ(visitTo(bench).visitAt, now + 60);
    EXPECT_EQ(visitTo(bench).leaveAt, now + 5460);
    rooms()->updateVisitPlan(now + 5459);
    start();
    EXPECT_EQ(visitTo(bench).leaveAt, now + 5460);
    EXPECT_EQ(player().yen, 20000);

    wait(5460);
    rooms()->updateVisitPlan(now + 5460);
    EXPECT_EQ(rowById<PlayerCharaEntity>(1)->love_rate, 30) << "not stored at once";
    start();
    EXPECT_EQ(player().yen, 6500);
    EXPECT_EQ(game()->getPlayerCharaInfo(1).love_rate, 30);
    EXPECT_EQ(visitTo(bench).unVisitfactor, int(NoVisitReason::NoMoney));
    EXPECT_EQ(visitTo(bench).nextCheckAt, now + 5760);
    EXPECT_FALSE(rooms()->hasVisitCharaHistoryList(2));
    auto history = rooms()->getVisitCharaHistoryList(1);
    ASSERT_THAT(history, SizeIs(1));
    EXPECT_EQ(history[0].yen, 13500);
    EXPECT_EQ(history[0].earnedLoveRate, 30);
    start();
    EXPECT_THAT(rooms()->getVisitCharaHistoryList(1), IsEmpty());
}

TEST_F(RoomServiceTest, AffectionGrowsWithEachMinuteOfAVisit) {
    master["room_param"][0]["love_rate_max_at_once"] = "999";
    const struct {
        const char *minutes, *rate;
        int affection;
    } cases[] = {{"60", "1", 61}, {"30", "0.5", 16}, {"1", "1", 1}};
    for (auto& [minutes, rate, affection] : cases) {
        RowMap& visitor = master["visit_chara"][0];
        visitor["visit_time_min"] = visitor["visit_time_max"] = minutes;
        visitor["add_love_rate"] = rate;
        visitor["steal_money_rate"] = "0";
        start();
        int before = game()->getPlayerCharaInfo(1).love_rate;
        rooms()->updateVisitPlan();
        wait(60 + 60 * std::stoi(minutes));
        rooms()->updateVisitPlan();
        EXPECT_EQ(game()->getPlayerCharaInfo(1).love_rate - before, affection) << minutes;
        wait(100000);
    }
}

TEST_F(RoomServiceTest, TheHistoryListsTheLatestHundredVisitsAndTheAffectionReallyAdded) {
    constexpr int visits = 120, longestHistory = 100;
    master["visit_chara"][0]["steal_money_rate"] = "0";
    start();
    place(Bench, 2);
    game()->findPlayerChara(1)->love_rate = 990;
    for (int ended = 0; ended < visits; ++ended) {
        rooms()->updateVisitPlan();
        wait(5460);
    }
    const long last = getNow();
    rooms()->updateVisitPlan();
    EXPECT_THAT(allRows<PlayerVisitCharaHistoryEntity>(), SizeIs(2 * longestHistory)) << "too many are stored";
    auto history = rooms()->getVisitCharaHistoryList(1);
    ASSERT_THAT(history, SizeIs(longestHistory));
    EXPECT_EQ(history.back().leaveAt, last);
    EXPECT_THAT(history, Each(Field(&VisitCharaHistoryDTO::earnedLoveRate, 0)));
    EXPECT_FALSE(rooms()->hasVisitCharaHistoryList(1)) << "older visits appear once the latest were read";
}

TEST_F(RoomServiceTest, AVisitorLeavesWhenNewMasterDataRemovesTheSeat) {
    start();
    rooms()->updateVisitPlan();
    wait(60);
    EXPECT_TRUE(rooms()->hasVisitCharaInStay(1));
    master["furniture"][Bench - 1]["pos_count_f"] = "0";
    start();
    EXPECT_FALSE(rooms()->hasVisitCharaInStay(1));
}

TEST_F(RoomServiceTest, AVisitLastsNoLongerThanThePlayerCanPay) {
    master["visit_chara"][0]["steal_money_rate"] = "1";  // 60 yen a minute
    master["visit_chara"][0]["visit_time_max"] = "200000000";
    const struct {
        std::int64_t yen;
        const char* shortest;
        long longest;  // 0: no visit
    } cases[] = {{1000, "20", 0}, {1000, "10", 16}, {0, "0", 0}, {200'000'000'000, "200000000", 200'000'000}};
    for (auto& [yen, shortest, longest] : cases) {
        master["visit_chara"][0]["visit_time_min"] = shortest;
        start();
        player().yen = yen;
        rooms()->lockRoom(1);
        rooms()->unlockRoom(1);
        VisitCharaDTO planned = visitTo(bench);
        long minutes = (planned.leaveAt - planned.visitAt) / 60;
        EXPECT_LE(minutes, longest) << yen;
        EXPECT_GE(minutes, longest == 0 ? 0 : std::stol(shortest)) << yen;
        EXPECT_EQ(planned.unVisitfactor, int(longest == 0 ? NoVisitReason::NoMoney : NoVisitReason::None)) << yen;
    }
}

TEST_F(RoomServiceTest, AVisitCostsNoMoreThanThePlayerHas) {
    master["visit_chara"][0]["steal_money_rate"] = "0.07";  // 4.2 yen a minute, but visits are planned as if it were 4
    start();
    player().yen = 360;
    rooms()->updateVisitPlan(getNow());
    rooms()->updateVisitPlan(visitTo(bench).leaveAt);
    EXPECT_EQ(player().yen, 0);
    EXPECT_EQ(rooms()->getVisitCharaHistoryList(1).at(0).yen, 360);
}

TEST_F(RoomServiceTest, AllVisitorsTogetherCostNoMoreThanThePlayerHas) {
    start();
    const std::vector benches{bench, place(Bench), place(Bench)};
    rooms()->updateVisitPlan();  // at 13,500 yen a visit, there is only enough for one
    EXPECT_EQ(std::ranges::count_if(benches, [](int piece) { return visitTo(piece).visitAt > 0; }), 1);
}

TEST_F(RoomServiceTest, ASetComesOnlyWhenThereAreSeatsForAll) {
    master["visit_chara"].clear();
    for (int i = 0; i < 3; ++i) addVisitor(Bench, "F", "1");
    start();
    player().yen = 1'000'000;
    rooms()->updateVisitPlan();
    EXPECT_THAT(rooms()->getVisitCharaDtoList(bench),
                Each(AllOf(Field(&VisitCharaDTO::visitAt, 0),
                           Field(&VisitCharaDTO::unVisitfactor, int(NoVisitReason::NoSeat)))));

    master["visit_chara"][2]["position"] = "B";
    start();
    wait(300);
    rooms()->updateVisitPlan();
    EXPECT_GT(visitTo(bench).visitAt, getNow());
    EXPECT_THAT(rooms()->getVisitCharaDtoList(bench), Each(Field(&VisitCharaDTO::visitAt, visitTo(bench).visitAt)));
    rooms()->kickOutChara(visitTo(bench));
    EXPECT_THAT(rooms()->getVisitCharaDtoList(bench), Each(Field(&VisitCharaDTO::visitAt, 0)));
}

TEST_F(RoomServiceTest, ASetComesWithoutMembersThatOnlyANewerAppCanShow) {
    for (auto [column, newer] : {std::pair{"csb_name", "of_a_newer_app.csb"}, {"android_ver", "99.0"}}) {
        master["visit_chara"].clear();
        for (const char* seat : {"F", "B"}) addVisitor(Bench, seat, "1");
        master["visit_chara"][1][column] = newer;
        start();
        player().yen = 1'000'000;
        wait(10'000);
        rooms()->updateVisitPlan();
        for (const VisitCharaDTO& visitor : rooms()->getVisitCharaDtoList(bench))
            EXPECT_EQ(visitor.visitAt > 0, visitor.visit_chara_id == 1) << column;
    }
}

TEST_F(RoomServiceTest, SendingAwayASetLeavesAVisitorWhoCameAlone) {
    addVisitor(Bench, "F", "2");
    addVisitor(Bench, "B", "2");
    start();
    player().yen = 1'000'000;
    rooms()->updateVisitPlan();
    const auto visitors = [&] {
        std::set<int> ids;
        for (const VisitCharaDTO& visitor : rooms()->getVisitCharaDtoList(bench))
            if (visitor.visitAt > 0) ids.insert(visitor.visit_chara_id);
        return ids;
    };
    EXPECT_THAT(visitors(), ElementsAre(1, 2, 3));
    for (const VisitCharaDTO& visitor : rooms()->getVisitCharaDtoList(bench))
        if (visitor.visit_chara_id == 3) rooms()->kickOutChara(visitor);
    EXPECT_THAT(visitors(), ElementsAre(1));
}

TEST_F(RoomServiceTest, AVisitorWhoWasSentAwayComesBackAfterFiveMinutes) {
    start();
    rooms()->updateVisitPlan();
    wait(60);
    rooms()->kickOutChara(visitTo(bench));
    for (long seconds : {0, 299, 1}) {
        EXPECT_EQ(visitTo(bench).visitAt, 0);
        wait(seconds);
        rooms()->updateVisitPlan();
    }
    EXPECT_GT(visitTo(bench).visitAt, getNow());
}

// Visits are planned with random numbers. With the same seed, the dice must still fall in the same way.
TEST_F(RoomServiceTest, PlanningVisitsDoesNotChangeTheNextThrow) {
    start();
    std::set<std::uint32_t> throws;
    for (long untilNextPlan : {60, 5460}) {
        engine::seedRandom(1);
        rooms()->updateVisitPlan();
        throws.insert(engine::randomSeed());
        wait(untilNextPlan);
    }
    EXPECT_EQ(throws.size(), 1);
}

TEST_F(RoomServiceTest, FurnitureMarkedAsAloneHasOneVisitorAtATime) {
    addVisitor(Stool, "F");
    addVisitor(Stool, "F");
    master["room_param"][0]["sub_chara_visit_rate"] = "100";
    start();
    player().yen = 1'000'000;
    int stool = place(Stool);
    int visits = 0;
    for (int pass = 0; pass < 20; ++pass) {
        rooms()->updateVisitPlan();
        int visitors = 0;
        for (auto& visit : rooms()->getVisitCharaDtoList(stool)) visitors += visit.validateVisitPlan(getNow());
        EXPECT_LE(visitors, 1);
        visits += visitors;
        wait(900);
    }
    EXPECT_GT(visits, 0);
}

// A SubChara is an uninvited guest, who takes some of the player's yen unless she is sent away.
TEST_F(RoomServiceTest, SendingAwayASubCharaBringsItsRewardOnce) {
    master["room_param"][0]["sub_chara_visit_rate"] = "100";
    master["visit_chara"][0]["visit_room_rate"] = "-1";
    start();
    rooms()->updateVisitPlan();
    ASSERT_EQ(visitTo(bench).sub_chara_id, 1);
    long arrival = visitTo(bench).visitAt;
    EXPECT_THAT(rooms()->getLocalPushSubCharaInfo(arrival - 1), ElementsAre(Pair("Raccoon", arrival)));
    rooms()->addLoveRateByStroke(visitTo(bench));
    EXPECT_FALSE(visitTo(bench).isLoveFilled);

    const VisitCharaDTO guest = visitTo(bench);
    VisitCharaDTO earlierGuest = guest;
    earlierGuest.visitAt -= 3600;
    EXPECT_EQ(rooms()->kickOutSubChara(earlierGuest), 0) << "a popup about the last guest has sent away the next one";
    EXPECT_EQ(rooms()->kickOutSubChara(guest), 500);
    master["room_param"][0]["sub_chara_visit_rate"] = "-1";
    master["visit_chara"][0]["visit_room_rate"] = "100";
    GameManager::destroy();  // the app is killed
    startGame();
    EXPECT_EQ(player().yen, 20500);
    EXPECT_EQ(rooms()->kickOutSubChara(guest), 0);
    EXPECT_EQ(player().yen, 20500);
    rooms()->updateVisitPlan();
    EXPECT_GT(visitTo(bench).visitAt, 0) << "the character can come as soon as the seat is free";
}

TEST_F(RoomServiceTest, ASubCharaWhoStaysTakesYenAndTheNextOneComesOnlyAfterAWhile) {
    master["room_param"][0]["sub_chara_visit_rate"] = "100";
    master["visit_chara"][0]["visit_room_rate"] = "-1";
    start();
    player().yen = 199;
    rooms()->updateVisitPlan();
    EXPECT_FALSE(visitTo(bench).isSubChara()) << "the player has less than she takes";
    std::int64_t shown = player().yen = 20'000;
    engine::EventListener screen(GameEvent::ownedChanged, [&] { shown = player().yen; });
    rooms()->updateVisitPlan();
    wait(3600);
    rooms()->updateVisitPlan();
    EXPECT_EQ(player().yen, 19800);
    engine::step(1 / 60.f);
    EXPECT_EQ(shown, 19800);
    EXPECT_EQ(rooms()->getVisitCharaHistoryList(1).at(0).sub_chara_id, 1);
    wait(990);
    rooms()->updateVisitPlan();
    EXPECT_FALSE(visitTo(bench).isSubChara());
    wait(10);
    rooms()->updateVisitPlan();
    EXPECT_TRUE(visitTo(bench).isSubChara());
    const int second = place(Bench);
    rooms()->updateVisitPlan();
    EXPECT_FALSE(visitTo(second).isSubChara()) << "a room has at most one uninvited guest";
}

TEST_F(RoomServiceTest, ASubCharaStaysAlsoOnTheSeatOfATravellerWhoIsStillLocked) {
    master["room_param"][0]["sub_chara_visit_rate"] = "100";
    master["visit_chara"][0]["unlock_love_rate"] = "50";
    start();
    rooms()->updateVisitPlan();
    wait(60);
    rooms()->updateVisitPlan();
    EXPECT_TRUE(visitTo(bench).isSubChara());
    EXPECT_EQ(player().yen, 20000) << "she has taken the yen before the player could send her away";
}

TEST_F(RoomServiceTest, AVisitorWhomThisAppCannotShowCostsNothing) {
    for (auto [column, unknown] : {std::pair{"clothes_id", "99"}, {"csb_name", "of_a_newer_app.csb"}}) {
        const RowMap original = master["visit_chara"][0];
        master["visit_chara"][0][column] = unknown;
        start();
        for (int visit = 0; visit < 3; ++visit) {
            rooms()->updateVisitPlan();
            wait(10'000);
        }
        EXPECT_EQ(player().yen, 20000) << column;
        master["visit_chara"][0] = original;
    }
}

TEST_F(RoomServiceTest, AVisitorStaysWhileHerFilesAreDownloadedAgain) {
    start();
    rooms()->updateVisitPlan();
    const VisitCharaDTO visitor = visitTo(bench);
    wait(60);
    master["visit_chara"][0]["csb_name"] = "lost.csb";
    start();
    rooms()->updateVisitPlan();
    EXPECT_EQ(visitTo(bench).leaveAt, visitor.leaveAt);
    EXPECT_EQ(player().yen, 20000);
}

TEST_F(RoomServiceTest, LockingARoomEndsItsVisitsWithoutAnyCost) {
    start();
    rooms()->updateVisitPlan();
    wait(60);
    EXPECT_TRUE(rooms()->hasVisitCharaInStay(1));
    rooms()->lockRoom(1);
    rooms()->lockRoom(2);  // not owned
    master["room_param"][0]["sub_chara_visit_rate"] = "100";
    start();
    wait(1000);
    rooms()->updateVisitPlan();
    EXPECT_TRUE(rooms()->isRoomLocked(1));
    EXPECT_FALSE(rooms()->isRoomLocked(2));
    EXPECT_EQ(visitTo(bench).visitAt, 0);
    EXPECT_EQ(player().yen, 20000);
    EXPECT_FALSE(rooms()->hasVisitCharaHistoryList(1));
    rooms()->unlockRoom(1);
    EXPECT_GE(visitTo(bench).visitAt, getNow());
}

TEST_F(RoomServiceTest, FurnitureThatIsMovedToALockedRoomLosesItsVisitors) {
    start();
    game()->addPlayerRoomInfoList(2);
    rooms()->lockRoom(2);
    rooms()->updateVisitPlan();
    auto piece = *furnishings()->getPlayerFurnitureEntity(bench);
    piece.room_id = 2;
    rooms()->putFurniture(piece);
    start();
    EXPECT_EQ(visitTo(bench).visitAt, 0);
}

TEST_F(RoomServiceTest, FurnitureThatWasSoldWhileThePlayerMovedItHasNoVisitors) {
    start();
    auto piece = *furnishings()->getPlayerFurnitureEntity(bench);
    rooms()->popFurniture(piece);
    furnishings()->sell(Bench);
    rooms()->putFurniture(piece);
    EXPECT_THAT(rooms()->getVisitCharaDtoList(bench), SizeIs(0));
}

TEST_F(RoomServiceTest, FurnitureDoesNotBringASecondSubCharaIntoARoom) {
    master["room_param"][0]["sub_chara_visit_rate"] = "100";
    master["visit_chara"][0]["visit_room_rate"] = "-1";
    start();
    game()->addPlayerRoomInfoList(2);
    const int other = place(Bench, 2);
    rooms()->updateVisitPlan();
    ASSERT_TRUE(visitTo(bench).isSubChara() && visitTo(other).isSubChara());
    auto piece = *furnishings()->getPlayerFurnitureEntity(bench);
    for (int room : {1, 2}) {  // first moved within its room, then to the other one
        piece.room_id = room;
        rooms()->putFurniture(piece);
        EXPECT_EQ(visitTo(bench).isSubChara(), room == 1);
        EXPECT_TRUE(visitTo(other).isSubChara());
    }
}

TEST_F(RoomServiceTest, NotificationsOfDiceAndSubCharasFollowThePlayersSettings) {
    master["word_param"] = {{{"id", "1"}, {"noti_dice", "Dice"}, {"noti_sub_chara", "#sub! It is #sub"}}};
    master["room_param"][0]["sub_chara_visit_rate"] = "100";
    master["visit_chara"][0]["visit_room_rate"] = "-1";
    std::vector<std::pair<long, std::string>> notifications;  // with the seconds until they are shown
    answerJavaCall("onRegisterNotificationOnce", [&](auto& arguments) {
        notifications.emplace_back(static_cast<long>(std::get<float>(arguments[0])),
                                   std::get<std::string>(arguments[1]));
        return engine::JavaValue();
    });
    answerJavaCall("onCancelAll", [&](auto&) {
        notifications.clear();
        return engine::JavaValue();
    });
    start();
    rooms()->updateVisitPlan();
    const long arrival = visitTo(bench).visitAt;
    wait(arrival - getNow() - 5);
    player().dice_count_fully_recovered_at = getNow() + 90;
    for (bool isWanted : {false, true, true}) {  // the repetition must not add notifications
        player().enable_noti_dice = player().enable_noti_enemy_chara = isWanted;
        common()->registLocalPush();
    }
    EXPECT_THAT(notifications, ElementsAre(Pair(90, "Dice"), Pair(5, "Raccoon! It is Raccoon")));
}

TEST_F(RoomServiceTest, AVisitorIsReportedUntilThePlayerLooksIntoTheRoom) {
    start();
    std::vector<bool> events;  // true: a visitor is there whom the player has not seen
    engine::EventListener listener(GameEvent::charaCameToRoom, [&](bool isWaiting) { events.push_back(isWaiting); });
    rooms()->updateVisitPlan();
    rooms()->startMonitoringVisitChara();
    engine::step(1);
    EXPECT_THAT(events, ElementsAre());
    EXPECT_THAT(rooms()->getLocalPushNewCharaInfo(getNow()), ElementsAre(visitTo(bench).visitAt));
    wait(60);
    engine::step(1);
    engine::step(1);
    EXPECT_THAT(events, ElementsAre(true));
    rooms()->stopMonitoringVisitChara();
    rooms()->startMonitoringOtherRoomVisitChara();
    engine::step(1);
    EXPECT_THAT(events, ElementsAre(true));
    player().current_room_id = 2;
    engine::step(1);
    EXPECT_THAT(events, ElementsAre(true, true));
    rooms()->updateVisitCharaNotifiedIfIsStay(1);
    engine::step(1);
    EXPECT_THAT(events, ElementsAre(true, true, false));
}

TEST_F(RoomServiceTest, ALookIntoOneRoomLeavesVisitorsOfOtherRoomsUnseen) {
    addVisitor(Stool, "F");
    start();
    player().yen = 1'000'000;
    game()->addPlayerRoomInfoList(2);
    place(Stool, 2);
    rooms()->updateVisitPlan();
    wait(60);
    EXPECT_TRUE(rooms()->hasVisitCharaInStay(2));
    rooms()->updateVisitCharaNotifiedIfIsStay(2);
    EXPECT_FALSE(rooms()->hasVisitCharaInStay(2));
    EXPECT_TRUE(rooms()->hasVisitCharaInStay(1));
}

TEST_F(RoomServiceTest, TheTutorialsVisitorIsThereAtOnceInNewClothes) {
    start();
    player().tutorial_phase = TutorialPhase::BuyFurniture;
    player().yen = 0;
    rooms()->updateVisitPlan();
    EXPECT_EQ(visitTo(bench).visitAt, 0);
    rooms()->updateTutorialVisitPlan();
    EXPECT_TRUE(visitTo(bench).isInStay(getNow()));
    EXPECT_TRUE(game()->_playerClothesMap.has(1));
}

TEST_F(RoomServiceTest, TheSimulationOfVisitsForDevelopersChangesNothing) {
    start();
    rooms()->updateVisitPlan();
    long planned = visitTo(bench).visitAt;
    auto results = rooms()->testVisitPlan(4 * 3600, 60, 0, 0);
    ASSERT_THAT(results, SizeIs(1));
    EXPECT_THAT(results[0].visits, SizeIs(1));
    EXPECT_GT(results[0].noVisitReasons[int(NoVisitReason::NoMoney)], 10);
    start();
    EXPECT_EQ(visitTo(bench).visitAt, planned);
    EXPECT_EQ(player().yen, 20000);
    EXPECT_FALSE(rooms()->hasVisitCharaHistoryList(1));
    EXPECT_EQ(game()->getPlayerCharaInfo(1).love_rate, 0);
}

// ---- Presents ----

TEST_F(RoomServiceTest, PresentsComeOnceEachAsAffectionGrows) {
    master["present"] = {{{"id", "1"}, {"chara_id", "1"}, {"love_rate", "10"}},
                         {{"id", "2"}, {"chara_id", "1"}, {"love_rate", "30"}},
                         {{"id", "3"}, {"chara_id", "1"}, {"love_rate", "20"}},
                         {{"id", "4"}, {"chara_id", "2"}, {"love_rate", "0"}}};
    start();
    auto waitingPresents = [] {
        std::vector<int> ids;
        for (auto& present : rooms()->getGivePresentList(1)) ids.push_back(present.id);
        return ids;
    };
    game()->findPlayerChara(1)->love_rate = 25;
    EXPECT_THAT(waitingPresents(), ElementsAre(1, 3));
    rooms()->saveRecievedPresent(rooms()->getGivePresentList(1)[0]);
    EXPECT_THAT(waitingPresents(), ElementsAre(3));
    game()->findPlayerChara(1)->love_rate = 30;
    EXPECT_THAT(waitingPresents(), ElementsAre(3, 2));

    EXPECT_THAT(rooms()->getVisitorsWithPresents(1), IsEmpty());
    rooms()->updateVisitPlan();
    wait(60);
    EXPECT_THAT(rooms()->getVisitorsWithPresents(1), SizeIs(1));  // the first character, who alone is in the room
}

// ---- Rooms ----

TEST_F(RoomServiceTest, AWallpaperHangsInAsManyRoomsAsThereAreCopies) {
    start();
    game()->addPlayerRoomInfoList(2);
    game()->addPlayerRoomInfoList(3);
    game()->_playerBgMap.add({.id = 2, .isPurchased = true, .count = 2});
    for (int room : {1, 2, 2, 3}) rooms()->changeBg(room, 2);
    EXPECT_EQ(rooms()->getCurrentBgEntity(1).id, 1);
    EXPECT_EQ(rooms()->getCurrentBgEntity(2).id, 2);
    EXPECT_EQ(rooms()->getCurrentBgEntity(3).id, 2);
}

TEST_F(RoomServiceTest, APosterWhoseOtherCopyWasSoldMeanwhileHangsInOnePlace) {
    start();
    using enum RoomService::PosterPosType;
    game()->addPlayerRoomInfoList(2);
    game()->_playerPosterMap.add({.id = 1, .isPurchased = true, .count = 2});
    for (int room : {1, 2}) rooms()->putPoster(room, 1, First, /*isFromOtherSide=*/false);
    MakeOverItemDTO poster = *rooms()->getPosterInfo(1);
    rooms()->ensureUnusedPosterCopy(1);
    rooms()->sellMakeOverItem(poster);
    rooms()->putPoster(1, 1, Second, /*isFromOtherSide=*/true);
    EXPECT_EQ(rooms()->getInUseCount(poster), 1);
}

TEST_F(RoomServiceTest, OfSeveralCopiesThePlayerMovesTheOneInTheCurrentRoom) {
    start();
    game()->addPlayerRoomInfoList(2);
    const int other = place(Bench, 2);
    const MakeOverItemDTO item(*furnishings()->getFurnitureDTO(Bench));
    for (auto [room, piece] : {std::pair{1, bench}, {2, other}}) {
        rooms()->enterRoom(room);
        EXPECT_EQ(rooms()->getRoomStartWithDeployModeTarget(item).id, piece);
    }
}

TEST_F(RoomServiceTest, ChangesOfARoomStayUntilTheirItemsAreWithdrawn) {
    start();
    using enum RoomService::PosterPosType;
    const std::function<void()> changes[] = {[] { rooms()->changeRoomName(1, "a'b"); },
                                             [] { rooms()->putPoster(1, 2, First, /*isFromOtherSide=*/false); },
                                             [] { rooms()->putPoster(1, 2, Second, /*isFromOtherSide=*/true); },
                                             [] { rooms()->changeBg(1, 2); },
                                             [] { rooms()->putPoster(1, 1, First, /*isFromOtherSide=*/false); },
                                             [] { rooms()->popPoster(1, First); }};
    for (const auto& change : changes) {
        change();
        start();  // a restart loses what was not stored at once
    }
    auto list = rooms()->getRoomSelectInfoList();
    ASSERT_THAT(list, SizeIs(2));
    EXPECT_EQ(list[0].roomName, "a'b");
    EXPECT_EQ(list[1].roomName, "Second");
    EXPECT_FALSE(list[1].isPurchased);
    const PlayerRoomEntity& room = *game()->_playerRoomList.find(1);
    EXPECT_EQ(room.poster_1_id, 0);
    EXPECT_EQ(room.poster_2_id, 2);
    EXPECT_EQ(rooms()->getCurrentBgEntity(1).id, 2);
    EXPECT_THAT(rooms()->getInUseAllMakeOverItemInfoList(), SizeIs(3));

    master["bg"][1]["is_invalid"] = master["poster"][1]["is_invalid"] = master["furniture"][0]["is_invalid"] = "1";
    start();
    EXPECT_EQ(game()->_playerRoomList.find(1)->bg_id, 1);
    EXPECT_EQ(game()->_playerRoomList.find(1)->poster_2_id, 0);
    EXPECT_FALSE(furnishings()->hasFurniture(Bench));
    EXPECT_THAT(rooms()->getVisitCharaDtoList(bench), IsEmpty());
}

TEST_F(RoomServiceTest, VisitorsMoveWithTheirFurniture) {
    start();
    game()->addPlayerRoomInfoList(2);
    rooms()->updateVisitPlan();
    auto piece = *furnishings()->getPlayerFurnitureEntity(bench);
    piece.room_id = 2;
    rooms()->putFurniture(piece);
    wait(60);
    EXPECT_FALSE(rooms()->hasVisitCharaInStay(1));
    EXPECT_TRUE(rooms()->hasVisitCharaInStay(2));
    MakeOverItemDTO item(*furnishings()->getFurnitureDTO(Bench));
    EXPECT_EQ(rooms()->getRoomStartWithDeployModeTarget(item).id, bench);
    rooms()->removeAllMakeOverItems(2);
    start();
    EXPECT_THAT(rooms()->getVisitCharaDtoList(bench), IsEmpty());
    EXPECT_EQ(rooms()->getUnsedCount(item), 1);
}

// By a recall in the master data, developers take an item away from one player.
TEST_F(RoomServiceTest, EachRecallTakesItsItemOnce) {
    start();
    PlayerPurchaseEntity account;
    account.sid = "me";
    PlayerDAO<PlayerPurchaseEntity>::getInstance()->insertMultipleRecords({account}, /*isDeleteAll=*/true);
    furnishings()->purchase({Stool, Stool, Stool, Sofa, Sofa, Sofa});
    auto recall = [&](const char* id, const char* sid, const char* item) {
        master["item_recall"].push_back(
            {{"id", id}, {"recall_id", id}, {"sid", sid}, {"item_id", item}, {"count", "1"}});
    };
    recall("1", "me", "100002");
    recall("2", "me", "100003");
    recall("3", "other", "100003");
    recall("4", "me", "99999");  // these three are no codes of items for a room
    recall("5", "me", "399999");
    recall("6", "me", "400002");
    for (int run = 0; run < 2; ++run) {
        start();
        EXPECT_EQ(furnishings()->getFurnitureDTO(Stool)->ownedCount, 2);
        EXPECT_EQ(furnishings()->getFurnitureDTO(Sofa)->ownedCount, 2);
    }
}

// ---- Furniture ----

TEST_F(RoomServiceTest, FurnitureIsNewUntilItIsPlacedAndTheNewestCopyIsRemovedFirst) {
    start();
    furnishings()->purchase({Stool, Stool, Stool});
    EXPECT_TRUE(furnishings()->getFurnitureDTO(Stool)->isNew);
    auto oldest = *furnishings()->getUnusedPlayerFurnitureEntity(Stool);
    rooms()->putFurniture(oldest);
    furnishings()->purchase(Stool);
    start();
    EXPECT_FALSE(furnishings()->getFurnitureDTO(Stool)->isNew);

    EXPECT_THAT(furnishings()->deleteFurniture({{Stool, 2}}), ElementsAre(oldest.id + 3, oldest.id + 2));
    EXPECT_FALSE(furnishings()->getFurnitureDTO(Stool)->isNew);
    MakeOverItemDTO item(*furnishings()->getFurnitureDTO(Stool));
    rooms()->sellMakeOverItem(item);
    rooms()->sellMakeOverItem(item);  // does nothing: the last stool is in use
    EXPECT_EQ(item.furniture.ownedCount, 1);
    EXPECT_EQ(furnishings()->deleteFurniture({{Stool, 2}}).size(), 1u);
    start();
    EXPECT_TRUE(furnishings()->getFurnitureDTO(Stool)->isNew);
}

TEST_F(RoomServiceTest, ThePreviewOfFurnitureShowsEachSeatWithOneVisitor) {
    for (const char* seat : {"F", "F", "F"}) addVisitor(Stool, seat);
    addVisitor(Sofa, "F");
    addVisitor(Sofa, "F")["sample_pos"] = "1";
    start();
    EXPECT_THAT(furnishings()->getSampleFurnitureCharaDtoList(Stool), SizeIs(1));
    auto onSofa = furnishings()->getSampleFurnitureCharaDtoList(Sofa);
    ASSERT_THAT(onSofa, SizeIs(1));
    EXPECT_EQ(onSofa[0].charaId, 6);
}

TEST(SeatsTest, EachSeatRuleAllowsItsOwnSeats) {
    FurnitureEntity sofa;
    sofa.pos_count_f = 2;
    sofa.pos_count_b = 1;
    const struct {
        const char* rule;
        std::set<int> seats;
    } cases[] = {{"F", {1, 2}}, {"B", {10}}, {"R", {1, 2, 10}}, {"10,0,11", {10}}, {"2,x", {2}}, {"", {}}};
    for (auto& [rule, expected] : cases) {
        Seats seats{FurnitureDTO(sofa)};
        std::set<int> taken;
        while (int seat = seats.take(rule)) EXPECT_TRUE(taken.insert(seat).second) << rule;
        EXPECT_EQ(taken, expected) << rule;
    }
}

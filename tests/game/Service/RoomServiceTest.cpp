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

// A player with 20,000 yen, a bench in the first room, and a traveller who comes whenever possible.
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

    // Starts or restarts the game; the player's data is read back from the database.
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
    static VisitCharaDTO visit(int piece) { return rooms()->getVisitCharaDtoList(piece).at(0); }

    int bench = 0;
};

}  // namespace

// ---- Visits ----

TEST_F(RoomServiceTest, AVisitTakesMoneyAndBringsLoveWhenItEnds) {
    start();
    const long now = getNow();
    rooms()->updateVisitPlan(now);
    EXPECT_EQ(visit(bench).visitAt, now + 60);
    EXPECT_EQ(visit(bench).leaveAt, now + 5460);
    rooms()->updateVisitPlan(now + 5459);
    start();
    EXPECT_EQ(visit(bench).leaveAt, now + 5460);
    EXPECT_EQ(player().yen, 20000);

    wait(5460);
    rooms()->updateVisitPlan(now + 5460);
    EXPECT_EQ(rowById<PlayerCharaEntity>(1)->love_rate, 30) << "also if the game ends now";
    start();
    EXPECT_EQ(player().yen, 6500);
    EXPECT_EQ(game()->getPlayerCharaInfo(1).love_rate, 30);
    EXPECT_EQ(visit(bench).unVisitfactor, int(UnVisitFactor::NoMoney));
    EXPECT_EQ(visit(bench).nextCheckAt, now + 5760);
    EXPECT_FALSE(rooms()->hasVisitCharaHistoryList(2));
    auto told = rooms()->getVisitCharaHistoryList(1);
    ASSERT_THAT(told, SizeIs(1));
    EXPECT_EQ(told[0].yen, 13500);
    EXPECT_EQ(told[0].earnedLoveRate, 30);
    start();
    EXPECT_THAT(rooms()->getVisitCharaHistoryList(1), IsEmpty());
}

TEST_F(RoomServiceTest, LoveGrowsByTheMinute) {
    master["room_param"][0]["love_rate_max_at_once"] = "999";
    const struct {
        const char *minutes, *rate;
        int love;
    } cases[] = {{"60", "1", 61}, {"30", "0.5", 16}, {"1", "1", 1}};
    for (auto& [minutes, rate, love] : cases) {
        RowMap& friendly = master["visit_chara"][0];
        friendly["visit_time_min"] = friendly["visit_time_max"] = minutes;
        friendly["add_love_rate"] = rate;
        friendly["steal_money_rate"] = "0";  // a visit may be free
        start();
        int before = game()->getPlayerCharaInfo(1).love_rate;
        rooms()->updateVisitPlan();
        wait(60 + 60 * std::stoi(minutes));
        rooms()->updateVisitPlan();
        EXPECT_EQ(game()->getPlayerCharaInfo(1).love_rate - before, love) << minutes;
        wait(100000);
    }
}

TEST_F(RoomServiceTest, ThePlayerIsToldOfTheLatestVisitsAndOfTheLoveThatWasAdded) {
    constexpr int visits = 120, most = 100;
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
    EXPECT_THAT(allRows<PlayerVisitCharaHistoryEntity>(), SizeIs(2 * most)) << "who never asks stores no more either";
    auto told = rooms()->getVisitCharaHistoryList(1);
    ASSERT_THAT(told, SizeIs(most));
    EXPECT_EQ(told.back().leaveAt, last);
    EXPECT_THAT(told, Each(Field(&VisitCharaHistoryDTO::earnedLoveRate, 0)));
    EXPECT_FALSE(rooms()->hasVisitCharaHistoryList(1)) << "nor are the earlier ones kept";
}

TEST_F(RoomServiceTest, WhoseSeatIsTakenAwayByNewTablesLeavesAtOnce) {
    start();
    rooms()->updateVisitPlan();
    wait(60);
    EXPECT_TRUE(rooms()->hasVisitCharaInStay(1));
    master["furniture"][Bench - 1]["pos_count_f"] = "0";
    start();
    EXPECT_FALSE(rooms()->hasVisitCharaInStay(1));
}

TEST_F(RoomServiceTest, AVisitIsAsLongAsTheMoneyLasts) {
    master["visit_chara"][0]["steal_money_rate"] = "1";  // 60 a minute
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
        VisitCharaDTO planned = visit(bench);
        long minutes = (planned.leaveAt - planned.visitAt) / 60;
        EXPECT_LE(minutes, longest) << yen;
        EXPECT_GE(minutes, longest == 0 ? 0 : std::stol(shortest)) << yen;
        EXPECT_EQ(planned.unVisitfactor, int(longest == 0 ? UnVisitFactor::NoMoney : UnVisitFactor::None)) << yen;
    }
}

TEST_F(RoomServiceTest, AVisitTakesAndTellsNoMoreThanThereIs) {
    master["visit_chara"][0]["steal_money_rate"] = "0.07";  // 4.2 a minute, and planned with 4
    start();
    player().yen = 360;
    rooms()->updateVisitPlan(getNow());
    rooms()->updateVisitPlan(visit(bench).leaveAt);
    EXPECT_EQ(player().yen, 0);
    EXPECT_EQ(rooms()->getVisitCharaHistoryList(1).at(0).yen, 360);
}

TEST_F(RoomServiceTest, AllVisitorsTogetherCostNoMoreThanThereIs) {
    start();
    const std::vector benches{bench, place(Bench), place(Bench)};
    rooms()->updateVisitPlan();  // a visit takes 13,500 yen
    EXPECT_EQ(std::ranges::count_if(benches, [](int piece) { return visit(piece).visitAt > 0; }), 1);
}

TEST_F(RoomServiceTest, ASetComesTogetherOrNotAtAll) {
    master["visit_chara"].clear();
    for (int i = 0; i < 3; ++i) addVisitor(Bench, "F", "1");
    start();
    player().yen = 1'000'000;
    rooms()->updateVisitPlan();
    EXPECT_THAT(rooms()->getVisitCharaDtoList(bench),
                Each(AllOf(Field(&VisitCharaDTO::visitAt, 0),
                           Field(&VisitCharaDTO::unVisitfactor, int(UnVisitFactor::NoSeat)))));

    master["visit_chara"][2]["position"] = "B";
    start();
    wait(300);
    rooms()->updateVisitPlan();
    EXPECT_GT(visit(bench).visitAt, getNow());
    EXPECT_THAT(rooms()->getVisitCharaDtoList(bench), Each(Field(&VisitCharaDTO::visitAt, visit(bench).visitAt)));
    rooms()->kickOutChara(visit(bench));
    EXPECT_THAT(rooms()->getVisitCharaDtoList(bench), Each(Field(&VisitCharaDTO::visitAt, 0)));
}

TEST_F(RoomServiceTest, ASetComesWithoutWhomOnlyANewerAppCanShow) {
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

TEST_F(RoomServiceTest, WhoCameAloneStaysWhenASetIsSentAway) {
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

TEST_F(RoomServiceTest, WhoWasSentAwayDoesNotComeStraightBack) {
    start();
    rooms()->updateVisitPlan();
    wait(60);
    rooms()->kickOutChara(visit(bench));
    for (long seconds : {0, 299, 1}) {
        EXPECT_EQ(visit(bench).visitAt, 0);
        wait(seconds);
        rooms()->updateVisitPlan();
    }
    EXPECT_GT(visit(bench).visitAt, getNow());
}

TEST_F(RoomServiceTest, WhoComesMeanwhileDoesNotChangeTheNextThrow) {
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

TEST_F(RoomServiceTest, FurnitureForOnePartyHasOnlyOne) {
    addVisitor(Stool, "F");
    addVisitor(Stool, "F");
    master["room_param"][0]["sub_chara_visit_rate"] = "100";
    start();
    player().yen = 1'000'000;
    int stool = place(Stool);
    int visits = 0;
    for (int pass = 0; pass < 20; ++pass) {
        rooms()->updateVisitPlan();
        int parties = 0;
        for (auto& visit : rooms()->getVisitCharaDtoList(stool)) parties += visit.validateVisitPlan(getNow());
        EXPECT_LE(parties, 1);
        visits += parties;
        wait(900);
    }
    EXPECT_GT(visits, 0);
}

TEST_F(RoomServiceTest, ASubCharaIsSentAwayForOneReward) {
    master["room_param"][0]["sub_chara_visit_rate"] = "100";
    master["visit_chara"][0]["visit_room_rate"] = "-1";
    start();
    rooms()->updateVisitPlan();
    ASSERT_EQ(visit(bench).sub_chara_id, 1);
    long arrival = visit(bench).visitAt;
    EXPECT_THAT(rooms()->getLocalPushSubCharaInfo(arrival - 1), ElementsAre(Pair("Raccoon", arrival)));
    rooms()->addLoveRateByStroke(visit(bench));
    EXPECT_FALSE(visit(bench).isLoveFilled);

    const VisitCharaDTO guest = visit(bench);
    VisitCharaDTO earlier = guest;
    earlier.visitAt -= 3600;
    EXPECT_EQ(rooms()->kickOutSubChara(earlier), 0) << "a popup that was left open does not hit the next guest";
    EXPECT_EQ(rooms()->kickOutSubChara(guest), 500);
    master["room_param"][0]["sub_chara_visit_rate"] = "-1";
    master["visit_chara"][0]["visit_room_rate"] = "100";
    GameManager::destroy();  // the app is killed
    startGame();
    EXPECT_EQ(player().yen, 20500);
    EXPECT_EQ(rooms()->kickOutSubChara(guest), 0);
    EXPECT_EQ(player().yen, 20500);
    rooms()->updateVisitPlan();
    EXPECT_GT(visit(bench).visitAt, 0) << "the traveller whose place it was need not wait";
}

TEST_F(RoomServiceTest, ASubCharaWhoStaysCostsItsPriceAndTheNextOneWaits) {
    master["room_param"][0]["sub_chara_visit_rate"] = "100";
    master["visit_chara"][0]["visit_room_rate"] = "-1";
    start();
    player().yen = 199;
    rooms()->updateVisitPlan();
    EXPECT_FALSE(visit(bench).isSubChara()) << "there is too little to take";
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
    EXPECT_FALSE(visit(bench).isSubChara());
    wait(10);
    rooms()->updateVisitPlan();
    EXPECT_TRUE(visit(bench).isSubChara());
    const int second = place(Bench);
    rooms()->updateVisitPlan();
    EXPECT_FALSE(visit(second).isSubChara()) << "a room has at most one";
}

TEST_F(RoomServiceTest, ASubCharaStaysInThePlaceOfATravellerWhoDoesNotComeYet) {
    master["room_param"][0]["sub_chara_visit_rate"] = "100";
    master["visit_chara"][0]["unlock_love_rate"] = "50";
    start();
    rooms()->updateVisitPlan();
    wait(60);
    rooms()->updateVisitPlan();
    EXPECT_TRUE(visit(bench).isSubChara());
    EXPECT_EQ(player().yen, 20000) << "the player has had no time to send her away";
}

TEST_F(RoomServiceTest, NobodyPaysForAVisitorWhomThisAppCannotShow) {
    for (auto [column, unknown] : {std::pair{"clothes_id", "99"}, {"csb_name", "of_a_newer_app.csb"}}) {
        RowMap visitor = master["visit_chara"][0];
        std::swap(visitor, master["visit_chara"][0]);
        master["visit_chara"][0][column] = unknown;
        start();
        for (int visit = 0; visit < 3; ++visit) {
            rooms()->updateVisitPlan();
            wait(10'000);
        }
        EXPECT_EQ(player().yen, 20000) << column;
        std::swap(visitor, master["visit_chara"][0]);
    }
}

TEST_F(RoomServiceTest, WhoIsInTheRoomStaysWhileHerFilesAreFetchedAgain) {
    start();
    rooms()->updateVisitPlan();
    const VisitCharaDTO visitor = visit(bench);
    wait(60);
    master["visit_chara"][0]["csb_name"] = "lost.csb";
    start();
    rooms()->updateVisitPlan();
    EXPECT_EQ(visit(bench).leaveAt, visitor.leaveAt);
    EXPECT_EQ(player().yen, 20000);
}

TEST_F(RoomServiceTest, ALockedRoomIsLeftAtOnceAndForNothing) {
    start();
    rooms()->updateVisitPlan();
    wait(60);
    EXPECT_TRUE(rooms()->hasVisitCharaInStay(1));
    rooms()->lockRoom(1);
    rooms()->lockRoom(2);  // which the player does not have
    master["room_param"][0]["sub_chara_visit_rate"] = "100";
    start();
    wait(1000);
    rooms()->updateVisitPlan();
    EXPECT_TRUE(rooms()->isRoomLocked(1));
    EXPECT_FALSE(rooms()->isRoomLocked(2));
    EXPECT_EQ(visit(bench).visitAt, 0);
    EXPECT_EQ(player().yen, 20000);
    EXPECT_FALSE(rooms()->hasVisitCharaHistoryList(1));
    rooms()->unlockRoom(1);
    EXPECT_GE(visit(bench).visitAt, getNow());
}

TEST_F(RoomServiceTest, NobodyIsCarriedIntoALockedRoom) {
    start();
    game()->addPlayerRoomInfoList(2);
    rooms()->lockRoom(2);
    rooms()->updateVisitPlan();
    auto piece = *furnishings()->getPlayerFurnitureEntity(bench);
    piece.room_id = 2;
    rooms()->putFurniture(piece);
    start();
    EXPECT_EQ(visit(bench).visitAt, 0);
}

TEST_F(RoomServiceTest, NobodyVisitsAPieceThatWasSoldWhileThePlayerHeldIt) {
    start();
    auto piece = *furnishings()->getPlayerFurnitureEntity(bench);
    rooms()->popFurniture(piece);
    furnishings()->sell(Bench);
    rooms()->putFurniture(piece);
    EXPECT_THAT(rooms()->getVisitCharaDtoList(bench), SizeIs(0));
}

TEST_F(RoomServiceTest, ASubCharaIsNotCarriedToAnother) {
    master["room_param"][0]["sub_chara_visit_rate"] = "100";
    master["visit_chara"][0]["visit_room_rate"] = "-1";
    start();
    game()->addPlayerRoomInfoList(2);
    const int other = place(Bench, 2);
    rooms()->updateVisitPlan();
    ASSERT_TRUE(visit(bench).isSubChara() && visit(other).isSubChara());
    auto piece = *furnishings()->getPlayerFurnitureEntity(bench);
    for (int room : {1, 2}) {  // shifted in its own room, and carried to the other one
        piece.room_id = room;
        rooms()->putFurniture(piece);
        EXPECT_EQ(visit(bench).isSubChara(), room == 1);
        EXPECT_TRUE(visit(other).isSubChara());
    }
}

TEST_F(RoomServiceTest, TheDeviceTellsOfDiceAndGuestsToWhoWantsIt) {
    master["word_param"] = {{{"id", "1"}, {"noti_dice", "Dice"}, {"noti_sub_chara", "#sub! It is #sub"}}};
    master["room_param"][0]["sub_chara_visit_rate"] = "100";
    master["visit_chara"][0]["visit_room_rate"] = "-1";
    std::vector<std::pair<long, std::string>> told;
    standIn("onRegisterNotificationOnce", [&](auto& arguments) {
        told.emplace_back(static_cast<long>(std::get<float>(arguments[0])), std::get<std::string>(arguments[1]));
        return engine::JavaValue();
    });
    standIn("onCancelAll", [&](auto&) {
        told.clear();
        return engine::JavaValue();
    });
    start();
    rooms()->updateVisitPlan();
    const long arrival = visit(bench).visitAt;
    wait(arrival - getNow() - 5);
    player().dice_count_fully_recovered_at = getNow() + 90;
    for (bool isWanted : {false, true, true}) {  // at the end she only looks in, and no server has answered
        player().enable_noti_dice = player().enable_noti_enemy_chara = isWanted;
        common()->registLocalPush();
    }
    EXPECT_THAT(told, ElementsAre(Pair(90, "Dice"), Pair(5, "Raccoon! It is Raccoon")));
}

TEST_F(RoomServiceTest, AVisitorIsReportedUntilThePlayerLooks) {
    start();
    std::vector<bool> told;
    engine::EventListener listener(GameEvent::charaCameToRoom, [&](bool isWaiting) { told.push_back(isWaiting); });
    rooms()->updateVisitPlan();
    rooms()->startMonitoringVisitChara();
    engine::step(1);
    EXPECT_THAT(told, ElementsAre());
    EXPECT_THAT(rooms()->getLocalPushNewCharaInfo(getNow()), ElementsAre(visit(bench).visitAt));
    wait(60);
    engine::step(1);
    engine::step(1);
    EXPECT_THAT(told, ElementsAre(true));
    rooms()->stopMonitoringVisitChara();
    rooms()->startMonitoringOtherRoomVisitChara();
    engine::step(1);
    EXPECT_THAT(told, ElementsAre(true));
    player().current_room_id = 2;
    engine::step(1);
    EXPECT_THAT(told, ElementsAre(true, true));
    rooms()->updateVisitCharaNotifiedIfIsStay(1);
    engine::step(1);
    EXPECT_THAT(told, ElementsAre(true, true, false));
}

TEST_F(RoomServiceTest, ALookIntoOneRoomLeavesTheNewsOfTheOthers) {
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
    EXPECT_EQ(visit(bench).visitAt, 0);
    rooms()->updateTutorialVisitPlan();
    EXPECT_TRUE(visit(bench).isInStay(getNow()));
    EXPECT_TRUE(game()->_playerClothesMap.has(1));
}

TEST_F(RoomServiceTest, ATrialOfThePlanningLeavesNothing) {
    start();
    rooms()->updateVisitPlan();
    long planned = visit(bench).visitAt;
    auto results = rooms()->testVisitPlan(4 * 3600, 60, 0, 0);
    ASSERT_THAT(results, SizeIs(1));
    EXPECT_THAT(results[0].visits, SizeIs(1));
    EXPECT_GT(results[0].unVisitFactors[int(UnVisitFactor::NoMoney)], 10);
    start();
    EXPECT_EQ(visit(bench).visitAt, planned);
    EXPECT_EQ(player().yen, 20000);
    EXPECT_FALSE(rooms()->hasVisitCharaHistoryList(1));
    EXPECT_EQ(game()->getPlayerCharaInfo(1).love_rate, 0);
}

// ---- Presents ----

TEST_F(RoomServiceTest, PresentsComeOnceAndInTheOrderOfLove) {
    master["present"] = {{{"id", "1"}, {"chara_id", "1"}, {"love_rate", "10"}},
                         {{"id", "2"}, {"chara_id", "1"}, {"love_rate", "30"}},
                         {{"id", "3"}, {"chara_id", "1"}, {"love_rate", "20"}},
                         {{"id", "4"}, {"chara_id", "2"}, {"love_rate", "0"}}};
    start();
    auto given = [] {
        std::vector<int> ids;
        for (auto& present : rooms()->getGivePresentList(1)) ids.push_back(present.id);
        return ids;
    };
    game()->findPlayerChara(1)->love_rate = 25;
    EXPECT_THAT(given(), ElementsAre(1, 3));
    rooms()->saveRecievedPresent(rooms()->getGivePresentList(1)[0]);
    EXPECT_THAT(given(), ElementsAre(3));
    game()->findPlayerChara(1)->love_rate = 30;
    EXPECT_THAT(given(), ElementsAre(3, 2));

    EXPECT_THAT(rooms()->getGivePresentListOfRoom(1), IsEmpty());
    rooms()->updateVisitPlan();
    wait(60);
    EXPECT_THAT(rooms()->getGivePresentListOfRoom(1), SizeIs(1));  // the other one is not here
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

TEST_F(RoomServiceTest, APosterHangsOnceAlsoWhenItsSpareCopyIsSoldWhileThePlayerHoldsIt) {
    start();
    using enum RoomService::PosterPosType;
    game()->addPlayerRoomInfoList(2);
    game()->_playerPosterMap.add({.id = 1, .isPurchased = true, .count = 2});
    for (int room : {1, 2}) rooms()->putPoster(room, 1, First, false);
    MakeOverItemDTO poster = *rooms()->getPosterInfo(1);
    rooms()->releasePoster(1);
    rooms()->sellMakeOverItem(poster);
    rooms()->putPoster(1, 1, Second, true);
    EXPECT_EQ(rooms()->getInUseCount(poster), 1);
}

TEST_F(RoomServiceTest, ThePieceInTheCurrentRoomIsTheOneToMove) {
    start();
    game()->addPlayerRoomInfoList(2);
    const int other = place(Bench, 2);
    const MakeOverItemDTO item(*furnishings()->getFurnitureDTO(Bench));
    for (auto [room, piece] : {std::pair{1, bench}, {2, other}}) {
        rooms()->enterRoom(room);
        EXPECT_EQ(rooms()->getRoomStartWithDeployModeTarget(item).id, piece);
    }
}

TEST_F(RoomServiceTest, ARoomKeepsWhatThePlayerMadeOfIt) {
    start();
    using enum RoomService::PosterPosType;
    const std::function<void()> changes[] = {
        [] { rooms()->changeRoomName(1, "a'b"); },      [] { rooms()->putPoster(1, 2, First, false); },
        [] { rooms()->putPoster(1, 2, Second, true); }, [] { rooms()->changeBg(1, 2); },
        [] { rooms()->putPoster(1, 1, First, false); }, [] { rooms()->popPoster(1, First); }};
    for (const auto& change : changes) {
        change();
        start();  // each is stored by itself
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

TEST_F(RoomServiceTest, VisitorsGoWithTheirFurniture) {
    start();
    game()->addPlayerRoomInfoList(2);
    rooms()->updateVisitPlan();
    auto piece = *furnishings()->getPlayerFurnitureEntity(bench);
    piece.room_id = 2;  // carried over while they sit on it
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

TEST_F(RoomServiceTest, EachRecallIsCarriedOutOnce) {
    start();
    PlayerPurchaseEntity me;
    me.sid = "me";
    PlayerDAO<PlayerPurchaseEntity>::getInstance()->insertMultipleRecords({me}, true);
    furnishings()->purchase({Stool, Stool, Stool, Sofa, Sofa, Sofa});
    auto recall = [&](const char* id, const char* sid, const char* item) {
        master["item_recall"].push_back(
            {{"id", id}, {"recall_id", id}, {"sid", sid}, {"item_id", item}, {"count", "1"}});
    };
    recall("1", "me", "100002");
    recall("2", "me", "100003");
    recall("3", "other", "100003");
    recall("4", "me", "99999");  // codes of no thing for a room
    recall("5", "me", "399999");
    recall("6", "me", "400002");
    for (int run = 0; run < 2; ++run) {
        start();
        EXPECT_EQ(furnishings()->getFurnitureDTO(Stool)->ownedCount, 2);
        EXPECT_EQ(furnishings()->getFurnitureDTO(Sofa)->ownedCount, 2);
    }
}

// ---- Furniture ----

TEST_F(RoomServiceTest, FurnitureIsNewUntilItIsPlacedAndGoesNewestFirst) {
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
    rooms()->sellMakeOverItem(item);  // the last one is in use
    EXPECT_EQ(item.furniture.ownedCount, 1);
    EXPECT_EQ(furnishings()->deleteFurniture({{Stool, 2}}).size(), 1u);
    start();
    EXPECT_TRUE(furnishings()->getFurnitureDTO(Stool)->isNew);
}

TEST_F(RoomServiceTest, APreviewSeatsOnePartyAndNobodyTwice) {
    for (const char* seat : {"F", "F", "F"}) addVisitor(Stool, seat);
    addVisitor(Sofa, "F");
    addVisitor(Sofa, "F")["sample_pos"] = "1";
    start();
    EXPECT_THAT(furnishings()->getSampleFurnitureCharaDtoList(Stool), SizeIs(1));
    auto onSofa = furnishings()->getSampleFurnitureCharaDtoList(Sofa);
    ASSERT_THAT(onSofa, SizeIs(1));
    EXPECT_EQ(onSofa[0].charaId, 6);
}

TEST(SeatsTest, EachRuleHasItsSeats) {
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

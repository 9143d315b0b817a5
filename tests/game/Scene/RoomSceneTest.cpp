#include "Scene/Room/RoomScene.h"
#include "Csb/RoomScene/CSPopupRC01.h"
#include "DataModel/Game/PlayerEntity.h"
#include "DataModel/Party/CharaDTO.h"
#include "DataModel/Party/PlayerClothesEntity.h"
#include "DataModel/Room/PlayerPresentEntity.h"
#include "DataModel/Room/PlayerRoomEntity.h"
#include "DataModel/Room/RoomParamEntity.h"
#include "Element/Room/RMGimmick.h"
#include "GameEvents.h"
#include "Native/EveryplayNativeBridge.h"
#include "SampleGame.h"
#include "SampleWeek.h"
#include "Service/Album/ARService.h"
#include "Service/Album/AlbumService.h"
#include "Service/Event/EventService.h"
#include "Service/Room/FurnitureService.h"
#include "Service/Shop/ShopService.h"
#include "Utils/TimeUtil.h"
#include "Visit.h"
#include "engine/base/Clock.h"
#include "engine/draw/Sprite.h"
#include "engine/io/Files.h"
#include "engine/platform/Driver.h"
#include "engine/platform/Java.h"
#include "engine/platform/System.h"
#include "engine/ui/ListView.h"
#include "engine/ui/Text.h"
#include "tests/Finger.h"
#include "tests/server/SampleServer.h"

using namespace engine;

namespace {

// Somebody who has played through the tutorial and owns a bench.
class RoomSceneTest : public SampleGame {
protected:
    RoomSceneTest() {
        game()->_playerEntity->tutorial_phase = TutorialPhase::Finished;
        game()->_playerEntity->yen = 100'000;
        game()->savePlayerData();
        furnishings()->purchase(bench);
    }

    void enter(RoomScene::StartType start = RoomScene::StartType::Ordinary, const MakeOverItemDTO& item = {}) {
        auto entry = SceneStackInfo(SceneType::Room, TransitionPW::Type::Cut, start, item);
        SampleGame::enter(entry);
        player.scene("RoomScene").wait(0.5);
    }
    static PlayerFurnitureEntity piece() { return furnishings()->getPlayerFurnitureEntityList().begin()->second; }
    void putBench(int room = 1) {
        PlayerFurnitureEntity placed = piece();
        placed.room_id = room;
        placed.x = 5;
        placed.y = 2;
        game()->getRoomSvc()->putFurniture(placed);
    }
    static std::vector<VisitCharaDTO> visitors() {
        auto visits = game()->getRoomSvc()->getVisitCharaDtoList(piece().id);
        std::erase_if(visits, [](auto& visit) { return !visit.isInStay(PWUtils::TimeUtil::getNow()); });
        return visits;
    }
    // The first of the travellers sits on the bench for that long, or a guest in her place. The second comes later.
    void invite(int subCharaId = 0, long seconds = 600, long secondComesIn = 100'000) {
        PlayerVisitCharaEntity visit;
        visit.id = visit.room_id = visit.position = 1;
        visit.player_furniture_id = piece().id;
        visit.visit_chara_id = 11;
        visit.sub_chara_id = subCharaId;
        visit.visitAt = PWUtils::TimeUtil::getNow() - 1;
        visit.leaveAt = visit.visitAt + seconds;
        PlayerVisitCharaEntity second = visit;
        second.id = second.position = 2;
        second.visit_chara_id = 12;
        second.sub_chara_id = 0;
        second.visitAt += secondComesIn;
        second.leaveAt += secondComesIn;
        PlayerDAO<PlayerVisitCharaEntity>::getInstance()->insertMultipleRecords({visit, second}, true);
        start();
    }

    void pickUpBench() { finger.down(node("//POS_1")->toWorld(Vec2{}), 0.6f); }
    void stroke(float seconds = 0.3f) {
        player.drag({220, 560}, {420, 560}, seconds).drag({420, 560}, {220, 560}, seconds).wait(0.6);
    }

    static Node* node(const std::string& path) { return need(runningScene(), path); }
    static RoomDragLayer* dragLayer() { return findByType<RoomDragLayer>(); }

    static constexpr int bench = 1;
    Finger finger;
    Driver player;
};

constexpr Vec2 drawer{76, 968}, floor{320, 640};

TEST_F(RoomSceneTest, FurnitureStaysWhereThePlayerPutsIt) {
    enter();
    player.tap("//btn_placement").wait(1.5).drag(drawer, floor).wait(1);
    PlayerFurnitureEntity placed = piece();
    EXPECT_TRUE(placed.isInUse);
    EXPECT_EQ(placed.room_id, 1);

    player.tap("//btn_Return").wait(1);
    start();
    enter();
    EXPECT_EQ(piece().isInUse, true);
    EXPECT_EQ(piece().x, placed.x);
    EXPECT_EQ(piece().y, placed.y);
    player.see("//POS_1");
}

TEST_F(RoomSceneTest, FurnitureStaysInFrontOfAWallpaperThatIsTooSmall) {
    putBench();
    change<BgEntity>("image = 'room/poster_1_L.png'", "id = 1");
    enter();
    EXPECT_TRUE(piece().isInUse);
}

// An older version let a bench stand with one seat beside the room.
TEST_F(RoomSceneTest, ABenchThatHungOutOfTheRoomMovesInsideOrIntoTheDrawer) {
    furnishings()->purchase(bench);
    const int neighbour = furnishings()->getPlayerFurnitureEntityList().rbegin()->first;
    for (auto [column, isFree] : {std::pair{3, true}, {2, false}}) {
        for (auto [id, x] : {std::pair{piece().id, 0}, {neighbour, column}}) {
            PlayerFurnitureEntity placed{id, 1, bench, true, x, 8};
            rooms()->putFurniture(placed);
        }
        invite();
        enter();
        EXPECT_EQ(piece().isInUse, isFree);
        EXPECT_EQ(visitors().size(), isFree ? 1 : 0);
        EXPECT_TRUE(furnishings()->getPlayerFurnitureEntity(neighbour)->isInUse);
        if (isFree) player.tap("//chara/collision").see("//CSPopupRC01");
    }
}

TEST_F(RoomSceneTest, APressLongEnoughTakesFurnitureOffItsPlace) {
    putBench();
    enter(RoomScene::StartType::Placement);
    auto press = [this](float seconds, Vec2 way) {
        finger.down(node("//POS_1")->toWorld(Vec2{}), seconds);
        finger.moveTo(finger.place + way);
        finger.up(1);
    };
    PlayerFurnitureEntity before = piece();
    press(0.4f, {0, 180});
    EXPECT_EQ(piece().y, before.y) << "only touched";
    press(0.6f, {0, 180});
    EXPECT_EQ(piece().y, before.y + 3);
    press(0.6f, {400, 0});
    EXPECT_EQ(piece().y, before.y + 3) << "there is no floor, so it goes back to its place";
    EXPECT_TRUE(piece().isInUse);
    press(0.6f, {0, -600});
    EXPECT_FALSE(piece().isInUse) << "dropped into the drawer";
}

TEST_F(RoomSceneTest, APhoneCallLetsGoOfAPieceWhereItIsHeld) {
    putBench();
    enter(RoomScene::StartType::Placement);
    const int before = piece().y;
    pickUpBench();
    finger.moveTo(finger.place + Vec2{0, 180});
    player.background(60);
    EXPECT_EQ(piece().y, before + 3);
    finger.moveTo(finger.place - Vec2{0, 180});
    finger.up(1);
    EXPECT_EQ(piece().y, before + 3) << "the finger has begun nothing new";
}

TEST_F(RoomSceneTest, OnlyTheFingerThatTakesAThingCarriesIt) {
    constexpr Vec2 cell{76, 168};
    Finger thumb{1};
    for (bool isThumbFirst : {true, false}) {
        enter(RoomScene::StartType::Placement);
        if (isThumbFirst) thumb.down({600, 900});
        finger.down(cell);
        if (!isThumbFirst) thumb.down({600, 900});
        finger.moveTo({320, 500});
        ASSERT_TRUE(dragLayer()->isDragging());
        EXPECT_LT(dragLayer()->getDragged()->position().distance(finger.place), 1);
        thumb.moveTo({590, 890});
        thumb.up();
        EXPECT_TRUE(dragLayer()->isDragging());
        finger.up(1);
        EXPECT_TRUE(piece().isInUse);

        thumb.down({600, 900});
        pickUpBench();
        thumb.moveTo({590, 890});
        finger.moveTo({320, 100});
        finger.up(1);
        thumb.up();
        EXPECT_FALSE(piece().isInUse);
    }
}

TEST_F(RoomSceneTest, ATouchDoesNotStopTheRoomFromZoomingOut) {
    putBench();
    enter();
    player.tap(320, 400).tap(320, 400).wait(1).tap("//btn_placement").wait(0.4).tap(320, 400).wait(1);
    pickUpBench();
    finger.up(1);
    EXPECT_EQ(std::pair(piece().x, piece().y), std::pair(5, 2));
}

TEST_F(RoomSceneTest, BackDuringAFlightLetsThePieceArrive) {
    for (auto [way, stays] : {std::pair{Vec2{400, 0}, true}, {Vec2{0, -400}, false}}) {
        putBench();
        enter(RoomScene::StartType::Placement);
        pickUpBench();
        finger.moveTo(finger.place + way);
        finger.up(0.1f);
        player.tap("//btn_Return").wait(1).tap("//btn_placement").wait(1);
        EXPECT_EQ(piece().isInUse, stays);
        EXPECT_EQ(std::pair(piece().x, piece().y), std::pair(5, 2));
        EXPECT_EQ(node("//node_drawer//message")->opacity(), 0);
    }
}

TEST_F(RoomSceneTest, TheWayBackPlacesAPieceFromAnotherRoomWhereItIsSeen) {
    for (float later : {0.1f, 1.f}) {
        putBench(2);
        enter(RoomScene::StartType::PlacementWithItem, MakeOverItemDTO(*furnishings()->getFurnitureDTO(bench)));
        finger.down(dragLayer()->getDragged()->boundingBox().centre());
        finger.moveTo({900, 600});
        finger.up(later);
        EXPECT_EQ(piece().room_id, 2) << "there is no floor, so it flies back and floats again";
        player.tap("//btn_Return").wait(1).see("//POS_1");
        EXPECT_EQ(piece().room_id, 1) << later;
    }
}

TEST_F(RoomSceneTest, APieceFromAnotherRoomCanBePutAway) {
    putBench(2);
    enter(RoomScene::StartType::PlacementWithItem, MakeOverItemDTO(*furnishings()->getFurnitureDTO(bench)));
    finger.down(dragLayer()->getDragged()->boundingBox().centre());
    finger.moveTo({320, 290});
    finger.up(1);
    EXPECT_FALSE(piece().isInUse);
}

TEST_F(RoomSceneTest, AFullRoomLeavesAPieceInTheOtherOne) {
    constexpr int plant = 2;
    putBench(2);
    for (int cell = 0; cell < 36; ++cell) {  // what does not fit goes back into the drawer
        furnishings()->purchase(plant);
        PlayerFurnitureEntity placed = *furnishings()->getUnusedPlayerFurnitureEntity(plant);
        placed.room_id = 1;
        placed.x = cell % 4 * 2 + 1;
        placed.y = cell / 4;
        game()->getRoomSvc()->putFurniture(placed);
    }
    enter(RoomScene::StartType::PlacementWithItem, MakeOverItemDTO(*furnishings()->getFurnitureDTO(bench)));
    player.tap("//btn_Return").wait(1);
    EXPECT_TRUE(piece().isInUse);
    EXPECT_EQ(piece().room_id, 2);
}

TEST_F(RoomSceneTest, ASecondPieceIsOfferedBesideTheFirst) {
    furnishings()->purchase(bench);
    for (int placed : {1, 2}) {
        enter(RoomScene::StartType::PlacementWithItem, MakeOverItemDTO(*furnishings()->getFurnitureDTO(bench)));
        player.picture("offered.png").tap("//btn_Return").wait(1);
        EXPECT_EQ(furnishings()->getFurnitureDTO(bench)->inUseCount, placed);
    }
}

TEST_F(RoomSceneTest, APosterIsOfferedWhereItWouldHang) {
    constexpr int seaside = 7, highland = 8;
    game()->_playerEntity->ticket = 100;
    for (int poster : {seaside, highland}) shop()->purchaseByTicket(*game()->getRoomSvc()->getPosterInfo(poster));
    auto offer = [this](int poster) {
        enter(RoomScene::StartType::PlacementWithItem, *game()->getRoomSvc()->getPosterInfo(poster));
    };
    const PlayerRoomEntity* room = game()->_playerRoomList.find(1);
    offer(seaside);
    player.tap("//btn_Return").wait(1);
    EXPECT_EQ(room->poster_1_id, seaside);

    // The only frame is taken. Whoever puts the new poster away keeps the old one; otherwise it takes its place.
    offer(highland);
    finger.down(dragLayer()->getDragged()->boundingBox().centre());
    finger.moveTo({320, 290});
    finger.up(1);
    EXPECT_EQ(room->poster_1_id, seaside);
    EXPECT_EQ(need(runningScene(), "//poster_node")->opacity(), 255);
    offer(highland);
    player.tap("//btn_Return").wait(1);
    EXPECT_EQ(room->poster_1_id, highland);

    game()->_playerRoomList.find(1)->hasRoomExtended = true;
    offer(seaside);
    player.tap("//btn_Return").wait(1);
    EXPECT_EQ(room->poster_1_id, highland);
    EXPECT_EQ(room->poster_2_id, seaside);
}

TEST_F(RoomSceneTest, ASlantedFlickTakesAThingOutButNotOneAfterALongScroll) {
    for (int more = 2; more <= 6; ++more) furnishings()->purchase(more);
    enter(RoomScene::StartType::Placement);
    for (auto [steps, comesOut] : {std::pair{40, false}, {5, true}}) {
        finger.down({76, 168});
        finger.moveTo({196, 168}, steps);
        finger.moveTo({196, 230}, 2);
        EXPECT_EQ(dragLayer()->isDragging(), comesOut) << steps;
        finger.moveTo({76, 168});
        finger.up(1);
    }
}

TEST_F(RoomSceneTest, WallpapersAndPostersComeOutOfTheDrawerAndAllIsPutAway) {
    constexpr int candy = 2, seaside = 7;
    game()->_playerEntity->ticket = 100;
    shop()->purchaseByTicket(*game()->getRoomSvc()->getBgInfo(candy));
    shop()->purchaseByTicket(*game()->getRoomSvc()->getPosterInfo(seaside));
    putBench();
    auto room = [] { return *game()->_playerRoomList.find(1); };
    enter(RoomScene::StartType::Placement);
    player.tap("//btn_02").wait(1);
    auto cells = findByType<PageRing>()->getPageWidget()->children();
    finger.down(cells[static_cast<CSRoomFurniture*>(cells[0].get())->getDTO().bg.id == candy ? 0 : 1]->toWorld(Vec2{}));
    finger.moveTo({200, 280});
    EXPECT_EQ(need<CSRoomFurniture>(dragLayer(), "//bg")->getCsb()->color(), (Color{255, 0, 0}));
    finger.moveTo({320, 600});
    finger.up(1);
    EXPECT_EQ(room().bg_id, candy);

    player.tap("//btn_03").wait(1);
    auto hang = [&] {
        finger.down({76, 168});
        finger.moveTo({300, 600});
        finger.moveTo({510, 930});
        finger.up(1);
        EXPECT_EQ(room().poster_1_id, seaside);
    };
    hang();
    finger.down(node("//poster_node")->toWorld(Vec2{60, 60}), 0.6f);
    finger.moveTo({320, 200});
    finger.up(1);
    EXPECT_EQ(room().poster_1_id, 0) << "back in the drawer";
    hang();

    player.tap("//btn_PutAway").wait(1);
    player.tap("//btn_ok").wait(0.6).see("//message", "しまいました");
    EXPECT_EQ(room().poster_1_id, 0);
    EXPECT_EQ(room().bg_id, candy);
    EXPECT_FALSE(piece().isInUse);
}

TEST_F(RoomSceneTest, AWideRoomComesToMeetWhatIsHeldAtItsEdge) {
    game()->_playerRoomList.find(1)->hasRoomExtended = true;
    putBench();
    enter(RoomScene::StartType::Placement);
    auto scrolled = [] { return findByType<RoomBG>()->getCurrentScrollPos().x; };
    pickUpBench();
    finger.moveTo({630, finger.place.y});
    finger.moveTo({630, finger.place.y + 1}, 1);
    float stopped = scrolled();
    player.wait(0.5);
    EXPECT_EQ(scrolled(), stopped) << "the finger no longer goes to the right";
    finger.moveTo({632, finger.place.y}, 1);
    player.wait(1.5);
    EXPECT_EQ(scrolled(), -640);
    finger.moveTo({320, finger.place.y});
    finger.up(1);
    EXPECT_GT(piece().x, 8);
    player.tap("//btn_Return").wait(1).tap("//btn_camera").wait(1);
    player.tap("//btn_camera_pano").wait(1).see("//Goal_popup_BG");
}

TEST_F(RoomSceneTest, TheDrawerSlidesOutOfTheWayAndBack) {
    enter(RoomScene::StartType::Placement);
    auto* drawer = findByType<CSRoomPlacementMode>();
    drawer->slideDown();
    player.wait(0.5);
    EXPECT_LT(need(drawer, "//node")->position().y, -200);
    drawer->slideUp();
    player.wait(0.5);
    EXPECT_EQ(need(drawer, "//node")->position().y, 0);
}

TEST_F(RoomSceneTest, NothingOfTheRoomLiesUnderAMenuThatIsOpenFromTheStart) {
    game()->_playerEntity->yen = 0;
    enter();
    player.see("//text_ef", "お金がないと");
    player.tap("//btn_interior").scene("FurnitureListScene").wait(1).tap("//btn_Return").scene("RoomScene").wait(1);
    player.tap("//btn_menu").wait(1).tap("//btn_Config").wait(2).tap("//btn_Return").scene("RoomScene").wait(1);
    EXPECT_LT(node("//ways")->position().y, -100);
    EXPECT_FALSE(node("//node_room_chara_com")->isVisible());
}

TEST_F(RoomSceneTest, TwoTapsBesideTheMenuDoNoMoreThanCloseIt) {
    enter();
    player.tap("//btn_menu").wait(1);
    for (int tap = 0; tap < 2; ++tap) {
        finger.down(node("//node_btn_camera//btn_camera")->toWorld({20, 20}));
        finger.up(0.1);
    }
    player.wait(1).tap("//btn_menu").wait(1);
    EXPECT_TRUE(findByType<CSMenu>()->isOpen());
}

TEST_F(RoomSceneTest, HomeFoldsUpTheMenuAndShowsTheWayToTheOtherRooms) {
    enter();
    player.tap("//btn_menu").wait(1).tap("//node_btn_home//btn_home").wait(1);
    player.tap("//btn_extension").scene("RoomSelectScene");
}

TEST_F(RoomSceneTest, AFilmRunsFromTheRecordersStartToItsStop) {
    namespace Recorder = NativeExt::EveryplayNativeBridge;
    bool isAdShown = true;
    for (auto [call, shows] : {std::pair{"startAdstirBanner", true}, {"stopAdstirBanner", false}})
        setJavaStandIn(call, [&isAdShown, shows = shows](auto&) { return JavaValue(isAdShown = shows); });
    putBench();
    invite();
    enter();
    EXPECT_FALSE(node("//btn_movie")->isVisible()) << "there is no recorder";
    findByType<CSRoomScene>()->setMovieMenuBtnVisible(true);
    player.tap("//btn_movie").wait(1);
    player.tap("//btn_mov").wait(2).see("//record_node", "00:00");
    EXPECT_FALSE(isAdShown);

    Recorder::callback(1);
    Recorder::callback(2);
    player.wait(15.5).see("//record_node", "00:15");
    EXPECT_EQ(node("//record_node//bar_color")->scaleX(), 0.5f);
    EXPECT_TRUE(fileExists(writablePath() + "mov_thumbnail.jpg"));
    player.wait(20).see("//record_node", "00:30").tap("//btn_stop");

    Recorder::callback(3);
    player.wait(2).see("//btn_mov").see("//record_node", "00:00").tap("//btn_Return").wait(1).tap("//btn_Map").wait(2);
    EXPECT_TRUE(isAdShown);
    Recorder::callback(2);  // the room scene no longer exists
    for (const char* call : {"startAdstirBanner", "stopAdstirBanner"}) setJavaStandIn(call, {});
}

TEST_F(RoomSceneTest, AGuestWhoIsSentAwayLeavesMoneyOnce) {
    constexpr int reward = 400;
    putBench();
    invite(1);
    enter();
    player.tap("//POS_1//collision").wait(1);
    player.drag({220, 560}, {420, 560}).drag({420, 560}, {220, 560});
    EXPECT_TRUE(node("//Goal_popup_BG//eyes_happy")->isVisible());
    player.wait(2).tap("//btn_expel").wait(0.3).see("//node_popup_RC_02_text", "+ 400");
    player.wait(0.25).tap("//btn_close").wait(3).see("//header/node_money", "100,400");
    start();
    EXPECT_EQ(game()->_playerEntity->yen, 100'000 + reward);
    EXPECT_TRUE(visitors().empty());
}

TEST_F(RoomSceneTest, AVisitorInUnknownClothesIsNotSeated) {
    putBench();
    SqliteDAOTmpl<ClothesEntity>::getInstance()->deleteBySentence("id = 1");
    invite();
    enter();
    EXPECT_TRUE(node("//POS_1")->children().empty());
}

TEST_F(RoomSceneTest, PastVisitsAreToldOnce) {
    putBench();
    for (int guest : {0, 2}) {
        invite(guest, 300);
        player.clock(300);
        game()->getRoomSvc()->updateVisitPlan();
    }
    enter();
    player.tap("//btn_decrease")
        .wait(1)
        .see("//ListView", "キュゾ")
        .see("//ListView", "+1")
        .see("//ListView", "ブロンプ")
        .see("//ListView", "-300");
    player.tap("//btn_close").wait(1);
    EXPECT_FALSE(node("//node_btn_decrease")->isVisible());
}

TEST_F(RoomSceneTest, AnAdThatComesLateMakesRoomAmongThePastVisits) {
    putBench();
    for (int guest : {0, 2}) {
        invite(guest, 300);
        player.clock(300);
        game()->getRoomSvc()->updateVisitPlan();
    }
    enter(RoomScene::StartType::Placement);
    SampleServer server;
    player.tap("//btn_Return").wait(1).tap("//btn_decrease").wait(1).see("//ListView//mark");
    auto* list = need<ListView>(runningScene(), "//ListView");
    ASSERT_EQ(list->count(), 3);
    EXPECT_GT(list->item(1)->size().height, 0);
    EXPECT_LE(list->item(2)->boundingBox().top(), list->item(1)->boundingBox().y);
    EXPECT_LE(list->item(1)->boundingBox().top(), list->item(0)->boundingBox().y);
}

TEST_F(RoomSceneTest, WhoHasLeftWhileTheAppWasAwayIsGoneWithHerMoney) {
    putBench();
    invite();
    enter();
    const VisitCharaDTO gone = visitors().front();
    player.tap("//POS_1//collision").see("//btn_expel").background(600);
    common()->onGetServerTime(true, 0);
    player.wait(1).see("//node_btn_decrease");
    EXPECT_FALSE(find(runningScene(), "//btn_expel"));
    EXPECT_LE(game()->_playerEntity->yen, 99'970) << "others may have come too";
    player.see("//header/node_money", "99," + std::to_string(game()->_playerEntity->yen % 1000));
    EXPECT_TRUE(node("//POS_1")->children().empty());

    const int love = game()->getPlayerCharaInfo(gone.charaId).love_rate;
    game()->getRoomSvc()->addLoveRateByStroke(gone);
    EXPECT_EQ(game()->getPlayerCharaInfo(gone.charaId).love_rate, love) << "her popup may still have been open";
}

TEST_F(RoomSceneTest, AVisitorsWindowClosesAlsoWhenSheLeavesWhileAHeartFills) {
    putBench();
    invite();
    enter();
    player.tap("//POS_1//collision").wait(1).drag({220, 560}, {420, 560}).drag({420, 560}, {220, 560});
    player.background(600);
    common()->onGetServerTime(true, 0);
    player.wait(2).see("//node_btn_decrease");
    EXPECT_FALSE(find(runningScene(), "//btn_expel"));
}

TEST_F(RoomSceneTest, WhoeverLeavesWhileHerPictureIsPostedIsSeenUntilThen) {
    putBench();
    invite();
    enter();
    player.tap("//POS_1//collision").wait(1).tap("//btn_twitter").see("//alert_button_send").background(600);
    common()->onGetServerTime(true, 0);
    player.wait(2).tap("//alert_button_cancel").wait(2).see("//node_btn_decrease");
    EXPECT_FALSE(find(runningScene(), "//btn_expel"));
}

TEST_F(RoomSceneTest, APieceWhoseSaleEndsLateIsSeenToGo) {
    putBench();
    enter();
    player.see("//POS_1");
    PlayerFurnitureEntity sold = piece();
    game()->getRoomSvc()->popFurniture(sold);
    furnishings()->sell(bench);
    dispatchEvent(GameEvent::ownedChanged);
    EXPECT_FALSE(find(runningScene(), "//POS_1"));
}

TEST_F(RoomSceneTest, ARoomWhoseExtensionComesLateWidensAtOnce) {
    enter();
    game()->_playerRoomList.find(1)->hasRoomExtended = true;
    dispatchEvent(GameEvent::ownedChanged);
    player.drag({600, 600}, {100, 600}).wait(1);
    EXPECT_LT(findByType<RoomBG>()->getCurrentScrollPos().x, -400);
    player.tap("//btn_camera").wait(1).tap("//btn_camera_pano").wait(1).see("//Goal_popup_BG");
}

TEST_F(RoomSceneTest, WhoHasLeftIsGoneWhenMoneyComes) {
    putBench();
    invite(2, 300);
    enter();
    player.see("//POS_1//collision").clock(300);
    game()->increaseYen(1000, true);
    player.see("//header/node_money", "100,700").see("//node_btn_decrease");
    for (RMGimmickChara* chara : findByType<RMGimmick>()->getCharas()) EXPECT_FALSE(chara->getVisit().isSubChara());
}

TEST_F(RoomSceneTest, WhoeverComesIntoViewIsMetAndLeavesHerClothes) {
    auto expectMet = [](int clothes) {
        const auto& charas = findByType<RMGimmick>()->getCharas();
        ASSERT_EQ(charas.size(), 1u);
        EXPECT_EQ(charas.front()->getVisit().master.clothes_id, clothes);
        EXPECT_TRUE(game()->_playerClothesMap.has(clothes));
        EXPECT_FALSE(game()->getRoomSvc()->hasVisitCharaInStay(1)) << "she is announced as new";
    };
    game()->addPlayerRoomInfoList(2);
    game()->savePlayerRoomData();
    putBench(2);
    invite(0, 600, 60);
    game()->_playerClothesMap.remove({1, 2});
    enter(RoomScene::StartType::PlacementWithItem, MakeOverItemDTO(*furnishings()->getFurnitureDTO(bench)));
    player.tap("//btn_Return").wait(1);
    expectMet(1);  // she came along with the bench

    player.clock(60);
    player.tap("//POS_1//collision").wait(1).tap("//btn_expel").wait(1).tap("//btn_R//btn").wait(4);
    expectMet(2);  // she had come meanwhile
}

TEST_F(RoomSceneTest, WhoWaitsSeesTravellersComeAndGo) {
    putBench();
    invite(0, 120, 60);
    enter();
    auto expectSeated = [](std::initializer_list<int> clothes) {
        std::vector<int> seated;
        for (RMGimmickChara* chara : findByType<RMGimmick>()->getCharas())
            seated.push_back(chara->getVisit().master.clothes_id);
        EXPECT_THAT(seated, testing::UnorderedElementsAreArray(clothes));
    };
    expectSeated({1});
    player.clock(60).wait(6);
    expectSeated({1, 2});
    player.tap("//POS_1//collision").wait(1).clock(55).wait(6).see("//btn_expel");  // she waits for the window to close
    player.tap("//btn_close").wait(6).see("//node_btn_decrease");
    expectSeated({2});
}

TEST_F(RoomSceneTest, WhoLeftDuringAnotherModeIsGoneAtItsEnd) {
    putBench();
    invite();
    enter();
    auto shown = [] { return findByType<RoomBG>()->getPieces().front()->getCharas(); };
    const long visit = shown().at(0)->getVisit().visitAt;
    player.tap("//btn_camera").wait(1.5).background(600);
    common()->onGetServerTime(true, 0);
    player.wait(0.5).tap("//btn_Return").wait(1).see("//node_btn_decrease");
    for (RMGimmickChara* chara : shown()) EXPECT_NE(chara->getVisit().visitAt, visit);
}

TEST_F(RoomSceneTest, AVisitorAndAButtonTappedTogetherOpenOneWindow) {
    putBench();
    invite(0, 300);
    player.clock(300);
    game()->getRoomSvc()->updateVisitPlan();
    invite();
    enter();
    Finger other{1};
    finger.down(node("//POS_1//collision")->toWorld({20, 20}), 0);
    other.down(node("//node_btn_decrease//btn_decrease")->toWorld({20, 20}));
    finger.up(0);
    other.up(1);
    player.see("//CSPopupRH");
    EXPECT_FALSE(find(runningScene(), "//btn_expel"));
}

TEST_F(RoomSceneTest, FurnitureWithoutItsLayoutKeepsItsPlace) {
    putBench();
    change<FurnitureEntity>("csb_name = 'not_here_yet.csb'", "id = 1");
    enter();
    EXPECT_FALSE(find(runningScene(), "//POS_1"));
    EXPECT_TRUE(piece().isInUse);
}

TEST_F(RoomSceneTest, APressThatOutlastsThePlacingPicksNothingUp) {
    putBench();
    enter(RoomScene::StartType::Placement);
    finger.down(node("//POS_1")->toWorld(Vec2{}), 0.1);
    Finger other{1};
    other.down(node("//btn_Return")->toWorld({40, 30}));
    other.up(1);
    EXPECT_FALSE(dragLayer()->isDragging());
    finger.up();
}

TEST_F(RoomSceneTest, WhatIsTappedTwiceStaysUnderTheFinger) {
    enter();
    constexpr Vec2 place{200, 700};
    Node* room = findByType<RoomBG>()->children().front().get();
    const Vec2 before = room->fromWorld(place);
    for (int tap = 0; tap < 2; ++tap) {
        finger.down(place);
        finger.up();
    }
    player.wait(1);
    EXPECT_EQ(room->scale(), 3);
    EXPECT_LT(room->fromWorld(place).distance(before), 1);
}

TEST_F(RoomSceneTest, APresentInterruptsTheStrokingAndNoButtonLiesUnderHerWords) {
    putBench();
    game()->increaseLoveRate(1, 9);
    invite();
    enter();
    player.tap("//POS_1//collision").wait(1);
    for (int heart = 0; heart < 4; ++heart) stroke();
    finger.down({220, 576});
    finger.moveTo({420, 576});
    finger.moveTo({220, 576});
    player.wait(3).see("//pre_com", "いちばんの宝物だにゃ！");
    EXPECT_FALSE(find(runningScene(), "//trail"));
    finger.up(1);
    player.tap(150, 916).wait(3).see("//item_node");
    player.tap(320, 500).wait(2);
    EXPECT_TRUE(game()->getRoomSvc()->getGivePresentList(1).empty());
}

TEST_F(RoomSceneTest, AVisitorHearsAFingerThatDriftsAndMindsNoThumbOnTheEdge) {
    putBench();
    invite();
    enter();
    finger.down({634, 500}, 1);
    Finger other{1};
    other.down(node("//chara/collision")->toWorld(Vec2{60, 60}));
    other.moveTo(other.place + Vec2{0, 35}, 10, 0.1);
    other.up(1);
    EXPECT_TRUE(findByType<CSPopupRC01>());
    finger.up();
}

TEST_F(RoomSceneTest, AVisitorWhoIsStrokedLovesThePlayerMore) {
    putBench();
    game()->getRoomSvc()->updateTutorialVisitPlan();
    ASSERT_EQ(visitors().size(), 1u);
    VisitCharaDTO visit = visitors().front();
    int love = game()->getPlayerCharaInfo(visit.charaId).love_rate;

    enter();
    player.tap("//POS_" + std::to_string(visit.position) + "//collision").wait(1).see("//btn_expel");
    for (int heart = 0; heart < 4; ++heart) stroke();
    EXPECT_EQ(game()->getPlayerCharaInfo(visit.charaId).love_rate, love);
    constexpr float slowHand = 2;
    stroke(slowHand);
    player.wait(2);
    EXPECT_TRUE(node("//skin_2")->isVisible());
    EXPECT_TRUE(node("//node_eye/eyes_happy")->isVisible());
    EXPECT_EQ(game()->getPlayerCharaInfo(visit.charaId).love_rate, love + game()->getRoomParam().stroke_add_love_rate);
    player.tap("//btn_close").wait(1);
    start();
    EXPECT_TRUE(visitors().front().isLoveFilled);
}

TEST_F(RoomSceneTest, AVisitorWhoIsSentHomeIsGoneAndTheNextPopupStillCloses) {
    putBench();
    game()->getRoomSvc()->updateTutorialVisitPlan();
    enter();
    player.tap("//POS_" + std::to_string(visitors().front().position) + "//collision").wait(1);
    player.tap("//btn_expel").wait(1).tap("//btn_R//btn").wait(4);
    EXPECT_TRUE(visitors().empty());
    start();
    EXPECT_TRUE(visitors().empty());

    invite();
    enter();
    player.tap("//POS_1//collision").wait(1);
    player.tap("//btn_close").wait(1).tap("//btn_placement");
}

TEST_F(RoomSceneTest, AVisitorPosesForTheARCameraUnlessSheIsLeaving) {
    putBench();
    invite();
    enter();
    player.tap("//POS_1//collision").wait(1).tap("//btn_AR").scene("ARScene");
    const ARImageDTO first = game()->getARSvc()->getSelectInfoList().front();
    EXPECT_EQ(first.type, ARImageDTO::Type::Chara);
    EXPECT_EQ(first.clothesId, visitors().front().master.clothes_id);

    enter();
    player.tap("//POS_1//collision").wait(1).tap("//btn_expel").wait(1).tap("//btn_R//btn").wait(0.6);
    player.tap("//btn_AR").wait(4).scene("RoomScene");
}

TEST_F(RoomSceneTest, APhotoOfAVisitorGoesIntoTheAlbum) {
    constexpr int guest = 2;
    putBench();
    for (int inHerPlace : {0, guest}) {
        invite(inHerPlace);
        enter();
        player.tap("//btn_camera").wait(1).tap(530, 1074).wait(1);
        EXPECT_FALSE(find(runningScene(), "//Goal_popup_BG")) << "half of a room has no panorama";
        player.tap("//btn_select").wait(1);
        player.tap("//size").tap("//btn_camera").wait(1).tap("//btn_Picture").wait(1);
        player.tap("//Goal_popup_BG/btn_close").wait(1).tap("//btn_Return").wait(1).see("//btn_placement");
    }
    start();
    auto photos = game()->getAlbumSvc()->getCaptureCharaEntityList(CharaType::First);
    ASSERT_EQ(photos.size(), 1u);
    EXPECT_TRUE(fileExists(writablePath() + photos.front().filePath));
    auto guests = game()->getAlbumSvc()->getCaptureSubCharaEntityList();
    ASSERT_EQ(guests.size(), 1u);
    EXPECT_EQ(guests.front().sub_chara_id, guest);
}

TEST_F(RoomSceneTest, APhotoThatIsStillLookedAtWhenTheGameIsKilledIsDeleted) {
    auto photos = [] {
        return std::ranges::count_if(filesIn(writablePath()), [](auto& file) { return file.ends_with(".jpg"); });
    };
    enter();
    player.tap("//btn_camera").wait(1).tap("//btn_camera_all").see("//Goal_popup_BG");
    EXPECT_EQ(photos(), 1);
    start();
    EXPECT_EQ(photos(), 0);
}

TEST_F(RoomSceneTest, EachVisitorGivesHerPresent) {
    putBench();
    for (int chara : {1, 2}) game()->findPlayerChara(chara)->love_rate = 100;
    game()->savePlayerData();
    invite(0, 600, 0);
    enter();
    auto given = [] {
        std::set<int> givers;
        for (const auto& present : allRows<PlayerPresentEntity>()) givers.insert(present.chara_id);
        return givers.size();
    };
    for (int taps = 0; taps < 60 && given() < 2; ++taps) player.tap(320, 560).wait(0.5);
    EXPECT_EQ(given(), 2u);
}

TEST_F(RoomSceneTest, WhatIsSaidAboutAPresentIsReadToItsEnd) {
    enter(RoomScene::StartType::Placement);
    PresentEntity present;
    present.image = "room/present_11.png";
    for (int i = 0; i < 60; ++i) present.comment += "おくりもの" + std::string(i % 9 == 0 ? "¥n" : "");
    auto* popup = make<CSPopupRC01>(1, CharaType::First, 1, true, false);
    runningScene()->addChild(popup, topmost);
    popup->showPresent({present});
    player.wait(1);
    std::string read;
    auto* balloon = need<Text>(popup, "//pre_com/Text_03");
    while (!find(popup, "//item_node") && player) {
        EXPECT_LE(balloon->clone()->size().height, 108);
        EXPECT_FALSE(balloon->text().starts_with('\n'));
        read += balloon->text();
        player.tap(320, 500).wait(0.5);
    }
    EXPECT_THAT(read, HasSubstr("おくりもの\nおくりもの"));
    std::erase(read, '\n');
    EXPECT_EQ(read.size(), 60 * std::string("おくりもの").size());
    player.wait(3).tap(320, 500).wait(2);
    EXPECT_FALSE(find(runningScene(), "//pre_com")) << "it closes with the last present";
}

TEST_F(RoomSceneTest, TheDrawerHoldsWhatHasComeMeanwhile) {
    enter();
    for (int more = 2; more <= 6; ++more) furnishings()->purchase(more);
    player.tap("//btn_placement").wait(1.5).see("//node_drawer//Text_02", "1/2");
}

TEST_F(RoomSceneTest, AnEventsBannerLeadsOverItsStoryToItsPageAndBack) {
    goToDay(Day::SmallEvent);
    int event = game()->getEventSvc()->getOpenEventId();
    visit(event).is_show_event_rule_popup = true;
    scenes()->setCurrentSceneStackInfo(RoomScene::at(RoomScene::StartType::Ordinary));
    enter();
    dispatchEvent(GameEvent::onTapEventBanner, Value(Value::Map{{"tap_action", 2}, {"event_id", event}}));
    player.scene("StoryScene").wait(2).tap("//btn_skip").scene("EventInfoScene").wait(1);
    player.tap("//btn_Return").scene("RoomScene");
}

TEST_F(RoomSceneTest, ABannerMayLeadOutOfTheGame) {
    enter(RoomScene::StartType::Placement);
    clearSystemRequests();
    dispatchEvent(GameEvent::onTapEventBanner,
                  Value(Value::Map{{"tap_action", 5}, {"description", "お店へ"}, {"link", "https://example.com/"}}));
    player.wait(1).see("//Text_01", "お店へ").tap("//btn_decision").wait(1);
    ASSERT_EQ(systemRequests().size(), 1u);
    EXPECT_EQ(systemRequests().front().text, "https://example.com/");
}

}  // namespace

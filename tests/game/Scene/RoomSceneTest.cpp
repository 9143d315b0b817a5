#include "Scene/Room/RoomScene.h"
#include "Csb/RoomScene/CSPopupRC01.h"
#include "DataModel/Event/BannerAction.h"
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
    static PlayerFurnitureEntity benchPiece() { return furnishings()->getPlayerFurnitureEntityList().begin()->second; }
    void placeBench(int room = 1) {
        PlayerFurnitureEntity placed = benchPiece();
        placed.room_id = room;
        placed.x = 5;
        placed.y = 2;
        game()->getRoomSvc()->putFurniture(placed);
    }
    static std::vector<VisitCharaDTO> visitors() {
        auto visits = game()->getRoomSvc()->getVisitCharaDtoList(benchPiece().id);
        std::erase_if(visits, [](auto& visit) { return !visit.isInStay(PWUtils::TimeUtil::getNow()); });
        return visits;
    }
    // Character 1 or, if `subCharaId` is not 0, this uninvited guest sits on the bench for `seconds`. Character 2 comes
    // after `secondComesIn` seconds.
    void addVisit(int subCharaId = 0, long seconds = 600, long secondComesIn = 100'000) {
        PlayerVisitCharaEntity visit;
        visit.id = visit.room_id = visit.position = 1;
        visit.player_furniture_id = benchPiece().id;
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
        PlayerDAO<PlayerVisitCharaEntity>::getInstance()->insertMultipleRecords({visit, second}, /*isDeleteAll=*/true);
        start();
    }

    void pickUpBench() { finger.down(node("//POS_1")->toWorld(Vec2{}), 0.6f); }
    void strokeVisitor(float seconds = 0.3f) {
        player.drag({220, 560}, {420, 560}, seconds).drag({420, 560}, {220, 560}, seconds).wait(0.6);
    }

    static Node* node(const std::string& path) { return need(runningScene(), path); }
    static RoomDragLayer* dragLayer() { return findByType<RoomDragLayer>(); }

    static constexpr int bench = 1;
    Finger finger;
    Driver player;
};

// On screenshots: the drawer's first item, and the middle of the floor.
constexpr Vec2 drawer{76, 968}, floor{320, 640};

TEST_F(RoomSceneTest, FurnitureStaysWhereThePlayerPutsIt) {
    enter();
    player.tap("//btn_placement").wait(1.5).drag(drawer, floor).wait(1);
    PlayerFurnitureEntity placed = benchPiece();
    EXPECT_TRUE(placed.isInUse);
    EXPECT_EQ(placed.room_id, 1);

    player.tap("//btn_Return").wait(1);
    start();
    enter();
    EXPECT_EQ(benchPiece().isInUse, true);
    EXPECT_EQ(benchPiece().x, placed.x);
    EXPECT_EQ(benchPiece().y, placed.y);
    player.see("//POS_1");
}

// The wallpaper's size tells where furniture can stand.
TEST_F(RoomSceneTest, FurnitureStaysInARoomWhoseWallpaperIsTooSmall) {
    placeBench();
    changeRows<BgEntity>("image = 'room/poster_1_L.png'", "id = 1");
    enter();
    EXPECT_TRUE(benchPiece().isInUse);
}

// In older versions, one of a bench's seats could be outside of the room. Such a bench moves by one column or, without
// space, into the drawer.
TEST_F(RoomSceneTest, ABenchThatIsPartlyOutsideMovesInsideOrIntoTheDrawer) {
    furnishings()->purchase(bench);
    const int otherBench = furnishings()->getPlayerFurnitureEntityList().rbegin()->first;
    for (auto [columnOfOther, canMove] : {std::pair{3, true}, {2, false}}) {
        for (auto [id, column] : {std::pair{benchPiece().id, 0}, {otherBench, columnOfOther}}) {
            PlayerFurnitureEntity placed{id, 1, bench, true, column, 8};
            rooms()->putFurniture(placed);
        }
        addVisit();
        enter();
        EXPECT_EQ(benchPiece().isInUse, canMove);
        EXPECT_EQ(visitors().size(), canMove ? 1 : 0);
        EXPECT_TRUE(furnishings()->getPlayerFurnitureEntity(otherBench)->isInUse);
        if (canMove) player.tap("//chara/collision").see("//CSPopupRC01");
    }
}

TEST_F(RoomSceneTest, OnlyALongPressPicksUpFurniture) {
    placeBench();
    enter(RoomScene::StartType::Placement);
    auto pressAndDrag = [this](float seconds, Vec2 distance) {
        finger.down(node("//POS_1")->toWorld(Vec2{}), seconds);
        finger.moveTo(finger.position + distance);
        finger.up(1);
    };
    constexpr float tooShort = 0.4f, longEnough = 0.6f;
    PlayerFurnitureEntity before = benchPiece();
    pressAndDrag(tooShort, {0, 180});
    EXPECT_EQ(benchPiece().y, before.y);
    pressAndDrag(longEnough, {0, 180});
    EXPECT_EQ(benchPiece().y, before.y + 3);
    pressAndDrag(longEnough, {400, 0});
    EXPECT_EQ(benchPiece().y, before.y + 3) << "dropped outside the room, the bench returns to its place";
    EXPECT_TRUE(benchPiece().isInUse);
    pressAndDrag(longEnough, {0, -600});
    EXPECT_FALSE(benchPiece().isInUse) << "dropped into the drawer";
}

// For example, the phone rings while the player is moving furniture.
TEST_F(RoomSceneTest, FurnitureIsDroppedWhereItIsHeldWhenTheAppLosesTheTouch) {
    placeBench();
    enter(RoomScene::StartType::Placement);
    const int before = benchPiece().y;
    pickUpBench();
    finger.moveTo(finger.position + Vec2{0, 180});
    player.sendToBackground(60);
    EXPECT_EQ(benchPiece().y, before + 3);
    finger.moveTo(finger.position - Vec2{0, 180});
    finger.up(1);
    EXPECT_EQ(benchPiece().y, before + 3) << "the same touch cannot pick the bench up again";
}

TEST_F(RoomSceneTest, FurnitureFollowsOnlyTheFingerThatPickedItUp) {
    constexpr Vec2 firstInDrawer{76, 168};
    Finger thumb{1};
    for (bool isThumbFirst : {true, false}) {
        enter(RoomScene::StartType::Placement);
        if (isThumbFirst) thumb.down({600, 900});
        finger.down(firstInDrawer);
        if (!isThumbFirst) thumb.down({600, 900});
        finger.moveTo({320, 500});
        ASSERT_TRUE(dragLayer()->isDragging());
        EXPECT_LT(dragLayer()->getDragged()->position().distance(finger.position), 1);
        thumb.moveTo({590, 890});
        thumb.up();
        EXPECT_TRUE(dragLayer()->isDragging());
        finger.up(1);
        EXPECT_TRUE(benchPiece().isInUse);

        thumb.down({600, 900});
        pickUpBench();
        thumb.moveTo({590, 890});
        finger.moveTo({320, 100});
        finger.up(1);
        thumb.up();
        EXPECT_FALSE(benchPiece().isInUse);
    }
}

// A double tap magnifies the room. Furniture that is placed in a magnified room would land in the wrong place.
TEST_F(RoomSceneTest, ATapDoesNotStopTheRoomFromZoomingOutForFurnishing) {
    placeBench();
    enter();
    player.tap(320, 400).tap(320, 400).wait(1).tap("//btn_placement").wait(0.4).tap(320, 400).wait(1);
    pickUpBench();
    finger.up(1);
    EXPECT_EQ(std::pair(benchPiece().x, benchPiece().y), std::pair(5, 2));
}

TEST_F(RoomSceneTest, FurnitureThatIsStillMovingReachesItsPlaceWhenFurnishingEnds) {
    constexpr Vec2 outsideRoom{400, 0}, intoDrawer{0, -400};
    for (auto [distance, returnsToRoom] : {std::pair{outsideRoom, true}, {intoDrawer, false}}) {
        placeBench();
        enter(RoomScene::StartType::Placement);
        pickUpBench();
        finger.moveTo(finger.position + distance);
        finger.up(0.1f);
        player.tap("//btn_Return").wait(1).tap("//btn_placement").wait(1);
        EXPECT_EQ(benchPiece().isInUse, returnsToRoom);
        EXPECT_EQ(std::pair(benchPiece().x, benchPiece().y), std::pair(5, 2));
        EXPECT_EQ(node("//node_drawer//message")->opacity(), 0);
    }
}

// Furniture that was chosen in a list floats over the room until it is placed.
TEST_F(RoomSceneTest, FloatingFurnitureFromAnotherRoomIsPlacedWhenFurnishingEnds) {
    for (float secondsAfterDrop : {0.1f, 1.f}) {
        placeBench(2);
        enter(RoomScene::StartType::PlacementWithItem, MakeOverItemDTO(*furnishings()->getFurnitureDTO(bench)));
        finger.down(dragLayer()->getDragged()->boundingBox().centre());
        finger.moveTo({900, 600});
        finger.up(secondsAfterDrop);
        EXPECT_EQ(benchPiece().room_id, 2) << "dropped outside the room, the bench floats again";
        player.tap("//btn_Return").wait(1).see("//POS_1");
        EXPECT_EQ(benchPiece().room_id, 1) << secondsAfterDrop;
    }
}

TEST_F(RoomSceneTest, FloatingFurnitureFromAnotherRoomCanBePutIntoTheDrawer) {
    placeBench(2);
    enter(RoomScene::StartType::PlacementWithItem, MakeOverItemDTO(*furnishings()->getFurnitureDTO(bench)));
    finger.down(dragLayer()->getDragged()->boundingBox().centre());
    finger.moveTo({320, 290});
    finger.up(1);
    EXPECT_FALSE(benchPiece().isInUse);
}

TEST_F(RoomSceneTest, FurnitureFromAnotherRoomStaysThereIfThisOneIsFull) {
    constexpr int plant = 2;
    placeBench(2);
    for (int cell = 0; cell < 36; ++cell) {  // more than enough: plants that do not fit return to the drawer
        furnishings()->purchase(plant);
        PlayerFurnitureEntity placed = *furnishings()->getUnusedPlayerFurnitureEntity(plant);
        placed.room_id = 1;
        placed.x = cell % 4 * 2 + 1;
        placed.y = cell / 4;
        game()->getRoomSvc()->putFurniture(placed);
    }
    enter(RoomScene::StartType::PlacementWithItem, MakeOverItemDTO(*furnishings()->getFurnitureDTO(bench)));
    player.tap("//btn_Return").wait(1);
    EXPECT_TRUE(benchPiece().isInUse);
    EXPECT_EQ(benchPiece().room_id, 2);
}

TEST_F(RoomSceneTest, ASecondBenchFloatsBesideTheFirst) {
    // The x of the bench's lower edge when the whole bench is in the middle of the screen (x = 320). The bench leans to
    // the right, like the floor, where each row begins further right than the one below.
    constexpr float middle = 299;
    furnishings()->purchase(bench);
    for (int benchesInRoom : {1, 2}) {
        enter(RoomScene::StartType::PlacementWithItem, MakeOverItemDTO(*furnishings()->getFurnitureDTO(bench)));
        EXPECT_EQ(dragLayer()->getDragged()->position().x, middle);
        player.picture("offered.png").tap("//btn_Return").wait(1);
        EXPECT_EQ(furnishings()->getFurnitureDTO(bench)->inUseCount, benchesInRoom);
    }
}

TEST_F(RoomSceneTest, AChosenPosterTakesAFreeFrameOrElseReplacesTheOldOne) {
    constexpr int seaside = 7, highland = 8;
    game()->_playerEntity->ticket = 100;
    for (int poster : {seaside, highland}) shop()->purchaseByTicket(*game()->getRoomSvc()->getPosterInfo(poster));
    auto choosePoster = [this](int poster) {
        enter(RoomScene::StartType::PlacementWithItem, *game()->getRoomSvc()->getPosterInfo(poster));
    };
    const PlayerRoomEntity* room = game()->_playerRoomList.find(1);
    choosePoster(seaside);
    player.tap("//btn_Return").wait(1);
    EXPECT_EQ(room->poster_1_id, seaside);

    // The poster in the room's only frame stays if the new one goes into the drawer.
    choosePoster(highland);
    finger.down(dragLayer()->getDragged()->boundingBox().centre());
    finger.moveTo({320, 290});
    finger.up(1);
    EXPECT_EQ(room->poster_1_id, seaside);
    EXPECT_EQ(need(runningScene(), "//poster_node")->opacity(), 255);
    choosePoster(highland);
    player.tap("//btn_Return").wait(1);
    EXPECT_EQ(room->poster_1_id, highland);

    game()->_playerRoomList.find(1)->hasRoomExtended = true;  // adds a second frame
    choosePoster(seaside);
    player.tap("//btn_Return").wait(1);
    EXPECT_EQ(room->poster_1_id, highland);
    EXPECT_EQ(room->poster_2_id, seaside);
}

// Sideways, the finger scrolls the drawer. Upwards, it takes furniture out. The beginning of the movement decides.
TEST_F(RoomSceneTest, AQuickSlantedDragTakesFurnitureOutOfTheDrawerButASlowOneScrolls) {
    for (int furniture = 2; furniture <= 6; ++furniture) furnishings()->purchase(furniture);
    enter(RoomScene::StartType::Placement);
    for (auto [framesSideways, takesFurniture] : {std::pair{40, false}, {5, true}}) {
        finger.down({76, 168});
        finger.moveTo({196, 168}, framesSideways);
        finger.moveTo({196, 230}, 2);
        EXPECT_EQ(dragLayer()->isDragging(), takesFurniture) << framesSideways;
        finger.moveTo({76, 168});
        finger.up(1);
    }
}

TEST_F(RoomSceneTest, OneButtonPutsAllPostersAndFurnitureIntoTheDrawerButNotTheWallpaper) {
    constexpr int candy = 2, seaside = 7;
    game()->_playerEntity->ticket = 100;
    shop()->purchaseByTicket(*game()->getRoomSvc()->getBgInfo(candy));
    shop()->purchaseByTicket(*game()->getRoomSvc()->getPosterInfo(seaside));
    placeBench();
    auto room = [] { return *game()->_playerRoomList.find(1); };
    enter(RoomScene::StartType::Placement);
    player.tap("//btn_02").wait(1);
    auto cells = findByType<PageRing>()->getPageWidget()->children();
    const bool isCandyFirst = static_cast<CSRoomFurniture*>(cells[0].get())->getDTO().bg.id == candy;
    finger.down(cells[isCandyFirst ? 0 : 1]->toWorld(Vec2{}));
    finger.moveTo({200, 280});
    constexpr Color red{255, 0, 0};  // the wallpaper cannot be dropped here
    EXPECT_EQ(need<CSRoomFurniture>(dragLayer(), "//bg")->getCsb()->color(), red);
    finger.moveTo({320, 600});
    finger.up(1);
    EXPECT_EQ(room().bg_id, candy);

    player.tap("//btn_03").wait(1);
    auto hangPoster = [&] {
        finger.down({76, 168});
        finger.moveTo({300, 600});
        finger.moveTo({510, 930});
        finger.up(1);
        EXPECT_EQ(room().poster_1_id, seaside);
    };
    hangPoster();
    finger.down(node("//poster_node")->toWorld(Vec2{60, 60}), 0.6f);
    finger.moveTo({320, 200});
    finger.up(1);
    EXPECT_EQ(room().poster_1_id, 0) << "dropped into the drawer";
    hangPoster();

    player.tap("//btn_PutAway").wait(1);
    player.tap("//btn_ok").wait(0.6).see("//message", "しまいました");
    EXPECT_EQ(room().poster_1_id, 0);
    EXPECT_EQ(room().bg_id, candy);
    EXPECT_FALSE(benchPiece().isInUse);
}

TEST_F(RoomSceneTest, FurnitureThatIsDraggedToTheEdgeScrollsAWideRoom) {
    game()->_playerRoomList.find(1)->hasRoomExtended = true;
    placeBench();
    enter(RoomScene::StartType::Placement);
    auto scrollX = [] { return findByType<RoomBG>()->getCurrentScrollPos().x; };
    pickUpBench();
    finger.moveTo({630, finger.position.y});
    finger.moveTo({630, finger.position.y + 1}, 1);
    const float xAfterStop = scrollX();
    player.wait(0.5);
    EXPECT_EQ(scrollX(), xAfterStop) << "the room scrolls only while the finger moves towards the edge";
    finger.moveTo({632, finger.position.y}, 1);
    player.wait(1.5);
    constexpr float rightEnd = -640;
    EXPECT_EQ(scrollX(), rightEnd);
    finger.moveTo({320, finger.position.y});
    finger.up(1);
    EXPECT_GT(benchPiece().x, 8);
    player.tap("//btn_Return").wait(1).tap("//btn_camera").wait(1);
    player.tap("//btn_camera_pano").wait(1).see("//Goal_popup_BG");
}

TEST_F(RoomSceneTest, AFrameAsWideAsTheScreenScrollsAWideRoomToBothSides) {
    game()->_playerRoomList.find(1)->hasRoomExtended = true;
    placeBench();
    addVisit();
    enter();
    player.tap("//btn_camera").wait(1).tap("//btn_select").wait(1);
    finger.down(node("//btn_scale")->toWorld(Vec2{40, 40}));
    finger.moveTo({finger.position.x, -100});
    finger.up();
    std::vector<float> scrolled;
    finger.down({320, 600});
    for (float x : {330, 320}) {
        finger.moveTo({x, 600});
        player.wait(1.5);
        scrolled.push_back(findByType<RoomBG>()->getCurrentScrollPos().x);
    }
    EXPECT_THAT(scrolled, ElementsAre(-640, 0));
}

TEST_F(RoomSceneTest, TheDrawerSlidesOffTheScreenAndBack) {
    enter(RoomScene::StartType::Placement);
    auto* drawer = findByType<CSRoomPlacementMode>();
    drawer->slideDown();
    player.wait(0.5);
    EXPECT_LT(need(drawer, "//node")->position().y, -200);
    drawer->slideUp();
    player.wait(0.5);
    EXPECT_EQ(need(drawer, "//node")->position().y, 0);
}

// The menu is open when the player comes back from the settings.
TEST_F(RoomSceneTest, TheRoomsButtonsAreHiddenIfTheMenuIsOpenFromTheStart) {
    game()->_playerEntity->yen = 0;
    enter();
    player.see("//text_ef", "お金がないと");
    player.tap("//btn_interior").scene("FurnitureListScene").wait(1).tap("//btn_Return").scene("RoomScene").wait(1);
    player.tap("//btn_menu").wait(1).tap("//btn_Config").wait(2).tap("//btn_Return").scene("RoomScene").wait(1);
    EXPECT_LT(node("//ways")->position().y, -100);
    EXPECT_FALSE(node("//node_room_chara_com")->isVisible());
}

TEST_F(RoomSceneTest, ADoubleTapBesideTheMenuOnlyClosesIt) {
    enter();
    player.tap("//btn_menu").wait(1);
    for (int tap = 0; tap < 2; ++tap) {
        finger.down(node("//node_btn_camera//btn_camera")->toWorld({20, 20}));
        finger.up(0.1);
    }
    player.wait(1).tap("//btn_menu").wait(1);
    EXPECT_TRUE(findByType<CSMenu>()->isOpen()) << "the camera, which the second tap would have hit, has no menu";
}

TEST_F(RoomSceneTest, TheMenusHomeButtonClosesItAndShowsTheButtonForOtherRooms) {
    enter();
    player.tap("//btn_menu").wait(1).tap("//node_btn_home//btn_home").wait(1);
    player.tap("//btn_extension").scene("RoomSelectScene");
}

// The app's Java part records the screen, and tells the game when it starts and stops.
TEST_F(RoomSceneTest, ARecordedFilmShowsItsTimeAndNoAds) {
    namespace Recorder = NativeExt::EveryplayNativeBridge;
    constexpr int ignoredEvent = 1, started = static_cast<int>(Recorder::CBType::RecordingStarted),
                  stopped = static_cast<int>(Recorder::CBType::RecordingStopped);
    bool isAdShown = true;
    for (auto [method, willShow] : {std::pair{"startAdstirBanner", true}, {"stopAdstirBanner", false}})
        setJavaStandIn(method, [&isAdShown, willShow = willShow](auto&) {
            isAdShown = willShow;
            return JavaValue(isAdShown);
        });
    placeBench();
    addVisit();
    enter();
    EXPECT_FALSE(node("//btn_movie")->isVisible()) << "this phone cannot record";
    findByType<CSRoomScene>()->setMovieMenuBtnVisible(true);
    player.tap("//btn_movie").wait(1);
    player.tap("//btn_mov").wait(2).see("//record_node", "00:00");
    EXPECT_FALSE(isAdShown);

    Recorder::callback(ignoredEvent);
    Recorder::callback(started);
    player.wait(15.5).see("//record_node", "00:15");
    EXPECT_EQ(node("//record_node//bar_color")->scaleX(), 0.5f);
    EXPECT_TRUE(fileExists(writablePath() + "mov_thumbnail.jpg"));
    player.wait(20).see("//record_node", "00:30").tap("//btn_stop");

    Recorder::callback(stopped);
    player.wait(2).see("//btn_mov").see("//record_node", "00:00").tap("//btn_Return").wait(1).tap("//btn_Map").wait(2);
    EXPECT_TRUE(isAdShown);
    Recorder::callback(started);  // must not reach the room's screen, which no longer exists
    for (const char* method : {"startAdstirBanner", "stopAdstirBanner"}) setJavaStandIn(method, {});
}

TEST_F(RoomSceneTest, AnUninvitedGuestPaysOnceWhenThePlayerSendsItAway) {
    constexpr int reward = 400;
    placeBench();
    addVisit(1);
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

TEST_F(RoomSceneTest, AVisitorInUnknownClothesIsNotShown) {
    placeBench();
    SqliteDAOTmpl<ClothesEntity>::getInstance()->deleteBySentence("id = 1");
    addVisit();
    enter();
    EXPECT_TRUE(node("//POS_1")->children().empty());
}

TEST_F(RoomSceneTest, TheListOfPastVisitsIsShownOnce) {
    placeBench();
    for (int guest : {0, 2}) {
        addVisit(guest, 300);
        player.shiftClock(300);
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

TEST_F(RoomSceneTest, AnAdThatLoadsLateGetsARowInTheListOfPastVisits) {
    placeBench();
    for (int guest : {0, 2}) {
        addVisit(guest, 300);
        player.shiftClock(300);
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

TEST_F(RoomSceneTest, AVisitThatEndsWhileTheAppIsInTheBackgroundIsFinishedOnReturn) {
    placeBench();
    addVisit();
    enter();
    const VisitCharaDTO visitor = visitors().front();
    player.tap("//POS_1//collision").see("//btn_expel").sendToBackground(600);
    common()->onGetServerTime(/*isKnown=*/true, 0);
    player.wait(1).see("//node_btn_decrease");
    EXPECT_FALSE(find(runningScene(), "//btn_expel"));
    EXPECT_LE(game()->_playerEntity->yen, 99'970) << "guests who came later may have taken more";
    player.see("//header/node_money", "99," + std::to_string(game()->_playerEntity->yen % 1000));
    EXPECT_TRUE(node("//POS_1")->children().empty());

    const int love = game()->getPlayerCharaInfo(visitor.charaId).love_rate;
    game()->getRoomSvc()->addLoveRateByStroke(visitor);
    EXPECT_EQ(game()->getPlayerCharaInfo(visitor.charaId).love_rate, love) << "the visitor can no longer be stroked";
}

TEST_F(RoomSceneTest, TheVisitorsPopupClosesEvenIfTheVisitEndsDuringAHeartsAnimation) {
    placeBench();
    addVisit();
    enter();
    player.tap("//POS_1//collision").wait(1).drag({220, 560}, {420, 560}).drag({420, 560}, {220, 560});
    player.sendToBackground(600);
    common()->onGetServerTime(/*isKnown=*/true, 0);
    player.wait(2).see("//node_btn_decrease");
    EXPECT_FALSE(find(runningScene(), "//btn_expel"));
}

TEST_F(RoomSceneTest, TheVisitorsPopupStaysOpenUntilItsPictureIsPosted) {
    placeBench();
    addVisit();
    enter();
    player.tap("//POS_1//collision").wait(1).tap("//btn_twitter").see("//alert_button_send").sendToBackground(600);
    common()->onGetServerTime(/*isKnown=*/true, 0);
    player.wait(2).tap("//alert_button_cancel").wait(2).see("//node_btn_decrease");
    EXPECT_FALSE(find(runningScene(), "//btn_expel"));
}

// The server may confirm a sale after the player has returned to the room.
TEST_F(RoomSceneTest, FurnitureThatIsSoldMeanwhileDisappearsFromTheRoom) {
    placeBench();
    enter();
    player.see("//POS_1");
    PlayerFurnitureEntity sold = benchPiece();
    game()->getRoomSvc()->popFurniture(sold);
    furnishings()->sell(bench);
    dispatchEvent(GameEvent::ownedChanged);
    EXPECT_FALSE(find(runningScene(), "//POS_1"));
}

TEST_F(RoomSceneTest, TheRoomWidensAtOnceWhenItsExtensionIsConfirmedLate) {
    enter();
    game()->_playerRoomList.find(1)->hasRoomExtended = true;
    dispatchEvent(GameEvent::ownedChanged);
    player.drag({600, 600}, {100, 600}).wait(1);
    EXPECT_LT(findByType<RoomBG>()->getCurrentScrollPos().x, -400);
    player.tap("//btn_camera").wait(1).tap("//btn_camera_pano").wait(1).see("//Goal_popup_BG");
}

TEST_F(RoomSceneTest, AVisitThatHasEndedIsFinishedBeforeMoneyIsAdded) {
    placeBench();
    addVisit(2, 300);
    enter();
    player.see("//POS_1//collision").shiftClock(300);
    game()->increaseYen(1000, /*replanVisits=*/true);
    player.see("//header/node_money", "100,700").see("//node_btn_decrease");
    for (RMGimmickChara* chara : findByType<RMGimmick>()->getCharas()) EXPECT_FALSE(chara->getVisit().isSubChara());
}

// A visitor who was seen is no longer new, and leaves a copy of her clothes.
TEST_F(RoomSceneTest, AVisitorWhoAppearsInTheRoomCountsAsSeen) {
    auto expectSeen = [](int clothes) {
        const auto& charas = findByType<RMGimmick>()->getCharas();
        ASSERT_EQ(charas.size(), 1u);
        EXPECT_EQ(charas.front()->getVisit().master.clothes_id, clothes);
        EXPECT_TRUE(game()->_playerClothesMap.has(clothes));
        EXPECT_FALSE(game()->getRoomSvc()->hasVisitCharaInStay(1)) << "no visitor is announced as new";
    };
    game()->addPlayerRoomInfoList(2);
    game()->savePlayerRoomData();
    placeBench(2);
    addVisit(0, 600, 60);
    game()->_playerClothesMap.remove({1, 2});
    enter(RoomScene::StartType::PlacementWithItem, MakeOverItemDTO(*furnishings()->getFurnitureDTO(bench)));
    player.tap("//btn_Return").wait(1);
    expectSeen(1);  // the visitor in clothes 1, who sat on the bench when the player moved it here from room 2

    player.shiftClock(60);
    player.tap("//POS_1//collision").wait(1).tap("//btn_expel").wait(1).tap("//btn_R//btn").wait(4);
    expectSeen(2);  // the visitor in clothes 2, who came after a minute
}

TEST_F(RoomSceneTest, VisitorsComeAndGoWhileTheRoomIsOpen) {
    placeBench();
    addVisit(0, 120, 60);
    enter();
    auto expectVisitorsInClothes = [](std::initializer_list<int> expected) {
        std::vector<int> clothes;
        for (RMGimmickChara* chara : findByType<RMGimmick>()->getCharas())
            clothes.push_back(chara->getVisit().master.clothes_id);
        EXPECT_THAT(clothes, testing::UnorderedElementsAreArray(expected));
    };
    expectVisitorsInClothes({1});
    player.shiftClock(60).wait(6);
    expectVisitorsInClothes({1, 2});
    // The first visit is over now, but the visitor stays as long as her popup is open.
    player.tap("//POS_1//collision").wait(1).shiftClock(55).wait(6).see("//btn_expel");
    player.tap("//btn_close").wait(6).see("//node_btn_decrease");
    expectVisitorsInClothes({2});
}

TEST_F(RoomSceneTest, AVisitThatEndsWhileTheCameraIsOpenIsFinishedAfterIt) {
    placeBench();
    addVisit();
    enter();
    auto shownVisitors = [] { return findByType<RoomBG>()->getPieces().front()->getCharas(); };
    const long startOfVisit = shownVisitors().at(0)->getVisit().visitAt;
    player.tap("//btn_camera").wait(1.5).sendToBackground(600);
    common()->onGetServerTime(/*isKnown=*/true, 0);
    player.wait(0.5).tap("//btn_Return").wait(1).see("//node_btn_decrease");
    for (RMGimmickChara* chara : shownVisitors()) EXPECT_NE(chara->getVisit().visitAt, startOfVisit);
}

TEST_F(RoomSceneTest, TappingAVisitorAndAButtonTogetherOpensOnePopup) {
    placeBench();
    addVisit(0, 300);
    player.shiftClock(300);
    game()->getRoomSvc()->updateVisitPlan();
    addVisit();
    enter();
    Finger other{1};
    finger.down(node("//POS_1//collision")->toWorld({20, 20}), 0);
    other.down(node("//node_btn_decrease//btn_decrease")->toWorld({20, 20}));
    finger.up(0);
    other.up(1);
    player.see("//CSPopupRH");
    EXPECT_FALSE(find(runningScene(), "//btn_expel"));
}

// The layout may belong to a resource pack that is still to be downloaded.
TEST_F(RoomSceneTest, FurnitureWithoutItsLayoutFileKeepsItsPlace) {
    placeBench();
    changeRows<FurnitureEntity>("csb_name = 'not_here_yet.csb'", "id = 1");
    enter();
    EXPECT_FALSE(find(runningScene(), "//POS_1"));
    EXPECT_TRUE(benchPiece().isInUse);
}

TEST_F(RoomSceneTest, APressThatLastsLongerThanFurnishingPicksNothingUp) {
    placeBench();
    enter(RoomScene::StartType::Placement);
    finger.down(node("//POS_1")->toWorld(Vec2{}), 0.1);
    Finger other{1};
    other.down(node("//btn_Return")->toWorld({40, 30}));
    other.up(1);
    EXPECT_FALSE(dragLayer()->isDragging());
    finger.up();
}

TEST_F(RoomSceneTest, ADoubleTapZoomsInAroundTheFinger) {
    enter();
    constexpr Vec2 tapped{200, 700};
    Node* room = findByType<RoomBG>()->children().front().get();
    const Vec2 pointInRoom = room->fromWorld(tapped);
    for (int tap = 0; tap < 2; ++tap) {
        finger.down(tapped);
        finger.up();
    }
    player.wait(1);
    EXPECT_EQ(room->scale(), 3);
    EXPECT_LT(room->fromWorld(tapped).distance(pointInRoom), 1);
}

// Hearts show how much a visitor likes being stroked. When they are full, she gives a present, although the finger is
// still on her.
TEST_F(RoomSceneTest, APresentEndsTheStrokingAndCoversTheButtons) {
    placeBench();
    game()->increaseLoveRate(1, 9);
    addVisit();
    enter();
    player.tap("//POS_1//collision").wait(1);
    for (int heart = 0; heart < 4; ++heart) strokeVisitor();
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

TEST_F(RoomSceneTest, AVisitorIsOpenedByAnUnsteadyTapWhileAThumbTouchesTheEdge) {
    placeBench();
    addVisit();
    enter();
    finger.down({634, 500}, 1);
    Finger other{1};
    other.down(node("//chara/collision")->toWorld(Vec2{60, 60}));
    other.moveTo(other.position + Vec2{0, 35}, 10, 0.1);
    other.up(1);
    EXPECT_TRUE(findByType<CSPopupRC01>());
    finger.up();
}

TEST_F(RoomSceneTest, StrokingAVisitorFillsTheHeartsAndRaisesHerLove) {
    placeBench();
    game()->getRoomSvc()->updateTutorialVisitPlan();
    ASSERT_EQ(visitors().size(), 1u);
    VisitCharaDTO visit = visitors().front();
    int love = game()->getPlayerCharaInfo(visit.charaId).love_rate;

    enter();
    player.tap("//POS_" + std::to_string(visit.position) + "//collision").wait(1).see("//btn_expel");
    for (int heart = 0; heart < 4; ++heart) strokeVisitor();
    EXPECT_EQ(game()->getPlayerCharaInfo(visit.charaId).love_rate, love);
    constexpr float slow = 2;
    strokeVisitor(slow);
    player.wait(2);
    EXPECT_TRUE(node("//skin_2")->isVisible());
    EXPECT_TRUE(node("//node_eye/eyes_happy")->isVisible());
    EXPECT_EQ(game()->getPlayerCharaInfo(visit.charaId).love_rate, love + game()->getRoomParam().stroke_add_love_rate);
    player.tap("//btn_close").wait(1);
    start();
    EXPECT_TRUE(visitors().front().isLoveFilled);
}

TEST_F(RoomSceneTest, AVisitorWhoIsSentHomeLeavesAndTheNextOnesPopupCloses) {
    placeBench();
    game()->getRoomSvc()->updateTutorialVisitPlan();
    enter();
    player.tap("//POS_" + std::to_string(visitors().front().position) + "//collision").wait(1);
    player.tap("//btn_expel").wait(1).tap("//btn_R//btn").wait(4);
    EXPECT_TRUE(visitors().empty());
    start();
    EXPECT_TRUE(visitors().empty());

    addVisit();
    enter();
    player.tap("//POS_1//collision").wait(1);
    player.tap("//btn_close").wait(1).tap("//btn_placement");
}

TEST_F(RoomSceneTest, TheARCameraOpensWithTheVisitorUnlessTheVisitIsEnding) {
    placeBench();
    addVisit();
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
    placeBench();
    for (int subCharaId : {0, guest}) {
        addVisit(subCharaId);
        enter();
        player.tap("//btn_camera").wait(1).tap(530, 1074).wait(1);
        EXPECT_FALSE(find(runningScene(), "//Goal_popup_BG")) << "only an extended room has a panorama";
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

// The save does not know the photo, so its file would stay on the phone forever.
TEST_F(RoomSceneTest, APhotoThatIsOpenWhenTheGameIsKilledIsDeleted) {
    auto countPhotos = [] {
        return std::ranges::count_if(filesIn(writablePath()), [](auto& file) { return file.ends_with(".jpg"); });
    };
    enter();
    player.tap("//btn_camera").wait(1).tap("//btn_camera_all").see("//Goal_popup_BG");
    EXPECT_EQ(countPhotos(), 1);
    start();
    EXPECT_EQ(countPhotos(), 0);
}

TEST_F(RoomSceneTest, EachVisitorWithFullLoveGivesAPresent) {
    placeBench();
    for (int chara : {1, 2}) game()->findPlayerChara(chara)->love_rate = 100;
    game()->savePlayerData();
    addVisit(0, 600, 0);
    enter();
    auto countGivers = [] {
        std::set<int> givers;
        for (const auto& present : allRows<PlayerPresentEntity>()) givers.insert(present.chara_id);
        return givers.size();
    };
    for (int taps = 0; taps < 60 && countGivers() < 2; ++taps) player.tap(320, 560).wait(0.5);
    EXPECT_EQ(countGivers(), 2u);
}

TEST_F(RoomSceneTest, ALongCommentOnAPresentIsShownInPartsThatFitTheBalloon) {
    enter(RoomScene::StartType::Placement);
    PresentEntity present;
    present.image = "room/present_11.png";
    const std::string word = "おくりもの", lineBreak = "¥n";
    for (int i = 0; i < 60; ++i) present.comment += word + (i % 9 == 0 ? lineBreak : "");
    auto* popup = make<CSPopupRC01>(1, CharaType::First, 1, true, false);
    runningScene()->addChild(popup, topmost);
    popup->showPresent({present});
    player.wait(1);
    std::string shownText;
    auto* balloon = need<Text>(popup, "//pre_com/Text_03");
    constexpr float balloonHeight = 108;
    while (!find(popup, "//item_node") && player) {
        EXPECT_LE(balloon->clone()->size().height, balloonHeight);
        EXPECT_FALSE(balloon->text().starts_with('\n'));
        shownText += balloon->text();
        player.tap(320, 500).wait(0.5);
    }
    EXPECT_THAT(shownText, HasSubstr(word + "\n" + word));
    std::erase(shownText, '\n');
    EXPECT_EQ(shownText.size(), 60 * word.size());
    player.wait(3).tap(320, 500).wait(2);
    EXPECT_FALSE(find(runningScene(), "//pre_com")) << "the popup closes after its last present";
}

TEST_F(RoomSceneTest, TheDrawerContainsFurnitureThatWasBoughtWhileTheRoomWasOpen) {
    enter();
    for (int furniture = 2; furniture <= 6; ++furniture) furnishings()->purchase(furniture);
    player.tap("//btn_placement").wait(1.5).see("//node_drawer//Text_02", "1/2");
}

TEST_F(RoomSceneTest, AnEventsBannerLeadsToItsFirstStoryAndThenToItsPage) {
    goToDay(Day::SmallEvent);
    int event = game()->getEventSvc()->getOpenEventId();
    visitEvent(event).is_show_event_rule_popup = true;
    scenes()->setCurrentSceneStackInfo(RoomScene::at(RoomScene::StartType::Ordinary));
    enter();
    dispatchEvent(GameEvent::onTapEventBanner,
                  Value(Value::Map{{"tap_action", static_cast<int>(BannerAction::Event)}, {"event_id", event}}));
    player.scene("StoryScene").wait(2).tap("//btn_skip").scene("EventInfoScene").wait(1);
    player.tap("//btn_Return").scene("RoomScene");
}

TEST_F(RoomSceneTest, ABannerCanOpenAWebPage) {
    enter(RoomScene::StartType::Placement);
    clearSystemRequests();
    dispatchEvent(GameEvent::onTapEventBanner, Value(Value::Map{{"tap_action", static_cast<int>(BannerAction::Link)},
                                                                {"description", "お店へ"},
                                                                {"link", "https://example.com/"}}));
    player.wait(1).see("//Text_01", "お店へ").tap("//btn_decision").wait(1);
    ASSERT_EQ(systemRequests().size(), 1u);
    EXPECT_EQ(systemRequests().front().text, "https://example.com/");
}

}  // namespace

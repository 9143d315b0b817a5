#include "Scene/RoomScene.h"
#include "Csb/RoomScene/CSPopupRC01.h"
#include "SampleGame.h"
#include "Service/AlbumService.h"
#include "Service/EventService.h"
#include "Service/FurnitureService.h"
#include "Utils/TimeUtil.h"
#include "engine/base/Clock.h"
#include "engine/io/Files.h"
#include "engine/platform/Driver.h"
#include "engine/platform/System.h"
#include "engine/scene/Touch.h"
#include "engine/ui/Text.h"

using namespace engine;

namespace {

// Somebody who has played through the tutorial and owns a bench.
class RoomSceneTest : public SampleGame {
protected:
    RoomSceneTest() {
        holdDeviceTime(deviceTime());  // taps are told from double taps by it
        game()->_playerEntity.tutorial_phase = 100;
        game()->_playerEntity.yen = 100'000;
        game()->savePlayerData();
        game()->getFurnitureService()->purchase(bench);
    }
    ~RoomSceneTest() override { EXPECT_TRUE(player) << player.error(); }

    void enter(RoomScene::StartType start = RoomScene::StartType::Ordinary) {
        auto entry = SceneStackInfo(SceneType::Room, TransitionPW::Type::Cut, start);
        replaceScene(SceneManager::getInstance()->getScene(entry));
        player.scene("RoomScene").wait(0.5);
    }
    static PlayerFurnitureEntity piece() {
        return game()->getFurnitureService()->getPlayerFurnitureEntityList().begin()->second;
    }
    void putBench() {
        PlayerFurnitureEntity placed = piece();
        placed.room_id = 1;
        placed.x = 5;
        placed.y = 2;
        game()->getRoomSvc()->putFurniture(placed);
    }
    static std::vector<VisitCharaDTO> visitors() {
        auto visits = game()->getRoomSvc()->getVisitCharaDtoList(piece().id);
        std::erase_if(visits, [](auto& visit) { return !visit.isInStay(PWUtils::TimeUtil::getNow()); });
        return visits;
    }

    static constexpr int bench = 1;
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

TEST_F(RoomSceneTest, APressLongEnoughTakesFurnitureOffItsPlace) {
    putBench();
    enter(RoomScene::StartType::Placement);
    auto press = [this](float seconds, Vec2 way) {
        Vec2 from = need(runningScene(), "//POS_1")->toWorld(Vec2{});
        feedTouch(0, TouchPhase::Began, from);
        player.wait(seconds);
        for (float part = 0; part <= 1; part += 0.1f) {
            feedTouch(0, TouchPhase::Moved, from + way * part);
            player.wait(0.02);
        }
        feedTouch(0, TouchPhase::Ended, from + way);
        player.wait(1);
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

TEST_F(RoomSceneTest, AVisitorWhoIsStrokedLovesThePlayerMore) {
    putBench();
    game()->getRoomSvc()->updateTutorialVisitPlan();
    ASSERT_EQ(visitors().size(), 1u);
    VisitCharaDTO visit = visitors().front();
    int love = game()->getPlayerCharaInfo(visit.charaId).love_rate;

    enter();
    player.tap("//POS_" + std::to_string(visit.position) + "//collision").wait(1).see("//btn_expel");
    auto stroke = [this] { player.drag({220, 560}, {420, 560}).drag({420, 560}, {220, 560}).wait(0.6); };
    for (int heart = 0; heart < 4; ++heart) stroke();
    EXPECT_EQ(game()->getPlayerCharaInfo(visit.charaId).love_rate, love);
    stroke();
    player.wait(2);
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

    // Leaving the room has planned who comes next.
    player.clock(300);
    enter();
    ASSERT_FALSE(visitors().empty());
    player.tap("//POS_" + std::to_string(visitors().front().position) + "//collision").wait(1);
    player.tap("//btn_close").wait(1).tap("//btn_placement");
}

TEST_F(RoomSceneTest, APhotoOfAVisitorGoesIntoTheAlbum) {
    putBench();
    game()->getRoomSvc()->updateTutorialVisitPlan();
    auto chara = static_cast<CharaType>(visitors().front().charaId - 1);
    enter();
    player.tap("//btn_camera").wait(1).tap("//btn_select").wait(1);
    player.tap("//size").tap("//btn_camera").wait(1).tap("//btn_Picture").wait(1);
    player.tap("//Goal_popup_BG/btn_close").wait(1).tap("//btn_Return").wait(1).see("//btn_placement");
    start();
    auto photos = game()->getAlbumSvc()->getCaptureCharaEntityList(chara);
    ASSERT_EQ(photos.size(), 1u);
    EXPECT_TRUE(fileExists(writablePath() + photos.front().filePath));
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
        read += balloon->text();
        player.tap(320, 500).wait(0.1);
    }
    EXPECT_EQ(std::ranges::count(read, '\n'), 7);
    std::erase(read, '\n');
    EXPECT_EQ(read.size(), 60 * std::string("おくりもの").size());
    player.wait(3).tap(320, 500).wait(2);
    EXPECT_FALSE(find(runningScene(), "//pre_com")) << "it closes with the last present";
}

TEST_F(RoomSceneTest, TheDrawerHoldsWhatHasComeMeanwhile) {
    enter();
    for (int more = 2; more <= 6; ++more) game()->getFurnitureService()->purchase(more);
    player.tap("//btn_placement").wait(1.5).see("//node_drawer//Text_02", "1/2");
}

TEST_F(RoomSceneTest, AnEventsBannerLeadsToItsPages) {
    int event = game()->getEventSvc()->getOpenEventId();
    game()->getEventSvc()->getPlayerEventInfo(event).is_show_first_event_story = true;
    enter();
    dispatchEvent("EVENT_CUSTOM_ON_TAP_EVENT_BANNER", Value(Value::Map{{"tap_action", 2}, {"event_id", event}}));
    player.scene("EventInfoScene");
}

TEST_F(RoomSceneTest, ABannerMayLeadOutOfTheGame) {
    enter(RoomScene::StartType::Placement);
    clearSystemRequests();
    dispatchEvent("EVENT_CUSTOM_ON_TAP_EVENT_BANNER",
                  Value(Value::Map{{"tap_action", 5}, {"description", "お店へ"}, {"link", "https://example.com/"}}));
    player.wait(1).see("//Text_01", "お店へ").tap("//btn_decision").wait(1);
    ASSERT_EQ(systemRequests().size(), 1u);
    EXPECT_EQ(systemRequests().front().text, "https://example.com/");
}

}  // namespace

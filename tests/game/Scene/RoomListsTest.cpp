#include "Csb/InteriorScene/CSPopupInterior.h"
#include "Csb/RoomSelectScene/CSRoomSelectListItem.h"
#include "DataModel/Game/PlayerEntity.h"
#include "Element/Room/RMGimmick.h"
#include "SampleGame.h"
#include "Scene/Room/RoomSelectScene.h"
#include "Service/Room/FurnitureService.h"
#include "Service/Room/RoomService.h"
#include "Service/Server/ServerService.h"
#include "Service/Shop/ShopService.h"
#include "tests/server/SampleServer.h"

using namespace engine;

namespace {

// The screen on which the player chooses a room, and the list of furniture, wallpapers and posters.
class RoomListsTest : public SampleGame {
protected:
    RoomListsTest() {
        api()->initUserData();
        player.wait(0.5);
        game()->_playerEntity->tutorial_phase = TutorialPhase::Finished;
        game()->_playerEntity->ticket = 30;
    }
    void open(SceneType type) {
        enter(SceneStackInfo(type, TransitionPW::Type::White, RoomSelectScene::Type::Entering));
        player.wait(1.5);
    }

    SampleServer server;
    Driver player;
};

TEST_F(RoomListsTest, TheRoomsAreExplainedOnceAndCanBeRenamedAndLocked) {
    open(SceneType::RoomSelect);
    player.see("//CSPopupRoomSelectGuidance");
    player.tap("//btn_close").wait(1);
    open(SceneType::RoomSelect);
    player.tap(540, 330).wait(1).see("//node_shop_chara_com", "みんながLv5になると買えるよ");
    player.tap("//btn_close").wait(1).tap(320, 330).wait(1);
    player.tap("//btn_close").wait(1).tap(170, 535).wait(1).see("//Goal_popup_BG", "鍵をかける");
    player.tap("//btn_no").wait(1).tap(100, 202).wait(1);
    player.tap("//Goal_popup_BG/Text_01").type("ひみつの大きな基地").wait(0.5);
    EXPECT_TRUE(need<Widget>(runningScene(), "//btn_R//btn")->isEnabled())
        << "a name that is too long is shortened, not refused";
    player.tap("//btn_R//btn").wait(1);
    EXPECT_EQ(game()->getRoomSvc()->getRoomSelectInfo(1)->roomName, "ひみつの大き");
    EXPECT_FALSE(game()->getRoomSvc()->isRoomLocked(1));
    player.tap(100, 330).scene("RoomScene");
}

TEST_F(RoomListsTest, TheHeartOnADoorDisappearsWhenTheVisitorLeaves) {
    furnishings()->purchase(1);
    auto bench = *furnishings()->getUnusedPlayerFurnitureEntity(1);
    bench.room_id = 1;
    game()->getRoomSvc()->putFurniture(bench);
    game()->getRoomSvc()->updateTutorialVisitPlan();
    open(SceneType::RoomSelect);
    auto hasHeart = [] { return findByType<CSRoomSelectListItem>()->isPlayingAnimation(); };
    EXPECT_TRUE(hasHeart());
    constexpr double longerThanAnyVisit = 7200;
    player.shiftClock(longerThanAnyVisit).wait(1.5);
    EXPECT_FALSE(hasHeart());
}

TEST_F(RoomListsTest, ARoomsExtensionCostsTicketsOrCoinsIfTheyAreTooFew) {
    game()->getRoomSvc()->recordRoomListVisit();
    for (auto [tickets, price, isInCoins] : {std::tuple{59, "30", true}, {60, "60", false}}) {
        game()->_playerEntity->ticket = tickets;
        open(SceneType::RoomSelect);
        player.tap("//btn_extension").wait(1).see("//money_node/Text_01", price);
        EXPECT_EQ(need(runningScene(), "//money_node/coin")->isVisible(), isInCoins);
    }
}

TEST_F(RoomListsTest, TheFirstPageFollowsTheLastAndASpareCopyCanBeSold) {
    furnishings()->purchase({1, 1, 2, 3, 4, 5, 6, 7, 8, 9, 16, 18, 102, 106, 108});
    open(SceneType::FurnitureList);
    player.tap("//btn_arrow_L").wait(1).see("//Text_03", "2/2").tap("//btn_arrow_L").wait(1).see("//Text_03", "1/2");
    player.tap(130, 310).wait(1);
    player.tap("//btn_sell").wait(1).tap("//btn_R//btn").wait(2);
    EXPECT_EQ(furnishings()->getFurnitureDTO(1)->ownedCount, 1);
}

TEST_F(RoomListsTest, APosterCanBeViewedInFullSize) {
    shop()->purchaseByTicket(*game()->getRoomSvc()->getPosterInfo(7));
    open(SceneType::FurnitureList);
    player.tap("//btn_03").wait(1).tap(130, 310).wait(1);
    player.tap("//btn_expansion").wait(2).tap(320, 500).wait(0.5);
    player.tap("//Layer/btn_close").wait(2).see("//btn_expansion");
}

TEST_F(RoomListsTest, AViewOnlyPopupHasNoSpaceForButtons) {
    open(SceneType::FurnitureList);
    MakeOverItemDTO bench(*furnishings()->getFurnitureDTO(1));
    auto popupHeight = [&](bool isViewOnly) {
        return need(make<CSPopupInterior>(bench, isViewOnly), "//Goal_popup_BG")->size().height;
    };
    EXPECT_LT(popupHeight(true), popupHeight(false) - 100);
}

// The popup shows the characters who would use the furniture.
TEST_F(RoomListsTest, TheCharactersInAFurniturePopupCanBeGrey) {
    open(SceneType::FurnitureList);
    MakeOverItemDTO bench(*furnishings()->getFurnitureDTO(1));
    for (auto shader :
         {GimmickCharaShaderType::None, GimmickCharaShaderType::GrayUnlessSeen, GimmickCharaShaderType::Gray}) {
        auto* popup = make<CSPopupInterior>(bench, /*isViewOnly=*/true, shader);
        EXPECT_EQ(need(popup, "//POS_1//body")->material() != nullptr, shader == GimmickCharaShaderType::Gray);
    }
}

}  // namespace

#include "DataModel/Shop/PlayerPurchaseEntity.h"
#include "Element/Room/GridView.h"
#include "Element/Room/RMGimmick.h"
#include "Element/Room/RMGimmickSample.h"
#include "SampleGame.h"
#include "Service/Room/FurnitureService.h"
#include "engine/draw/RenderTarget.h"

using namespace engine;

namespace {

class RoomTest : public SampleGame {
protected:
    static Node* piece(Rect place) {
        auto* node = make<Node>();
        node->setSize({place.width, place.height});
        node->setPosition({place.x, place.y});
        return node;
    }
};

TEST_F(RoomTest, AllFurnitureSeatsThoseWhoComeForIt) {
    for (const FurnitureDTO& furniture : furnishings()->getFurnitureDtoList()) {
        auto* gimmick = make<RMGimmick>(furniture.csb_name);
        EXPECT_EQ(std::fmod(gimmick->size().width, 128), 0) << furniture.csb_name;
        EXPECT_EQ(std::fmod(gimmick->size().height, 60), 0) << furniture.csb_name;
        for (auto* seats : {&furniture.frontPositions, &furniture.backPositions})
            for (int seat : *seats) {
                VisitCharaDTO visit;
                visit.charaId = 1;
                visit.master.csb_name = "sit_travel_1.csb";
                visit.position = seat;
                EXPECT_TRUE(gimmick->addRoomChara(visit, 0)) << furniture.csb_name << " " << seat;
                EXPECT_FALSE(gimmick->addRoomChara(visit, 0)) << "the seat is taken";
            }
    }
}

TEST_F(RoomTest, TheTelevisionIsOnAsLongAsSomebodyWatches) {
    auto* television = make<RMGimmick>("furniture/television.csb");
    Node* darkness = need(television, "//HIDE_ANY");
    EXPECT_TRUE(darkness->isVisible());
    VisitCharaDTO visit;
    visit.charaId = 1;
    visit.master.csb_name = "sit_travel_1.csb";
    visit.position = 2;
    television->addRoomChara(visit, 0);
    EXPECT_FALSE(darkness->isVisible());
    television->setCharaVisible(false);
    EXPECT_TRUE(darkness->isVisible());
    television->setCharaVisible(true);
    EXPECT_FALSE(darkness->isVisible());
}

TEST_F(RoomTest, FurnitureShowsWhoSitsWhere) {
    struct {
        const char *layout, *node;
        int seat, subCharaId;
        bool isShown;
    } cases[] = {{"kotatsu", "SHOW_10", 10, 0, true},  {"kotatsu", "SHOW_11", 10, 0, false},
                 {"kotatsu", "SHOW_10", 10, 1, false}, {"kotatsu", "HIDE_SUB", 10, 1, false},
                 {"sofa", "HIDE_01", 1, 0, false},     {"sofa", "SHOW_SUB", 1, 1, true},
                 {"stage", "SHOW_ALL", 2, 0, true},    {"stage", "HIDE_ALL", 2, 1, true},
                 {"stage", "SHOW_ANY", 2, 1, true}};
    for (auto [layout, node, seat, subCharaId, isShown] : cases) {
        auto* furniture = make<RMGimmick>(std::string("furniture/") + layout + ".csb");
        VisitCharaDTO visit;
        visit.master.csb_name = "sit_travel_1.csb";
        visit.position = seat;
        visit.sub_chara_id = subCharaId;
        furniture->addRoomChara(visit, 0);
        EXPECT_EQ(need(furniture->getCsb(), node)->isVisible(), isShown) << layout << " " << node;
    }
}

TEST_F(RoomTest, NoRowMakesSeatsWithoutEnd) {
    Other().run("UPDATE furniture SET pos_count_f = 2147483647, pos_count_b = 2147483647");
    start();
    EXPECT_EQ(furnishings()->getFurnitureDTO(1)->backPositions.back(), 99);
}

TEST_F(RoomTest, TheSampleRecallTakesASofaFromItsPlayerAlone) {
    constexpr int sofa = 8;
    furnishings()->purchase(sofa);
    for (auto [sid, keepsIt] : {std::pair{"somebody", true}, {"sample-recall", false}}) {
        PlayerPurchaseEntity me;
        me.sid = sid;
        PlayerDAO<PlayerPurchaseEntity>::getInstance()->insertMultipleRecords({me}, true);
        start();
        EXPECT_EQ(furnishings()->hasFurniture(sofa), keepsIt);
    }
}

TEST_F(RoomTest, OutlinesOfCellsFadeInAndAreGoneWhenTheyHaveFadedOut) {
    auto* scene = make<Scene>();
    auto* cells = make<GridPanel>(Size{256, 120});
    scene->addChild(cells);
    replaceScene(scene);
    bool wasShown = false;
    cells->showWidthDefaultAnimation([&] {
        wasShown = !cells->children().empty();
        cells->hideWidthDefaultAnimation();
    });
    for (int frame = 0; frame < 40; ++frame) step(1 / 60.f);
    EXPECT_TRUE(wasShown);
    EXPECT_TRUE(cells->children().empty());
}

TEST_F(RoomTest, FurnitureStandsOnFreeCellsInsideTheRoom) {
    RefPtr<GridView> floor = make<GridView>(Size{1280, 540}, true);
    floor->setItemAddAreaRect({-42, 0, 1280 + 84, 1136});
    auto placed = floor->addItem(piece({300, 65, 256, 120}));
    ASSERT_TRUE(placed);
    EXPECT_EQ(placed->row, 1);
    EXPECT_EQ(placed->rect.right(), 560);
    struct {
        float x, y;
        bool fits;
    } places[] = {{420, 65, false}, {560, 65, true},      {300, 185, true},  {300, -30, false},
                  {700, -30, true}, {700, -30.1f, false}, {-300, 65, false}, {1200, 65, false}};
    for (auto [x, y, fits] : places) EXPECT_EQ(floor->canAddItem({x, y, 256, 120}), fits) << x << " " << y;
    EXPECT_FALSE(floor->canAddItem({700, 65, 127, 60})) << "smaller than a cell";
    floor->removeAllItems();
    EXPECT_TRUE(floor->canAddItem({420, 65, 256, 120}));
}

}  // namespace

#include "Element/Room/RMGimmick.h"
#include "SampleGame.h"
#include "Service/Room/FurnitureService.h"

using namespace engine;
using RMGimmickTest = SampleGame;

TEST_F(RMGimmickTest, EachPieceOfFurnitureFitsTheGridAndHasAllItsSeats) {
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

TEST_F(RMGimmickTest, TheTelevisionIsOnWhileAVisitorIsVisible) {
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

// A node's name tells when it is visible: SHOW_10 while a character sits on seat 10, HIDE_SUB while no uninvited guest
// is there.
TEST_F(RMGimmickTest, NodesOfFurnitureAreShownOrHiddenByWhoSitsWhere) {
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

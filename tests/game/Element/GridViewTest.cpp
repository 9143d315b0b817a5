#include "Element/Room/GridView.h"
#include "GameTest.h"
#include "tests/Run.h"

using namespace engine;
using GridViewTest = GameTest;

static Node* furniture(Rect area) {
    auto* node = make<Node>();
    node->setSize({area.width, area.height});
    node->setPosition({area.x, area.y});
    return node;
}

TEST_F(GridViewTest, TheOutlinesOfCellsFadeInAndOutAgain) {
    auto* scene = make<Scene>();
    auto* cells = make<GridPanel>(Size{256, 120});
    scene->addChild(cells);
    replaceScene(scene);
    bool wasShown = false;
    cells->showWidthDefaultAnimation([&] {
        wasShown = !cells->children().empty();
        cells->hideWidthDefaultAnimation();
    });
    run(0.7);
    EXPECT_TRUE(wasShown);
    EXPECT_TRUE(cells->children().empty());
}

TEST_F(GridViewTest, FurnitureFitsOnlyOnFreeCellsInsideTheRoom) {
    RefPtr<GridView> floor = make<GridView>(Size{1280, 540}, true);
    floor->setItemAddAreaRect({-42, 0, 1280 + 84, 1136});
    auto placed = floor->addItem(furniture({300, 65, 256, 120}));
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
    EXPECT_TRUE(floor->canAddItem({-42, 480, 256, 60}));
    EXPECT_FALSE(floor->canAddItem({-170, 480, 256, 60})) << "half of it is outside the room";
    floor->removeItem(floor->getItems().front().get());
    EXPECT_TRUE(floor->canAddItem({420, 65, 256, 120}));
}

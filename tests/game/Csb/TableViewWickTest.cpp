#include "Module/UI/TableViewWick.h"
#include "engine/engine.h"
#include <gtest/gtest.h>

using namespace engine;

namespace {

class TableViewWickTest : public testing::Test {
protected:
    TableViewWickTest() {
        replaceScene(scene);
        step(0);
        scene->addChild(table);
        table->setMargin(20, 20, 25, 25);
        table->setSize({300, 140});
        table->rowMargin = 20;
        table->columnMargin = 22;
    }
    ~TableViewWickTest() override { replaceScene(make<Scene>()); }

    Widget* add(float height = 100) {
        auto* item = make<Panel>();
        item->setSize({100, height});
        table->pushBackCustomItem(item);
        return item;
    }
    // From the table's upper left corner inside its margins; y grows downwards.
    Vec2 placeOf(Widget* item) const {
        Vec2 corner = table->fromWorld(item->toWorld({0, item->size().height}));
        return {corner.x - 25, table->size().height - 20 - corner.y};
    }

    RefPtr<Scene> scene = make<Scene>();
    RefPtr<TableViewWick> table = make<TableViewWick>();
};

}  // namespace

TEST_F(TableViewWickTest, ItemsFillRowAfterRowAndPackClosesGaps) {
    Widget *first = add(), *second = add(120), *third = add(), *fourth = add();
    EXPECT_EQ(placeOf(first), (Vec2{0, 0}));
    EXPECT_EQ(placeOf(second), (Vec2{122, 0}));
    EXPECT_EQ(placeOf(third), (Vec2{0, 140}));  // below the higher of the two
    EXPECT_EQ(placeOf(fourth), (Vec2{122, 140}));
    EXPECT_GE(table->size().height, 20 + 240 + 20);
    EXPECT_EQ(table->getIntersectsIndex({110, 0, 100, 60}), 3);
    EXPECT_EQ(table->getIntersectsIndex({900, 0, 10, 10}), -1);

    table->removeItem(second);
    table->removeItem(third);
    table->pack();
    EXPECT_EQ(placeOf(first), (Vec2{0, 0}));
    EXPECT_EQ(placeOf(fourth), (Vec2{122, 0}));
    EXPECT_EQ(table->size().height, 140);
}

TEST_F(TableViewWickTest, WhenAnItemIsMovedTheOthersMakeRoom) {
    Widget *first = add(), *second = add(), *third = add();
    int moves = 0;
    EXPECT_FALSE(table->moveItem(2, 3));
    EXPECT_TRUE(table->moveItem(2, 0, [&] { ++moves; }));
    step(0.05f);
    EXPECT_FALSE(table->moveItem(0, 1));
    table->removeItem(second);  // during the animation
    for (int frame = 0; frame < 10; ++frame) step(0.05f);
    EXPECT_EQ(moves, 1);
    EXPECT_EQ(placeOf(third), (Vec2{0, 0}));
    EXPECT_EQ(placeOf(first), (Vec2{122, 0}));
    EXPECT_TRUE(table->moveItem(0, 1));
}

TEST_F(TableViewWickTest, PackingWithAnAnimationReportsItsStartAndEnd) {
    std::string log;
    table->onPackAnimationStart = [&] { log += "start "; };
    table->onPackAnimationEnd = [&] { log += "end "; };
    table->packWithAnimation();
    EXPECT_EQ(log, "end ");
    add();
    add();
    add();
    table->pack();
    table->packWithAnimation();
    EXPECT_EQ(log, "end start end ");
    table->removeItem(0);
    table->packWithAnimation();
    EXPECT_EQ(log, "end start end start ");
    for (int frame = 0; frame < 10; ++frame) step(0.05f);
    EXPECT_EQ(log, "end start end start end ");
    EXPECT_EQ(placeOf(table->getItem(1)), (Vec2{122, 0}));
}

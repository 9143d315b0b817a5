#include "Module/UI/PageRing.h"
#include "engine/engine.h"
#include <gtest/gtest.h>

using namespace engine;

namespace {

class PageRingTest : public testing::Test {
protected:
    PageRingTest() {
        auto* scene = make<Scene>();
        replaceScene(scene);
        step(0);
        pages->setSize({640, 800});
        scene->addChild(pages);
        pages->onTurned = [this] { turns += std::to_string(pages->getPage()); };
    }
    ~PageRingTest() override { replaceScene(make<Scene>()); }

    void fill(int count) {
        pages->setPages(count, [](int) {
            auto* page = make<Panel>();
            page->setSize({640, 800});
            return page;
        });
    }
    void flick(float distance) { player.drag({320, 700}, {320 + distance, 700}, 0.15f).wait(1); }

    RefPtr<PageRing> pages = make<PageRing>();
    std::string turns;
    Driver player;
};

}  // namespace

TEST_F(PageRingTest, AfterTheLastPageComesTheFirst) {
    fill(3);
    for (int i = 0; i < 4; ++i) flick(-300);
    EXPECT_EQ(turns, "1201");
    for (int i = 0; i < 3; ++i) flick(300);
    EXPECT_EQ(turns, "1201021");
    pages->turnPage(1);
    player.wait(1);
    EXPECT_EQ(pages->getPage(), 2);
}

TEST_F(PageRingTest, ARingWorksWithTwoPagesOneOrNone) {
    fill(2);
    flick(-300);
    flick(-300);
    flick(300);
    EXPECT_EQ(turns, "101");
    fill(1);
    flick(-300);
    EXPECT_EQ(pages->getPage(), 0);
    fill(0);
    EXPECT_EQ(pages->getPage(), -1);
    EXPECT_EQ(turns, "101");
}

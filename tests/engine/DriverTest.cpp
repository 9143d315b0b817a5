#include "engine/engine.h"
#include "engine/platform/Script.h"
#include <gtest/gtest.h>

using namespace engine;

// Scripts find it by its class.
struct ListeningLayer : Node {
    ListeningLayer() {
        auto listener = std::make_unique<TouchListener>();
        listener->began = [](Touch&) { return true; };
        listener->ended = [this](Touch& touch) { releasedAt = touch.location(); };
        setTouchListener(std::move(listener));
    }
    Vec2 releasedAt;
};

namespace {

class DriverTest : public testing::Test {
protected:
    DriverTest() {
        replaceScene(scene);
        step(0);
    }

    Widget* add(Node* parent, const std::string& name, Rect area, int z = 0) {
        auto* widget = make<Widget>();
        widget->setSize({area.width, area.height});
        widget->setPosition(area.centre());
        widget->setTouchFunction([this, name](Widget*, TouchPhase phase) {
            if (phase == TouchPhase::Ended) pressed += name + " ";
        });
        parent->addChild(widget, z, name);
        return widget;
    }

    RefPtr<Scene> scene = make<Scene>();
    Driver player;
    std::string pressed;
};

}  // namespace

TEST_F(DriverTest, ATapWaitsForItsNodeAndHitsTheFrontMostThatAFingerReaches) {
    add(scene, "other", {0, 0, 640, 1136});
    postAfter(5, [this] {
        auto* popup = add(scene, "popup", {100, 100, 400, 400});
        add(popup, "ok", {100, 100, 100, 50})->setTouchEnabled(true);
        add(scene, "ok", {0, 900, 100, 50})->setVisible(false);
    });
    player.tap("//ok").tap("//popup").tap(320, 1100);
    EXPECT_EQ(player.error(), "");
    EXPECT_EQ(pressed, "ok popup other ");
}

TEST_F(DriverTest, ALayerThatGetsAllTouchesIsFoundByItsClassName) {
    auto* layer = make<ListeningLayer>();
    scene->addChild(layer);
    add(scene, "basket", {100, 900, 100, 100})->setTouchEnabled(false);
    EXPECT_EQ(playLine(player, "swipe-left //ListeningLayer"), "");
    EXPECT_EQ(layer->releasedAt, (Vec2{20, 568}));
    EXPECT_EQ(playLine(player, "drag //ListeningLayer to //basket"), "");
    EXPECT_EQ(layer->releasedAt, (Vec2{150, 950}));
}

TEST_F(DriverTest, AListIsScrolledToARowInEitherDirection) {
    auto* list = make<ScrollView>();
    list->setSize({640, 400});
    list->setInnerSize({640, 3000});
    scene->addChild(list, 0, "list");
    add(list, "first", {0, 2950, 640, 50});
    add(list, "last", {0, 0, 640, 50});
    for (auto* line : {"scroll //list to //last", "tap //last", "scroll //list to //first", "tap //first"})
        EXPECT_EQ(playLine(player, line), "");
    EXPECT_EQ(pressed, "last first ");
}

TEST_F(DriverTest, AFailedStepSaysWhyItFailed) {
    scene->setName("Shop");
    // Of two nodes with the same name, the error tells about the front one, which was added last. So it has to say that
    // "buy" is covered, not that it is hidden.
    add(scene, "buy", {100, 500, 100, 50})->setVisible(false);
    add(scene, "buy", {100, 100, 100, 50});
    add(scene, "disabled", {300, 100, 100, 50})->setEnabled(false);
    add(scene, "hidden", {300, 300, 100, 50})->setVisible(false);
    add(scene, "outside", {900, 300, 100, 50});
    auto* price = make<Text>("1000");
    scene->addChild(price, 0, "price");
    price->setPosition({320, 1000});
    add(scene, "curtain", {0, 0, 640, 200}, 1);
    const std::pair<const char*, const char*> cases[] = {
        {"tap //buy", "//buy is covered by curtain"},   {"tap //disabled", "//disabled is disabled"},
        {"tap //hidden", "//hidden is hidden"},         {"tap //outside", "//outside is off the screen"},
        {"tap //nothing", "//nothing is missing"},      {"see //price 100", "//price shows \"1000\", not \"100\""},
        {"scene Room", "the scene Room does not come"}, {"type abc", "no text field is being edited"},
    };
    for (auto& [line, error] : cases) {
        Driver player(0.5f);
        EXPECT_EQ(playLine(player.mayFail(), line), std::string(error) + " (scene Shop)");
    }
    EXPECT_EQ(pressed, "");
    EXPECT_EQ(playLine(player, "see //price 1000"), "");
    for (auto* line : {"tap", "wait long", "restart 3", "jump"}) EXPECT_EQ(playLine(player, line), "no such command");
}

TEST_F(DriverTest, AnErrorInTheLogStopsThePlayUnlessItIsExpected) {
    postAfter(1, [] { logError("The shop is closed"); });
    player.expectError("shop is closed").wait(2);
    EXPECT_EQ(player.error(), "");
    postAfter(1, [] { logError("The shop burns"); });
    player.mayFail().wait(2).tap("//nothing");
    EXPECT_EQ(player.error(), "the log says: The shop burns (scene engine::Scene)");
}

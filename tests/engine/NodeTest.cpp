#include "engine/engine.h"
#include "tests/Run.h"
#include <gtest/gtest.h>

using namespace engine;

namespace {

Scene* openScene() {
    auto* scene = make<Scene>();
    replaceScene(scene);
    step(0);
    return scene;
}

Widget* addWidget(Node* parent, const char* name, Rect area, int z = 0) {
    auto* widget = make<Widget>();
    widget->setSize({area.width, area.height});
    widget->setPosition(area.centre());
    parent->addChild(widget, z, name);
    return widget;
}

}  // namespace

TEST(NodeTest, NodesAreFoundByPathAndByWholeName) {
    auto* root = make<Node>();
    auto* header = make<Node>();
    auto* deep = make<Node>();
    root->addChild(header, 0, "header");
    header->addChild(make<Node>(), 0, "btn_close_node");
    header->addChild(deep, 0, "btn_close");
    root->addChild(make<Node>(), 0, "btn_close");

    EXPECT_EQ(find(root, "//btn_close"), deep);
    EXPECT_NE(find(root, "btn_close"), deep);
    EXPECT_EQ(find(root, "header/btn_close"), deep);
    EXPECT_EQ(find(root, "header/btn_close/no"), nullptr);
    EXPECT_EQ(find<Widget>(root, "//btn_close"), nullptr);
    EXPECT_EQ(find(nullptr, "//btn_close"), nullptr);
    EXPECT_EQ(findAll(root, "btn_close").size(), 2u);
    EXPECT_EQ(findMatching(root, "btn_.*").size(), 3u);
    expectError("no engine::Widget \"//btn_close\"");
    EXPECT_NE(need<Widget>(root, "//btn_close"), nullptr);  // a new one: the named node is no Widget
}

TEST(NodeTest, ANodeIsRotatedAndScaledAroundItsAnchor) {
    auto* parent = make<Node>();
    parent->setPosition({100, 50});
    auto* node = make<Node>();
    node->setSize({40, 20});
    node->setAnchor({0.5f, 0.5f});
    node->setPosition({10, 10});
    node->setRotation(90);
    node->setScale(2, 1);
    parent->addChild(node);
    Rect box = node->boundingBox();
    EXPECT_NEAR(box.x, 0, 1e-4);
    EXPECT_NEAR(box.y, -30, 1e-4);
    EXPECT_NEAR(box.height, 80, 1e-4);
    Vec2 corner = node->toWorld(Vec2{0, 0});  // rotated clockwise, the lower left corner is the upper left
    EXPECT_NEAR(corner.x, 100, 1e-3);
    EXPECT_NEAR(corner.y, 100, 1e-3);
    EXPECT_NEAR(node->fromWorld(corner).x, 0, 1e-3);
}

TEST(NodeTest, ActionsWaitUntilTheirNodeIsInASceneAndRunInTime) {
    RefPtr<Node> node = make<Node>();
    std::string log;
    node->run(
        sequence({delay(0.5f), call([&] { log += "half"; }), moveBy(0.5f, {100, 0}), call([&] { log += " end"; })}));
    node->run(moveBy(1, {0, 60}));
    node->run(moveBy(1, {0, 40}));
    run(1);
    EXPECT_EQ(log, "");
    openScene()->addChild(node);
    run(0.75f);
    EXPECT_EQ(log, "half");
    EXPECT_NEAR(node->position().x, 50, 2);
    run(0.25f);
    EXPECT_EQ(log, "half end");
    EXPECT_NEAR(node->position().x, 100, 1e-3);
    EXPECT_NEAR(node->position().y, 100, 1e-3);
}

TEST(NodeTest, AnActionMayRemoveItsNodeAndDropTheLastReference) {
    auto* scene = openScene();
    RefPtr<Node> node = make<Node>();
    bool after = false;
    scene->addChild(node);
    node->run(sequence({call([&] {
                            node->removeFromParent();
                            node = nullptr;
                        }),
                        call([&] { after = true; })}));
    run(0.1f);
    EXPECT_FALSE(after);
    EXPECT_TRUE(scene->children().empty());
}

TEST(NodeTest, AnActionThatEndsWithItsNodeMayRemoveAnother) {
    auto* scene = openScene();
    auto* popup = make<Node>();
    scene->addChild(popup);
    for (int i = 0; i < 3; ++i) popup->addChild(make<Node>());
    // The action's object removes the second child when it is deleted, as a BusyScreen removes its loading circle.
    std::shared_ptr<Node> owned(popup->children()[1].get(), [](Node* node) { node->removeFromParent(); });
    popup->children()[0]->run(sequence({delay(1), call([owned = std::move(owned)] {})}));
    run(0.1f);  // after a frame, only the node still owns the action
    popup->removeFromParent();
    EXPECT_EQ(popup->children().size(), 2u);
}

TEST(TouchTest, ATouchGoesFromFrontToBackUntilAWidgetSwallowsIt) {
    auto* scene = openScene();
    std::string log;
    auto record = [&](const char* name) {
        return [&log, name](Widget*, TouchPhase phase) {
            log += std::string(name) + std::to_string(static_cast<int>(phase)) + " ";
        };
    };
    addWidget(scene, "below", {0, 0, 100, 100})->setTouchFunction(record("below"));
    addWidget(scene, "list", {0, 0, 100, 100}, 1)->setTouchFunction(record("list"));
    auto* row = addWidget(scene, "row", {0, 0, 50, 50}, 2);
    row->setTouchFunction(record("row"));
    row->setSwallowingTouches(false);

    feedTouch(0, TouchPhase::Began, {25, 25});
    feedTouch(0, TouchPhase::Ended, {75, 75});
    step(0);
    EXPECT_EQ(log, "row0 list0 row3 list2 ");

    // If a widget is removed during a touch, those behind it get the rest, unless they are disabled.
    log.clear();
    feedTouch(0, TouchPhase::Began, {25, 25});
    step(0);
    row->removeFromParent();
    feedTouch(0, TouchPhase::Ended, {25, 25});
    step(0);
    find<Widget>(scene, "list")->setEnabled(false);
    feedTouch(0, TouchPhase::Began, {25, 25});
    step(0);
    setInputEnabled(false);
    feedTouch(0, TouchPhase::Ended, {25, 25});
    feedTouch(1, TouchPhase::Began, {25, 25});
    step(0);
    setInputEnabled(true);
    EXPECT_EQ(log, "row0 list0 list2 below0 below3 ");

    find<Widget>(scene, "list")->setEnabled(true);
    EXPECT_FALSE(nodesAt({25, 25}).empty());
    for (auto& node : scene->children()) node->setScale(0);
    EXPECT_TRUE(nodesAt({25, 25}).empty());
}

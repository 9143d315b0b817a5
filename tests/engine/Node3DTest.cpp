#include "engine/engine.h"
#include <gtest/gtest.h>

using namespace engine;

namespace {

Cube* plainCube(float edge) {
    std::array<SpriteFrame, 6> faces;
    faces.fill(frameOf(Texture::fromPixels(1, 1, {255, 255, 255, 255})));
    return make<Cube>(edge, faces);
}

Rect drawnArea(Node* node) {
    int width = 640, height = 1136;
    auto* target = make<RenderTarget>(Size{640, 1136});
    target->draw(node, node->toParent());
    std::vector<std::uint8_t> pixels = target->pixels();
    int left = width, right = 0, bottom = height, top = 0;
    for (int i = 0; i < width * height; ++i) {
        if (pixels[static_cast<std::size_t>(4 * i + 3)] < 128) continue;
        int x = i % width, y = height - 1 - i / width;
        left = std::min(left, x);
        right = std::max(right, x + 1);
        bottom = std::min(bottom, y);
        top = std::max(top, y + 1);
    }
    return {static_cast<float>(left), static_cast<float>(bottom), static_cast<float>(right - left),
            static_cast<float>(top - bottom)};
}

void expectNear(const Rect& found, const Rect& expected) {
    EXPECT_NEAR(found.x, expected.x, 1);
    EXPECT_NEAR(found.y, expected.y, 1);
    EXPECT_NEAR(found.right(), expected.right(), 1);
    EXPECT_NEAR(found.top(), expected.top(), 1);
}

}  // namespace

TEST(Node3DTest, ACubeIsDrawnInFullSizeAtDepthZeroAndSmallerBehind) {
    const float eye = 568 * std::sqrt(3.f);  // distance to depth 0: half the screen's height / tan(30 degrees)
    auto* cube = plainCube(100);
    cube->setPosition3D({320, 568, -50});  // front at depth 0
    expectNear(drawnArea(cube), {270, 518, 100, 100});
    cube->setPosition3D({320, 568, -50 - eye});  // front twice as far from the eye
    expectNear(drawnArea(cube), {295, 543, 50, 50});

    // Rotated so that "up" points away from the player.
    auto* outer = make<Node3D>();
    outer->setPosition3D({320, 568, 0});
    outer->setRotation3D({-90, 0, 0});
    outer->addChild(cube);
    cube->setPosition3D({0, 50 + eye, 0});
    expectNear(drawnArea(outer), {295, 543, 50, 50});
}

TEST(Node3DTest, ACubeCoversOnlyNodesThatAreDrawnBeforeIt) {
    auto* group = make<Node>();
    auto addPanel = [group](float left, Color colour) {
        auto* panel = make<Panel>();
        panel->setSize({200, 200});
        panel->setPosition({left, 0});
        panel->setBackground(colour);
        group->addChild(panel);
    };
    addPanel(0, {0, 255, 0});
    auto* cube = plainCube(100);
    cube->setPosition3D({100, 100, -50});
    group->addChild(cube);
    addPanel(100, {0, 0, 255});
    auto* target = make<RenderTarget>(Size{200, 200});
    target->draw(group, {});
    const auto pixels = target->pixels();
    auto red = [&pixels](std::size_t x) { return pixels[4 * (100 * 200 + x)]; };
    EXPECT_EQ(red(25), 0);    // the green panel beside the cube
    EXPECT_GT(red(75), 100);  // the white cube
    EXPECT_EQ(red(125), 0);   // the blue panel before the cube
}

// Smoothed edges are translucent. Between two faces of the cube, the background would shine through as a line.
TEST(Node3DTest, OnlyTheOutlineOfACubeIsSmoothed) {
    auto* cube = plainCube(100);
    cube->setPosition3D({100, 100, -50});
    auto* target = make<RenderTarget>(Size{200, 200});
    for (float turn = 0; turn < 90; turn += 3) {
        cube->setRotation3D({27, turn, 45});
        target->clear({0, 0, 0, 0});
        target->draw(cube, cube->toParent());
        const auto pixels = target->pixels();
        auto opacity = [&pixels](int x, int y) { return pixels[static_cast<std::size_t>(4 * (y * 200 + x) + 3)]; };
        for (int y = 2; y < 198; ++y)
            for (int x = 2; x < 198; ++x) {
                const bool isTranslucent = opacity(x, y) > 0 && opacity(x, y) < 255;
                if (!isTranslucent) continue;
                bool isAtOutline = false;
                for (int dy = -2; dy <= 2; ++dy)
                    for (int dx = -2; dx <= 2; ++dx) isAtOutline |= opacity(x + dx, y + dy) == 0;
                ASSERT_TRUE(isAtOutline) << x << ", " << y << " turned by " << turn;
            }
    }
}

TEST(Node3DTest, MovesAndRotationsThatRunTogetherAddUp) {
    auto* scene = make<Scene>();
    auto* node = make<Node3D>();
    scene->addChild(node);
    replaceScene(scene);
    step(0);
    node->setPosition3D({1, 2, 3});
    node->run(together({moveBy3D(0.5f, {10, 0, 20}), easeOut(moveBy3D(1, {0, 100, 0}), 1.2f)}));
    node->run(rotateBy3D(1, {0, 150, 0}));
    for (int frame = 0; frame < 31; ++frame) step(1 / 30.f);
    EXPECT_LT((node->position3D() - Vec3{11, 102, 23}).length(), 0.01f);
    EXPECT_LT((node->rotation3D() - Vec3{0, 150, 0}).length(), 0.01f);
    EXPECT_LT((node->orientation().axes[0] - Rotation::byDegrees({0, 150, 0}).axes[0]).length(), 0.001f);
}

#include "engine/engine.h"
#include <gtest/gtest.h>
#include <random>

using namespace engine;

namespace {

World3D::Body randomlyRotated(Vec3 position, unsigned seed) {
    std::mt19937 random(seed);
    auto angle = [&] { return static_cast<float>(random() % 360); };
    return {position, Rotation::byDegrees({angle(), angle(), angle()}), {}, {}};
}

// A cup with eight sides, open at the top, and a die that falls into it.
struct Cup {
    RefPtr<World3D> world = make<World3D>(Vec3{0, -5658, 0});
    int die;

    explicit Cup(unsigned seed) {
        constexpr Surface felt{0.83f, 0.4f};
        world->addFixedCylinder(560, 1, {0, 0, 0}, felt);
        for (int side = 0; side < 4; ++side) {
            Rotation rotation = Rotation::byDegrees({0, 45.f * static_cast<float>(side), 0});
            for (float distance : {-258.7f, 258.7f})  // two opposite walls
                world->addFixedBox({1, 1920, 214.3f}, rotation.apply({distance, 960, 0}), rotation, felt);
        }
        die = world->addBox({100, 100, 100}, 0.8f, randomlyRotated({0, 700, 0}, seed), felt, 0.45f);
    }

    bool isAtRest() const {
        auto body = world->body(die);
        return body.velocity.length() < 10 && body.spin.length() < 1.5f && body.position.y < 55;
    }
};

}  // namespace

TEST(World3DTest, ADieComesToRestFlatAndAlikeAtAnyFrameRate) {
    for (unsigned seed = 0; seed < 30; ++seed) {
        Cup cup(seed), slow(seed);
        int frames = 0;
        for (; !cup.isAtRest() || frames % 2; ++frames) {
            ASSERT_LT(frames, 600) << "seed " << seed;
            cup.world->step(1 / 60.f);
            if (frames % 2) slow.world->step(1 / 30.f);
        }
        auto body = cup.world->body(cup.die);
        EXPECT_LT(faceTowards(body.rotation, {0, 1, 0}).tilt, 10) << "seed " << seed;
        EXPECT_EQ(body.position, slow.world->body(slow.die).position) << "seed " << seed;
        EXPECT_EQ(body.rotation, slow.world->body(slow.die).rotation) << "seed " << seed;
    }
}

TEST(World3DTest, ACubeDroppedIntoABoxShowsTheFaceThatIsReported) {
    constexpr Color colors[6] = {{255, 0, 0}, {0, 255, 0}, {0, 0, 255}, {255, 255, 0}, {0, 255, 255}, {255, 0, 255}};
    std::array<SpriteFrame, 6> faces;
    for (std::size_t i = 0; i < 6; ++i)
        faces[i] = frameOf(Texture::fromPixels(1, 1, {colors[i].r, colors[i].g, colors[i].b, 255}));
    auto* cube = make<Cube>(100.f, faces);

    std::set<int> seen;
    for (unsigned seed = 0; seed < 20; ++seed) {
        auto* box = make<World3D>(Vec3{0, 0, -4000});
        box->addFixedBox({400, 400, 10}, {0, 0, -5});
        for (float side : {-200.f, 200.f}) {
            box->addFixedBox({10, 400, 2000}, {side, 0, 1000});
            box->addFixedBox({400, 10, 2000}, {0, side, 1000});
        }
        int die = box->addBox({100, 100, 100}, 1, randomlyRotated({0, 0, 500}, seed));
        box->step(5);

        cube->setPosition3D({100, 100, -100});
        cube->setOrientation(box->body(die).rotation);
        auto* picture = make<RenderTarget>(Size{200, 200});
        picture->draw(cube, cube->toParent());
        std::vector<std::uint8_t> pixels = picture->pixels();
        const std::uint8_t* middle = &pixels[4 * (100 * 200 + 100)];
        Facing up = faceTowards(box->body(die).rotation, {0, 0, 1});
        EXPECT_LT(up.tilt, 1);
        const Color& expected = colors[up.face];
        EXPECT_EQ(middle[0] > 128, expected.r > 128) << "seed " << seed;
        EXPECT_EQ(middle[1] > 128, expected.g > 128) << "seed " << seed;
        EXPECT_EQ(middle[2] > 128, expected.b > 128) << "seed " << seed;
        seen.insert(up.face);
    }
    EXPECT_EQ(seen.size(), 6u);
}

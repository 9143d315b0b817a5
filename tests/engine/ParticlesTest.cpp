#include "engine/engine.h"
#include "tests/Run.h"
#include <filesystem>
#include <gtest/gtest.h>

using namespace engine;

namespace {

// 20 red particles a second. Each flies to the right for a second, at 100 points a second.
class ParticlesTest : public testing::Test {
protected:
    ParticlesTest() {
        setSearchPaths({writablePath()});
        writeFile(writablePath() + "particles.plist", std::string(R"(<plist><dict>
            <key>maxParticles</key><integer>20</integer>
            <key>duration</key><real>-1</real>
            <key>particleLifespan</key><real>1</real>
            <key>speed</key><real>100</real>
            <key>startParticleSize</key><real>10</real>
            <key>finishParticleSize</key><real>10</real>
            <key>startColorRed</key><real>1</real> <key>startColorAlpha</key><real>1</real>
            <key>finishColorRed</key><real>1</real> <key>finishColorAlpha</key><real>1</real>
        </dict></plist>)"));
        particles = make<Particles>("particles.plist");
        scene->addChild(particles);
        replaceScene(scene);
        step(0);
    }

    bool showsRedAt(Vec2 place) {
        auto* target = make<RenderTarget>(Size{200, 200});
        target->draw(scene);
        return target->pixels()[4 * (static_cast<int>(199 - place.y) * 200 + static_cast<int>(place.x))] > 200;
    }

    RefPtr<Scene> scene = make<Scene>();
    RefPtr<Particles> particles;
};

}  // namespace

TEST_F(ParticlesTest, EndlessParticlesFlyUntilTheyAreStopped) {
    run(3);
    EXPECT_NEAR(particles->count(), 20, 1);
    particles->stop();
    run(0.5f);
    EXPECT_NEAR(particles->count(), 10, 1);
    run(1);
    EXPECT_EQ(particles->count(), 0);
    particles->restart();
    run(0.5f);
    EXPECT_NEAR(particles->count(), 10, 1);
}

TEST_F(ParticlesTest, AShortEffectLeavesTheSceneWhenItsLastParticleIsGone) {
    particles->setDuration(0.1f);
    particles->setRemovedWhenFinished(true);
    run(0.9f);
    EXPECT_EQ(particles->parent(), scene);
    run(0.3f);
    EXPECT_EQ(particles->parent(), nullptr);
}

TEST_F(ParticlesTest, ParticlesDoNotFollowTheirSourceWhenItMoves) {
    run(1);
    EXPECT_TRUE(showsRedAt({90, 2}));
    particles->setPosition({0, 100});
    step(1 / 60.f);
    EXPECT_TRUE(showsRedAt({90, 2}));
    EXPECT_FALSE(showsRedAt({90, 100}));
    run(1);
    EXPECT_FALSE(showsRedAt({90, 2}));
    EXPECT_TRUE(showsRedAt({90, 100}));
}

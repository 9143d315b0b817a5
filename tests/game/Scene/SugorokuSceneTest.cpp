#include "Scene/SugorokuScene.h"
#include "Csb/RouletteScene/CSRoulette.h"
#include "Element/Dice/DiceField.h"
#include "SampleGame.h"
#include "Service/SugorokuService.h"

using namespace engine;

TEST(DiceFieldTest, EveryThrowEndsAndNoFaceIsFavoured) {
    constexpr int throws = 240;
    setAssetPath("../assets");
    setSearchPaths({"", "csb", "material"});
    RefPtr<Scene> scene = make<Scene>();
    replaceScene(scene);
    step(0);
    std::map<int, int> faces;
    int stopped = 0;
    EventListener listener("EVENT_CUSTOM_ON_DICE_STOP", [&](void* results) {
        ++stopped;
        ++faces[static_cast<std::vector<int>*>(results)->at(0)];
    });
    for (int i = 0; i < throws; ++i) {
        auto* field = make<DiceField>();
        scene->addChild(field);
        field->throwDice({static_cast<float>(i % 7 * 60 - 180), static_cast<float>(i % 5 * 80 - 40)});
    }
    // Half of the time at each of the two frame rates.
    for (int frame = 0; frame < 13 * 45; ++frame) step(frame % 3 ? 1 / 60.f : 1 / 30.f);
    EXPECT_EQ(stopped, throws);
    ASSERT_EQ(faces.size(), 6u);
    for (auto [face, count] : faces) EXPECT_NEAR(count, throws / 6, 25) << face;
    replaceScene(make<Scene>());
    step(0);
}

TEST(RouletteTest, ThePointerTellsTheSector) {
    struct {
        float rotation;
        int sector;
    } cases[] = {{0, 10}, {20, 9}, {339.2f, 11}, {310, 0}, {360 * 7 + 20, 9}, {-60, 0}};
    for (auto [rotation, sector] : cases) EXPECT_EQ(CSRoulette::sectorAt(rotation), sector) << rotation;
}

namespace {

class SugorokuSceneTest : public SampleGame {
protected:
    SugorokuSceneTest() {
        setStepped(true);
        player().tutorial_phase = 14;
        player().is_auto_dice_mode = true;
        if (!player().dest_id) player().dest_id = 1;
    }
    static PlayerEntity& player() { return game()->_playerEntity; }
    void open() {
        replaceScene(SceneManager::getInstance()->getScene(SceneStackInfo(SceneType::Sugoroku)));
        driver.wait(1);
    }
    Driver driver;
};

}  // namespace

// Whatever the squares bring, the party is soon at rest again or has gone to another screen; taps close what is shown
// and choose the ways.
TEST_F(SugorokuSceneTest, TurnsFollowEachOther) {
    const int turns = std::getenv("TURNS") ? std::atoi(std::getenv("TURNS")) : 12;
    open();
    for (int turn = 0; turn < turns; ++turn) {
        player().dice_count = 10;
        driver.tap("//btn_Dise_01");
        for (int i = 0; i < 60 && !dynamic_cast<SugorokuScene*>(runningScene())->isAtRest(); ++i) {
            if (Node* arrow = find(runningScene(), "//arrow_0" + std::to_string(1 + i % 4)))
                driver.tap(arrow->toWorld({}).x, 1136 - arrow->toWorld({}).y);
            driver.wait(0.5).tap(320, 560);
            if (!dynamic_cast<SugorokuScene*>(runningScene())) open();
        }
        ASSERT_TRUE(driver) << driver.error();
        ASSERT_TRUE(dynamic_cast<SugorokuScene*>(runningScene())->isAtRest()) << "stuck in turn " << turn;
    }
}

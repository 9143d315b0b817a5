#include "Scene/Board/SugorokuScene.h"
#include "Csb/RouletteScene/CSRoulette.h"
#include "DataModel/Game/PlayerEntity.h"
#include "Element/Dice/DiceField.h"
#include "GameEvents.h"
#include "SampleGame.h"
#include "SampleWeek.h"
#include "Service/Board/SugorokuService.h"
#include "Service/Dungeon/DungeonService.h"
#include "Service/Event/EventService.h"
#include "Service/Shop/GiftBoxService.h"
#include "Visit.h"

using namespace engine;

// After a moment, the field is tilted: the player looks from above into a cup, and the dice fall into it.
TEST(DiceFieldTest, ThrownDiceFallFromAbove) {
    setAssetPath("../assets");
    auto* scene = make<Scene>();
    replaceScene(scene);
    step(0);
    auto* field = make<DiceField>();
    scene->addChild(field);
    field->throwDice({0, 300});
    while (field->rotation3D().x == 0) step(1 / 60.f);
    EXPECT_GT(dynamic_cast<Node3D&>(*field->children().at(0)).position3D().y, 250);
    replaceScene(make<Scene>());
    step(0);
}

TEST(DiceFieldTest, EveryThrowEndsAndAllFacesComeUpAboutEquallyOften) {
    constexpr int throws = 240;
    setAssetPath("../assets");
    setSearchPaths({"", "csb", "material"});
    RefPtr<Scene> scene = make<Scene>();
    replaceScene(scene);
    step(0);
    std::map<int, int> faces;
    int stopped = 0;
    EventListener listener(GameEvent::onDiceStop, [&](const std::vector<int>& results) {
        ++stopped;
        ++faces[results.at(0)];
    });
    for (int i = 0; i < throws; ++i) {
        auto* field = make<DiceField>();
        scene->addChild(field);
        field->throwDice({static_cast<float>(i % 7 * 60 - 180), static_cast<float>(i % 5 * 80 - 40)});
    }
    // Lets the dice roll for 13 seconds. The game draws 30 or 60 frames a second, so the test mixes both lengths.
    for (int frame = 0; frame < 13 * 45; ++frame) {
        const bool isLong = frame % 3 == 0;
        step(isLong ? 1 / 30.f : 1 / 60.f);
    }
    EXPECT_EQ(stopped, throws);
    for (auto& field : scene->children()) {
        const auto& die = dynamic_cast<Node3D&>(*field->children().at(0));
        EXPECT_LE(faceTowards(die.orientation(), {0, 1, 0}).tilt, 2) << "the die lies flat";
    }
    ASSERT_EQ(faces.size(), 6u);
    for (auto [face, count] : faces) EXPECT_NEAR(count, throws / 6, 25) << face;
    replaceScene(make<Scene>());
    step(0);
}

TEST(RouletteTest, ThePointersSectorFollowsFromTheWheelsRotation) {
    struct {
        float rotation;
        int sector;
    } cases[] = {{0, 10}, {20, 9}, {339.2f, 11}, {310, 0}, {360 * 7 + 20, 9}, {-60, 0}};
    for (auto [rotation, sector] : cases) EXPECT_EQ(CSRoulette::getSectorAt(rotation), sector) << rotation;
}

namespace {

class SugorokuSceneTest : public SampleGame {
protected:
    SugorokuSceneTest() {
        player().tutorial_phase = TutorialPhase::SeeOff;
        player().is_auto_dice_mode = true;
        if (!player().dest_id) player().dest_id = 1;
    }
    static BoardScene* board() { return dynamic_cast<BoardScene*>(runningScene()); }
    static bool isBetweenTurns() { return board() && board()->isBetweenTurns(); }
    void open(SceneType type) {
        _type = type;
        enter(type);
        driver.wait(3);
    }

    void tapIfVisible(const std::string& path) {
        Node* node = find(runningScene(), path);
        if (!node || !node->isVisible()) return;
        Vec2 middle = node->toWorld({node->size().width / 2, node->size().height / 2});
        driver.tap(middle.x, viewSize().height - middle.y);
    }

    // 12 turns, or as many as the environment variable TURNS says.
    void playTurns(const std::function<bool()>& isDone = [] { return false; }) {
        const char* wantedTurns = std::getenv("TURNS");
        const int turns = wantedTurns ? std::atoi(wantedTurns) : 12;
        for (int turn = 0; turn < turns && !isDone(); ++turn) {
            player().dice_count = 50;
            driver.tapUntil("//btn_switch", {"//btn_ok", "//btn_close", "//collision_BG", "//btn_Dise_01"});
            ASSERT_TRUE(driver) << driver.error();
            EXPECT_EQ(player().dice_count, 49);
            for (int i = 0; i < 100 && !isDone() && !isBetweenTurns(); ++i) {
                tapIfVisible("//arrow_0" + std::to_string(1 + i % 4));
                tapIfVisible("//Goal_popup_BG/btn_close");
                tapIfVisible("//comBG_01/btn_cancel");
                driver.wait(0.5).tap(320, 560);
                if (!board()) open(_type);
            }
            ASSERT_TRUE(driver) << driver.error();
            ASSERT_TRUE(isDone() || isBetweenTurns()) << "stuck in turn " << turn;
        }
    }
    Driver driver;

private:
    SceneType _type = SceneType::Sugoroku;
};

}  // namespace

TEST_F(SugorokuSceneTest, EveryTurnInTheLandEnds) {
    open(SceneType::Sugoroku);
    playTurns();
}

TEST_F(SugorokuSceneTest, TurnsAtTheFestivalEarnItemsAndRewards) {
    open(SceneType::EventSugoroku);
    const PlayerEventEntity& progress = visitEvent(1);
    for (int i = 0; i < 10 && progress.last_shown_earned_item_reward_id == 0; ++i) playTurns();
    EXPECT_GT(progress.item_count, 0);
    EXPECT_FALSE(game()->getGiftBoxSvc()->getGiftDTOList().empty());
}

TEST_F(SugorokuSceneTest, AVictoryOverTheBossLeadsToTheNextFloor) {
    goToDay(Day::Dungeon);
    open(SceneType::DungeonSugoroku);
    driver.tap("//btn_close").wait(1);
    driver.tap("//btn_dungeon_map").wait(3).see("//header/Text_01", "地下1階").tap("//btn_Return").wait(3);

    bool isBattle = false;
    EventListener boss(GameEvent::moveToDiceBattleScene, [&] { isBattle = true; });
    for (int i = 0; i < 10 && !isBattle; ++i) playTurns([&] { return isBattle; });
    ASSERT_TRUE(isBattle) << driver.error();
    game()->getDungeonSvc()->updateLastDiceBattleToWin();
    game()->getDungeonSvc()->updateLastDiceBattleToFinish();
    open(SceneType::DungeonSugoroku);
    driver.see("//dungeon_map_areaBG", "地下2階");
    enter(SceneStackInfo(SceneType::EventInfo, TransitionPW::Type::Cut, 2));
    driver.wait(2).see("//dungeon_LEVEL_text_03/Text_01", "地下2階");
}

TEST_F(SugorokuSceneTest, TheCutInOfASquareReturnsAfterItsPictureWasShared) {
    open(SceneType::Sugoroku);
    auto* cutin = make<CSSquareCutin>(CSSquareCutin::SquareType::LuckyDrawn);
    cutin->updateUI(game()->getSugorokuSvc()->grantRandomMoney());
    board()->addChild(cutin, topmost);
    cutin->show();
    driver.wait(2)
        .tap("//comBG//btn_camera")
        .wait(1)
        .tap("//Goal_popup_BG/btn_close")
        .wait(1)
        .see("//comBG//btn_camera");
    driver.tap(320, 560).wait(2);
    EXPECT_FALSE(find(runningScene(), "//comBG//btn_camera"));
}

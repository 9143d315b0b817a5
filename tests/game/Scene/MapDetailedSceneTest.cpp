#include "Scene/Board/MapDetailedScene.h"
#include "DataModel/Game/PlayerEntity.h"
#include "SampleGame.h"
#include "Scene/Board/SugorokuScene.h"
#include "tests/Finger.h"

using namespace engine;

// The open map shows the party in the valley, on its way to a town there. A tunnel leads from the valley to the coast.
class MapDetailedSceneTest : public SampleGame {
protected:
    MapDetailedSceneTest() {
        game()->_playerEntity->tutorial_phase = TutorialPhase::SeeOff;
        game()->_playerEntity->dest_id = 13;
        enter(SceneType::Sugoroku);
        driver.wait(1).tap("//btn_remainingpsd").wait(3);
    }
    Driver driver;
};

TEST_F(MapDetailedSceneTest, AnArrowShowsTheNextLandAndTheReturnButtonTheBoard) {
    driver.see("//header/Text_01", "ハルミチの谷");
    driver.tap("//arrow_01").wait(3).see("//header/Text_01", "ナミカゼ海岸");
    driver.tap("//btn_map").wait(1).see("//map_BG2/Text_02", "はるかぜ駅");
    driver.tap("//btn_close").wait(1).tap("//btn_Return").wait(3);
    EXPECT_TRUE(dynamic_cast<SugorokuScene*>(runningScene())) << driver.error();
}

TEST_F(MapDetailedSceneTest, ADragThatBeginsOnAnArrowMovesTheMap) {
    const Node* arrow = need(runningScene(), "//arrow_01");
    const Vec2 start = Driver::placeOf({"//arrow_01"}).value();
    const float xBefore = arrow->toWorld({}).x;
    Finger finger;
    finger.down(start);
    finger.moveTo(start - Vec2{200, 0});
    EXPECT_LT(arrow->toWorld({}).x, xBefore - 150);
    finger.up(3);
    driver.see("//header/Text_01", "ハルミチの谷");
}

TEST_F(MapDetailedSceneTest, TheDistanceToTheTownIsShownEvenBeforeTheBoardWasOpen) {
    driver.tap("//btn_map").wait(1);
    const std::string distance = need<Text>(runningScene(), "//map_BG2/Text_03")->text();
    start();
    enter(SceneType::MapDetailed);
    driver.wait(1).tap("//btn_map").see("//map_BG2/Text_03", distance);
    const std::string unknown = "-";
    EXPECT_NE(distance, unknown);
}

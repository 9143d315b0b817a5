#include "Csb/Common/Story/RealChara.h"
#include "Csb/Common/Story/OutlineRealChara.h"
#include "SampleGame.h"

using namespace engine;

namespace {

// "011": only the first node is hidden.
std::string visibility(Node* root, const std::vector<std::string>& names) {
    std::string digits;
    for (auto& name : names) digits += need(root, "//" + name)->isVisible() ? '1' : '0';
    return digits;
}
const std::vector<std::string> poses = {"pose_01", "pose_02", "pose_03", "pose_04", "pose_05", "pose_06"};
const std::vector<std::string> faces = {"face_red", "sweat", "face_dark"};

}  // namespace

TEST_F(SampleGame, ASpeakerShowsThePoseFaceAndClothesOfTheStorysLine) {
    auto* rabbit = make<OutlineRealChara>(StoryCharaSeqDTO(6, 1));
    Node* look = rabbit->getCsb();
    rabbit->setPose(2);
    rabbit->setPose(0);
    EXPECT_EQ(visibility(look, poses), "010000");
    rabbit->setAnim(10, /*play=*/false);
    EXPECT_EQ(visibility(look, poses), "010000");
    rabbit->setAnim(10, /*play=*/true);
    EXPECT_EQ(visibility(look, poses), "000011");
    rabbit->setFace(2);
    EXPECT_EQ(visibility(look, faces), "100");
    rabbit->setFace(1);
    EXPECT_EQ(visibility(look, faces), "000");

    auto* raccoon = make<OutlineRealChara>(StoryCharaSeqDTO(7, 1));
    raccoon->setFace(3);
    EXPECT_EQ(visibility(raccoon->getCsb(), faces), "001");

    rabbit->changeClothes(StoryCharaSeqDTO(6, 2));
    rabbit->setTalkingState(false);
    EXPECT_TRUE(rabbit->isSameChara(6));
    EXPECT_EQ(visibility(rabbit->getCsb(), poses), "100000");
    EXPECT_FLOAT_EQ(rabbit->getCsb()->scale(), 0.882f);
}

TEST_F(SampleGame, EachSpeakerOfTheStoriesHasAFigure) {
    RefPtr<Scene> scene = make<Scene>();
    replaceScene(scene);
    step(0);
    for (int chara = 1; chara <= 16; ++chara) {
        auto* figure = make<OutlineRealChara>(StoryCharaSeqDTO(chara, 1));
        figure->setPosition(
            {80.f + static_cast<float>((chara - 1) % 4) * 160, 980.f - static_cast<float>((chara - 1) / 4) * 270});
        figure->setScale(0.5f);
        figure->setPose(1 + (chara - 1) % 6);
        figure->setFace(1 + chara % 4);
        figure->setAnim(1 + chara % 10, /*play=*/true);
        scene->addChild(figure);
    }
    Driver player;
    player.wait(0.1).picture("speakers.png");
}

#include "DataModel/PlayerPresentEntity.h"
#include "DataModel/Rows.h"
#include "Native/CameraViewBridge.h"
#include "Native/CommonNativeBridge.h"
#include "SampleGame.h"
#include "Service/ARService.h"
#include "Service/AlbumService.h"
#include "engine/draw/Image.h"
#include "engine/platform/Java.h"
#include <algorithm>

using namespace engine;

namespace {

class AlbumSceneTest : public SampleGame {
protected:
    AlbumSceneTest() { game()->_playerEntity.tutorial_phase = 14; }
    ~AlbumSceneTest() override { EXPECT_TRUE(player) << player.error(); }
    template <class... Parameters> void open(SceneType type, const Parameters&... parameters) {
        SceneStackInfo entry(type, TransitionPW::Type::White, parameters...);
        SceneManager::getInstance()->setCurrentSceneStackInfo(entry);
        replaceScene(SceneManager::getInstance()->getScene(entry));
        player.wait(1);
    }
    static std::size_t photos() { return game()->getAlbumSvc()->getCaptureCharaEntityList(CharaType::First).size(); }
    Driver player;
};

}  // namespace

TEST_F(AlbumSceneTest, ACostumeIsChosenOnSomebodysPageAndKept) {
    game()->getAlbumSvc()->updateRealClothes(1, 2);
    open(SceneType::Album);
    player.tap(115, 250).scene("AlbumCharaScene").wait(1);
    player.tap("//chara").wait(0.6).tap("//btn_voice").wait(0.6).tap("//btn_clothes_real").wait(1);
    player.tap(115, 870).wait(1);
    EXPECT_EQ(game()->getAlbumSvc()->getCurrRealClothesId(1), 1);
    player.tap(320, 870).wait(1);  // one of a story that is still ahead
    player.tap("//btn_close").wait(1);
    EXPECT_EQ(game()->getAlbumSvc()->getCurrRealClothesId(1), 1);
}

TEST_F(AlbumSceneTest, ClothesAndPresentsHaveTheirTabs) {
    game()->addPlayerClothes({21, 31}, true);
    PlayerPresentEntity received;
    received.id = 1;
    received.chara_id = 1;
    received.present_id = 11;
    PlayerDAO<PlayerPresentEntity>::getInstance()->addRecord(received);
    open(SceneType::AlbumDetail, 1, 0);
    player.tap(118, 800).wait(0.5);
    EXPECT_EQ(game()->getPlayerCharaInfo(1).clothes_id, 31);
    player.tap("//btn_present").wait(1);
    player.tap(110, 320).wait(1);
    player.see("//Goal_popup_BG/Text_01", "赤いビー玉").tap("//btn_close").wait(1);
    player.tap(320, 320).wait(0.6);  // still ahead
    EXPECT_EQ(find(runningScene(), "//Goal_popup_BG"), nullptr);
}

TEST_F(AlbumSceneTest, PhotosCloseUpWhenOneIsThrownAway) {
    for (int i = 1; i <= 13; ++i) {
        std::string file = std::to_string(1000000000 + i) + ".jpg";
        writeFile(writablePath() + file, encodePng({40, 60}, Pixels(40 * 60 * 4, static_cast<std::uint8_t>(i * 19))));
        game()->getAlbumSvc()->saveCaptureChara(1, CharaType::First, 1000000000 + i, file);
    }
    open(SceneType::AlbumDetail, 1, 2);
    player.tap("//btn_dustBOX").wait(1).tap("//btn_ok").wait(1);
    EXPECT_TRUE(game()->_playerEntity.is_finished_album_tutorial);
    player.tap("//btn_dustBOX").wait(0.6).tap(110, 320).wait(1);
    player.tap("//btn_R").wait(1.5);
    EXPECT_EQ(photos(), 12u);
    EXPECT_FALSE(fileExists(writablePath() + "1000000013.jpg"));
    EXPECT_EQ(need<PageView>(runningScene(), "//PageView")->count(), 1);
    player.tap("//btn_dustBOX").wait(0.6).tap(110, 320).wait(1).see("//btn_twitter");
}

TEST_F(AlbumSceneTest, TheCameraGetsEveryPoseOfWhoWasChosen) {
    std::vector<std::string> files;
    setJavaStandIn("onCreateCamera", [&](const std::vector<JavaValue>&) {
        for (auto& file : filesIn(writablePath()))
            if (file.starts_with("chara")) files.push_back(file);
        Bytes file = *readPlainFile(writablePath() + "chara1_0.png");
        Size size = *imageSize(file);
        Pixels pixels = *decodeImage(file);
        auto opacityAt = [&](float x, float y) {
            return pixels[(static_cast<std::size_t>(y) * static_cast<std::size_t>(size.width) +
                           static_cast<std::size_t>(x)) *
                              4 +
                          3];
        };
        EXPECT_EQ(opacityAt(0, 0), 0);
        EXPECT_EQ(opacityAt(size.width / 2, size.height / 2), 255);
        return JavaValue();
    });
    for (const char* permission : {"requestCameraPermission", "requestStoragePermission"})
        setJavaStandIn(permission, [](const std::vector<JavaValue>&) {
            post([] { NativeExt::CommonNativeBridge::cbRequestPermission(true); });
            return JavaValue();
        });
    open(SceneType::AR);
    player.tap(118, 350).scene("ARSelectScene").wait(1);
    player.tap(115, 340).wait(1);
    player.tap(220, 430).wait(0.6).tap("//btn_chara").wait(1);
    player.tap("//btn_text_AR1").wait(0.6).tap(115, 340).wait(1).tap(220, 430).wait(0.6).tap("//btn_chara").wait(1);
    player.tap("//btn_Return").scene("ARScene").wait(1);
    player.tap("//btn_decision").wait(6);
    std::ranges::sort(files);
    EXPECT_THAT(files, ElementsAre("chara0_0.png", "chara0_1.png", "chara1_0.png", "chara1_1.png", "chara1_2.png",
                                   "chara1_3.png"));
    NativeExt::CameraViewBridge::cbCameraView(0);
    player.wait(0.5).tap("//btn_decision");  // the screen is free again
    EXPECT_FALSE(fileExists(writablePath() + "chara0_0.png"));
    for (const char* method : {"onCreateCamera", "requestCameraPermission", "requestStoragePermission"})
        setJavaStandIn(method, {});
}

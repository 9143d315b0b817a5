#include "DataModel/Game/PlayerEntity.h"
#include "Native/LobiNativeBridge.h"
#include "Service/Event/EventService.h"
#include "Service/Server/DataMigrationService.h"
#include "Service/Server/ResourceDownloadService.h"
#include "TwoDevices.h"

using namespace engine;

namespace {

class DataMigrationSceneTest : public TwoDevices {
protected:
    void open() {
        enter(SceneType::DataMigration);
        driver.see("//text_01").wait(0.5).tap("//Goal_popup_BG/btn_01").wait(0.5);
    }
    void enterCode(const std::string& sid, const std::string& code) {
        driver.tap("//id").type(sid + "\n").tap("//code").type(code + "\n").wait(0.6).tap("//new/btn_02").wait(0.6);
    }

    Driver driver;
};

}  // namespace

TEST_F(DataMigrationSceneTest, ACodeMovesTheSaveToAnotherDevice) {
    game()->_playerEntity->yen = 777;
    game()->getResourceDownloadSvc()->startUpdate();
    driver.wait(2);
    open();
    driver.tap("//old/btn_01").see("//code").wait(0.5);
    const std::string sid = game()->getSID(), code = DataMigrationService::getInstance()->getMigrationId();
    ASSERT_NE(code, "") << driver.error();
    driver.see("//code", code);
    driver.tap("//Goal_popup_BG/btn_01").wait(0.6).see("//NEW_code", code);
    driver.tap("//old/btn_01").see("//text_01").wait(0.5);

    playOn(second);
    open();
    enterCode(sid, "wrong code");
    driver.see("//text_02", "※入力されたコードは無効です。").tap("//Goal_popup_BG/btn_01").wait(0.6);
    EXPECT_EQ(need<TextField>(runningScene(), "//inputarea_01/Panel/id")->text(), "");
    auto acceptWarnings = [this] {
        for (const char* box : {"//CheckBox_01", "//CheckBox_02", "//CheckBox_03", "//CheckBox_04"}) driver.tap(box);
        driver.tap("//Goal_popup_BG/btn_02").wait(1);
    };
    const std::string download = writablePath() + "temp.db";
    makeFolder(download);  // keeps the game from storing the save, as a full phone would
    enterCode(sid, code);
    acceptWarnings();
    driver.see("//text_02", "※端末の空き容量が足りません。").tap("//Goal_popup_BG/btn_01").wait(0.6);
    removeFolder(download);
    server.writeControlFile("/api/v2/migrate/mg = empty 1");
    driver.tap("//new/btn_02").wait(0.6);  // the fields still hold the id and the code
    acceptWarnings();
    driver.see("//text_02", "※通信エラーが発生しました。").tap("//Goal_popup_BG/btn_01").wait(0.6);
    driver.tap("//new/btn_02").wait(0.6);
    acceptWarnings();
    driver.tap("//Goal_popup_BG/btn_01");
    driver.scene("LogoScene");
    playOn(second);
    EXPECT_EQ(game()->_playerEntity->yen, 777);
}

// The save names this phone's account at the ranking service, so that the next phone finds the player's ranks. If the
// service does not answer, the player still gets the code for the move.
TEST_F(DataMigrationSceneTest, TheSaveIsSentWithTheRankingAccount) {
    constexpr int festival = 1;
    events()->cachePlayerEventInfo(festival);
    const PlayerEventEntity& progress = events()->getProgress(festival);
    game()->getResourceDownloadSvc()->startUpdate();
    driver.wait(2);
    open();
    driver.tap("//old/btn_01").see("//NEW_code").wait(0.5).tap("//Goal_popup_BG/btn_01").wait(0.6);

    setJavaStandIn("getRankingList", [&](auto&) {
        postAfter(5, [&] {
            NativeExt::LobiNativeBridge::cbGetRankingList(
                R"({"rankings":[{"ranking":{"id":"summer_festival-)" + std::to_string(progress.opened_on) +
                R"("},"order":{"rank":"7","name":"はな-0","score":"5","uid":"u1"}}]})");
        });
        return JavaValue();
    });
    driver.tap("//old/btn_01").see("//text_01");
    setJavaStandIn("getRankingList", nullptr);
    EXPECT_EQ(progress.lobi_uid, "u1");
}

// After an update of the app, a pack of data may be missing until the title screen has downloaded it.
TEST_F(DataMigrationSceneTest, ACodeIsIssuedEvenWhileDataIsMissing) {
    game()->getResourceDownloadSvc()->startUpdate();
    driver.wait(2);
    removeFolder(ResourceDownloadService::getUnzippedStoragePath() + "csb/dice/");
    playOn(first);
    ASSERT_TRUE(game()->getResourceDownloadSvc()->isFirstDownload());
    open();
    EXPECT_TRUE(need(runningScene(), "//old")->isVisible());
}

TEST_F(DataMigrationSceneTest, ANewPlayerCanOnlyReceiveASave) {
    game()->_playerEntity->tutorial_phase = TutorialPhase::NewPlayer;
    open();
    EXPECT_FALSE(need(runningScene(), "//old")->isVisible());
}

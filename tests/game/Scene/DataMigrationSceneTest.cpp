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
    void typeIn(const std::string& sid, const std::string& code) {
        driver.tap("//id").type(sid + "\n").tap("//code").type(code + "\n").wait(0.6).tap("//new/btn_02").wait(0.6);
    }

    Driver driver;
};

}  // namespace

TEST_F(DataMigrationSceneTest, APlayerTakesTheGameToAnotherDevice) {
    game()->_playerEntity->yen = 777;
    game()->getResourceDownloadSvc()->startUpdate();
    driver.wait(2);
    open();
    driver.tap("//old/btn_01").see("//code", DataMigrationService::getInstance()->getMigrationId()).wait(0.5);
    const std::string sid = game()->getSID(), code = DataMigrationService::getInstance()->getMigrationId();
    ASSERT_NE(code, "") << driver.error();
    driver.tap("//Goal_popup_BG/btn_01").wait(0.6).see("//NEW_code", code);
    driver.tap("//old/btn_01").see("//text_01").wait(0.5);

    use(second);
    open();
    typeIn(sid, "nobodys");
    driver.see("//text_02", "※入力されたコードは無効です。").tap("//Goal_popup_BG/btn_01").wait(0.6);
    EXPECT_EQ(need<TextField>(runningScene(), "//inputarea_01/Panel/id")->text(), "");
    auto agree = [this] {
        for (const char* box : {"//CheckBox_01", "//CheckBox_02", "//CheckBox_03", "//CheckBox_04"}) driver.tap(box);
        driver.tap("//Goal_popup_BG/btn_02").wait(1);
    };
    server.control("/api/v2/migrate/mg = empty 1");
    typeIn(sid, code);
    agree();
    driver.see("//text_02", "※通信エラーが発生しました。").tap("//Goal_popup_BG/btn_01").wait(0.6);
    driver.tap("//new/btn_02").wait(0.6);  // what she has typed is still there
    agree();
    driver.tap("//Goal_popup_BG/btn_01");
    driver.scene("LogoScene");
    use(second);
    EXPECT_EQ(game()->_playerEntity->yen, 777);
}

// The answer that tells it may have been lost before, and may take its time now. Without one she gets her code too.
TEST_F(DataMigrationSceneTest, TheSaveNamesTheRankingsAccountBeforeItGoes) {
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

// An update of the app may bring a new pack, which the title has yet to download.
TEST_F(DataMigrationSceneTest, WhoHasJustUpdatedGetsACode) {
    game()->getResourceDownloadSvc()->startUpdate();
    driver.wait(2);
    removeFolder(ResourceDownloadService::getUnzippedStoragePath() + "csb/dice/");
    use(first);
    ASSERT_TRUE(game()->getResourceDownloadSvc()->isFirstDownload());
    open();
    EXPECT_TRUE(need(runningScene(), "//old")->isVisible());
}

// A player who has not started has no data to issue a code for.
TEST_F(DataMigrationSceneTest, ANewPlayerCanOnlyReceive) {
    game()->_playerEntity->tutorial_phase = TutorialPhase::NewPlayer;
    open();
    EXPECT_FALSE(need(runningScene(), "//old")->isVisible());
}

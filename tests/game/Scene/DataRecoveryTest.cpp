#include "Scene/Game/DataRecovery.h"
#include "Csb/Common/Game/CSPopupAlert.h"
#include "DataModel/Shop/PlayerPurchaseEntity.h"
#include "GameFixture.h"
#include "Scene/SceneWick.h"
#include "Service/Game/CommonService.h"
#include "TwoDevices.h"

using namespace engine;

class DataRecoveryTest : public GameFixture {};

// The developers list players whose data is damaged, and the game asks these to send it.
TEST_F(DataRecoveryTest, OnlyAPlayerOnTheListIsAskedForTheData) {
    const struct {
        RowList listedPlayers;
        std::string sid;
        bool isAsked;
    } cases[] = {{{}, "abc", false},
                 {{{{"id", "1"}, {"sid", "abc"}, {"type", "1"}}}, "abc", false},
                 {{{{"id", "1"}, {"sid", "abcd"}}}, "abc", false},
                 {{{{"id", "1"}, {"sid", ""}}}, "", false},
                 {{{{"id", "1"}, {"sid", "abc"}}, {{"id", "2"}, {"sid", "abc"}}}, "abc", true}};
    for (auto& [listedPlayers, sid, isAsked] : cases) {
        master["error_log_user"] = listedPlayers;
        startGame();
        common()->onGetServerTime(/*isKnown=*/true, /*difference=*/0);
        auto* players = PlayerDAO<PlayerPurchaseEntity>::getInstance();
        players->deleteAll();
        PlayerPurchaseEntity player;
        player.sid = sid;
        if (!sid.empty()) players->addRecord(player);
        RefPtr<SceneWick> scene = make<SceneWick>();
        replaceScene(scene);
        awaitAnswers();
        EXPECT_EQ(showDataRecoveryPopup(scene, [] {}), isAsked) << sid;
        int popups = 0;
        for (auto& child : scene->getWrapNode()->children())
            popups += dynamic_cast<CSPopupAlert*>(child.get()) != nullptr;
        EXPECT_EQ(popups, isAsked);
        GameManager::destroy();
    }
}

TEST_F(TwoDevices, APlayerOnTheListSendsTheDataAndThenAMailWithItsNumber) {
    PlayerDAO<PlayerPurchaseEntity>::getInstance()->updateBySentence("sid = 'SAMPLE0001'", "");
    std::string mail;
    setJavaStandIn("openMail", [&](auto& texts) {
        mail = text(texts[0]) + text(texts[1]);
        return JavaValue();
    });
    enter(SceneType::Logo);
    Driver().wait(2).tap("//btn_yes").wait(15).scene("LogoScene");
    EXPECT_THAT(mail, testing::StartsWith("データ復旧(SAMPLE0001)お問い合わせデータID: "));
    setJavaStandIn("openMail", nullptr);
}

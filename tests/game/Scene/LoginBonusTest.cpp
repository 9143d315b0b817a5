#include "DataModel/Game/PlayerEntity.h"
#include "GameEvents.h"
#include "SampleGame.h"
#include "Service/Login/LoginBonusService.h"
#include "Service/Shop/GiftBoxService.h"

using namespace engine;

namespace {

class LoginBonusTest : public SampleGame {
protected:
    void open() {
        game()->_playerEntity->next_login_bonus_earned_at = 0;
        PlayerDAO<PlayerExtraLoginBonusEntity>::getInstance()->deleteAll();
        enter(SceneType::LoginBonus);
        player.wait(1);
    }
    std::vector<std::string> gifts() {
        std::vector<std::string> codes;
        for (const GiftDTO& gift : game()->getGiftBoxSvc()->getGiftDTOList()) codes.push_back(gift.type);
        return codes;
    }
    Driver player;
};

}  // namespace

TEST_F(LoginBonusTest, OneTapTakesTodaysItemAndTheExtraOnesFollow) {
    game()->_playerEntity->dest_id = 1;
    auto before = gifts().size();
    open();
    player.see("//Text_04", "7").drag({560, 590}, {60, 590}).wait(1);
    EXPECT_EQ(gifts().size(), before) << "who drags the calendar only looks";
    dispatchEvent(GameEvent::onResume, false);
    player.wait(1);
    EXPECT_EQ(gifts().size(), before) << "the day's item comes first, also for who comes back to the app";
    player.tap(300, 300).wait(0.2).tap(300, 300).see("//stamp");
    player.wait(3).see("//Text_04", "6");
    EXPECT_EQ(game()->getGiftBoxSvc()->getGiftDTOList().front().message, "ログインボーナス（1日目）");
    EXPECT_EQ(gifts().size(), before + 1);
    EXPECT_EQ(game()->_playerEntity->login_bonus_day, 1);
    EXPECT_FALSE(game()->getLoginBonusSvc()->canGetBonus());

    // One card for each, and the way on only after the last.
    player.tap("//btm_next//btn_next").wait(3).see("//comBG_01/Text_01", "銀のサイコロ3個");
    player.tap(100, 300).wait(2).see("//comBG_01/Text_01", "タンディチケ20枚");
    EXPECT_EQ(gifts().size(), before + 3);
    player.tap("//btm_next//btn_next").scene("SugorokuScene");

    // Who comes back to the screen gets nothing more.
    enter(SceneType::LoginBonus);
    player.scene("SugorokuScene");
    EXPECT_EQ(game()->_playerEntity->login_bonus_day, 1);
}

TEST_F(LoginBonusTest, TheSpecialItemHasACardOfItsOwn) {
    game()->_playerEntity->dest_id = 1;
    game()->_playerEntity->login_bonus_day = 6;
    open();
    player.tap(300, 300).wait(3).see("//node_eve_comment_2/comBG_01/Text_01", "キャンプのテント");
    EXPECT_EQ(game()->_playerEntity->login_bonus_phase, 2);
    EXPECT_EQ(gifts().front(), "F");
    player.tap("//btm_next//btn_next").wait(2).see("//btn_skip");
}

TEST_F(LoginBonusTest, ClothesAreWornOnTheirCardAndWhatTheAppLacksIsAParcel) {
    for (std::string lack : {"", "param = 999", "item_type = 'F'", "item_type = 'of a newer app'"}) {
        if (!lack.empty()) change<LoginBonusEntity>(lack, "login_bonus_id = 2 AND is_special_item = 1");
        game()->_playerEntity->login_bonus_phase = 2;
        game()->_playerEntity->login_bonus_day = 6;
        open();
        player.tap(300, 590).wait(3).see("//comBG_01/Text_03", "ログインボーナス（7日目）");
        EXPECT_EQ(need(runningScene(), "//gimmick_node/gimmick_IMG")->isVisible(), !lack.empty()) << lack;
    }
}

TEST_F(LoginBonusTest, WithoutASeriesTheWayLeadsOn) {
    game()->_playerEntity->dest_id = 1;
    game()->_playerEntity->login_bonus_phase = 999;
    open();
    player.tap("//btn_skip").wait(1).tap("//btm_next//btn_next").scene("SugorokuScene");
}

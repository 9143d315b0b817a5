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
    // Such as "F" for furniture, the latest first.
    std::vector<std::string> giftTypes() {
        std::vector<std::string> types;
        for (const GiftDTO& gift : game()->getGiftBoxSvc()->getGiftDTOList()) types.push_back(gift.type);
        return types;
    }
    Driver player;
};

}  // namespace

TEST_F(LoginBonusTest, ATapGivesTheDaysItemOnceAndThenTheExtraOnes) {
    game()->_playerEntity->dest_id = 1;
    const auto countBefore = giftTypes().size();
    open();
    player.see("//Text_04", "7").drag({560, 590}, {60, 590}).wait(1);
    EXPECT_EQ(giftTypes().size(), countBefore) << "a drag only scrolls the calendar";
    dispatchEvent(GameEvent::onResume, /*isMaintenance=*/false);
    player.wait(1);
    EXPECT_EQ(giftTypes().size(), countBefore) << "returning to the app must not skip the day's item";
    player.tap(300, 300).wait(0.2).tap(300, 300).see("//stamp");
    player.wait(3).see("//Text_04", "6");
    EXPECT_EQ(game()->getGiftBoxSvc()->getGiftDTOList().front().message, "ログインボーナス（1日目）");
    EXPECT_EQ(giftTypes().size(), countBefore + 1);
    EXPECT_EQ(game()->_playerEntity->login_bonus_day, 1);
    EXPECT_FALSE(game()->getLoginBonusSvc()->canGetBonus());

    // Each extra item has its own card. The next screen follows after the last.
    player.tap("//btm_next//btn_next").wait(3).see("//comBG_01/Text_01", "銀のサイコロ3個");
    player.tap(100, 300).wait(2).see("//comBG_01/Text_01", "タンディチケ20枚");
    EXPECT_EQ(giftTypes().size(), countBefore + 3);
    player.tap("//btm_next//btn_next").scene("SugorokuScene");

    // On the same day, the screen gives nothing more.
    enter(SceneType::LoginBonus);
    player.scene("SugorokuScene");
    EXPECT_EQ(game()->_playerEntity->login_bonus_day, 1);
}

TEST_F(LoginBonusTest, TheSpecialItemOfTheSeventhDayHasItsOwnCard) {
    game()->_playerEntity->dest_id = 1;
    game()->_playerEntity->login_bonus_day = 6;
    open();
    player.tap(300, 300).wait(3).see("//node_eve_comment_2/comBG_01/Text_01", "キャンプのテント");
    EXPECT_EQ(game()->_playerEntity->login_bonus_phase, 2);
    EXPECT_EQ(giftTypes().front(), "F");
    player.tap("//btm_next//btn_next").wait(2).see("//btn_skip");
}

// The series' special item is a set of clothes. Each `difference` makes it unknown to this version of the app.
TEST_F(LoginBonusTest, ASpecialItemThatThisVersionDoesNotKnowIsShownAsAParcel) {
    for (std::string difference : {"", "param = 999", "item_type = 'F'", "item_type = 'of a newer app'"}) {
        if (!difference.empty()) changeRows<LoginBonusEntity>(difference, "login_bonus_id = 2 AND is_special_item = 1");
        game()->_playerEntity->login_bonus_phase = 2;
        game()->_playerEntity->login_bonus_day = 6;
        open();
        player.tap(300, 590).wait(3).see("//comBG_01/Text_03", "ログインボーナス（7日目）");
        EXPECT_EQ(need(runningScene(), "//gimmick_node/gimmick_IMG")->isVisible(), !difference.empty()) << difference;
    }
}

// New master data may lack the series that the player has begun.
TEST_F(LoginBonusTest, WithoutASeriesTheGameGoesOn) {
    game()->_playerEntity->dest_id = 1;
    constexpr int unknownSeries = 999;
    game()->_playerEntity->login_bonus_phase = unknownSeries;
    open();
    player.tap("//btn_skip").wait(1).tap("//btm_next//btn_next").scene("SugorokuScene");
}

#include "Service/Login/LoginBonusService.h"
#include "DataModel/Game/PlayerActionLogEntity.h"
#include "DataModel/Game/PlayerEntity.h"
#include "DataModel/Shop/PlayerGachaHistoryEntity.h"
#include "GameFixture.h"
#include "SampleGame.h"
#include "Service/Game/CommonService.h"
#include "Service/Shop/GiftBoxService.h"
#include "Utils/TimeUtil.h"

using PWUtils::TimeUtil::getNow;

namespace {

class LoginBonusServiceTest : public GameFixture {
protected:
    LoginBonusServiceTest() {
        for (int day = 1; day <= 9; ++day)  // a series of seven days, and one of two
            master["login_bonus"].push_back({{"id", std::to_string(day)},
                                             {"login_bonus_id", day <= 7 ? "1" : "2"},
                                             {"item_type", day == 4 ? "C" : "M"},
                                             {"param", std::to_string(day)}});
        master["clothes"][3]["name"] = "coat";
        master["common_param"] = {{{"id", "1"}, {"save_term", "30"}, {"save_amount", "10"}}};
        master["gift_box_phrase"] = {{{"id", "1"}, {"phrase", "day %s"}}};
    }
    static LoginBonusService* bonuses() { return game()->getLoginBonusSvc(); }
    static std::vector<std::string> gifts() {
        std::vector<std::string> gifts;
        for (const auto& gift : game()->_playerGiftBoxList) gifts.push_back(gift.message + std::to_string(gift.amount));
        return gifts;
    }
};

}  // namespace

TEST_F(LoginBonusServiceTest, AfterTheLastDayOfASeriesTheNextOneBegins) {
    startGame();
    player().login_bonus_day = 6;
    EXPECT_TRUE(bonuses()->canGetBonus());
    bonuses()->updateLoginStatus();
    GameManager::destroy();  // the app is killed
    startGame();
    EXPECT_FALSE(bonuses()->canGetBonus());
    EXPECT_THAT(gifts(), ElementsAre("day 77"));
    EXPECT_EQ(player().login_bonus_phase, 2);
    EXPECT_EQ(player().login_bonus_day, 0);
    EXPECT_EQ(player().next_login_bonus_earned_at, common()->getTomorrowRecoverTime());

    bonuses()->updateLoginStatus();  // does not check the time: brings the next item on the same day
    EXPECT_EQ(game()->_playerGiftBoxList.back().amount, 8);
}

TEST_F(LoginBonusServiceTest, APlayerBeyondTheEndOfAShortenedSeriesGetsTheNextOne) {
    startGame();
    player().login_bonus_day = 6;
    game()->savePlayerData();
    GameManager::destroy();
    master["login_bonus"].erase(master["login_bonus"].begin() + 5, master["login_bonus"].begin() + 7);
    startGame();
    EXPECT_TRUE(bonuses()->canGetBonus());
    bonuses()->updateLoginStatus();
    EXPECT_EQ(game()->_playerGiftBoxList.back().amount, 8);
}

TEST_F(LoginBonusServiceTest, NewDaysBeginAlsoAfterTheLastSeriesAndWithoutARestart) {
    startGame();
    player().login_bonus_phase = 3;
    constexpr double day = 86400;
    for (double later : {0., 1., day}) {
        game()->_playerGachaHistoryMap.put({.id = 5, .has_purchased_daily_gacha = true});
        CommonService::addActionLog(PlayerActionLogEntity::SlotResult, 1);
        engine::shiftDeviceTime(later);
        const bool isNewDay = later != 1;
        common()->onExecSceneTransition();
        EXPECT_EQ(game()->_playerGachaHistoryMap.find(5)->has_purchased_daily_gacha, !isNewDay) << later;
        EXPECT_EQ(PlayerDAO<PlayerActionLogEntity>::getInstance()->countAlldata(), !isNewDay) << later;
    }
}

TEST_F(LoginBonusServiceTest, ThePhrasesAreFilledWithTheItemsNames) {
    master["login_bonus_phrase"] = {{{"id", "1"}, {"chara_id", "9"}, {"phrase", "nobody's"}},
                                    {{"id", "2"}, {"chara_id", "1"}, {"phrase", "%s today, 100%"}},
                                    {{"id", "3"}, {"chara_id", "1"}, {"type", "2"}, {"phrase", "%d more for %s"}}};
    startGame();
    EXPECT_EQ(bonuses()->getIntroPhrase(), "お金 today, 100%");
    EXPECT_EQ(bonuses()->getGetPhrase(LoginBonusService::PhraseType::OtherAhead, 3), "3 more for coat");
    EXPECT_EQ(bonuses()->getGetPhrase(LoginBonusService::PhraseType::ThingAhead, 3), "nobody's");
}

TEST_F(LoginBonusServiceTest, OpenExtraBonusesComeOnceAndInTheirOrder) {
    for (const char* order : {"3", "2", "1"})
        master["extra_login_bonus"].push_back({{"id", order},
                                               {"display_order", order},
                                               {"item_type", "M"},
                                               {"param", "5"},
                                               {"item_desc", std::string("extra ") + order + ": "}});
    master["extra_login_bonus"][0]["unlock_s_date"] = "2999/1/1";
    master["extra_login_bonus"].push_back({{"id", "4"}, {"item_type", "of a newer app"}, {"param", "5"}});
    startGame();
    auto shown = bonuses()->getExtraLoginBonusList();
    ASSERT_EQ(shown.size(), 2u);
    EXPECT_EQ(shown[0].item.displayName, "お金5円");
    EXPECT_THAT(gifts(), ElementsAre("extra 1: 5", "extra 2: 5"));
    GameManager::destroy();
    startGame();
    EXPECT_TRUE(bonuses()->getExtraLoginBonusList().empty());
}

class SampleLoginBonusTest : public SampleGame {};

TEST_F(SampleLoginBonusTest, EachDayOfTheRealTablesBringsAnItemThatThePlayerCanReceive) {
    // One of the bonuses was removed from the game.
    changeRows<FurnitureEntity>("is_invalid = 1", "name = 'キャンプのテント'");
    int days = 0;
    constexpr int year = 365;
    game()->_playerEntity->next_login_bonus_earned_at = 0;
    for (LoginBonusService* bonuses = game()->getLoginBonusSvc(); days < year && bonuses->canGetBonus(); ++days) {
        EXPECT_THAT(bonuses->getIntroPhrase(), testing::Not(testing::HasSubstr("%")));
        bonuses->updateLoginStatus();
        game()->_playerEntity->next_login_bonus_earned_at = 0;
    }
    EXPECT_EQ(days, year);
    auto gifts = game()->getGiftBoxSvc()->getGiftDTOList();
    EXPECT_EQ(gifts.size(), game()->_playerGiftBoxList.size());
    for (const GiftDTO& gift : gifts) EXPECT_NE(gift.item.displayName, "") << gift.id;
}

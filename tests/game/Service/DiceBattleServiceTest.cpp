#include "Service/Dungeon/DiceBattleService.h"
#include "engine/base/Ref.h"
#include <gmock/gmock.h>

using testing::ElementsAre;
using Status = DiceBattleTurnStatusDTO;

namespace {

// Nothing is random: the party makes no critical hit, and the boss always misses.
class DiceBattleServiceTest : public testing::Test {
protected:
    DiceBattleServiceTest() {
        battle.bossMaxHp = battle.bossCurrHp = 1000;
        battle.bossAtk = 120;
        battle.boss.dice_battle_miss_rate = 1;
        battle.partyMaxHp = battle.partyCurrHp = 300;
        battle.partyAtk = 100;
        battle.atkBonusPer = 0.15;
        battle.criticalDmgRate = 1.5;
    }

    engine::RefPtr<DiceBattleService> service = engine::make<DiceBattleService>();
    DiceBattleDTO& battle = service->diceBattleInfo;
};

TEST_F(DiceBattleServiceTest, TheDiceDecideHowHardThePartyHits) {
    EXPECT_EQ(service->getNextTurnInfo({3, 4}).seqList.at(0).bossInfo, (Status{Status::Hit, 805, 1000, 1000, 195}));
    battle.bossMaxHp = battle.bossCurrHp = 2000;
    battle.criticalRate = 1;
    EXPECT_EQ(service->getNextTurnInfo({3, 4}).seqList.at(0).bossInfo,
              (Status{Status::Critical, 1208, 2000, 2000, 792}));
    EXPECT_THAT(service->getNextTurnInfo({}).diceNumList, ElementsAre(6));
    EXPECT_THAT(service->getNextTurnInfo({0, 7, -1, 2}).diceNumList, ElementsAre(6, 6, 6, 2));
}

TEST_F(DiceBattleServiceTest, ATurnChangesTheHitPointsWhenItIsCommitted) {
    battle.boss.dice_battle_miss_rate = 0;
    EXPECT_EQ(service->getNextTurnInfo({1}).result, DiceBattleResult::Undecided);
    EXPECT_EQ(battle.partyCurrHp, 300);
    service->commitTurnInfo();
    EXPECT_EQ(battle.bossCurrHp, 885);
    EXPECT_EQ(battle.partyCurrHp, 180);

    battle.partyCurrHp = 100;
    EXPECT_EQ(service->getNextTurnInfo({1}).result, DiceBattleResult::Lose);
    service->commitTurnInfo();
    EXPECT_EQ(battle.partyCurrHp, 0);
    service->setRetry();
    EXPECT_EQ(battle.partyCurrHp, 300);
    EXPECT_EQ(battle.bossCurrHp, 770);

    auto& last = service->getNextTurnInfo({6, 6});
    EXPECT_EQ(last.result, DiceBattleResult::Win);
    EXPECT_EQ(last.seqList.size(), 1u);  // the beaten boss does not strike back
}

TEST_F(DiceBattleServiceTest, AStoredTurnIsReadBackUnchanged) {
    auto& turn = service->getNextTurnInfo({3, 4});
    EXPECT_EQ(turn.serialize(),
              R"({"diceNumList":"3,4","result":"0","seqList":[)"
              R"({"bossInfo":{"currHp":"1000","dmg":"805","dmgType":"1","maxHp":"1000","nextHp":"195"},)"
              R"("partyInfo":{"currHp":"300","dmg":"0","dmgType":"0","maxHp":"300","nextHp":"300"},"seqType":"0"},)"
              R"({"bossInfo":{"currHp":"195","dmg":"805","dmgType":"0","maxHp":"1000","nextHp":"195"},)"
              R"("partyInfo":{"currHp":"300","dmg":"0","dmgType":"3","maxHp":"300","nextHp":"300"},"seqType":"1"}]})");

    battle.bossMaxHp = battle.bossCurrHp = 5'000'000'000;
    service->getNextTurnInfo({1, 6});
    DiceBattleTurnInfoDTO read;
    EXPECT_TRUE(read.parse(service->turnInfo.serialize()));
    EXPECT_EQ(read, service->turnInfo);

    for (const char* text : {"", "0", "{", "[]", R"({"diceNumList":"0,3","result":"0","seqList":[]})",
                             R"({"diceNumList":"","result":"0","seqList":[]})", R"({"diceNumList":"3","seqList":[]})",
                             R"({"diceNumList":3,"result":0,"seqList":[]})",
                             R"({"diceNumList":"3","result":"1","seqList":[{"seqType":"0","bossInfo":{}}]})"}) {
        EXPECT_FALSE(read.parse(text)) << text;
        EXPECT_EQ(read, DiceBattleTurnInfoDTO()) << text;
    }
}

}  // namespace

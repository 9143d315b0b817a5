#include "DataModel/Dungeon/DungeonBossRewardDetailEntity.h"
#include "DataModel/Dungeon/DungeonBossRewardItemEntity.h"
#include "DataModel/Event/EventBaseEntity.h"
#include "DataModel/Event/EventFurnitureEntity.h"
#include "Lives.h"
#include "Service/Board/SugorokuService.h"
#include "Service/Dungeon/DungeonService.h"
#include "Service/Event/EventService.h"
#include "Service/Shop/GiftBoxService.h"
#include "Service/Shop/Goods.h"
#include "Service/Shop/ItemService.h"
#include "Visit.h"

namespace {

using Battle = PlayerDungeonDiceBattleEntity;

// Each boss that is beaten gives its rewards once, and leads one floor on. A battle that has begun waits for the party,
// whatever happens to the game. Another try costs one oden, and is one. The way out of a treasure leads to where the
// party came from.
class DungeonLives : public Lives {
    static constexpr int cave = 2;

    static Battle battle() { return dungeon()->getLastPlayerDiceBattleInfo().value_or(Battle()); }
    static PlayerEventEntity& progress() { return visit(cave); }
    static int countOden() { return game()->getItemSvc()->getCount(GoodsCode::oden); }

    void begin() override {
        enter();
        events()->addItemCount(cave, 3000, 0);  // a party that wins now and then
        game()->getItemSvc()->increaseCount(GoodsCode::oden, 5);
        _items = progress().item_count;
        _floorsBack = 0;
    }

    static void enter() {
        events()->initPlayerEventCharaList();
        events()->cachePlayerEventInfo(cave);
        sugoroku()->enterBoard(cave);
        dungeon()->enterFloor(cave);
    }

    void play() override {
        if (events()->getOpenEventId() != cave) return say("the cave is closed");
        if (!attempt(enter)) return;
        if (chance(0.1)) return visitTreasure();
        if (chance(0.1) && !suffers(FullDisk)) return goBack();
        for (int steps = 1 + pick(12); steps > 0; --steps)
            if (!goOn()) return;
    }

    void visitTreasure() {
        const int floor = progress().floor_count, map = progress().curr_dungeon_map_id;
        attempt([] { dungeon()->selectBonusMapInfo(cave); });
        say(dungeon()->isInBonusArea(cave) ? "finds the treasure" : "stays");
        while (dungeon()->isInBonusArea(cave)) {
            attempt(enter);
            attempt([] { dungeon()->setReturnMapInfo(cave); });
        }
        if (hasSuffered(Restored)) return;  // the backup may be of an earlier floor
        EXPECT_EQ(progress().floor_count, floor);
        EXPECT_EQ(progress().curr_dungeon_map_id, map);
    }

    void goBack() {
        const int floor = progress().floor_count;
        attempt([] {
            dungeon()->decreaseFloorCount(cave);
            dungeon()->setNextMapInfo(cave);
            enter();
        });
        _floorsBack += floor - progress().floor_count;
    }

    // The next step of the battle, as it stands in the record.
    bool goOn() {
        const Battle now = battle();
        say("floor " + std::to_string(now.floor_count) + ", state " + std::to_string(now.state));
        switch (now.state) {
        case Battle::Registered:
        case Battle::Started:
            return attempt([] {
                dungeon()->setDiceBattleStartInfo(cave);
                dungeon()->updateLastDiceBattleToActive();
            });
        case Battle::Active: return attempt([this] { throwDice(); });
        case Battle::Decided: return now.result == DiceBattleResult::Win ? attempt(win) : lose();
        case Battle::AfterStory: return attempt([] { dungeon()->updateLastDiceBattleToFinish(); });
        default: return attempt(enter);
        }
    }
    void throwDice() {
        dungeon()->setDiceBattleStartInfo(cave);
        if (!dungeon()->resumeTurn()) dungeon()->decideTurn({1 + pick(6)});
        const DiceBattleResult result = dungeon()->endTurn();
        if (result == DiceBattleResult::Win) dungeon()->updateLastDiceBattleToWin();
        if (result == DiceBattleResult::Lose) dungeon()->updateLastDiceBattleToLose();
    }
    static void win() {
        dungeon()->updateLastDiceBattleToWin();
        dungeon()->updateLastDiceBattleToAfterStory();
        if (battle().state != Battle::AfterStory) dungeon()->updateLastDiceBattleToFinish();
    }
    bool lose() {
        if (chance(0.5)) return attempt([] { dungeon()->updateLastDiceBattleToFinish(); });
        const int oden = countOden();
        const bool isDone = attempt([] {
            dungeon()->setDiceBattleStartInfo(cave);
            dungeon()->retryByOden();
        });
        EXPECT_EQ(countOden(), oden - (battle().state == Battle::Active));
        return isDone;
    }

    void checkNow() override {
        if (suffers(FullDisk)) return;  // she is asked to start the game again, which then goes on from the file
        std::map<std::string, int> prizes;
        int items = 0, floorsWon = 0;
        for (const Battle& battle : allRows<Battle>()) {
            if (battle.result != DiceBattleResult::Win) continue;
            floorsWon += battle.state == Battle::Closed;
            DungeonDiceBattleResultDTO won;
            won.parse(battle.rewardJson);
            const bool isLarge = rowOrBlank<DungeonMapEntity>(battle.map_id).hasLargeBoss();
            items += (battle.floor_count > 10 ? 88 : 33) * (isLarge ? 3 : 1);  // a tenth of it for the wallpaper
            for (const auto& reward : allRows<DungeonBossRewardDetailEntity>())
                if (reward.reward_group_id == (isLarge ? 2 : 1) && reward.reward_detail_id == won.rewardDetailGroupId)
                    prizes[reward.item_type] += reward.param;
        }
        for (const PlayerGiftBoxEntity& gift : game()->_playerGiftBoxList)
            if (gift.gcoin_type == static_cast<int>(tamberlink::GCoinID::DungeonBoss)) prizes[gift.type] -= gift.amount;
        for (const auto& [kind, missing] : prizes) EXPECT_EQ(missing, 0) << kind;
        EXPECT_EQ(progress().item_count, _items + items);
        if (!hasSuffered(Restored)) { EXPECT_EQ(progress().floor_count, 1 + floorsWon - _floorsBack); }
    }

    int _items = 0, _floorsBack = 0;
};

}  // namespace

TEST_F(DungeonLives, EachBossPaysOnceAndLeadsOneFloorOn) {
    for (const std::string& phone : {second, first}) {
        use(phone);
        change<EventBaseEntity>("unlock_dow = '木,金,土,日,月'", "id = 2");
        change<EventBaseEntity>("unlock_dow = '火'", "id IN (1, 4)");
        change<DungeonBossRewardItemEntity>("target_floor_end = 100", "target_floor_start = 11");
        change<EventFurnitureEntity>("type = 1, item_id = 1, factor = 0.1, unlock_dow = ''", "id = 1");
    }
    live();
}

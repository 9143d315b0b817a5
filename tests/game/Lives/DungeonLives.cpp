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

// For each beaten boss, the player gets the rewards once, and the party moves to the next floor. A battle goes on after
// any restart. A lost one can be fought again for one oden. From a treasure room, the party returns to its floor.
class DungeonLives : public Lives {
    static constexpr int cave = 2;  // an event's id

    static Battle battle() { return dungeon()->getLastPlayerDiceBattleInfo().value_or(Battle()); }
    static PlayerEventEntity& progress() { return visitEvent(cave); }
    static int countOden() { return game()->getItemSvc()->getCount(GoodsCode::oden); }

    void begin() override {
        enter();
        events()->addItemCount(cave, 3000, 0);  // makes the party strong enough to win some battles
        game()->getItemSvc()->increaseCount(GoodsCode::oden, 5);
        _itemsAtStart = progress().item_count;
        _floorsBack = 0;
    }

    static void enter() {
        events()->initPlayerEventCharaList();
        events()->cachePlayerEventInfo(cave);
        sugoroku()->enterBoard(cave);
        dungeon()->prepareFloor(cave);
    }

    void play() override {
        if (events()->getOpenEventId() != cave) return log("the cave is closed");
        if (!attempt(enter)) return;
        if (chance(0.1)) return visitTreasure();
        if (chance(0.1) && !isHappening(FullDisk)) return goBack();
        for (int steps = 1 + randomBelow(12); steps > 0; --steps)
            if (!continueBattle()) return;
    }

    void visitTreasure() {
        const int floor = progress().floor_count, map = progress().curr_dungeon_map_id;
        attempt([] { dungeon()->selectBonusMapInfo(cave); });
        log(dungeon()->isInBonusArea(cave) ? "finds the treasure" : "stays");
        while (dungeon()->isInBonusArea(cave)) {
            attempt(enter);
            attempt([] { dungeon()->setReturnMapInfo(cave); });
        }
        if (hasHappened(Restored)) return;  // the backup may be of an earlier floor
        EXPECT_EQ(progress().floor_count, floor);
        EXPECT_EQ(progress().curr_dungeon_map_id, map);
    }

    // As a player does whose party is too weak.
    void goBack() {
        const int floor = progress().floor_count;
        attempt([] {
            dungeon()->decreaseFloorCount(cave);
            dungeon()->setNextMapInfo(cave);
            enter();
        });
        _floorsBack += floor - progress().floor_count;
    }

    // False: the game was killed or could not save.
    bool continueBattle() {
        const Battle current = battle();
        log("floor " + std::to_string(current.floor_count) + ", state " + std::to_string(current.state));
        switch (current.state) {
        case Battle::BossNotReached:
        case Battle::BossReached:
            return attempt([] {
                dungeon()->setDiceBattleStartInfo(cave);
                dungeon()->updateLastDiceBattleToActive();
            });
        case Battle::Fighting: return attempt([this] { throwDice(); });
        case Battle::Decided: return current.result == DiceBattleResult::Win ? attempt(win) : giveUpOrRetry();
        case Battle::AfterStory: return attempt([] { dungeon()->updateLastDiceBattleToFinish(); });
        default: return attempt(enter);
        }
    }
    void throwDice() {
        dungeon()->setDiceBattleStartInfo(cave);
        if (!dungeon()->resumeTurn()) dungeon()->decideTurn({1 + randomBelow(6)});
        const DiceBattleResult result = dungeon()->endTurn();
        if (result == DiceBattleResult::Win) dungeon()->updateLastDiceBattleToWin();
        if (result == DiceBattleResult::Lose) dungeon()->updateLastDiceBattleToLose();
    }
    static void win() {
        dungeon()->updateLastDiceBattleToWin();
        dungeon()->updateLastDiceBattleToAfterStory();
        if (battle().state != Battle::AfterStory) dungeon()->updateLastDiceBattleToFinish();
    }
    bool giveUpOrRetry() {
        if (chance(0.5)) return attempt([] { dungeon()->updateLastDiceBattleToFinish(); });
        const int oden = countOden();
        const bool isDone = attempt([] {
            dungeon()->setDiceBattleStartInfo(cave);
            dungeon()->payOdenToFightOn();
        });
        const bool isRetrying = battle().state == Battle::Fighting;
        EXPECT_EQ(countOden(), isRetrying ? oden - 1 : oden);
        return isDone;
    }

    void checkAlways() override {
        // While the disk is full, the game's memory and the save differ until a restart.
        if (isHappening(FullDisk)) return;
        std::map<std::string, int> missingPrizes;  // by goods code
        int items = 0, floorsWon = 0;
        for (const Battle& battle : allRows<Battle>()) {
            if (battle.result != DiceBattleResult::Win) continue;
            floorsWon += battle.state == Battle::Closed;
            DungeonDiceBattleResultDTO won;
            won.parse(battle.rewardJson);
            const bool isLarge = rowOrBlank<DungeonMapEntity>(battle.map_id).hasLargeBoss();
            // A small boss brings 80 or 30 event items, and the wallpaper in the player's room adds a tenth.
            const int itemsOfSmallBoss = battle.floor_count > 10 ? 88 : 33;
            items += itemsOfSmallBoss * (isLarge ? 3 : 1);
            const int rewardGroup = isLarge ? 2 : 1;
            for (const auto& reward : allRows<DungeonBossRewardDetailEntity>())
                if (reward.reward_group_id == rewardGroup && reward.reward_detail_id == won.rewardDetailGroupId)
                    missingPrizes[reward.item_type] += reward.param;
        }
        for (const PlayerGiftBoxEntity& gift : game()->_playerGiftBoxList) {
            const bool isPrize = gift.gcoin_type == static_cast<int>(tamberlink::GCoinID::DungeonBoss);
            if (isPrize) missingPrizes[gift.type] -= gift.amount;
        }
        for (const auto& [code, missing] : missingPrizes) EXPECT_EQ(missing, 0) << code;
        EXPECT_EQ(progress().item_count, _itemsAtStart + items);
        if (!hasHappened(Restored)) { EXPECT_EQ(progress().floor_count, 1 + floorsWon - _floorsBack); }
    }

    int _itemsAtStart = 0;
    int _floorsBack = 0;
};

}  // namespace

TEST_F(DungeonLives, EachBossGivesItsRewardOnceAndOpensTheNextFloor) {
    for (const std::string& phone : {second, first}) {
        playOn(phone);
        // The dungeon is open from Thursday to Monday, the other events only on Tuesdays.
        changeRows<EventBaseEntity>("unlock_dow = '木,金,土,日,月'", "id = 2");
        changeRows<EventBaseEntity>("unlock_dow = '火'", "id IN (1, 4)");
        changeRows<DungeonBossRewardItemEntity>("target_floor_end = 100", "target_floor_start = 11");
        // Every player has the first wallpaper: it brings a tenth more event items.
        changeRows<EventFurnitureEntity>("type = 1, item_id = 1, factor = 0.1, unlock_dow = ''", "id = 1");
    }
    playLives();
}

#pragma once
#include "DataModel/Dungeon/DungeonDiceBattleResultDTO.h"
#include "Element/DiceBattle/DiceBattleUI.h"
#include "Scene/SceneWick.h"
#include "Sounds.h"

class CSDiceBattleLose;
class CSDiceBattleWin;

// The battle against the boss of a dungeon's floor. DungeonService stores every step before this screen shows it, so
// the battle goes on at the same point after a restart.
class DungeonDiceBattleScene : public SceneWick {
public:
    explicit DungeonDiceBattleScene(int eventId) : _eventId(eventId) {}
    void onEnter() override;
    void onEnterTransitionDidFinish() override;
    void onExit() override;

protected:
    const char* music() const override { return Sound::bossMusic; }
    void initUI() override;
    void onResume() override;
    bool willSellCoins() override { return !leaveIfInMaintenance(); }

private:
    bool leaveIfInMaintenance();
    bool ensureOpen();  // leaves the screen when the event has closed, and returns false
    void resume();
    void showResult(DiceBattleResult result);

    // After a win, these are shown one after the other.
    void win();
    void showLevelUp();
    void showBossRewards();
    void onTapNext();

    void lose();
    void retry();
    void finish();
    void returnToFloor();

    int _eventId;
    DiceBattleUI* _battle = nullptr;
    DungeonDiceBattleResultDTO _result;
    CSDiceBattleWin* _win = nullptr;
    CSDiceBattleLose* _lose = nullptr;
};

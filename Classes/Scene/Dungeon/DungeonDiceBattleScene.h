#pragma once
#include "DataModel/Dungeon/DungeonDiceBattleResultDTO.h"
#include "Element/DiceBattle/DiceBattleUI.h"
#include "Scene/SceneWick.h"
#include "Sounds.h"

class CSDiceBattleLose;
class CSDiceBattleWin;

// The screen of the battle against the boss of a dungeon's floor. DungeonService stores every step before this screen
// shows it. So after a restart, the battle goes on at the same point.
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
    // Both return whether the player leaves this screen, because the event is in maintenance or has closed.
    bool leaveIfInMaintenance();
    bool leaveIfEventClosed();
    void startNextTurn();
    void goOnAfterTurn(DiceBattleResult result);

    // ---- After a win: called one after the other ----
    void showWin();
    void showLevelUp();
    void showBossRewards();
    void onTapNext();

    // ---- After a loss ----
    void showLoss();
    void fightAgain();

    void finishBattle();
    void returnToFloor();  // moves to the board of the floor

    int _eventId;
    DiceBattleUI* _battle = nullptr;
    DungeonDiceBattleResultDTO _earnings;  // what the party has won
    CSDiceBattleWin* _win = nullptr;       // the screen after a win
    CSDiceBattleLose* _lose = nullptr;     // the screen after a loss, where the player can pay for another try
};

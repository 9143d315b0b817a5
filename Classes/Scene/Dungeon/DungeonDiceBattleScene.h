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
    bool leaveIfClosed() override { return leaveIfInMaintenance(); }

private:
    bool leaveIfInMaintenance();                  // during maintenance, moves to another screen and returns true
    bool leaveIfEventClosed();                    // if the event has closed, moves to another screen and returns true
    void startNextTurn();                         // waits for the player's attack, or repeats an interrupted turn
    void goOnAfterTurn(DiceBattleResult result);  // shows the end of the battle, or lets the player attack again

    // ---- After a win, these functions are called one after the other ----
    void showWin();                    // gives the player the rewards, and shows the party's victory
    void showItemsAndExperience();     // shows what the party has won
    void onItemsAndExperienceShown();  // shows the party's new level or, without a new level, the extra rewards
    void showLevelUp();
    void showBossRewards();  // shows the extra rewards for this boss
    void onTapNext();        // plays the boss's last story, if there is one, and returns to the floor

    // ---- After a loss ----
    void showLoss();    // lets the player give up, or pay for another try
    void fightAgain();  // begins another try, for which the player has paid

    void finishBattle();   // saves that the player has seen the result, and returns to the floor
    void returnToFloor();  // moves to the board of the floor

    int _eventId;
    DiceBattleUI* _battle = nullptr;
    DungeonDiceBattleResultDTO _earnings;  // what the party has won
    CSDiceBattleWin* _win = nullptr;       // the screen after a win
    CSDiceBattleLose* _lose = nullptr;     // the screen after a loss, where the player can pay for another try
};

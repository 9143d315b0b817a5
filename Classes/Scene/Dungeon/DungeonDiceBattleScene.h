#pragma once
#include "DataModel/Dungeon/DungeonDiceBattleResultDTO.h"
#include "Element/DiceBattle/DiceBattleUI.h"
#include "Scene/SceneWick.h"
#include "Sounds.h"

class CSDiceBattleLose;
class CSDiceBattleWin;

// The battle against the boss of a dungeon's floor. DungeonService stores every step before this screen shows it, so a
// restart of the game goes on at the same point.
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
    bool leaveIfInMaintenance();
    bool leaveIfEventClosed();
    void startNextTurn();
    void goOnAfterTurn(DiceBattleResult result);

    // ---- After a win, one after the other ----
    void showWin();
    void showItemsAndExperience();
    void onItemsAndExperienceShown();
    void showLevelUp();
    void showBossRewards();
    void onTapNext();

    // ---- After a loss ----
    void showLoss();
    void fightAgain();

    void finishBattle();
    void returnToFloor();

    int _eventId;
    DiceBattleUI* _battle = nullptr;
    DungeonDiceBattleResultDTO _earnings;
    CSDiceBattleWin* _win = nullptr;
    CSDiceBattleLose* _lose = nullptr;
};

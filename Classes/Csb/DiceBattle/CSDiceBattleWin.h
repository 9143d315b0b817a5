#pragma once
#include "DataModel/Dungeon/DungeonDiceBattleResultDTO.h"
#include "Module/UI/BaseCsb.h"
#include "Module/UI/SimpleCsb.h"

// The screen for a won battle. It counts the earned event items one by one, while the party's experience bar fills.
class CSDiceBattleWin : public BaseCsb {
public:
    CSDiceBattleWin(int eventId, DungeonDiceBattleResultDTO result)
        : BaseCsb("DG_layer_win.csb"), _eventId(eventId), _result(std::move(result)) {}
    bool init() override;
    void show(Ended shown);
    void playEarnItemAndExpAnimaton(Ended ended);
    void showNextButton();
    std::function<void()> onTapNext;

    void update(float seconds) override;

private:
    void showProgress(float progress);

    int _eventId;
    DungeonDiceBattleResultDTO _result;
    SimpleCsb *_total = nullptr, *_next = nullptr, *_flash = nullptr;
    // The party's level before and after the battle. The fraction is how full the experience bar is.
    float _levelBefore = 0, _levelAfter = 0;
    float _seconds = 0;  // since the animation began
    Ended _ended;
};

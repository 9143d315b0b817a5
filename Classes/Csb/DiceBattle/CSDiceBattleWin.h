#pragma once
#include "DataModel/Dungeon/DungeonDiceBattleResultDTO.h"
#include "Module/UI/BaseCsb.h"
#include "Module/UI/SimpleCsb.h"

// The screen for a won battle. It counts up the event items earned, and the party's experience with them.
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
    void showProgress(float share);

    int _eventId;
    DungeonDiceBattleResultDTO _result;
    SimpleCsb *_total = nullptr, *_next = nullptr, *_flash = nullptr;
    float _from = 0, _to = 0, _seconds = 0;  // _from and _to are levels, with the progress as a fraction
    Ended _counted;
};

#pragma once
#include "DataModel/Dungeon/DungeonDiceBattleResultDTO.h"
#include "Module/UI/BaseCsb.h"
#include "Module/UI/SimpleCsb.h"

// After a won battle, counts up the event items while the party's experience bar fills.
class CSDiceBattleWin : public BaseCsb {
public:
    CSDiceBattleWin(int eventId, DungeonDiceBattleResultDTO result)
        : BaseCsb("DG_layer_win.csb"), _eventId(eventId), _result(std::move(result)) {}
    bool init() override;
    void show(std::function<void()> onShown);
    void playEarnItemAndExpAnimaton(std::function<void()> onEnded);
    void showNextButton();
    std::function<void()> onTapNext;

    void update(float seconds) override;

private:
    void addAnimatedParts();
    void startSparks();
    void showEarnedItems();
    void showCountUp(float progress);  // `progress`: from 0 to 1
    void finishCounting();

    int _eventId;
    DungeonDiceBattleResultDTO _result;
    SimpleCsb *_itemCounter = nullptr, *_nextButton = nullptr, *_flash = nullptr;
    // Before and after the battle. At 3.5, the party has level 3 and a half-full experience bar.
    float _levelBefore = 0, _levelAfter = 0;
    float _seconds = 0;  // since the animation began
    std::function<void()> _onCountEnded;
};

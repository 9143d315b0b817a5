#pragma once
#include "DataModel/Dungeon/DungeonDiceBattleResultDTO.h"
#include "Module/UI/BaseCsb.h"
#include "Module/UI/SimpleCsb.h"

// The screen for a won battle. It counts up the player's event items while the party's experience bar fills.
class CSDiceBattleWin : public BaseCsb {
public:
    CSDiceBattleWin(int eventId, DungeonDiceBattleResultDTO result)
        : BaseCsb("DG_layer_win.csb"), _eventId(eventId), _result(std::move(result)) {}
    bool init() override;
    void show(std::function<void()> onShown);  // makes the screen appear, and then calls `onShown`
    void playEarnItemAndExpAnimaton(std::function<void()> onEnded);  // counts up the items, and fills the bar
    void showNextButton();                                           // shows the button that leaves the screen
    std::function<void()> onTapNext;                                 // called when the player leaves the screen

    void update(float seconds) override;

private:
    void addAnimatedParts();           // adds the item counter, the next button and the flash
    void startSparks();                // lets sparks fly until the screen closes
    void showEarnedItems();            // shows how many event items the battle has brought
    void showCountUp(float progress);  // shows how far the items are counted up: 0 is none, 1 all
    void finishCounting();             // stops the animation that counts up, and calls _onCountEnded

    int _eventId;
    DungeonDiceBattleResultDTO _result;
    SimpleCsb *_itemCounter = nullptr, *_nextButton = nullptr, *_flash = nullptr;
    // The party's level before and after the battle. At 3.5, the party has level 3 and a half-full experience bar.
    float _levelBefore = 0, _levelAfter = 0;
    float _seconds = 0;  // how long the animation has been playing
    std::function<void()> _onCountEnded;
};

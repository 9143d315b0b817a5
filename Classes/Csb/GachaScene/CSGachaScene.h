#pragma once
#include "Csb/GachaScene/CSGacha.h"
#include "Module/UI/SimpleCsb.h"
#include "Service/Shop/GachaService.h"

class CSGachaFooter;

// Shows the items of a gacha draw. The player turns the handle of a machine, and a capsule rolls out for each item.
// Then each item is shown on a card, and the best item comes last. After several items, a summary shows all of them.
// The player can skip to the result.
class CSGachaScene : public BaseCsb {
public:
    explicit CSGachaScene(const GachaDraw& draw) : BaseCsb("gacha_scene.csb"), _draw(draw) {}
    bool init() override;
    void show();  // plays the animation in which the machine appears

    std::function<void()> onFinished;  // called when the player has seen every item, or skipped to the result
    std::function<void()> onReturn;    // called for a tap on the back button
    // Called when the player wants to see an item in detail, to place it in a room, or to sell it.
    std::function<void(const MakeOverItemDTO&)> onSelect, onDeploy, onSell;
    void updateAfterSale();  // updates the number of coins; call this when the player has sold an item

private:
    enum class Phase { Machine, Cards, Result };
    bool isSingleItem() const { return _draw.items.size() == 1; }  // returns whether the draw has only one item
    void initMachine();                                            // fills the machine with capsules and coins
    void onTap();       // shows the next item or the summary, once the current item has appeared
    void turnHandle();  // makes the capsules roll out of the machine
    void showNextItem();
    void onItemShown();                  // called when an item has appeared on the card
    void skipToResult();                 // shows the result at once
    void showSingleItemAtOnce();         // shows the only item, without the rest of the animations
    void endAnimations();                // shows the end of the machine's animations, and stops their sounds
    void showResult();                   // ends the draw: shows the item or the summary
    void addFooter();                    // adds the buttons to go back and to draw again
    void addButtonsForSingleItem();      // adds the buttons to place and to sell the item
    void showSummary();                  // shows all items in a grid
    void playEffect(const char* sound);  // plays a sound that endAnimations() can stop

    GachaDraw _draw;
    Phase _phase = Phase::Machine;
    std::size_t _shownCount = 0;
    SimpleCsb* _handle = nullptr;
    std::vector<SimpleCsb*> _capsules;
    CSGacha* _card = nullptr;
    CSGachaFooter* _footer = nullptr;
    bool _isWaitingForTap = false;  // true: a tap shows the next item or the summary
    std::vector<int> _sounds;       // identifies the sounds that endAnimations() stops
};

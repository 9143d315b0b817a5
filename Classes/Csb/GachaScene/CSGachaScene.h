#pragma once
#include "Csb/GachaScene/CSGacha.h"
#include "Module/UI/SimpleCsb.h"
#include "Service/Shop/GachaService.h"

class CSGachaFooter;

// Shows the items of a gacha draw. The player turns the handle of a machine, and a capsule rolls out for each item.
// Then each item is shown on a card, the best one last. Several items follow once more in a summary. The player can
// skip to the result.
class CSGachaScene : public BaseCsb {
public:
    explicit CSGachaScene(const GachaDraw& draw) : BaseCsb("gacha_scene.csb"), _draw(draw) {}
    bool init() override;
    void show();  // plays the animation in which the machine appears

    std::function<void()> onFinished;  // called when the player has seen every item, or skipped to the result
    std::function<void()> onReturn;    // called when the player wants to go back
    std::function<void(const MakeOverItemDTO&)> onSelect, onDeploy, onSell;  // called to show, place or sell an item
    void updateAfterSale();  // asks the server again how many coins the player has

private:
    enum class Phase { Machine, Cards, Result };
    bool isSingleItem() const { return _draw.items.size() == 1; }
    void initMachine();  // fills the machine with capsules and coins
    void onTap();        // shows the next item, if the current one has appeared
    void turnHandle();   // makes the capsules roll out of the machine
    void showNextItem();
    void showCard(const GachaItemDTO& item);
    void onCardShown();  // called when an item has appeared on the card
    void skipToResult();
    void endAnimations();                // shows the end of all animations, and stops their sounds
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
    bool _canTapForNextItem = false;  // true: a tap shows the next item
    std::vector<int> _sounds;         // identifies the sounds that endAnimations() stops
};

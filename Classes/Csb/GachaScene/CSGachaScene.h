#pragma once
#include "Csb/GachaScene/CSGacha.h"
#include "Module/UI/SimpleCsb.h"
#include "Service/Shop/GachaService.h"

class CSGachaFooter;

// Shows a gacha draw. The player turns the handle of a machine, and a capsule rolls out for each item. Then the items
// are shown one by one, the best last, and several items once more in a summary. The player can skip to the result.
class CSGachaScene : public BaseCsb {
public:
    explicit CSGachaScene(const GachaDraw& draw) : BaseCsb("gacha_scene.csb"), _draw(draw) {}
    bool init() override;
    void show();

    // onFinished: every item has been shown. onReturn: the player wants to go back.
    std::function<void()> onFinished, onReturn;
    std::function<void(const MakeOverItemDTO&)> onSelect, onDeploy, onSell;
    void updateAfterSale();

private:
    enum class Phase { Machine, Cards, Result };
    bool isSingle() const { return _draw.items.size() == 1; }
    void initMachine();
    void onTap();
    void turnSwitch();
    void showNext();
    void onCardShown();
    void skip();
    void skipAnimations();
    void showResult();
    void showSingleItem();
    void showSummary();
    void playEffect(const char* sound);

    GachaDraw _draw;
    Phase _phase = Phase::Machine;
    std::size_t _shownCount = 0;
    SimpleCsb* _switch = nullptr;
    std::vector<SimpleCsb*> _balls;
    CSGacha* _card = nullptr;
    CSGachaFooter* _footer = nullptr;
    bool _isWaitingForTap = false;  // which shows the next item
    std::vector<int> _sounds;       // they end when the player skips the animations
};

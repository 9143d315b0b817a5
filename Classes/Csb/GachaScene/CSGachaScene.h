#pragma once
#include "Csb/GachaScene/CSGacha.h"
#include "Module/UI/SimpleCsb.h"
#include "Service/Shop/GachaService.h"

class CSGachaFooter;

// The player turns the handle of a machine, a capsule rolls out for each drawn item, and then each is shown on a card,
// the best one last. After several items, a summary shows all of them. The player can skip to the result.
class CSGachaScene : public BaseCsb {
public:
    explicit CSGachaScene(const GachaDraw& draw) : BaseCsb("gacha_scene.csb"), _draw(draw) {}
    bool init() override;
    void show();

    std::function<void()> onFinished;  // also when the player has skipped to the result
    std::function<void()> onReturn;
    std::function<void(const MakeOverItemDTO&)> onSelect, onDeploy, onSell;
    void updateAfterSale();  // updates the number of coins

private:
    enum class Phase { Machine, Cards, Result };
    bool isSingleItem() const { return _draw.items.size() == 1; }
    void initMachine();
    void onTap();
    void turnHandle();
    void showNextItem();
    void onItemShown();
    void skipToResult();
    void showSingleItemAtOnce();
    void endAnimations();
    void showResult();
    void addFooter();
    void addButtonsForSingleItem();
    void showSummary();
    void playEffect(const char* sound);  // endAnimations() can stop it

    GachaDraw _draw;
    Phase _phase = Phase::Machine;
    std::size_t _shownCount = 0;
    SimpleCsb* _handle = nullptr;
    std::vector<SimpleCsb*> _capsules;
    CSGacha* _card = nullptr;
    CSGachaFooter* _footer = nullptr;
    bool _isWaitingForTap = false;
    std::vector<int> _sounds;
};

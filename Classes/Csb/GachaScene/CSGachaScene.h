#pragma once
#include "Csb/GachaScene/CSGacha.h"
#include "Module/UI/SimpleCsb.h"
#include "Service/Shop/GachaService.h"

class CSGachaFooter;

// Plays a draw out. The player turns the machine's handle; the machine shakes, rolls out a capsule for each item, and
// shows the items one by one, the best last. Several items end in a summary. All of it can be skipped.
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
    void turnSwitch();
    void showNext();
    void skip();
    void finish();
    void playEffect(const char* sound);

    GachaDraw _draw;
    Phase _phase = Phase::Machine;
    std::size_t _shownCount = 0;
    SimpleCsb* _switch = nullptr;
    std::vector<SimpleCsb*> _balls;
    CSGacha* _card = nullptr;
    CSGachaFooter* _footer = nullptr;
    bool _canGoOn = false;  // a tap shows the next item
    std::vector<int> _sounds;
};

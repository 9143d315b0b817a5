#pragma once
#include "Csb/GachaScene/CSGacha.h"
#include "Module/UI/SimpleCsb.h"
#include "Service/Shop/GachaService.h"

class CSGachaFooter;

// Plays a draw out. The player turns the handle of the machine, which shakes, rolls out a capsule for each thing, and
// shows the things one by one, the best one last; several then stand side by side. All of it can be skipped.
class CSGachaScene : public BaseCsb {
public:
    explicit CSGachaScene(const GachaDraw& draw) : BaseCsb("gacha_scene.csb"), _draw(draw) {}
    bool init() override;
    void show();

    // Once everything was seen, and what the player then wants to do.
    std::function<void()> onFinished, onReturn;
    std::function<void(const MakeOverItemDTO&)> onSelect, onDeploy, onSell;
    void updateAfterSale();

private:
    bool isSingle() const { return _draw.items.size() == 1; }
    void initMachine();
    void turnSwitch();
    void showNext();
    void skip();
    void finish();
    void playEffect(const char* sound);

    GachaDraw _draw;
    std::size_t _shownCount = 0;
    SimpleCsb* _switch = nullptr;
    std::vector<SimpleCsb*> _balls;
    CSGacha* _card = nullptr;
    CSGachaFooter* _footer = nullptr;
    bool _canGoOn = false;  // a tap shows the next thing
    std::vector<int> _sounds;
};

#pragma once
#include "Csb/Common/Game/CSBtnNext.h"
#include "Csb/RouletteScene/CSRoulette.h"
#include "Module/UI/SimpleCsb.h"

// The stage around the wheel: who turns it, who comments on it, and the button that leads on.
class CSRouletteScene : public BaseCsb {
public:
    CSRouletteScene() : BaseCsb("roulette_scene.csb") {}
    bool init() override;
    void startWaiting();
    CSBtnNext* getBtnNext() const { return _next; }

private:
    void startRoulette();
    void beginRouletteStopEfect();
    void finishRouletteStopEfect();

    CSRoulette* _wheel = nullptr;
    SimpleCsb *_chara = nullptr, *_effect = nullptr, *_firstComment = nullptr, *_lastComment = nullptr;
    CSBtnNext* _next = nullptr;
};

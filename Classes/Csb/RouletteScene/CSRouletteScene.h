#pragma once
#include "Csb/Common/Game/CSBtnNext.h"
#include "Csb/RouletteScene/CSRoulette.h"
#include "Module/UI/SimpleCsb.h"

// The screen around the roulette: the character who turns it, comments that name the destination, and the "next"
// button.
class CSRouletteScene : public BaseCsb {
public:
    CSRouletteScene() : BaseCsb("roulette_scene.csb") {}
    bool init() override;
    void startWaiting();
    void hideChara() { _chara->gotoStartFrameAndPause("in"); }
    void callChara();
    CSBtnNext* getBtnNext() const { return _next; }

private:
    void startRoulette();
    void beginRouletteStopEfect();
    void finishRouletteStopEfect();

    CSRoulette* _wheel = nullptr;
    SimpleCsb *_chara = nullptr, *_effect = nullptr, *_firstComment = nullptr, *_lastComment = nullptr;
    CSBtnNext* _next = nullptr;
};

#pragma once
#include "Csb/Common/Game/CSBtnNext.h"
#include "Csb/RouletteScene/CSRoulette.h"
#include "Module/UI/SimpleCsb.h"

// The view of the roulette: the wheel, the character who turns it, speech balloons with the name of the destination,
// and the button that closes the view.
class CSRouletteScene : public BaseCsb {
public:
    CSRouletteScene() : BaseCsb("roulette_scene.csb") {}
    bool init() override;
    void startWaiting();  // shows everything, and waits for the player to start the wheel
    void hideChara() { _chara->gotoStartFrameAndPause("in"); }
    void showChara();  // shows the character who turns the wheel
    CSBtnNext* getBtnNext() const { return _next; }

private:
    void startRoulette();            // called when the player starts the wheel
    void beginRouletteStopEfect();   // called when the player stops the wheel
    void finishRouletteStopEfect();  // called when the wheel has come to rest
    void playDecisionAnimation();    // called when the wheel has come to rest
    void endWheelSound();
    void onDestinationKnown(const std::string& town);
    void onResultBalloonShown();
    void onCharaAnimationEnded();

    CSRoulette* _wheel = nullptr;
    SimpleCsb *_chara = nullptr, *_rays = nullptr, *_startBalloon = nullptr, *_resultBalloon = nullptr;
    CSBtnNext* _next = nullptr;
};

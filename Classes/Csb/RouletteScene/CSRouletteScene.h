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
    void startWaiting();  // shows the wheel, which the player can start from now on
    void hideChara() { _chara->gotoStartFrameAndPause("in"); }  // hides the character who turns the wheel
    void showChara();                                           // shows the character who turns the wheel
    CSBtnNext* getBtnNext() const { return _nextButton; }       // returns the button that closes the view

private:
    void startRoulette();            // starts the wheel; called for the first tap
    void beginRouletteStopEfect();   // lets the wheel slow down; called for the second tap
    void finishRouletteStopEfect();  // shows the result; called when the wheel has come to rest
    void playDecisionAnimation();    // plays the animation for the chosen destination
    void playWheelStop();            // plays the sound of the stopped wheel, and the rest of the animation
    void showDestination(const std::string& town);  // writes the town into the balloon
    void onResultBalloonShown();                    // plays the sound and the voice for the result
    void onCharaAnimationEnded();                   // shows the button that closes the view

    CSRoulette* _wheel = nullptr;
    SimpleCsb *_chara = nullptr, *_rays = nullptr, *_startBalloon = nullptr, *_resultBalloon = nullptr;
    CSBtnNext* _nextButton = nullptr;
};

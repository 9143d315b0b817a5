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
    void hideChara() { _chara->gotoStartFrameAndPause("in"); }
    void showChara();
    CSBtnNext* getBtnNext() const { return _nextButton; }

private:
    void startRoulette();
    void beginRouletteStopEfect();
    void finishRouletteStopEfect();
    void playDecisionAnimation();
    void playWheelStop();
    void showDestination(const std::string& town);
    void onResultBalloonShown();
    void onCharaAnimationEnded();

    CSRoulette* _wheel = nullptr;
    SimpleCsb *_chara = nullptr, *_rays = nullptr, *_startBalloon = nullptr, *_resultBalloon = nullptr;
    CSBtnNext* _nextButton = nullptr;
};

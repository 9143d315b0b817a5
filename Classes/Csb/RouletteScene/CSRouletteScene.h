#pragma once
#include "Csb/Common/Game/CSBtnNext.h"
#include "Csb/RouletteScene/CSRoulette.h"
#include "Module/UI/SimpleCsb.h"

// The wheel, the character who turns it, and speech balloons with the name of the destination.
class CSRouletteScene : public BaseCsb {
public:
    CSRouletteScene() : BaseCsb("roulette_scene.csb") {}
    bool init() override;
    void startWaiting();  // for the player, who starts the wheel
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

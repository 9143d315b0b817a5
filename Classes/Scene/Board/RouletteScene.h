#pragma once
#include "Csb/RouletteScene/CSRouletteScene.h"
#include "Scene/SceneWick.h"

// The screen on which the roulette draws the party's next destination.
class RouletteScene : public SceneWick {
public:
    void onEnterTransitionDidFinish() override;

protected:
    void initUI() override;
    CSRouletteScene* getScreen() const { return _screen; }

private:
    CSRouletteScene* _screen = nullptr;
};

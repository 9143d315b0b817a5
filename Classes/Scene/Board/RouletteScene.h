#pragma once
#include "Csb/RouletteScene/CSRouletteScene.h"
#include "Scene/SceneWick.h"

// The roulette decides on the town to which the party travels next.
class RouletteScene : public SceneWick {
public:
    void onEnterTransitionDidFinish() override;

protected:
    void initUI() override;
    CSRouletteScene* getScreen() const { return _screen; }

private:
    CSRouletteScene* _screen = nullptr;
};

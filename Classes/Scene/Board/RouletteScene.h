#pragma once
#include "Csb/RouletteScene/CSRouletteScene.h"
#include "Scene/SceneWick.h"

// Here the party learns where it travels next.
class RouletteScene : public SceneWick {
public:
    void onEnterTransitionDidFinish() override;

protected:
    void initUI() override;
    CSRouletteScene* getScreen() const { return _screen; }

private:
    CSRouletteScene* _screen = nullptr;
};

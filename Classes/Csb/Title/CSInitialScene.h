#pragma once
#include "Csb/Common/Game/OutlineSimpleCsb.h"
#include "Module/UI/BasePopup.h"

// A character greets a new player, and buttons lead to the terms of use and into the game.
class CSInitialScene : public BasePopup {
public:
    CSInitialScene() : BasePopup("service_scene.csb") {}
    bool init() override;
    void show(std::function<void()> shown = {}) override;

    std::function<void()> onTapStart;

protected:
    void addBtnEvent() override;

private:
    OutlineSimpleCsb* _chara = nullptr;
};

#pragma once
#include "Csb/Common/Game/OutlineSimpleCsb.h"
#include "Module/UI/BasePopup.h"

// The welcome to a new player: a traveller, who greets by voice, and buttons for the terms of use and the start.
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

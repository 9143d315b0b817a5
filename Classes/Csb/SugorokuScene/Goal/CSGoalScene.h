#pragma once
#include "Csb/Common/Game/CSIconTap.h"
#include "Module/UI/SimpleCsb.h"
#include "engine/ui/Widget.h"

// The arrival at the goal: the party's leader cheers, confetti rains, and the screen waits for a tap.
class CSGoalScene : public BaseCsb {
public:
    CSGoalScene() : BaseCsb("Goal_scene.csb") {}
    bool init() override;
    void show(Ended shown);
    void showSPEffect(Ended shown);  // announces a special story

    engine::Widget* getCollision() const { return engine::need<engine::Widget>(getCsb(), "collision_BG"); }
    engine::Node* getPopupExp() const { return engine::need(getCsb(), "node_Goal_popup"); }
    engine::Node* getPopupLv() const { return engine::need(getCsb(), "node_Goal_popup_2"); }
    CSIconTap* getIconTap() const { return _tapHint; }

private:
    void cheer(Ended shown);
    void waitForTap(const Ended& shown);

    SimpleCsb* _chara = nullptr;
    CSIconTap* _tapHint = nullptr;
};

#pragma once
#include "Csb/Common/Game/CSIconTap.h"
#include "Module/UI/SimpleCsb.h"
#include "engine/ui/Widget.h"

// The party's leader cheers, confetti rains, and the screen waits for a tap.
class CSGoalScene : public BaseCsb {
public:
    CSGoalScene() : BaseCsb("Goal_scene.csb") {}
    bool init() override;
    void show(std::function<void()> onShown);
    void showSPEffect(std::function<void()> onShown);

    // Covers the whole screen.
    engine::Widget* getCollision() const { return engine::need<engine::Widget>(getCsb(), "collision_BG"); }
    // Where the popups with the experience and with the new levels open.
    engine::Node* getPopupExp() const { return engine::need(getCsb(), "node_Goal_popup"); }
    engine::Node* getPopupLv() const { return engine::need(getCsb(), "node_Goal_popup_2"); }
    CSIconTap* getIconTap() const { return _tapHint; }

private:
    void startConfetti();
    void playCheerAnimation(std::function<void()> onShown);
    void showTapHint(const std::function<void()>& onShown);

    SimpleCsb* _leader = nullptr;
    CSIconTap* _tapHint = nullptr;
};

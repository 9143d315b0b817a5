#pragma once
#include "Csb/Common/Game/CSIconTap.h"
#include "Module/UI/SimpleCsb.h"
#include "engine/ui/Widget.h"

// The arrival at the goal: the party's leader cheers, confetti rains, and the screen waits for a tap.
class CSGoalScene : public BaseCsb {
public:
    CSGoalScene() : BaseCsb("Goal_scene.csb") {}
    bool init() override;
    void show(std::function<void()> onShown);          // plays the leader's cheer and the confetti
    void showSPEffect(std::function<void()> onShown);  // announces a special story

    // Returns the widget that covers the screen and takes the player's taps.
    engine::Widget* getCollision() const { return engine::need<engine::Widget>(getCsb(), "collision_BG"); }
    // Return the nodes in which the popups with the experience and the new levels open.
    engine::Node* getPopupExp() const { return engine::need(getCsb(), "node_Goal_popup"); }
    engine::Node* getPopupLv() const { return engine::need(getCsb(), "node_Goal_popup_2"); }
    CSIconTap* getIconTap() const { return _tapHint; }

private:
    void startConfetti();                           // lets confetti rain from now on
    void playCheer(std::function<void()> onShown);  // lets the leader cheer, and then shows the hint to tap
    // Shows the hint that the player can tap, and calls `onShown`.
    void showTapHint(const std::function<void()>& onShown);

    SimpleCsb* _leader = nullptr;
    CSIconTap* _tapHint = nullptr;
};

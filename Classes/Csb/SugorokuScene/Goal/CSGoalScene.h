#pragma once
#include "Csb/Common/Game/CSIconTap.h"
#include "Module/UI/SimpleCsb.h"
#include "engine/ui/Widget.h"

// The arrival at the goal: the party's leader cheers, confetti rains, and the screen waits for a tap.
class CSGoalScene : public BaseCsb {
public:
    CSGoalScene() : BaseCsb("Goal_scene.csb") {}
    bool init() override;
    // Plays the leader's cheer and the confetti, and then calls `onShown`.
    void show(std::function<void()> onShown);
    // Announces a special story, and then calls `onShown`.
    void showSPEffect(std::function<void()> onShown);

    // Returns the widget that covers the whole screen, and gets the player's taps.
    engine::Widget* getCollision() const { return engine::need<engine::Widget>(getCsb(), "collision_BG"); }
    // Returns the node in which the popup with the experience opens.
    engine::Node* getPopupExp() const { return engine::need(getCsb(), "node_Goal_popup"); }
    // Returns the node in which the popup with the new levels opens.
    engine::Node* getPopupLv() const { return engine::need(getCsb(), "node_Goal_popup_2"); }
    CSIconTap* getIconTap() const { return _tapHint; }  // returns the icon that asks for a tap

private:
    void startConfetti();  // lets confetti rain from now on
    // Lets the leader cheer. Then shows the hint to tap, and calls `onShown`.
    void playCheerAnimation(std::function<void()> onShown);
    // Shows the hint that the player can tap, and calls `onShown`.
    void showTapHint(const std::function<void()>& onShown);

    SimpleCsb* _leader = nullptr;
    CSIconTap* _tapHint = nullptr;
};

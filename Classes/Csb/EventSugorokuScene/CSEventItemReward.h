#pragma once
#include "Csb/Common/Game/CSIconTap.h"
#include "DataModel/Event/EventItemRewardDTO.h"

// The view that shows a reward for event items when the player has earned it. The first tap skips the animation, and
// the second closes the view. If the reward is a story, a button plays it.
class CSEventItemReward : public BaseCsb {
public:
    explicit CSEventItemReward(EventItemRewardDTO reward) : BaseCsb("eve_GET.csb"), _reward(std::move(reward)) {}
    bool init() override;
    void show();

    std::function<void()> onHide;  // called when the view has closed

private:
    enum class Stage { Appearing, Waiting, Leaving };

    void showReward();
    engine::Node* makeRewardPicture() const;  // returns null for an unknown type of reward
    std::string getRewardName() const;
    void onTapCollision();  // called for a tap anywhere on the screen
    void skipAnimation();   // shows the reward at once
    void hide();
    void playItemSE();       // plays the sound of a reward, once
    void onTapStartStory();  // called for the button that plays the story

    EventItemRewardDTO _reward;
    CSIconTap* _tapHint = nullptr;
    Stage _stage = Stage::Appearing;
    bool _isTapEnabled = true;  // false for a moment after each tap
    bool _isItemSEPlayed = false;
};

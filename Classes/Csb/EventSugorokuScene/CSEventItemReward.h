#pragma once
#include "Csb/Common/Game/CSIconTap.h"
#include "DataModel/Event/EventItemRewardDTO.h"

// During an event, the player collects event items, and receives rewards for certain numbers of them. This view shows
// such a reward. The first tap skips the animation, and the second closes the view. If the reward is a story, a button
// plays it.
class CSEventItemReward : public BaseCsb {
public:
    explicit CSEventItemReward(EventItemRewardDTO reward) : BaseCsb("eve_GET.csb"), _reward(std::move(reward)) {}
    bool init() override;
    void show();  // plays the animation in which the reward appears

    std::function<void()> onHide;  // called when the view has closed

private:
    enum class Stage { Appearing, Waiting, Leaving };

    void showReward();                        // shows the reward's picture and name
    engine::Node* makeRewardPicture() const;  // returns null for an unknown type of reward
    std::string getRewardName() const;        // returns "" for an unknown type of reward
    void onTapCollision();                    // skips the animation or, when it is over, closes the view
    void skipAnimation();                     // shows the reward at once
    void hide();                              // closes the view, and then calls onHide
    void playItemSE();                        // plays the sound of the reward, but only once
    void onTapStartStory();                   // plays the story that the player has received

    EventItemRewardDTO _reward;
    CSIconTap* _tapHint = nullptr;
    Stage _stage = Stage::Appearing;
    bool _isTapEnabled = true;  // false for a moment after each tap
    bool _isItemSEPlayed = false;
};

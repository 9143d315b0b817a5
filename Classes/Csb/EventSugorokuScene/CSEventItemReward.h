#pragma once
#include "Csb/Common/Game/CSIconTap.h"
#include "DataModel/Event/EventItemRewardDTO.h"

// A reward for a number of event items. The first tap skips the animation, and the second closes the view. If the
// reward is a story, a button plays it.
class CSEventItemReward : public BaseCsb {
public:
    explicit CSEventItemReward(EventItemRewardDTO reward) : BaseCsb("eve_GET.csb"), _reward(std::move(reward)) {}
    bool init() override;
    void show();

    std::function<void()> onHide;

private:
    enum class Stage { Appearing, Waiting, Leaving };

    void showReward();
    engine::Node* makeRewardPicture() const;
    std::string getRewardName() const;
    void onTapCollision();
    void skipAnimation();
    void hide();
    void playItemSE();
    void onTapStartStory();

    EventItemRewardDTO _reward;
    CSIconTap* _tapHint = nullptr;
    Stage _stage = Stage::Appearing;
    bool _isTapEnabled = true;  // false for a moment after each tap
    bool _isItemSEPlayed = false;
};

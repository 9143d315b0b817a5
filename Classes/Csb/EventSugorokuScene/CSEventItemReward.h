#pragma once
#include "Csb/Common/Game/CSIconTap.h"
#include "DataModel/Event/EventItemRewardDTO.h"

// Shows a reward that the player has earned with event items. The first tap skips the animation, and the second closes
// this. A story can be played at once.
class CSEventItemReward : public BaseCsb {
public:
    explicit CSEventItemReward(EventItemRewardDTO reward) : BaseCsb("eve_GET.csb"), _reward(std::move(reward)) {}
    bool init() override;
    void show();

    std::function<void()> onHide;

private:
    enum class Stage { Appearing, Waiting, Leaving };

    engine::Node* makePicture() const;
    std::string getName() const;
    void onTapCollision();
    void hide();
    void playItemSE();
    void onTapStartStory();

    EventItemRewardDTO _reward;
    CSIconTap* _tapHint = nullptr;
    Stage _stage = Stage::Appearing;
    bool _isTapEnabled = true;
    bool _isItemSEPlayed = false;
};

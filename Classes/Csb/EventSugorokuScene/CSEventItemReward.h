#pragma once
#include "Csb/Common/Game/CSIconTap.h"
#include "DataModel/Event/EventItemRewardDTO.h"

// Presents what the event items have earned. The first tap ends the show, the second closes it; a story can be heard at
// once.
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
    void showWait();
    void hide();
    void playItemSE();
    void onTapStartStory();

    EventItemRewardDTO _reward;
    CSIconTap* _tapHint = nullptr;
    Stage _stage = Stage::Appearing;
    bool _isReady = true;  // for the next tap
    bool _isItemHeard = false;
};

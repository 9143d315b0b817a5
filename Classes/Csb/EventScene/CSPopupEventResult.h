#pragma once
#include "Module/UI/BasePopup.h"
#include <functional>

struct EventRankRewardEntity;

// The popup after an event that shows the reward for the player's final rank.
class CSPopupEventResult : public BasePopup {
public:
    explicit CSPopupEventResult(const EventRankRewardEntity& reward);
    bool init() override;

    std::function<void()> onClosed;  // called when the popup has closed

protected:
    void addBtnEvent() override;

private:
    engine::RefPtr<BaseCsb> _rewardRow;
};

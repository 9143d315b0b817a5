#pragma once
#include "Module/UI/BasePopup.h"

struct EventRankRewardEntity;

// The event is over: what the player's last place in the ranking has earned.
class CSPopupEventResult : public BasePopup {
public:
    explicit CSPopupEventResult(const EventRankRewardEntity& reward);
    bool init() override;

protected:
    void addBtnEvent() override;

private:
    engine::RefPtr<BaseCsb> _row;
};

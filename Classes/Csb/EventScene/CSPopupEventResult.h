#pragma once
#include "Module/UI/BasePopup.h"
#include <functional>

struct EventRankRewardEntity;

class CSPopupEventResult : public BasePopup {
public:
    explicit CSPopupEventResult(const EventRankRewardEntity& reward);
    bool init() override;

    std::function<void()> onClosed;

protected:
    void addBtnEvent() override;

private:
    engine::RefPtr<BaseCsb> _rewardRow;
};

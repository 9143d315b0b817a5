#pragma once
#include "DataModel/Event/EventItemRewardDTO.h"
#include "Module/UI/BaseCsb.h"

// A reward for event items, and how many it takes. A received one is stamped; a received story can be played again.
class CSEventInfoItemRewardRow : public BaseCsb {
public:
    CSEventInfoItemRewardRow(EventItemRewardDTO reward, bool isReceived)
        : BaseCsb("eve_list_1.csb"), _reward(std::move(reward)), _isReceived(isReceived) {}
    bool init() override;
    void markAsNext();
    void setVisibleDotLine(bool visible) { engine::need(getCsb(), "dot_line")->setVisible(visible); }

    std::function<void(const MakeOverItemDTO&)> onTapItem;
    std::function<void(int story)> onTapStory;

private:
    void initIcon();
    void showNeededCount();
    void initStory();

    EventItemRewardDTO _reward;
    bool _isReceived;
};

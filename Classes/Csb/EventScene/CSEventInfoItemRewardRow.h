#pragma once
#include "DataModel/Event/EventItemRewardDTO.h"
#include "Module/UI/BaseCsb.h"

// A row of an event's reward list: a reward, and how many event items it takes to earn it. A received reward is
// stamped, and a received story can be played again.
class CSEventInfoItemRewardRow : public BaseCsb {
public:
    CSEventInfoItemRewardRow(EventItemRewardDTO reward, bool isReceived)
        : BaseCsb("eve_list_1.csb"), _reward(std::move(reward)), _isReceived(isReceived) {}
    bool init() override;
    void markAsNext();  // the reward that the player earns next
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

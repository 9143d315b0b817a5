#pragma once
#include "Csb/Common/Room/CSRewardItem.h"

// The picture of a reward in an event's lists.
class EventRewardIcon : public CSRewardItem {
public:
    explicit EventRewardIcon(engine::Node* drawn) : CSRewardItem(drawn) {}
    bool init() override;
    void setDTO(const MakeOverItemDTO& item) override;

    void setLimitedItemState();               // plays the hopping entrance
    void updateCsbTree(engine::Node* place);  // puts the layout where `place` is, and removes `place`
};

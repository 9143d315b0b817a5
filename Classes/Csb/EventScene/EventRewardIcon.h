#pragma once
#include "Csb/Common/Room/CSRewardItem.h"

// The picture of a reward in an event's lists.
class EventRewardIcon : public CSRewardItem {
public:
    explicit EventRewardIcon(engine::Node* layoutNode) : CSRewardItem(layoutNode) {}
    bool init() override;
    void setDTO(const MakeOverItemDTO& item) override;

    void setLimitedItemState();                     // for a limited item: lets the picture hop into view
    void updateCsbTree(engine::Node* placeholder);  // replaces `placeholder`, of another layout, by this picture
};

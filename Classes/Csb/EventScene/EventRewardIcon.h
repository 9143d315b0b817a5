#pragma once
#include "Csb/Common/Room/CSRewardItem.h"

class EventRewardIcon : public CSRewardItem {
public:
    explicit EventRewardIcon(engine::Node* layoutNode) : CSRewardItem(layoutNode) {}
    bool init() override;
    void setDTO(const MakeOverItemDTO& item) override;

    // Despite its name, this marks nothing: it lets the reward's picture hop into view.
    void setLimitedItemState();
    void updateCsbTree(engine::Node* placeholder);  // replaces `placeholder`, of another layout, by this picture
};

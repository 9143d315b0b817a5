#pragma once
#include "Csb/Common/Room/CSMakeOverItem.h"
#include "Module/UI/SimpleCsb.h"

// The picture of a reward in an event's lists, with its count in yellow. It can play a stamp animation when the reward
// is won.
class EventRewardIcon : public CSMakeOverItem {
public:
    explicit EventRewardIcon(engine::Node* drawn) : CSMakeOverItem(drawn) {}
    bool init() override;
    void setDTO(const MakeOverItemDTO& item) override;

    void setLimitedItemState();  // plays the hopping entrance
    void playGetAnimation(Ended ended);
    void updateCsbTree(engine::Node* place);  // puts the layout where `place` is, and removes `place`

private:
    SimpleCsb* _overlay = nullptr;
};

#pragma once
#include "Csb/Common/Room/CSMakeOverItem.h"
#include "Module/UI/SimpleCsb.h"

// The picture of a reward in the lists of an event, with its number in yellow. It can be stamped as it is won.
class EventRewardIcon : public CSMakeOverItem {
public:
    explicit EventRewardIcon(engine::Node* drawn) : CSMakeOverItem(drawn) {}
    bool init() override;
    void setDTO(const MakeOverItemDTO& item) override;

    void setLimitedItemState();  // hops in
    void playGetAnimation(Ended ended);
    void updateCsbTree(engine::Node* place);  // goes where that node stands, instead of it

private:
    SimpleCsb* _overlay = nullptr;
};

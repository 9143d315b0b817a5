#pragma once
#include "Csb/Common/Room/CSMakeOverItem.h"

// An item's cell without the marks "new" and "in use": the screen shows them beside the cell.
class CSItemPanel : public CSMakeOverItem {
public:
    explicit CSItemPanel(engine::Node* layoutNode) : CSMakeOverItem(layoutNode) {}
    void setDTO(const MakeOverItemDTO& item) override;
    void initUIOfStoryPanel(const std::string& picture) { setItemImage(picture); }
};
